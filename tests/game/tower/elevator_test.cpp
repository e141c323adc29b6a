// The way up: when it opens, who may go in, and the ride.
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/render/graphics.h"
#include "engine/services/adverts.h"
#include "game/character/character_physics.h"
#include "game/combat/special/special_abilities.h"
#include "game/combat/time_manager.h"
#include "game/progression/experience.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/player_promotion.h"
#include "game/save/data_manager.h"
#include "game/save/saved_keys.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_enter_key_hint.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/floors/level_design_data_provider.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/player_manager.h"
#include "tests/asked.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {

// Runs the scene "Try Elevator" without a window and with the fixed seed 5, so that a test meets
// the same people on each run. The tests below mostly let the first ride end, put the hero before
// the elevator of floor 2, open it or wait for it, and then look at the floor, the level and the
// time scale. A level has three floors, so the elevator of floor 2 leads to floor 3 and level 1.
struct Tower : tests::Played {
    explicit Tower(Options options = {.headless = true})
        : Played("Try Elevator", options, 5, [] {  // a profile that has been played with, or a lesson would stop time
              game::GamePrefs::SetInt(game::SavedKeys::keyGame, 0);
              game::GamePrefs::SetInt(game::SavedKeys::updateVersion, 1);
              game::GamePrefs::SetInt(game::SavedKeys::roll, 1);
          }) {}
    // Gives null for a floor that does not stand, which is how the ride test asks whether floor 5
    // has been built.
    game::FloorHolder* Floor(int storey) { return game::LevelGenerator::Instance()->GetFloor(storey); }
};

// An advert that is ready at once but goes on until the test ends it by calling close, so the test
// decides how long the game waits behind it.
struct LongAdvert final : Adverts {
    bool IsReady(Advert) override { return true; }
    void Load(Advert, std::function<void(bool)> answer) override { answer(true); }
    void Show(Advert, const std::string&, std::function<void()> done, std::function<void(bool)>) override {
        // The callback is kept and not called. Until Show has run, close is empty, so a test can
        // also tell from it whether an advert was shown at all.
        close = std::move(done);
    }
    void ShowBanner(bool) override {}
    std::function<void()> close;
};

}  // namespace

