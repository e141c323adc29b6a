// Who falls in a run of two devices, who pays for him, and what an advert is worth.
#include "game/character/character_physics.h"
#include "game/combat/damage.h"
#include "game/progression/experience.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/player_promotion.h"
#include "game/progression/upgrade_card.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/tower/floors/level_generator.h"
#include "tests/game/coop/game/played_with_friend.h"
#include "tests/game/coop/game/two_games.h"

using namespace game;
using tests::PlayedTogether;

namespace {

void SetCoins(int coins) {
    DataManager::Instance()->SetCoin(coins);
}

// The blow has no attacker and is far above what a hero can bear. The death must show at once,
// without a frame in between, since the scripts go on from here as if he lay there.
void Fall(PlayedTogether& own) {
    Damage end(nullptr, 100000, DamageType::None);
    own.Hero().Health()->TakeDamage(end);
    EXPECT_TRUE(P2PGame::IsLocalHeroDead());
}

// For the host, who sends the enemies: nobody comes between the two.
bool SendEnemiesAway() {
    // Goes through a copy of the list, so that it does not matter if destroying an enemy changes
    // the list itself. The result is always true, which lets the call stand in a condition of
    // Until and so be repeated before each frame.
    for (const Ref<Unit>& unit : std::vector(UnitManager::Instance()->allUnits))
        if (unit && unit->Faction() == FactionType::Enemy) engine::Destroy(&unit->Owner());
    return true;
}

void WalkTo(PlayedTogether& own, float x) {
    // The product with the way is positive until he reaches x and negative beyond it, so
    // overshooting ends the walk too. From 5 to 0 the way is -5, and he stops once he is nearer
    // than 0.1. A way shorter than about 0.7 counts as done before the first step.
    const float way = x - own.Hero().X();
    const engine::Key key = way < 0 ? engine::Key::A : engine::Key::D;
    own.Hold(key, true);
    own.Until([&] { return SendEnemiesAway() && (x - own.Hero().X()) * way < 0.5f; }, 10);
    own.Hold(key, false);
}

TEST(P2PRevival, AnAdvertMultipliesLittlePayByMore) {
    // The pairs stand on both sides of each limit: up to 200 coins five times, up to 1000 three
    // times, and above that twice.
    for (const auto& [coins, times] : {std::pair(1, 5), {200, 5}, {201, 3}, {1000, 3}, {1001, 2}})
        EXPECT_EQ(P2PGame::RewardMultiplier(coins), times) << coins;
}

TEST(P2PRevival, WhoFallsPaysMoreEachTime) {
    tests::PlayTwoGames(
        [](PlayedTogether& host) {
            // One round for each of the guest's two falls. The host has to stay until the second
            // revival, because the end of his script closes his game and with it the link that the
            // guest still plays on.
            for (int i = 0; i < 2; ++i) {
                host.Until([&] { return SendEnemiesAway() && host.Game().PeerDead(); });
                host.Until([&] { return SendEnemiesAway() && !host.Game().PeerDead(); });
            }
        },
        [](PlayedTogether& guest) {
            guest.Run(3);
            guest.Tap(engine::Key::Space);
            guest.Run(0.15f);  // in the middle of a blow
            Fall(guest);
            guest.Run(15);  // he does not fade away meanwhile, like others
            // The first revival costs 200: 199 coins buy nothing and are left alone, 201 leave 1.
            // The second costs 500, so that 600 leave 100 further down.
            SetCoins(199);
            P2PGame::RequestSelfRevive();
            EXPECT_TRUE(guest.Game().LocalDead());
            EXPECT_EQ(P2PGame::Coins(), 199);
            SetCoins(201);
            P2PGame::RequestSelfRevive();
            EXPECT_FALSE(guest.Game().LocalDead());
            EXPECT_EQ(P2PGame::Coins(), 1);
            EXPECT_EQ(guest.Game().Revival().LocalRevivePrice(), 500);

            guest.Run(1);
            // He fell in the middle of a blow, so this shows that neither the blow nor the fall
            // still holds him: one second of walking must take him more than 3 to the left.
            const float before = guest.Hero().X();
            guest.Hold(engine::Key::A, true);
            guest.Run(1);
            guest.Hold(engine::Key::A, false);
            EXPECT_LT(guest.Hero().X(), before - 3) << "he walks as before";

            guest.Run(2);  // nothing hurts him yet
            SetCoins(600);
            Fall(guest);
            guest.Run(1);
            P2PGame::RequestSelfRevive();
            EXPECT_EQ(P2PGame::Coins(), 100);
            guest.Run(1);
            EXPECT_EQ(guest.problems, std::vector<std::string>());
        });
}

TEST(P2PRevival, APartnerPaysWhatWasAskedWhenItIsDone) {
    tests::PlayTwoGames(
        [](PlayedTogether& host) {
            host.Run(2);  // out of the elevator
            WalkTo(host, 0);
            int coins = 1000;
            SetCoins(coins);
            // The prices of the guest's first two falls. From 1000 coins the host goes to 800 and
            // then to 300, which is too little for the third fall.
            for (const int price : {200, 500}) {
                host.Until([&] { return SendEnemiesAway() && host.Game().PeerDead(); });
                host.Run(0.5f);
                host.Tap(engine::Key::Return);
                host.Run(0.5f);
                EXPECT_TRUE(host.Game().PeerDead()) << "he is too far away";
                WalkTo(host, host.Game().PeerHero()->ReferencePosition().x);
                host.Run(0.6f);
                // The second press must not pay again, which the exact sum below would show. The
                // revival may take up to a second, as the request has to reach the other device
                // and its answer has to come back.
                host.Tap(engine::Key::Return);
                host.Tap(engine::Key::Return);
                host.Until([&] { return !host.Game().PeerDead(); }, 1);
                EXPECT_EQ(P2PGame::Coins(), coins -= price);
                host.Run(0.5f);
                WalkTo(host, 0);
            }
            host.Until([&] { return SendEnemiesAway() && host.Game().PeerDead(); });
            P2PGame::RequestRescuePeer();
            host.Run(1);
            EXPECT_EQ(P2PGame::Coins(), coins) << "too few for a third time";
            EXPECT_TRUE(host.Game().PeerDead());
            EXPECT_EQ(host.problems, std::vector<std::string>());
        },
        [](PlayedTogether& guest) {
            // A sum that fits no price. It must stay the same through all three falls, since the
            // partner pays for the first two and nobody for the third, which is why the last round
            // does not wait to be revived.
            SetCoins(77);
            for (int i = 0; i < 3; ++i) {
                guest.Run(5);
                Fall(guest);
                if (i < 2) guest.Until([&] { return !guest.Game().LocalDead(); });
                EXPECT_EQ(P2PGame::Coins(), 77);
            }
            guest.Run(2);
            EXPECT_EQ(guest.problems, std::vector<std::string>());
        });
}

TEST(P2PRevival, WhenBothAreDownTheLastOfferBringsTheRunBack) {
    tests::PlayTwoGames(
        [](PlayedTogether& host) {
            SetCoins(50);
            Fall(host);
            // He fell first, and the offer comes only when the guest is down as well, about a
            // second later. He lacks 200 - 50 = 150 coins, and the way to decline stays hidden for
            // the first seconds of the five.
            host.Until([&] { return host.Game().GetGameOverInfo().CanRevive; });
            P2PGame::GameOverInfo offer = host.Game().GetGameOverInfo();
            EXPECT_EQ(offer.ReviveSecondsLeft, 5);
            EXPECT_FALSE(offer.ShowDecline);
            EXPECT_TRUE(offer.CanTopUp);
            EXPECT_EQ(offer.Shortfall, 150);
            host.Run(3.1f);
            EXPECT_TRUE(host.Game().GetGameOverInfo().ShowDecline);
            host.Until([&] { return !host.Game().PeerDead(); });
            host.Run(0.1f);
            offer = host.Game().GetGameOverInfo();
            EXPECT_FALSE(offer.CanRevive) << "he lies there as before, and his partner can help him";
            EXPECT_FALSE(offer.Final);
            // The price is still 200, as he has not been revived since his first fall. The offer
            // that ran out does not keep him from paying for himself once he has the coins.
            SetCoins(200);
            P2PGame::RequestSelfRevive();
            EXPECT_FALSE(host.Game().LocalDead());
            host.Run(1);
        },
        [](PlayedTogether& guest) {
            SetCoins(300);
            guest.Run(1);
            Fall(guest);
            // Half a second before the five seconds of the offer are over. Paying 200 of his 300
            // coins makes the run go on for both, though the host still lies there.
            guest.Run(4.5f);
            P2PGame::RequestSelfRevive();
            EXPECT_EQ(P2PGame::Coins(), 100);
            guest.Until([&] { return !guest.Game().PeerDead(); }, 3);
        });
}

TEST(P2PRevival, WhenNobodyPaysTheRunIsOverWithTheFirstWhoLeaves) {
    // Leaving must bring each of them to the menu with his coins untouched and with time running
    // again, which for the guest was stopped by the final end.
    const auto leave = [](PlayedTogether& own, int coins) {
        P2PGame::RequestBackToMenu();
        own.Until([] { return MenuControl::HasInstance() && !P2PMode::Active; });
        EXPECT_EQ(P2PGame::Coins(), coins);
        EXPECT_EQ(engine::Time::Scale(), 1);
        EXPECT_EQ(own.problems, std::vector<std::string>());
    };
    tests::PlayTwoGames(
        [&](PlayedTogether& host) {
            SetCoins(3);
            Fall(host);
            host.Until([&] { return host.Game().PeerDead(); });
            host.Run(6);
            EXPECT_FALSE(host.Game().GetGameOverInfo().Final);
            EXPECT_EQ(engine::Time::Scale(), 1) << "his partner may still come back";
            leave(host, 3);
        },
        [&](PlayedTogether& guest) {
            SetCoins(1000);
            Fall(guest);
            // The end becomes final for him when the host leaves, not when the seconds run out.
            // From then on 1000 coins do not help: the request is refused and nothing is taken.
            guest.Until([&] { return guest.Game().GetGameOverInfo().Final; });
            P2PGame::RequestSelfRevive();
            EXPECT_TRUE(guest.Game().LocalDead());
            EXPECT_EQ(engine::Time::Scale(), 0);
            leave(guest, 1000);
        });
}

// Adverts are the game's own posters here: one has to look at them for 15 seconds.
TEST(P2PRevival, AnAdvertPaysWhatIsMissingAndMultipliesWhatWasEarned) {
    tests::PlayTwoGames(
        [](PlayedTogether& host) {
            SetCoins(50);
            host.Run(1);
            Fall(host);
            host.Run(2);
            P2PGame::RequestAdRevive();
            // After 14 of the 15 seconds nothing has been paid out yet, and two more carry him
            // past the end. The advert stands for the missing 150 and his own 50 go towards the
            // price, so he is left with 0.
            host.Run(14);
            EXPECT_TRUE(host.Game().GetGameOverInfo().Busy);
            EXPECT_EQ(P2PGame::Coins(), 50);
            host.Run(2);
            EXPECT_FALSE(host.Game().GetGameOverInfo().Busy);
            EXPECT_FALSE(host.Game().LocalDead());
            EXPECT_EQ(P2PGame::Coins(), 0);

            host.Run(4);
            // At 150 coins the multiplier is 5, which makes 750 earned. The purse gains the other
            // 600, as the advert adds four times what the run had brought. Asking twice must not
            // multiply twice, and the advert has to run on while time stands still.
            DataManager::Instance()->SetCoinRun(150);
            Fall(host);
            host.Run(1);
            EXPECT_FALSE(host.Game().Revival().HasReviveOffer()) << "once a chapter";
            P2PGame::RequestAdRevive();
            engine::Time::SetScale(0);  // as at a final end
            P2PGame::RequestDoubleCoins();
            P2PGame::RequestDoubleCoins();
            host.Run(16);
            EXPECT_EQ(engine::Time::Scale(), 0);
            EXPECT_EQ(P2PGame::Coins(), 600);
            const P2PGame::GameOverInfo info = host.Game().GetGameOverInfo();
            EXPECT_EQ(info.CoinsEarned, 750);
            EXPECT_EQ(info.Undoubled, 0);
            EXPECT_EQ(host.problems, std::vector<std::string>());
        },
        [](PlayedTogether& guest) {
            SetCoins(0);
            guest.Run(1);
            Fall(guest);
            // The host starts his advert about 3 seconds into the scripts and is busy until about
            // 18. These looks fall at about 6, 11 and 16, all within it, and the wait after them
            // covers the end.
            for (int i = 0; i < 3; ++i) {
                guest.Run(5);
                EXPECT_TRUE(guest.Game().GetGameOverInfo().PeerOnBreak);
            }
            guest.Until([&] { return !guest.Game().PeerDead(); }, 5);
            guest.Run(0.1f);
            EXPECT_FALSE(guest.Game().GetGameOverInfo().PeerOnBreak);
            guest.Run(20);
            EXPECT_TRUE(P2PSession::Instance().IsLinked());
        });
}

TEST(P2PRevival, WhoFallsBehindHisCardsChoosesFirst) {
    tests::PlayTwoGames(
        [](PlayedTogether& host) {
            host.Until([&] { return SendEnemiesAway() && host.Game().PeerDead(); });
            host.Until([&] { return SendEnemiesAway() && !host.Game().PeerDead(); });
            host.Run(1);
        },
        [](PlayedTogether& guest) {
            guest.Run(2);
            SetCoins(200);
            PauseMenuContoller::Instance()->ToggleMenu(true);
            guest.Run(1);
            Fall(guest);
            // Ten presses at most, so that a menu that does not close fails the check below
            // instead of holding the test for ever. Choosing a card must not revive him: he pays
            // only afterwards, and two presses take the 200 once.
            for (int press = 0; press < 10 && PauseMenuContoller::IsOpen(); ++press) {
                guest.Tap(engine::Key::Space);
                guest.Run(1);
            }
            EXPECT_FALSE(PauseMenuContoller::IsOpen());
            EXPECT_TRUE(guest.Game().LocalDead());
            guest.Run(2);
            for (int press = 0; press < 2; ++press) guest.Tap(engine::Key::Return);
            EXPECT_FALSE(guest.Game().LocalDead());
            EXPECT_EQ(P2PGame::Coins(), 0);
        });
}

// He was back, with a full bar, and lay there for good: nobody could help him up, and the elevator waited for him.
TEST(P2PRevival, WhoFallsBehindHisCardsAndTakesFullHealthStandsUpUnlessHeOnlyWatches) {
    for (const bool isLeftBehind : {false, true}) {
        SCOPED_TRACE(isLeftBehind);
        tests::PlayedWithFriend run(/*isHost*/ false);
        run.Meet();
        run.game.Hero().Health()->SetCurrentHealth(1);
        PlayerPromotion::Instance()->promotionLevel = 1;
        Experience::Instance()->ReceivePromotion(true);
        run.Play(0.5f);
        run.Fall();
        // The friend's place is given relative to the hero, so from now on he is 16 above him,
        // four storeys of 4. This comes after the fall, and the card is chosen only when the game
        // has had a second to notice.
        if (isLeftBehind) run.beside.y = 16;
        run.Play(1);
        UpgradeCard& card = *UpgradeManager::Instance()->currentUpgradesList.at(0);
        // Everything below rests on this card being the one on offer, so the test stops here if it
        // is another.
        ASSERT_EQ(card.upgradeCardTypes, UpgradeCard::UpgradeCardTypes::FullHealth);
        engine::EventSystem::Select(&card.Owner());
        engine::EventSystem::Click(*run.game.Shown("SELECT"));
        run.Play(1);
        EXPECT_FALSE(PauseMenuContoller::IsOpen());
        EXPECT_EQ(P2PGame::Find()->LocalDead(), isLeftBehind);
        const float x = run.game.Hero().X();
        run.game.Hold(engine::Key::A, true);
        run.Play(0.6f);
        // He who stands up walks more than 1 to the left in this time. He who only watches must
        // not, although he took the same card.
        EXPECT_EQ(run.game.Hero().X() < x - 1, !isLeftBehind);
    }
}

TEST(P2PRevival, WhoIsLeftFarBelowOnlyWatches) {
    tests::PlayTwoGames(
        [](PlayedTogether& host) {
            host.Run(2);
            // The heights are 4 * 2 + 1 = 9 and 4 * 4 + 1 = 17, with three seconds at each. The
            // guest, who fell meanwhile, is still at the bottom after the first and asks for his
            // revival during the second, when he is already too far below.
            for (const int storey : {2, 4}) {  // 8 and 16 above him
                host.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition(
                    {0, 4 * static_cast<float>(storey) + 1, 0});
                for (float t = 0; t < 3; t += tests::Played::FrameTime) {
                    SendEnemiesAway();
                    host.Frame();
                }
            }
            EXPECT_NEAR(host.Game().PeerHero()->ReferencePosition().y, host.Hero().Position().y, 2);
            EXPECT_GT(host.Game().PeerHero()->ReferencePosition().z, 5) << "out of his reach";
            Fall(host);
            host.Run(1);
            SetCoins(200);
            P2PGame::RequestSelfRevive();
            host.Run(1);
        },
        [](PlayedTogether& guest) {
            SetCoins(1000);
            guest.Run(1);
            Fall(guest);
            guest.Run(3);
            EXPECT_LT(guest.Hero().Position().y, 1);
            guest.Run(3);
            P2PGame::RequestSelfRevive();
            EXPECT_TRUE(guest.Game().LocalDead());
            EXPECT_EQ(P2PGame::Coins(), 1000);
            guest.Until([&] { return guest.Game().PeerDead(); });
            EXPECT_TRUE(CameraManager::Instance()->IsOnScreen(guest.Game().PeerHero()->ReferencePosition(), 0, 0));
            guest.Run(0.1f);
            EXPECT_FALSE(guest.Game().Revival().HasReviveOffer());
            guest.Until([&] { return !guest.Game().PeerDead(); });
            EXPECT_EQ(guest.problems, std::vector<std::string>());
        });
}

TEST(P2PRevival, TheNextChapterBeginsWithBothAliveAndTheCoinsOfTheRun) {
    const auto play = [](PlayedTogether& own) {
        own.Run(2);
        DataManager& profile = *DataManager::Instance();
        profile.SetCoinRun(30);
        if (P2PMode::IsHost) Fall(own);
        own.Run(1);
        profile.SetCurrentLevel(profile.CountFloor);
        own.Run(1);
        EXPECT_TRUE(P2PGame::TryFinishChapter());
        // Holds on to the old game and waits until it is gone. Without this the next wait could be
        // met by the game of the finished chapter, and the checks would look at the wrong run.
        own.Until([before = Ref(own.Game())] { return !before; });
        own.Until([] { return P2PGame::Find() && P2PGame::Find()->PeerHero(); });
        own.Run(3);
        EXPECT_FALSE(own.Game().LocalDead());
        EXPECT_FALSE(own.Game().PeerDead());
        EXPECT_EQ(own.Game().Revival().CoinsEarned(), 30);
    };
    tests::PlayTwoGames(play, play);
}

TEST(P2PRevival, WhoFellInTheElevatorComesBackInFrontOfIt) {
    tests::PlayTwoGames(
        [](PlayedTogether& host) {
            host.Until([&] { return SendEnemiesAway() && host.Game().PeerDead(); });
            host.Until([&] { return SendEnemiesAway() && !host.Game().PeerDead(); });
            host.Run(2);
        },
        [](PlayedTogether& guest) {
            guest.Run(2);
            const Elevator& up = *LevelGenerator::Instance()->GetFloorByIndex(2)->Elevator();
            // Calls what the button leads to, with the hero as the one who stands there, instead
            // of walking him to it. A depth of 3 means that he is inside, and after the revival he
            // must be back at 0, where the others walk.
            P2PGame::OnElevatorButton(*up.EnterElevatorTrigger()->GetComponentInChildren<ElevatorEnterTrigger>(true),
                                      {Ref(guest.Hero().Movement())});
            guest.Run(1);
            EXPECT_NEAR(guest.Hero().Position().z, 3, 0.2f);
            Fall(guest);
            guest.Run(2);
            SetCoins(200);
            P2PGame::RequestSelfRevive();
            guest.Run(1);
            EXPECT_NEAR(guest.Hero().Position().z, 0, 0.1f);
        });
}

// The other device is a script, and it lies.
class RevivalLies : public testing::Test, public tests::PlayedWithFriend {
protected:
    // Sent as its number, 0 to 2, so the order is part of what goes over the link.
    enum Kind { Offer, Request, Result };

