// Two players on their way up: floors that are alike, the meeting in the elevator, the next chapter, and the end.
#include "engine/assets/assets.h"
#include "engine/physics/rigid_body.h"
#include "game/character/character_physics.h"
#include "game/combat/damage.h"
#include "game/coop/link/p2p_launcher.h"
#include "game/moves/character_movement_state.h"
#include "game/progression/experience.h"
#include "game/progression/move_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/player_promotion.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/tower/floors/level_generator.h"
#include "game/ui/run_end/game_over_ui.h"
#include "tests/game/coop/game/climber_of_two.h"
#include "tests/game/coop/game/played_with_friend.h"
#include "tests/game/coop/game/two_games.h"

using namespace game;
using tests::Climber;

namespace {

// All that stands on a floor, in its order, but for fighters and what falls or swings: name and place of each.
void Tell(const engine::SceneObject& object, std::vector<std::string>& into) {
    // What hangs below such an object is left out with it, since its place would depend on the
    // frame in which it is looked at.
    if (object.GetComponent<Unit>() || object.GetComponent<engine::RigidBody>()) return;
    char place[64];
    const engine::Vec3 at = object.Position();
    // Two decimals, so that tiny differences in the arithmetic do not count as another floor.
    std::snprintf(place, sizeof place, " %.2f %.2f %.2f", at.x, at.y, at.z);
    into.push_back(object.GetName() + place + (object.IsActive() ? "" : " off"));
    // Parents come before their children and these in their order, so the same things in another
    // order are a difference too.
    for (size_t i = 0; i < object.ChildCount(); ++i) Tell(object.Child(i), into);
}

// Of each floor of a chapter.
std::vector<std::vector<std::string>> Build(int chapter, bool isHost, int pastSeed) {
    // Host and guest start with another seed, another chapter and another difficulty of their own.
    // None of that may show in the floors.
    tests::Played game("Boot", {.headless = true}, pastSeed, [&] {
        GamePrefs::SetInt(SavedKeys::keyGame, 0);
        GamePrefs::SetInt(SavedKeys::updateVersion, 1);
        GamePrefs::SetInt(SavedKeys::currentChap, isHost ? 0 : 2);
        GamePrefs::SetInt(SavedKeys::difficulty, isHost ? 0 : 2);
    });
    game.Run(isHost ? 12 : 6);  // a first start fights
    // The one thing both have in common is this number; the time played before has drawn unlike
    // amounts of chance.
    P2PMode::BeginRun(isHost, 1234567);
    while (P2PMode::ChapterIndex() < chapter) P2PMode::BeginNextChapter();
    P2PLauncher::StartNextChapter();
    while (!P2PGame::Find() || LoadScene::Instance()->IsLoading()) game.Frame();
    LevelGenerator& tower = *LevelGenerator::Instance();
    std::vector<std::vector<std::string>> floors;
    // The size of floors is also the index of the next floor to tell. A floor is told once, soon
    // after it was built, so it does not matter if a later level removes it. This relies on
    // Floors() keeping its places.
    const auto tellNew = [&] {
        game.Frame();
        for (size_t i = floors.size(); i < tower.Floors().size(); ++i) {
            floors.emplace_back();
            Tell(tower.Floors()[i]->Owner(), floors.back());
        }
    };
    tellNew();
    for (int level = 1; level < DataManager::Instance()->CountFloor; ++level) {
        const float y = 12.0f * static_cast<float>(level);
        // Level 1 starts at floor 3, builds up to min(25, 12 + 20) = 25 and removes what is below
        // 12 - 11 = 1.
        tower.P2PApplyGeneration(3 * level, std::min(25.0f, y + 20), y - 11, level);
        tellNew();
    }
    return floors;
}

TEST(P2PGameTower, BothDevicesBuildAlikeWhateverWasPlayedBefore) {
    for (int chapter = 0; chapter < 4; ++chapter) {
        SCOPED_TRACE("chapter " + std::to_string(chapter));
        const auto host = Build(chapter, /*isHost*/ true, 5), guest = Build(chapter, /*isHost*/ false, 6);
        // 35 levels of three floors. With fewer on one side the loop below would read past the
        // end.
        ASSERT_EQ(host.size(), 105u);
        ASSERT_EQ(guest.size(), 105u);
        for (size_t floor = 0; floor < host.size(); ++floor) {
            SCOPED_TRACE("floor " + std::to_string(floor) + " " + host[floor][0]);
            // Two empty lists would be alike as well.
            EXPECT_GT(host[floor].size(), 20u);
            // With both ends given it also stops where the shorter list ends. Alike means that
            // both are at their end; otherwise the first difference is told, or "nothing" for the
            // side that has no more.
            const auto [a, b] =
                std::mismatch(host[floor].begin(), host[floor].end(), guest[floor].begin(), guest[floor].end());
            if (a == host[floor].end() && b == guest[floor].end()) continue;
            ADD_FAILURE() << "the host has " << (a == host[floor].end() ? "nothing" : *a) << ", the guest "
                          << (b == guest[floor].end() ? "nothing" : *b);
        }
    }
}

// Short chapters, in which now one falls, now the other, now both. LEVELS=35 plays whole ones: with five values of
// SEED, twenty.
TEST(P2PGameTower, ChapterAfterChapterUntilTheMenu) {
    const int levels = tests::Asked("LEVELS", 2);
    const auto climb = [=](tests::PlayedTogether& game) {
        Climber climber(game);
        climber.standsUp = true;
        // Both devices need the same count, for it decides which elevator leads out of the
        // chapter.
        DataManager::Instance()->CountFloor = levels;
        for (int chapter = 0; chapter < 4; ++chapter) {
            SCOPED_TRACE("chapter " + std::to_string(chapter));
            ASSERT_EQ(P2PMode::ChapterIndex(), chapter);
            ASSERT_EQ(Climber::Level(), 0);
            climber.Rest(3);
            for (int level = 0; level < levels; ++level) {
                // The two lowest bits count. With two levels, chapter 0 gives 0 and 2, nobody and
                // then the guest; chapter 1 gives 1 and 3; chapter 2 gives 2 and 4, and 4 has
                // neither bit; chapter 3 gives 3 and 5, both and then the host.
                const int falls = level * 2 + chapter;  // 1: the host, 2: the guest, 3: both
                if (falls & (P2PMode::IsHost ? 1 : 2)) climber.Fall();
                ASSERT_TRUE(climber.ClimbLevel());
                // The last elevator leads out of this tower, so there is no next floor to compare.
                if (level + 1 == levels) break;
                const Unit& highest = *P2PMode::PickAnchorHero(nullptr);
                // After level 0 somebody has to be on floor 3 at least, the first of level 1.
                EXPECT_GE(highest.Floor(), 3 * level + 3);
                if (levels > 2) std::printf("chapter %d level %d\n", chapter, level + 1);
                std::fflush(nullptr);
            }
            // Somebody stood in the way out of an elevator: the game says so and goes on.
            std::erase_if(game.problems, [](const std::string& text) { return text.starts_with("How did this take"); });
            EXPECT_EQ(game.problems, std::vector<std::string>());
            if (chapter == 3) break;
            // The index alone is not enough: the next round needs the new scene and the partner in
            // it.
            ASSERT_TRUE(game.Until([=] {
                return P2PMode::ChapterIndex() == chapter + 1 && !LoadScene::Instance()->IsLoading() &&
                       P2PGame::Find() && P2PGame::Find()->PeerHero();
            })) << P2PGame::ChapterDebug();
        }
        EXPECT_TRUE(game.Until([] { return !P2PMode::Active; })) << P2PGame::ChapterDebug();
        DataManager::Instance()->CountFloor = 35;  // or the run that he has alone would be over
        EXPECT_TRUE(game.Until([] { return MenuControl::HasInstance() && !LoadScene::Instance()->IsLoading(); }));
        EXPECT_EQ(P2PSession::Instance().State(), P2PState::Idle);
    };
    // Both climb over a slow link on which some messages come late, so the meeting in the elevator
    // cannot count on good timing.
    tests::PlayTwoGames(climb, climb, {.delayFrames = 6, .lateShare = 0.05f});
}

// They stood open for good on the guest's device.
TEST(P2PGameTower, TheDoorsShutBehindWhoComesOutOfThem) {
    const auto play = [](tests::PlayedTogether& game) {
        const Elevator& elevator = *Climber::Tower().GetFloor(0)->Elevator();
        Climber climber(game);
        climber.Rest(1.5f);
        bool wasOpen = false;
        for (int i = 0; i < 20; ++i) {
            // Looks twice a second for ten seconds. That the door was seen open matters, or one
            // that never opened would pass as shut.
            climber.Rest(0.5f);
            wasOpen |= !elevator.IsClosed();
        }
        EXPECT_TRUE(wasOpen);
        EXPECT_TRUE(elevator.IsClosed());
    };
    tests::PlayTwoGames(play, play);
}

// The key that steps out of the elevator is also one that presses buttons.
TEST(P2PGameTower, WhoWaitsInTheElevatorMayTakeABreak) {
    const auto play = [](tests::PlayedTogether& game) {
        Climber climber(game);
        const auto isOpen = [&] { return climber.OpenWayUp(0); };
        for (int i = 0; i < 100 && !isOpen(); ++i) {
            // Four tries on a floor, then the next one: i from 0 to 3 is floor 0, 4 to 7 floor 1,
            // 8 to 11 floor 2, and 12 begins at floor 0 again. The way up opens when the fighters
            // are beaten, wherever they are.
            climber.GoTo(i / 4 % 3, 0);
            climber.StrikeDown();
        }
        ASSERT_TRUE(isOpen());
        // The host stays in the game meanwhile and does not enter, for with both inside the
        // elevator would leave.
        if (P2PMode::IsHost) return climber.Rest(6);
        climber.GoTo(2, isOpen()->Owner().Position().x);
        isOpen()->EnterElevatorNow();
        climber.Rest(0.5f);
        ASSERT_TRUE(P2PGame::LocalInsideElevator());
        game.Tap(engine::Key::Escape);
        game.Run(0.5f);
        // With the menu open this key belongs to the menu and must not take him out of the
        // elevator.
        game.Tap(engine::Key::E);
        game.Run(0.5f);
        EXPECT_TRUE(P2PGame::LocalInsideElevator()) << "he only wanted a break";
        game.Tap(engine::Key::Escape);
        game.Run(0.5f);
        EXPECT_TRUE(P2PGame::LocalInsideElevator());
        game.Tap(engine::Key::Escape);
        game.Run(0.5f);
        // The button of the menu that leads to the elevator must leave him where he is.
        engine::EventSystem::Click(*game.Shown("Elevator"));
        game.Run(0.5f);
        EXPECT_EQ(game.Hero().Floor(), 2) << "he is in the elevator already";
        // No Escape came before this one, so the test also needs the click to have ended the
        // break: now the key steps out.
        game.Tap(engine::Key::E);
        game.Run(0.5f);
        EXPECT_FALSE(P2PGame::LocalInsideElevator());
        EXPECT_EQ(game.problems, std::vector<std::string>());
    };
    tests::PlayTwoGames(play, play);
}

// In the first chapter the guest lies on the floor from the beginning, in the second the host.
TEST(P2PGameTower, WhoHasFallenComesAlongAndLivesInTheNextChapter) {
    const auto play = [](tests::PlayedTogether& game) {
        Climber climber(game);
        DataManager::Instance()->CountFloor = 3;
        for (int chapter = 0; chapter < 2; ++chapter) {
            SCOPED_TRACE("chapter " + std::to_string(chapter));
            const bool falls = P2PMode::IsHost == (chapter == 1);
            climber.Rest(3);
            if (falls) climber.Fall();
            // Each side waits until it knows of the fall, the one of his own, the other of his
            // partner's. Otherwise the climb could begin with two living heroes.
            ASSERT_TRUE(game.Until([&] { return falls ? game.Game().LocalDead() : game.Game().PeerDead(); }));
            for (int level = 0; level < 3; ++level) {
                ASSERT_TRUE(climber.ClimbLevel());
                // The ride takes the fallen one along but does not revive him; that comes with the
                // next chapter.
                EXPECT_EQ(game.Game().LocalDead(), falls);
                if (level == 2) break;
                // The tower starts with four floors and the first ride adds three. The second adds
                // two, as three levels end at 9.
                EXPECT_EQ(std::ssize(Climber::Tower().Floors()), level == 0 ? 7 : 9);  // above is only the roof
                // The one who lives, seen from both sides: his own hero there, the partner's
                // puppet here.
                const Unit& rider = falls ? *game.Game().PeerHero()->Unit() : game.Hero();
                EXPECT_EQ(rider.Floor(), 3 * level + 3);
            }
            ASSERT_TRUE(game.Until([=] {
                return P2PMode::ChapterIndex() == chapter + 1 && P2PGame::Find() && P2PGame::Find()->PeerHero();
            })) << P2PGame::ChapterDebug();
            EXPECT_FALSE(game.Game().LocalDead());
        }
        EXPECT_EQ(game.problems, std::vector<std::string>());
    };
    tests::PlayTwoGames(play, play);
}

// Whoever is left reads why, and finds his coins and the run that he has alone as they were. ALL=1 tries each way to go
// at each moment.
TEST(P2PGameTower, WhoIsLeftComesHome) {
    enum Moment { Ride, Barrier, Load };
    enum Leaver { Host, Guest, Nobody };  // the last: the guest's program dies
    // Brings both to the moment at which one goes: during the ride, while one waits for the other
    // at the end of the chapter, or as the next scene loads. A failed ASSERT ends this lambda but
    // not its caller.
    const auto reach = [](tests::PlayedTogether& game, Moment moment, bool leaves) {
        Climber climber(game);
        // With a single level the first ride is already the last one and leads out of the chapter.
        if (moment != Ride) DataManager::Instance()->CountFloor = 1;
        // The short rest keeps the ride from being over before somebody leaves.
        ASSERT_TRUE(climber.ClimbLevel(/*restAfter*/ 0.3f));
        if (moment == Ride) return;
        if (moment == Barrier && leaves) GameOverUI::Instance()->Owner().SetActive(false);  // he is not through yet
        if (moment == Barrier) return climber.Rest(12);
        EXPECT_TRUE(game.Until([] { return LoadScene::Instance()->IsLoading(); }));
    };
    const auto findHome = [](tests::PlayedTogether& game, int coins) {
        EXPECT_TRUE(game.Until([] { return MenuControl::HasInstance() && !LoadScene::Instance()->IsLoading(); }));
        EXPECT_FALSE(P2PMode::Active);
        EXPECT_EQ(engine::Time::Scale(), 1);
        EXPECT_EQ(DataManager::Instance()->Coin(), coins);
        EXPECT_EQ(DataManager::Instance()->CurrentChap(), 0);
        EXPECT_EQ(DataManager::Instance()->CurrentLevel(), tests::PlayedTogether::SoloLevel);
    };
    const auto play = [&](tests::PlayedTogether& game, Moment moment, Leaver leaver) {
        // True on the host if the host leaves, and on the guest in both other cases, as it is his
        // program that dies for Nobody.
        const bool leaves = P2PMode::IsHost == (leaver == Host);
        reach(game, moment, leaves);
        // Ends the process without destructors or exit handlers, so no farewell is sent and the
        // host has to notice the silence.
        if (leaves && leaver == Nobody) ::_exit(0);
        // Read after the climb, which may have earned some, and before the end of the shared run,
        // which must not change them.
        const int coins = DataManager::Instance()->Coin();
        if (!leaves) {
            game.Until([] { return P2PSession::Instance().State() == P2PState::Failed; });
            // A farewell and a lost connection end in the same state; the text is what tells them
            // apart.
            EXPECT_EQ(P2PSession::Instance().StatusText(),
                      leaver == Nobody ? "Connection lost." : "The other player left the game.");
            game.Until([] { return P2PGame::Find() && P2PGame::Find()->GetGameOverInfo().Final; });
        }
        DataManager::Instance()->CountFloor = 35;  // or the run that he has alone would be over
        P2PGame::RequestBackToMenu();
        findHome(game, coins);
        EXPECT_EQ(game.problems, std::vector<std::string>());
    };
    for (const Moment moment : {Ride, Barrier, Load})
        for (const Leaver leaver : {Host, Guest, Nobody}) {
            // Without ALL three of the nine pairs are played: the host leaves during the ride, the
            // guest at the barrier, and the guest's program dies during the load.
            if (static_cast<int>(moment) != static_cast<int>(leaver) && !tests::IsAsked("ALL")) continue;
            SCOPED_TRACE("moment " + std::to_string(moment) + ", leaver " + std::to_string(leaver));
            const auto script = [&](tests::PlayedTogether& game) { play(game, moment, leaver); };
            tests::PlayTwoGames(script, script);
        }
}

// ---- a partner who lies

constexpr float NaN = std::numeric_limits<float>::quiet_NaN();

// The same four values in the same order as P2PApplyGeneration takes them, so a test can ask for
// floors as a host would.
void SayFloors(tests::Friend& other, int fromFloor, float untilY, float removeBelowY, int level) {
    other.Say(P2PProtocol::LevelGen, [=](P2PWriter& writer) {
        writer.WriteInt(fromFloor);
        writer.WriteFloat(untilY);
        writer.WriteFloat(removeBelowY);
        writer.WriteInt(level);
    });
}
// Two bytes carry the index, so 65535 is the greatest floor that can be named.
void SayElevator(tests::Friend& other, uint8_t kind, int index) {
    other.Say(P2PProtocol::Elevator, [=](P2PWriter& writer) {
        writer.WriteByte(kind);
        writer.WriteUShort(static_cast<uint16_t>(index));
    });
}
// The first byte of an elevator message, from 0 for Open to 3 for Go.
enum : uint8_t { Open, Inside, Went, Go };

void TellLies(tests::Friend& other) {
    // Once as the height to build up to, from a floor far too high, and once as the height to
    // remove below, where a great value would take away the whole tower.
    for (const float height : {engine::Infinity, -engine::Infinity, NaN, 1e30f, 9999.0f})
        for (const int level : {-1, 0, 2, 34, 35, 100000}) {
            SayFloors(other, 1 << 30, height, -100, level);
            SayFloors(other, -1, 25, height, level);
        }
    for (int index = 0; index < 65536; ++index)  // one by one they would hold up the game for minutes
        if (index != 5) SayElevator(other, Open, index);
    // Floor 2 is missing here because it is the true way up from level 0, and that word would
    // rightly move the hero. 104 is the last floor of a whole chapter.
    for (const int index : {0, 1, 3, 4, 104, 32767, 32768, 65535}) SayElevator(other, Went, index);
    // Counts in an int, as a byte would never reach 256 and the loop would not end.
    for (int kind = Go; kind < 256; ++kind) SayElevator(other, static_cast<uint8_t>(kind), 65535);
    // No content at all, so whoever reads it runs out of bytes at the first value.
    for (const uint8_t kind : {P2PProtocol::LevelGen, P2PProtocol::Elevator, P2PProtocol::ChapterReady})
        other.Say(kind);
    for (int chapter = 0; chapter < 256; ++chapter)
        other.Say(P2PProtocol::ChapterReady,
                  [=](P2PWriter& writer) { writer.WriteByte(static_cast<uint8_t>(chapter)); });
}

TEST(P2PGameTower, LiesBuildNoFloorsAndMoveNobody) {
    for (const bool isHost : {true, false}) {
        SCOPED_TRACE(isHost ? "to the host" : "to the guest");
        tests::PlayedWithFriend run(isHost);
        run.Meet();
        const engine::Vec3 place = run.game.Hero().Position();
        TellLies(run.mate);
        run.Play(7);
        // The four floors of the beginning: none were added, and the loop below makes sure that
        // none were destroyed while their places stayed.
        EXPECT_EQ(Climber::Tower().Floors().size(), 4u);
        for (const Ref<FloorHolder>& floor : Climber::Tower().Floors()) EXPECT_TRUE(floor);
        EXPECT_EQ(Climber::Level(), 0);
        EXPECT_LT(Distance(run.game.Hero().Position(), place), 2);
        EXPECT_EQ(P2PGame::ChapterDebug(), "chapter=0 localReady=false peerReady=false starting=false");
        // The right next floor and level, with an absurd height. The guest builds the three floors
        // of level 1 and no more, 4 + 3 = 7; the host takes no such orders.
        SayFloors(run.mate, 3, 9999, -100, 1);
        run.Play(0.1f);
        EXPECT_EQ(Climber::Tower().Floors().size(), isHost ? 4u : 7u) << "he may be there first, but builds one level";
    }
}

// Revived as the other one gave him up: that elevator rides no more.
TEST(P2PGameTower, WhoIsLeftBehindAliveComesAfter) {
    tests::PlayedWithFriend run(/*isHost*/ false);
    run.Meet();
    // Floor 2 is the top of level 0. The first word takes him to floor 3, and the repeated ones
    // must not count as rides from level 1.
    for (int i = 0; i < 3; ++i) SayElevator(run.mate, Went, 2);
    run.Play(1);
    EXPECT_EQ(Climber::Level(), 1) << "one ride counts once";
    EXPECT_EQ(run.game.Hero().Floor(), 3);
    // Three equal orders give 4 + 3 = 7 floors, not 13.
    for (int i = 0; i < 3; ++i) SayFloors(run.mate, 3, 25, 1, 1);
    run.Play(1);
    EXPECT_EQ(Climber::Tower().Floors().size(), 7u);
}

// He stepped out as the host came in, for a promotion. The ride took back what was lent to him, and with that move went
// all that his keys could reach: neither of the two got any further.
TEST(P2PGameTower, WhoIsAskedAsTheElevatorLeavesComesAfter) {
    tests::PlayedWithFriend run(/*isHost*/ false);
    run.Meet();
    // A move that is merely lent: the ride takes it back, and that is to happen while the
    // promotion is asking about his moves.
    MoveManager::Instance()->AddMoveToListAtCurrentPosition(engine::Assets::Get<CharacterMovementState>("Axe"),
                                                            *run.game.Hero().Movement(), /*isTemporary*/ true);
    SayElevator(run.mate, Open, 2);
    run.Play(2.5f);
    const Ref<SceneObject>& entry = Climber::TopOfLevel(0).Elevator()->EnterElevatorTrigger();
    // Puts him at the elevator without a fight, then gives him a moment to settle before he
    // enters.
    run.game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({entry->Position().x, 9, 0});
    run.Play(0.5f);
    // The same call goes in the first time and out the second, which leaves him outside with the
    // elevator still open.
    for (const bool isInside : {true, false}) {
        entry->GetComponentInChildren<ElevatorEnterTrigger>()->EnterElevatorNow();
        run.Play(0.2f);
        ASSERT_EQ(P2PGame::LocalInsideElevator(), isInside);
    }
    PlayerPromotion::Instance()->promotionLevel = 2;  // a move becomes better
    Experience::Instance()->ReceivePromotion(true);
    run.Play(0.1f);
    // Both words come right behind the promotion, so the ride begins while its menu is open.
    for (const uint8_t word : {Go, Went}) SayElevator(run.mate, word, 2);
    run.Play(4);
    // He is brought up although he stood outside, and the question is still open when he arrives.
    EXPECT_EQ(run.game.Hero().Floor(), 3);
    ASSERT_TRUE(PauseMenuContoller::IsOpen());
    // The menu must still obey the keys after the ride: one step to the side, then Space twice to
    // choose and confirm, with time between for it to follow.
    for (const engine::Key key : {engine::Key::RightArrow, engine::Key::Space, engine::Key::Space}) {
        run.game.Tap(key);
        run.Play(0.7f);
    }
    EXPECT_FALSE(PauseMenuContoller::IsOpen());
}

// The word may be faster than the floor.
TEST(P2PGameTower, AnElevatorOpensAsSoonAsItStands) {
    tests::PlayedWithFriend run(/*isHost*/ false);
    run.Meet();
    // He has floors 0 to 3 so far, so nothing with the number 5 stands yet and the word has to be
    // kept.
    SayElevator(run.mate, Open, 5);
    run.Play(4);
    // Builds floors 4 to 6 and removes nothing, as all is above -100. Open is not said again, so
    // the entry can be active only through the earlier word.
    SayFloors(run.mate, 3, 25, -100, 1);
    run.Play(0.1f);
    const Ref<SceneObject>& entry = Climber::TopOfLevel(1).Elevator()->EnterElevatorTrigger();
    run.Play(0.1f);
    EXPECT_TRUE(entry->IsActiveInHierarchy());
}

// The other device may be in the next chapter already, where others have the same numbers.
TEST(P2PGameTower, WhoIsThroughSaysNothingElse) {
    tests::PlayedWithFriend run(/*isHost*/ true);
    run.Meet();
    // Makes floor 2 the top of the last level, so the ride that the friend reports next ends the
    // chapter.
    DataManager::Instance()->CountFloor = 1;
    SayElevator(run.mate, Went, 2);
    const auto isReady = [] { return P2PGame::ChapterDebug().find("localReady=true") != std::string::npos; };
    for (int i = 0; i < 30 && !isReady(); ++i) run.Play(0.5f);
    ASSERT_TRUE(isReady());
    run.Play(0.1f);
    // Throws away what was sent before he was through; from here on the frames count.
    run.mate.TakeFrames();
    // Units that vanish would normally be news for the partner, so this tempts the host to speak
    // of them.
    for (const Ref<Unit>& unit : std::vector(UnitManager::Instance()->allUnits))
        if (unit && unit->Faction() != FactionType::Hero) Destroy(&unit->Owner());
    run.Play(3);
    // Repeating that he is ready and keeping the link alive are all he may do while he waits.
    for (const tests::Friend::Frame& frame : run.mate.TakeFrames())
        EXPECT_TRUE(frame.kind == P2PProtocol::ChapterReady || frame.kind == P2PProtocol::Ping) << int(frame.kind);
    // The friend is ready for chapter 1 too. With both ready it begins, and both marks are cleared
    // for the next meeting.
    run.mate.Say(P2PProtocol::ChapterReady, [](P2PWriter& writer) { writer.WriteByte(1); });
    run.Play(1);
    EXPECT_EQ(P2PGame::ChapterDebug(), "chapter=1 localReady=false peerReady=false starting=false");
}

}  // namespace