// The steps build on one another: he steps out of the first car, waits for the second, tries what
// must not start the ride, then rides. The level is checked after each step, so a ride that began
// too early shows where it happened.
TEST(Elevator, TheRunBeginsInItAndItRidesToTheNextLevelOnce) {
    Tower game;
    for (float t = 0; t < 1.2f; t += Tower::FrameTime) {
        // Hold is called on every frame with the state for that moment, so W goes down after 0.5
        // seconds and comes up again by 0.8, while he is still in the car.
        game.Hold(Key::W, t > 0.5f && t < 0.8f);  // he can't wait
        game.Frame();
        ASSERT_LT(game.Hero().Position().y, 1) << "he stands there until the doors are open, and does not drop in";
    }
    EXPECT_EQ(game.Hero().Movement()->FacingDirection(), -1) << "to where they come from, not to the wall";
    game.Run(2.8f);
    EXPECT_NEAR(game.Hero().Position().x, 6, 1.5f);  // he has stepped out of the first one, and may have been hit since
    EXPECT_NEAR(game.Hero().Position().z, 0, 0.2f);
    const Ref<game::Elevator> up = game.Floor(2)->Elevator();
    // The factor (1, 1, 0) keeps x and y of the elevator and sets z to 0, where people walk. He
    // stands before the car and not in it, which lies near z 5.
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition(up->Owner().Position() * Vec3(1, 1, 0));
    // At most 60 rounds of half a second, so 30 seconds, and it ends as soon as the way is open.
    // The inner loop walks a copy of the list, because destroying units may change the list
    // itself.
    for (int i = 0; i < 60 && !up->EnterElevatorTrigger()->IsActive(); ++i) {  // those who come later
        for (const Ref<game::Unit>& unit : std::vector(game::UnitManager::Instance()->allUnits)) {
            // Not by a blow: what he earns would open a door to a promotion, and shut the way up.
            if (unit && unit->Faction() != game::FactionType::Hero && unit->Floor() <= 2) Destroy(&unit->Owner());
        }
        game.Run(0.5f);
    }
    game.Run(2.5f);  // the lock after the opening
    ASSERT_TRUE(up->EnterElevatorTrigger()->IsActive());
    Input::PlugController(1);
    game.Tap(Key::Escape);
    game.Run(0.5f);
    Input::FeedController(1, ControllerButton::Action1, true);  // goes on, and would ride
    game.Run(0.1f);
    Input::FeedController(1, ControllerButton::Action1, false);
    game.Run(0.1f);
    // Shows that the button did reach the pause menu. Without this the level of 0 below would also
    // hold if the press had gone nowhere.
    ASSERT_FLOAT_EQ(Time::Scale(), 1);
    EXPECT_EQ(game::DataManager::Instance()->CurrentLevel(), 0) << "he only ended his break";
    const Vec3 beside = game.Hero().Position();
    // The axe leans at his own x, so the same key could take it or start the ride. The first E has
    // to go to the axe, and only the second to the elevator.
    const Ref<SceneObject> tool =
        &Assets::Get<Template>("Forgotten Axe").Copy(Placement{.position = {beside.x, game.Floor(2)->Base(), 1.9f}});
    game.Run(0.3f);
    game.Tap(Key::E);
    EXPECT_FALSE(tool->IsActive());
    EXPECT_EQ(game::DataManager::Instance()->CurrentLevel(), 0) << "he only took what leans beside the doors";
    game.Frame();
    // He is just getting up as he enters, and must not fall back through the floor of the car.
    game.Hero().Movement()->CharacterPhysics()->TeleportPosition(-Up);
    // Set right before he enters and read back from the saved values after it, which proves that
    // going in saves the progress, and not only the end of the ride.
    game::PlayerPromotion::bossesDefeated = 6;
    game.Tap(Key::E);
    EXPECT_EQ(game::DataManager::Instance()->CurrentLevel(), 1);  // before anybody has moved
    EXPECT_EQ(game::DataManager::Instance()->RecordLevel(), 1);
    EXPECT_EQ(game::GamePrefs::GetInt(game::SavedKeys::bossesDefeated), 6) << "he may go home now";
    game::Damage bang(nullptr, 1000, game::DamageType::Force);
    game.Hero().Health()->TakeDamage(bang);
    ASSERT_TRUE(game.Hero().IsAlive()) << "nothing reaches who is inside";
    EXPECT_LT(game.Hero().Position().y, 12);
    // Floors are 4 apart, so floor 3 begins at about 12. The loop stops time once he has risen
    // that far but has not left the car; the limit of 3 seconds keeps a ride that hangs from
    // looping for good.
    for (float t = 0; t < 3 && game.Hero().Position().y < 12; t += Tower::FrameTime) game.Frame();
    Time::SetScale(0);  // a notice stops time in the middle of the ride; the tower grows all the same
    for (int i = 0; i < 60; ++i) game.Frame();
    // Floor 5 is the top one of level 1, which has the floors 3 to 5. It must be there after 60
    // frames without game time, while z near 5 shows that he himself is still in the car.
    EXPECT_TRUE(game.Floor(5));
    EXPECT_NEAR(game.Hero().Position().z, 5, 0.3f);
    Time::SetScale(1);
    game.Run(2);
    // With time running again he has to come out by himself: back at z 0, able to move, on the
    // first floor of the new level, with the old car shut below him.
    EXPECT_EQ(game.Hero().Floor(), 3);
    EXPECT_NEAR(game.Hero().Position().z, 0, 0.2f);
    EXPECT_TRUE(game.Hero().Movement()->IsEnabled());
    EXPECT_EQ(game::Elevator::HighestFloor(), 3);
    EXPECT_TRUE(up->IsClosed());
}

