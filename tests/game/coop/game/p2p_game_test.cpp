/*
 * Checks what two players see of each other and what their keys may do, in two linked games or in
 * one game with a scripted friend. The paired tests run one script on both sides and branch on
 * P2PMode::IsHost, so a limit holds for the real hero and for his puppet alike. The tests with a
 * friend measure how far the hero gets while a key is held, during a break, after a present and as
 * a move is placed. The last test goes through three shared runs and a lone one in the same two
 * programs.
 */
#include "engine/assets/assets.h"
#include "game/combat/presents/bonus_present.h"
#include "game/coop/link/p2p_launcher.h"
#include "game/progression/experience.h"
#include "game/progression/move_manager.h"
#include "game/progression/move_settings.h"
#include "game/progression/upgrade_card.h"
#include "game/progression/upgrade_manager.h"
#include "game/ui/settings/pause_menu.h"
#include "tests/game/coop/game/played_with_friend.h"
#include "tests/game/coop/game/two_games.h"

using namespace game;

namespace {

TEST(P2PGame, ShowsWhereTheOtherPlayerIs) {
    // Gives the x of the partner minus the own one, so the sign tells the side. The host goes left
    // and must find the guest more than 1 to the right; the guest goes right and must find the
    // host more than 1 to the left.
    const auto compare = [](tests::PlayedTogether& own, engine::Key way) {
        own.Run(2);
        own.Hold(way, true);
        own.Run(0.7f);  // no farther: somebody may stand in the way
        own.Hold(way, false);
        EXPECT_TRUE(own.Game().PeerReady());
        std::string all;
        P2PGame::DumpUnits(all);
        EXPECT_NE(all.find(P2PMode::IsHost ? "#1 hero1 own" : "#1 hero1 PUPPET"), std::string::npos) << all;
        EXPECT_NE(all.find(P2PMode::IsHost ? "#2 hero2 PUPPET" : "#2 hero2 own"), std::string::npos) << all;
        EXPECT_EQ(own.problems, std::vector<std::string>());
        return own.Game().PeerHero()->ReferencePosition().x - own.Game().LocalHero()->ReferencePosition().x;
    };
    // They come out of one elevator, at a wall.
    tests::PlayTwoGames([&](tests::PlayedTogether& host) { EXPECT_GT(compare(host, engine::Key::A), 1); },
                        [&](tests::PlayedTogether& guest) { EXPECT_LT(compare(guest, engine::Key::D), -1); });
}

// To and fro, with the air of a real room between both. Twenty poses a second once made twenty starts and stops.
TEST(P2PGame, ThePartnerRunsSmoothly) {
    constexpr int Frames = 900;
    // From frame to frame: how far he comes, at most and on average, and how often he stands still. Of the other one as
    // he is seen here.
    const auto play = [](tests::PlayedTogether& own) {
        own.Run(2);
        // Enemies would push or stop the runner. The loop walks a copy, so that units may leave
        // allUnits while it destroys them.
        for (const Ref<Unit>& unit : std::vector(UnitManager::Instance()->allUnits))
            if (P2PMode::IsHost && unit && unit->Faction() == FactionType::Enemy) Destroy(&unit->Owner());
        // Both sides watch the same man, the host's hero: the host as he moves himself, the guest
        // as his puppet.
        const P2PNetUnit& runner = P2PMode::IsHost ? *own.Game().LocalHero() : *own.Game().PeerHero();
        float before = runner.ReferencePosition().x, stepBefore = 0, largest = 0, changes = 0;
        int rests = 0;
        for (int i = 0; i < Frames; ++i) {
            // Frames 0 to 59 go left, 60 to 119 right, and so on. On the guest both conditions are
            // false, so his own hero gets no key.
            own.Hold(engine::Key::A, P2PMode::IsHost && i / 60 % 2 == 0);
            own.Hold(engine::Key::D, P2PMode::IsHost && i / 60 % 2 == 1);
            own.Frame();
            // The exchange hands out the old place and keeps the new one: from 3.0 to 3.2 the step
            // is 0.2, and the next one is counted from 3.2.
            const float step = runner.ReferencePosition().x - std::exchange(before, runner.ReferencePosition().x);
            largest = std::max(largest, std::fabs(step));
            // Adds up to the average change between neighbouring steps. An even run gives almost
            // 0; steps of 0.2 and 0 in turn would give about 0.2, though their average looks fine.
            changes += std::fabs(step - std::exchange(stepBefore, step)) / Frames;
            rests += std::fabs(step) < 0.02f ? 1 : 0;
        }
        std::printf("%s: largest step %.2f, changes by %.3f, rests in %.1f %% of the frames\n",
                    P2PMode::IsHost ? "here" : "there", largest, changes, 100.0f * static_cast<float>(rests) / Frames);
        EXPECT_LT(largest, 0.5f);   // also as he turns round while a pose is late
        EXPECT_LT(changes, 0.07f);  // where he is himself, the steps of the physics make it 0.06
        // Fewer than 90 of the 900 frames, which leaves room for the turns.
        EXPECT_LT(rests, Frames / 10);
    };
    tests::PlayTwoGames(play, play, {.delayFrames = 6, .lateShare = 0.05f});
}

// Nobody can stop the time of both: he must not run about, jump or strike as he chooses.
TEST(P2PGame, WhoTakesABreakStandsStillWhileTheFightGoesOn) {
    tests::PlayedWithFriend own;
    own.Meet();
    // Returns the greatest distance from the start within 24 frames, not the one at the end, so a
    // jump that has landed again still counts.
    const auto wayOf = [&](Key key) {
        const Vec3 before = own.game.Hero().Position();
        float way = 0;
        own.game.Hold(key, true);
        for (int frame = 0; frame < 24; ++frame) {
            // Again in each frame, for enemies may keep coming, and a blow would move the hero
            // without any key.
            for (const Ref<Unit>& unit : std::vector(UnitManager::Instance()->allUnits))
                if (unit && unit->Faction() != FactionType::Hero) Destroy(&unit->Owner());
            own.Play(tests::Played::FrameTime);
            way = std::max(way, Distance(own.game.Hero().Position(), before));
        }
        own.game.Hold(key, false);
        // Lets him come to rest, or the tail of this movement would count for the next key.
        own.Play(0.5f);
        return way;
    };
    EXPECT_GT(wayOf(Key::A), 0.4f);
    own.game.Tap(Key::Escape);
    ASSERT_TRUE(PauseMenu::Instance()->isPaused);
    // The menu is open, yet time runs on at full speed for the sake of the partner.
    EXPECT_EQ(engine::Time::Scale(), 1);
    for (const Key key : {Key::A, Key::D, Key::W, Key::UpArrow}) EXPECT_LT(wayOf(key), 0.2f);
    own.game.Tap(Key::Escape);
    ASSERT_FALSE(PauseMenu::Instance()->isPaused);
    EXPECT_GT(wayOf(Key::A), 0.4f);
    const engine::Template& present = engine::Assets::Get<engine::Template>("Swap Present");
    // Collected by hand from a copy high above, so the hero need not walk to it.
    present.Copy({.position = {0, 20, 0}}).GetComponent<BonusPresent>()->Collect(*own.game.Hero().Movement());
    for (const Key key : {Key::A, Key::D}) EXPECT_LT(wayOf(key), 0.2f);
}

TEST(P2PGame, WhoPlacesANewMoveSteersItAndNotHisHero) {
    tests::PlayedWithFriend own;
    own.Meet();
    // A static switch that would outlast this test, therefore it is put back below.
    MoveSettings::_canPlaceMoves = true;
    Experience::Instance()->ReceivePromotion(true);
    own.Play(1);
    const UpgradeCard& card = *UpgradeManager::Instance()->currentUpgradesList.at(0);
    // Kept before the choice, to be found again in the list of moves afterwards.
    const Ref<CharacterMovementState> move = card.moveSet;
    EventSystem::Select(&card.Owner());
    own.Play(0.5f);
    EventSystem::Click(*own.game.Shown("SELECT"));
    own.Play(0.5f);
    const float before = own.game.Hero().X();
    for (const Key key : {Key::A, Key::A, Key::Space}) {
        own.game.Tap(key);
        own.Play(0.1f);
    }
    MoveSettings::_canPlaceMoves = false;
    const std::vector<Ref<MoveObject>>& moves = MoveManager::Instance()->GetMoveList(0)->moves;
    ASSERT_EQ(moves.size(), 5u);
    EXPECT_EQ(moves[2]->characterMovementState, move);
    // The same two taps of A that brought the move to index 2 must not have made him walk.
    EXPECT_NEAR(own.game.Hero().X(), before, 0.3f);
}

// In one program each: together, together with the roles changed, alone, and together again.
TEST(P2PGame, OneRunAfterAnother) {
    const auto play = [](tests::PlayedTogether& own) {
        const bool wasHost = P2PMode::IsHost;
        const auto isHome = [] { return MenuControl::HasInstance() && !LoadScene::Instance()->IsLoading(); };
        const auto fight = [&](float seconds) {
            // One FightOn counts as one frame. A choice of upgrades has to be answered first, or
            // the fight could not go on.
            for (float t = 0; t < seconds; t += tests::Played::FrameTime) {
                if (UpgradeManager::IsChoosing()) own.AnswerScreen();
                own.KeepHeroAlive();
                own.FightOn();
            }
            EXPECT_GT(engine::Time::Scale(), 0);
            EXPECT_EQ(own.problems, std::vector<std::string>());
        };
        for (int run = 0; run < 3; ++run) {
            SCOPED_TRACE("run " + std::to_string(run) + (P2PMode::IsHost ? " of the host" : " of the guest"));
            ASSERT_TRUE(P2PMode::Active);
            // The first host is host in runs 0 and 2 and guest in run 1; for the other one it is
            // the reverse.
            EXPECT_EQ(P2PMode::IsHost, wasHost == (run != 1));
            EXPECT_EQ(DataManager::Instance()->CurrentLevel(), 0);
            EXPECT_EQ(UnitManager::Instance()->AllHeroes().size(), 2u);
            // The guest stops a second earlier, which leaves him time for his checks before the
            // host goes.
            fight(P2PMode::IsHost ? 13 : 12);  // and leaves
            EXPECT_TRUE(own.Game().PeerReady());
            EXPECT_GE(UnitManager::Instance()->allUnits.size(), 3u) << "nobody came";
            if (P2PMode::IsHost) P2PLauncher::ExitToMenu();
            // The host is out as soon as the mode is off. The guest is still in it and gets a
            // final game over, from which he has to ask for the menu himself.
            if (!own.Until([] { return !P2PMode::Active || P2PGame::Find()->GetGameOverInfo().Final; })) return;
            if (P2PMode::Active) P2PGame::RequestBackToMenu();
            ASSERT_TRUE(own.Until(isHome));
            EXPECT_EQ(DataManager::Instance()->CurrentLevel(), tests::PlayedBeside::SoloLevel);
            // A lone run between two shared ones: nothing of the partnership may be left in it,
            // neither the P2PGame nor the second hero.
            if (run == 1) {
                LoadScene::Open(LoadScene::GamePlay);
                own.Run(5);
                EXPECT_FALSE(P2PGame::Find());
                EXPECT_EQ(UnitManager::Instance()->AllHeroes().size(), 1u);
                fight(10);
                EXPECT_GE(UnitManager::Instance()->allUnits.size(), 2u) << "nobody came";
                LoadScene::Open(LoadScene::Menu);
                own.Run(5);
                ASSERT_TRUE(own.Until(isHome));
            }
            // Says whether to be host next. After run 0 the first host passes false, after run 1
            // true again.
            if (run < 2) own.Meet(wasHost == (run == 1));
        }
    };
    tests::PlayTwoGames(play, play);
}

}  // namespace