    RevivalLies() { Meet(); }
    void Say(int kind, int price) {
        mate.Say(P2PProtocol::Revive, [=](P2PWriter& writer) {
            writer.WriteByte(static_cast<uint8_t>(kind));
            if (kind == Result) writer.WriteBool(true);
            writer.WriteInt(price);
        });
        Play(0.05f);
    }
};

TEST_F(RevivalLies, MoveNoCoinsThatNobodyHasAgreedToPay) {
    SetCoins(1000);
    // The poses that Play sends now say that he is dead. Until the hero has agreed to a price, a
    // result of any amount must leave the coins alone.
    health = 0;
    Play(0.2f);
    ASSERT_TRUE(P2PGame::Find()->PeerDead());
    for (const int amount : {500, -500, 0}) Say(Result, amount);
    EXPECT_EQ(P2PGame::Coins(), 1000);

    // Throws away what was sent before, so that the frames looked at below are answers to these
    // offers.
    mate.TakeFrames();
    for (const int price : {-200, 0, 1, 201, 2000000000}) {
        Say(Offer, price);
        P2PGame::RequestRescuePeer();
        Play(0.05f);
        for (const tests::Friend::Frame& frame : mate.TakeFrames())
            EXPECT_NE(frame.kind, P2PProtocol::Revive) << "no such price";
    }
    Say(Offer, 500);
    P2PGame::RequestRescuePeer();
    Say(Offer, 1000);  // after he has agreed
    // He agreed to 500, and the later offer of 1000 does not change that. Only a result of exactly
    // 500 is paid, and the second one finds nothing left to pay: 1000 - 500 = 500.
    for (const int amount : {1000, -500, 501}) Say(Result, amount);
    EXPECT_EQ(P2PGame::Coins(), 1000);
    Say(Result, 500);
    Say(Result, 500);
    EXPECT_EQ(P2PGame::Coins(), 500) << "once";
}

TEST_F(RevivalLies, ReviveNobodyAtAPriceThatHeDidNotSay) {
    // A request to one who lives must not count as a revival, or his price would already have
    // risen to 500. Once he lies there, only the 200 that he himself would ask brings him back.
    Say(Request, 200);
    EXPECT_EQ(P2PGame::Find()->Revival().LocalRevivePrice(), 200) << "he lives";
    Fall();
    for (const int price : {0, -1, 500}) Say(Request, price);
    EXPECT_TRUE(P2PGame::IsLocalHeroDead());
    Say(Request, 200);
    EXPECT_FALSE(P2PGame::IsLocalHeroDead());
    EXPECT_EQ(P2PGame::Find()->Revival().LocalRevivePrice(), 500);
}

TEST_F(RevivalLies, LeadNobodyOutOfTheTower) {
    Fall();
    // Counted from the hero's own place, so the friend claims to be 900 higher however far he has
    // followed. He may climb after him, but has to stay below 25.
    beside = {0, 900, 0};
    Play(3);
    EXPECT_GT(game.Hero().Position().y, 10) << "he follows";
    EXPECT_LT(game.Hero().Position().y, 25);
}

}  // namespace