TEST(Elevator, StaysShutForWhoeverIsLeftBelowAndForAPromotion) {
    Tower game;
    game.Run(4);
    const game::Elevator& up = *game.Floor(2)->Elevator();
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition(up.Owner().Position() * Vec3(1, 1, 0));
    const Ref<game::Unit> last =
        Assets::Get<Template>("Office Worker").Copy(Placement{.position = {-3, 0, 0}}).GetComponent<game::Unit>();
    // Without input he stays on the lowest floor for the whole test, and so remains the one reason
    // for the doors to be shut.
    last->AI()->PauseInput(1000);
    // Clears away everybody but the hero and the one left below before each half second, so a
    // newcomer lives for one step at most. A call with 15 makes 30 such rounds.
    const auto runWithoutOthers = [&](float seconds) {
        for (float t = 0; t < seconds; t += 0.5f) {
            for (const Ref<game::Unit>& unit : std::vector(game::UnitManager::Instance()->allUnits))
                if (unit && unit != last && unit->Faction() != game::FactionType::Hero) Destroy(&unit->Owner());
            game.Run(0.5f);
        }
    };
    runWithoutOthers(15);
    EXPECT_FALSE(up.EnterElevatorTrigger()->IsActive());
    Destroy(&last->Owner());
    runWithoutOthers(1);
    EXPECT_TRUE(up.EnterElevatorTrigger()->IsActive()) << "nothing else kept it";
    game::Experience::Instance()->RevealPromotionDoor();
    ASSERT_TRUE(game::Experience::Instance()->AnyPromotionDoorsActive());
    // The door was open a moment ago and nobody new is left standing, so if it shuts now, the
    // promotion is the cause.
    runWithoutOthers(1);
    EXPECT_FALSE(up.EnterElevatorTrigger()->IsActive()) << "a promotion waits";
}

TEST(Elevator, BringsBackWhoeverIsLostBelowAlsoAfterARevival) {
    Tower game;
    game.Run(4);
    // He has to fall and be revived first: the rescue must still watch over him after that. The
    // half second lets the game notice his death before he gets up.
    game.Hero().Health()->SetCurrentHealth(0);
    game.Run(0.5f);
    game.Hero().Health()->RevivalHero();
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({12, -8, 0});
    game.Run(1);
    EXPECT_NEAR(game.Hero().Position().x, 6, 2);
}

// No way leads back in from there.
TEST(Elevator, BringsBackWhoeverIsBesideTheTower) {
    Tower game;
    game.Run(4);
    // Left of the tower, right of it, and right of it one floor up: 4.9 is 0.9 above the 4 where
    // floor 1 begins. From there too he has to end near x 6 and below 2, so on the lowest floor.
    for (const Vec3& place : {Vec3(-12, 1, 0), Vec3(9, 1, 0), Vec3(9, 4.9f, 0)}) {
        SCOPED_TRACE(place.y);
        game::CharacterPhysics& body = *game.Hero().Movement()->CharacterPhysics();
        body.TeleportToWorldPosition({7, place.y, 0});  // beside a floor he stays as high as he stood on it
        game.Run(0.5f);
        body.TeleportToWorldPosition(place);
        game.Run(3);
        EXPECT_NEAR(game.Hero().Position().x, 6, 2);
        EXPECT_LT(game.Hero().Position().y, 2);
    }
}

// It had forgotten him, and he thought that it had not: he stood in the open car for good.
TEST(Elevator, LetsInWhoHasFallenInItAndIsRevived) {
    Tower game;
    game.Run(4);
    const game::Elevator& up = *game.Floor(2)->Elevator();
    // Opened by hand, so that the test need not wait until the floors are empty.
    game.Floor(2)->Elevator()->OpenGlowingElevator();
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition(up.Owner().Position() * Vec3(1, 1, 0));
    const auto& way = *up.EnterElevatorTrigger()->GetComponent<game::ElevatorEnterTrigger>();
    game.Run(1);
    ASSERT_TRUE(way.ReadyForCollection());
    game.Hero().Health()->SetCurrentHealth(0);
    game.Run(0.5f);
    EXPECT_FALSE(way.ReadyForCollection());
    // He is not moved between falling and getting up, so he does not walk into the car anew. The
    // trigger has to take him back although he never left it.
    game.Hero().Health()->RevivalHero();
    game.Run(0.5f);
    EXPECT_TRUE(way.ReadyForCollection());
}

// Out there nobody reaches him, and while he lived the way up stayed shut.
TEST(Elevator, LetsInAgainWhoWasKnockedOutOfTheTower) {
    Tower game;
    game.Run(4);
    // One place on either side of the tower, both at the height of floor 1. The hero is kept alive
    // meanwhile, since the enemy goes for him once he is back in.
    for (const float x : {-9.5f, 8.3f}) {
        SCOPED_TRACE(x);
        const Ref<game::Unit> enemy = Assets::Get<Template>("BasicEnemy").Copy().GetComponent<game::Unit>();
        enemy->Movement()->CharacterPhysics()->TeleportToWorldPosition({x, 4.9f, 0});
        for (float t = 0; t < 9; t += Tower::FrameTime) {
            game.KeepHeroAlive();
            game.Frame();
        }
        // He must have been brought back and not removed, which would open the way up as well.
        ASSERT_TRUE(enemy);
        EXPECT_LT(std::fabs(enemy->X()), 7.5f);
        EXPECT_NEAR(enemy->Position().z, 0, 0.3f);
    }
    // Copied without a place of his own, he begins on the lowest floor, while the hero is sent up
    // to the third one, at 8.9.
    const Ref<game::Unit> below = Assets::Get<Template>("BasicEnemy").Copy().GetComponent<game::Unit>();
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({0, 8.9f, 0});
    const Ref<SceneObject> chair =
        &Assets::Get<Template>("Chair To Sit On").Copy({.parent = &game.Floor(1)->Owner(), .position = {3, 4.1f, 0}});
    Destroy(&Tower::Find("Below"));
    game::LevelGenerator::Instance()->RemoveFloorsBelow(3);
    game.Run(7);
    EXPECT_FALSE(below) << "his floor has gone";
    EXPECT_FALSE(chair) << "it stood on that one's ceiling, and would fall until its own floor goes";
}

TEST(Elevator, WaitsForBothPlayersAndTakesThemSideBySide) {
    tests::Played game("BuildingScene");
    game::GameProgressManager::Instance()->AddSecondPlayer(nullptr);
    // The second player is added first and the scene loaded again after it; the list of players is
    // read only when that scene has run.
    Scenes::Load("BuildingScene");
    game.Run(4);
    game::Elevator& up = *game::LevelGenerator::Instance()->GetFloor(2)->Elevator();
    up.OpenGlowingElevator();
    const auto& players = game::PlayerManager::Instance()->players;
    // Puts one player before the doors, the first 0.4 to the left and the second 0.4 to the right,
    // waits 12 times a quarter of a second, so 3 seconds, and returns what the hint says then.
    const auto goIn = [&](size_t player) {
        const Vec3 door = up.Owner().Position() + Right * (player == 0 ? -0.4f : 0.4f);
        players.at(player)->Movement()->CharacterPhysics()->TeleportToWorldPosition(door * Vec3(1, 1, 0));
        for (int i = 0; i < 12; ++i) {  // the lock after the opening
            for (const Ref<game::Unit>& unit : std::vector(game::UnitManager::Instance()->allUnits))
                if (unit && unit->Faction() != game::FactionType::Hero) Destroy(&unit->Owner());  // he would shove them
            game.Run(0.25f);
        }
        return game::ElevatorEnterKeyHint::Instance()->Text();
    };
    // The list counts from 0 but the hint from 1: players.at(1) stands there, so the one it waits
    // for is players.at(0), called player 1.
    EXPECT_EQ(goIn(1), "Waiting for player 1");
    game.Tap(Key::Escape);
    game.Run(0.1f);
    EXPECT_FALSE(game::ElevatorEnterKeyHint::Instance()->IsShowing()) << "it stood before the pause";
    game.Tap(Key::Escape);
    EXPECT_EQ(goIn(0), "Press \"E\" to enter the elevator");
    // With one controller somebody may still be at the keyboard, so both buttons are named. With
    // two, both players hold one and the key is left out.
    for (const auto& [controllers, button] : {std::pair{1, "\"A\" or \"E\""}, {2, "\"A\""}}) {
        Input::PlugController(controllers);
        game.Run(0.1f);
        EXPECT_EQ(game::ElevatorEnterKeyHint::Instance()->Text(),
                  "Press " + std::string(button) + " to enter the elevator");
    }
    game.Tap(Key::E);
    game.Run(0.5f);
    // They stood 0.8 apart before the doors. More than 0.6 in the car means that each kept his
    // side and they were not put on one spot.
    EXPECT_GT(players.at(1)->X() - players.at(0)->X(), 0.6f);
}

// Slow motion or a hit-stop ended behind it, and who held his stick ran out of the car, which then rode without him.
TEST(Elevator, TimeStandsStillBehindAnAdvertWhateverHadSlowedIt) {
    // Each cause gets a game of its own below, so that what slowed time in one round can't reach
    // into the next.
    const std::map<std::string, std::function<void()>> causes{
        {"slow motion", [] { game::SpecialAbilities::Instance()->CocaineTimeSlow(5); }},
        {"hit-stop", [] { game::TimeManager::Instance()->Stutter(); }}};
    for (const auto& [cause, slowDown] : causes) {
        SCOPED_TRACE(cause);
        Tower game;
        Adverts::Use(std::make_unique<LongAdvert>());
        // The two counts make this entry one that shows an advert. If it did not, the check of
        // close below would stop the test before it waits for nothing.
        game::GamePrefs::SetInt(game::SavedKeys::sessionCount, 3);
        game::DataManager::Instance()->SetCountEnterElevator(1);
        game.Run(4);
        game::Elevator& up = *game.Floor(2)->Elevator();
        up.OpenGlowingElevator();
        game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition(up.Owner().Position() * Vec3(1, 1, 0));
        game.Run(1);
        // Time is slowed right before he enters, so the slowing is still going on when the advert
        // opens and would end behind it.
        slowDown();
        up.EnterElevatorTrigger()->GetComponent<game::ElevatorEnterTrigger>()->EnterElevatorNow();
        auto& advert = static_cast<LongAdvert&>(Adverts::Get());
        ASSERT_TRUE(advert.close);
        // He holds his stick for 15 seconds, well beyond the slowing. Had time come back behind
        // the advert, he would walk out of the car and not be on floor 3 at the end.
        game.Hold(Key::A, true);
        game.Run(15);
        game.Hold(Key::A, false);
        advert.close();
        game.Run(4);
        EXPECT_EQ(game.Hero().Floor(), 3);
        EXPECT_FLOAT_EQ(Time::Scale(), 1);
    }
}

// Help that a boss called shuts the doors behind itself, also when he has fallen by then and the way up was open.
TEST(Elevator, NobodyGoesInThroughShutDoors) {
    Tower game;
    game.Run(4);
    game::Elevator& up = *game.Floor(2)->Elevator();
    up.OpenGlowingElevator();
    game.Run(1);
    ASSERT_TRUE(up.EnterElevatorTrigger()->IsActive());
    up.CloseDoors(0.3f);
    game.Run(1);
    // Both are needed: with the doors shut but the trigger still active he could ride through
    // them.
    EXPECT_TRUE(up.IsClosed());
    EXPECT_FALSE(up.EnterElevatorTrigger()->IsActive());
}

// Pictures to look at: FILM=/tmp/film build/play/test_game_fight --gtest_filter=Elevator.Film
TEST(Elevator, Film) {
    const std::string folder = tests::Asked("FILM");
    if (folder.empty()) GTEST_SKIP() << "set FILM to a folder";
    Tower game({.screenshot = "hidden"});
    int number = 0;
    // The camera is off while the time passes, to save the drawing, and on for the last 0.04
    // seconds so that there is a picture to save. Files are numbered in the order of the calls.
    const auto shoot = [&](float seconds) {
        const Ref<Camera> eye = game::CameraManager::Instance()->MainCamera();
        eye->SetEnabled(false);
        game.Run(seconds);
        eye->SetEnabled(true);
        game.Run(0.04f);
        char name[16];
        std::snprintf(name, sizeof name, "/%03d.png", number++);
        Graphics::SaveCapture(folder + std::string(name));
        const Vec3 at = game.Hero().Position();
        std::printf("%s hero %.2f %.2f %.2f floor %d level %d\n", name, at.x, at.y, at.z, game.Hero().Floor(),
                    game::DataManager::Instance()->CurrentLevel());
    };
    game.Frame();
    shoot(0.3f);
    shoot(0.5f);
    shoot(1);
    game::Elevator* const up = game.Floor(2)->Elevator();
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition(up->Owner().Position() * Vec3(1, 1, 0));
    shoot(1);
    shoot(5.5f);  // those who come later, and the lock after the opening
    game.Tap(Key::E);
    // Eight pictures, each about half a second after the one before, cover roughly the first 4
    // seconds after he presses the key.
    for (int i = 0; i < 8; ++i) shoot(0.45f);
    for (const std::string& problem : game.problems) std::printf("%s\n", problem.c_str());
}
