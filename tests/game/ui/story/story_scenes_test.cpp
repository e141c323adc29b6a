// The scenes around the runs, each played from its way in to its way out. With FILM=folder they leave pictures there.
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/storage/settings.h"
#include "engine/ui/rect_transform.h"
#include "game/foundation/device_platform.h"
#include "game/moves/player_movement_trigger.h"
#include "game/progression/game_progress_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/player_manager.h"
#include "game/ui/menu/menu_control.h"
#include "game/ui/story/nightmare_level.h"
#include "tests/game/app/pictures.h"

using namespace game;

namespace {

// Each test opens a scene with Begin, steers by keys, stick or touch, and asks Here or Reaches
// where that has led. Most of them end by checking that the game has collected no problems on the
// way.
class StoryScenes : public testing::Test {
protected:
    // The folder is made before the first picture is saved, and the shape of the film is set
    // before the half second in which the scene settles.
    void Begin(const std::string& scene) {
        const bool isFilm = tests::IsAsked("FILM");
        game = std::make_unique<tests::Played>(
            scene, isFilm ? engine::Options{.screenshot = "hidden"} : engine::Options{.headless = true});
        if (isFilm) {
            std::filesystem::create_directories(tests::Asked("FILM"));
            tests::ShapeOfFilm().Show();
        }
        game->Run(0.5f);
    }
    // Does nothing unless FILM is set, so no check may depend on it.
    void Look(const std::string& name) {
        if (tests::IsAsked("FILM")) Graphics::SaveCapture(tests::Asked("FILM") + "/" + name + ".png");
    }
    static std::string Here() { return Scenes::Active()->Name(); }
    static SceneObject& Find(const std::string& name) { return tests::Played::Find(name); }
    // Walks in bursts of at most 90 frames, rests 0.4 seconds after each and then chooses the
    // direction anew, so a burst that slides past x is corrected by the next. Only the rests count
    // towards the limit: 6 seconds allow about 15 bursts. He stops within half a unit of x, but
    // nothing is reported if he never gets there, so the checks after a walk have to notice.
    void WalkTo(float x, float seconds = 6) {
        for (float t = 0; t < seconds && std::fabs(game->Hero().X() - x) > 0.5f; t += 0.4f) {
            const Key way = game->Hero().X() > x ? Key::A : Key::D;
            game->Hold(way, true);
            for (int i = 0; i < 90 && std::fabs(game->Hero().X() - x) > 0.5f; ++i) game->Frame();
            game->Hold(way, false);
            game->Run(0.4f);
        }
    }
    // Looks before each step, so it returns at once if the scene is already there. Keys that the
    // caller holds stay down while it waits, which is how a walk can lead out of a scene.
    bool Reaches(const std::string& scene, float seconds = 8) {
        for (float t = 0; t < seconds && Here() != scene; t += 0.1f) game->Run(0.1f);
        return Here() == scene;
    }

    // Null until Begin, which therefore comes first in a test.
    std::unique_ptr<tests::Played> game;
};

}  // namespace

TEST_F(StoryScenes, TheJobFairLiesNextToTheLobby) {
    Begin("MenuSceneQuillmoor");
    EXPECT_FALSE(Find("To The Job Fair").IsActiveInHierarchy()) << "a new player has a job to find out about first";
    // The saved level is all that changes between the lobby that hides the fair and the one loaded
    // below, where it can be clicked.
    DataManager::Instance()->SetCurrentLevel(1);  // he goes home in the middle of a run
    const auto comeBack = [&] {
        Scenes::Load("MenuSceneQuillmoor");
        game->Run(0.5f);
    };
    comeBack();
    Look("lobby");
    EventSystem::Click(Find("To The Job Fair"));
    EXPECT_TRUE(Reaches("Mode Hub"));
    game->Run(1);
    game->Tap(Key::Escape);
    EXPECT_TRUE(Reaches("MenuSceneQuillmoor"));

    game->Run(0.5f);
    // With the menu out of the way he can walk, so the second visit is made with a held key
    // instead of a click.
    MenuControl::Instance()->HideUI(true);
    game->Run(1);
    Look("lobby_walk");
    game->Hold(Key::D, true);
    EXPECT_TRUE(Reaches("Mode Hub")) << "on his own feet";
    game->Hold(Key::D, false);
    game->Run(0.5f);
    EventSystem::Click(Find("Back"));
    EXPECT_TRUE(Reaches("MenuSceneQuillmoor")) << "with a finger";
    EXPECT_EQ(game->problems, std::vector<std::string>());
}

TEST_F(StoryScenes, TwoFindTheirWayOutOfTheJobFair) {
    Begin("Mode Hub");
    game->Run(1);
    Look("fair_alone");
    // The stand at 4.3 is still closed and the one at -4.3 leads to New Career. Both are tried
    // with the same key, so only the place makes the difference.
    WalkTo(4.3f);
    game->Run(0.3f);
    Look("fair_closed");
    game->Tap(Key::Space);
    game->Run(3);
    EXPECT_EQ(Here(), "Mode Hub") << "a company must be earned";
    game->Tap(Key::X);
    // This loop and the next one do more than take pictures: their 1.8 and 2.4 seconds are the
    // time that joining and leaving get before the players are counted.
    for (int i = 0; i < 6; ++i) {
        game->Run(0.3f);
        Look("fair_join_" + std::to_string(i));
    }
    ASSERT_EQ(PlayerManager::Instance()->players.size(), 2u);
    game->Tap(Key::X);
    for (int i = 0; i < 6; ++i) {
        game->Run(0.4f);
        Look("fair_leave_" + std::to_string(i));
    }
    EXPECT_EQ(PlayerManager::Instance()->players.size(), 1u);
    game->Tap(Key::X);
    game->Run(2);
    ASSERT_EQ(PlayerManager::Instance()->players.size(), 2u) << "he has thought better of it";

    // The first player alone at the open stand must not set out while the second is still
    // elsewhere. Once both are there the same key takes them along, and the new game has to know
    // of two.
    WalkTo(-4.3f);
    game->Tap(Key::Space);
    game->Run(2);
    EXPECT_EQ(Here(), "Mode Hub") << "nobody is left behind";
    game->Hold(Key::LeftArrow, true);
    // The limit of 300 frames lets the test go on to its checks if he gets stuck.
    for (int i = 0; i < 300 && PlayerManager::Instance()->players[1]->X() > -4; ++i) game->Frame();
    game->Hold(Key::LeftArrow, false);
    game->Run(0.3f);
    Look("fair_together");
    game->Tap(Key::Space);
    for (int i = 0; i < 4; ++i) {
        game->Run(0.25f);
        Look("fair_out_" + std::to_string(i));
    }
    EXPECT_TRUE(Reaches("New Career"));
    EXPECT_EQ(GameProgressManager::CurrentGameState()->NumPlayers(), 2);
    EXPECT_EQ(game->problems, std::vector<std::string>());
}

// It may have been asleep, and its player has no keys to join with. Either one may be the first to wake up.
TEST_F(StoryScenes, AControllerThatWakesUpAtTheJobFairBringsItsPlayer) {
    // The controller that is awake when the scene loads is first, and the one that wakes up later
    // is 3 - first: 1 gives 2, and 2 gives 1.
    for (const int first : {1, 2}) {
        SCOPED_TRACE(first);
        Begin("Mode Hub");
        // Both are plugged in for a frame before one is pulled out, so the one that wakes up later
        // has been there before.
        for (const int controller : {1, 2}) Input::PlugController(controller);
        game->Frame();
        Input::UnplugController(3 - first);
        Scenes::Load("Mode Hub");
        game->Run(0.5f);
        EXPECT_EQ(Find("Join").GetComponent<Label>()->Text(), "Press X to join with Player 2");
        Input::PlugController(3 - first);
        game->Run(0.5f);
        EXPECT_EQ(Find("Join").GetComponent<Label>()->Text(), "Press Y to join with Player 2");
        // Compared first and raised afterwards: a press on the first controller must leave one
        // player, and a press on the other must make two.
        size_t players = 1;
        for (const int controller : {first, 3 - first}) {
            Input::FeedController(controller, ControllerButton::Action4, true);
            game->Run(0.1f);
            Input::FeedController(controller, ControllerButton::Action4, false);
            game->Run(1);
            EXPECT_EQ(PlayerManager::Instance()->players.size(), players++);
        }
        // The key sends the second player away, so the text is an offer to join again when the
        // controller goes to sleep.
        game->Tap(Key::X);
        game->Run(2);
        Input::UnplugController(3 - first);
        game->Run(0.1f);
        EXPECT_EQ(Find("Join").GetComponent<Label>()->Text(), "Press X to join with Player 2") << "it sleeps again";
        // Begin builds the next game before it lets go of the old one, so this one has to be gone
        // by then.
        game.reset();
    }
}

TEST_F(StoryScenes, WhoGoesHomeAtAStandLeavesItToTheOther) {
    Begin("Mode Hub");
    game->Tap(Key::X);
    game->Run(2.5f);
    ASSERT_EQ(PlayerManager::Instance()->players.size(), 2u);
    // A copy of the Ref and not a reference into the list, because he is asked whether he lives
    // after he has left the game.
    const Ref<Unit> second = PlayerManager::Instance()->players[1];
    game->Hold(Key::LeftArrow, true);
    for (int i = 0; i < 300 && second->X() > -4; ++i) game->Frame();
    game->Hold(Key::LeftArrow, false);
    // The second player goes home while he stands at the stand and the first is still away from
    // it. If the next press of Space led on, only the one who has gone could have caused it.
    game->Tap(Key::X);
    game->Run(1.5f);
    EXPECT_FALSE(second->IsAlive());
    game->Tap(Key::Space);
    game->Run(1.2f);
    EXPECT_EQ(Here(), "Mode Hub") << "his body signs nothing for the other";
    WalkTo(-4.3f);
    game->Tap(Key::Space);
    EXPECT_TRUE(Reaches("New Career"));
    EXPECT_EQ(GameProgressManager::CurrentGameState()->NumPlayers(), 1);
    EXPECT_EQ(game->problems, std::vector<std::string>());
}

TEST_F(StoryScenes, WhoTrainsAHundredTimesGoesOutAsSomebodyElse) {
    Begin("Gym");
    Look("gym");
    int pressed = 0;
    const auto train = [&](const std::string& exercise, int times) {
        const SceneObject& place = Find(exercise);
        WalkTo(place.Position().x);
        Look("gym_" + exercise);
        // The loop follows the counter and not the presses, since a press need not count. The
        // equality after it also catches a counter that jumps past the goal, and 3000 presses are
        // the limit if it stands still.
        const auto& counter = *place.GetComponentInChildren<PlayerMovementTrigger>();
        for (int i = 0; i < 3000 && counter.TriggerCount() < times; ++i) {
            game->Tap(Key::E);
            ++pressed;
            game->Run(0.1f);
            // Six presses in a row, once he is well under way: i from 10 to 15 gives pictures
            // numbered 0 to 5.
            if (i >= 10 && i < 16) Look("gym_" + exercise + "_" + std::to_string(i - 10));
        }
        EXPECT_EQ(counter.TriggerCount(), times);
        EXPECT_NEAR(game->Hero().X(), place.Position().x, 1.2f) << "he does not wander off";
    };
    // Running is done after 10, the others after 100. The setting must still be 0 after three of
    // the exercises and become 1 only with the fourth.
    train("Running", 10);
    train("Squats", 100);
    train("Star Jumps", 100);
    EXPECT_EQ(Settings::GetInt("Saitama_Training_Complete"), 0);
    train("Bows", 100);
    game->Run(1.5f);
    Look("gym_done");
    EXPECT_EQ(Settings::GetInt("Saitama_Training_Complete"), 1);
    game->Hold(Key::D, true);
    EXPECT_TRUE(Reaches("Worker Choice"));
    EXPECT_EQ(game->problems, std::vector<std::string>());
}

TEST_F(StoryScenes, TheNightmareIsWalkedThroughOnce) {
    Begin("Nightmare");
    EXPECT_FALSE(NightmareLevel::HasBeenPassed());
    game->Tap(Key::Escape);
    game->Run(0.5f);
    Look("dream_pause");
    EXPECT_TRUE(Find("Resume").IsActiveInHierarchy());
    EXPECT_FALSE(Find("Main Menu").IsActiveInHierarchy()) << "there is no way back into the day before";
    // The pause has to be closed again before he can walk.
    game->Tap(Key::Escape);
    game->Hold(Key::D, true);
    int second = 0;
    for (; second < 30 && Here() == "Nightmare"; ++second) {
        // Letters keep the pictures in order: a is taken at the start and b after one second.
        Look("dream_" + std::string(1, static_cast<char>('a' + second)));
        game->Run(1);
    }
    game->Hold(Key::D, false);
    EXPECT_GT(second, 6) << "long enough to be frightened";
    EXPECT_EQ(Here(), "BuildingScene");
    EXPECT_TRUE(NightmareLevel::HasBeenPassed());

    // Two dream the same, also in the middle of a run.
    DataManager::Instance()->SetCurrentLevel(4);
    // He is added before the scene is loaded, so that it starts with two.
    GameProgressManager::Instance()->AddSecondPlayer(nullptr);
    Scenes::Load("Nightmare");
    game->Run(1);
    EXPECT_TRUE(Find("Keys Of Two").IsActiveInHierarchy()) << "the second one reads his, too";
    const std::vector<Ref<Unit>>& two = PlayerManager::Instance()->players;
    ASSERT_EQ(two.size(), 2u);
    const auto expectBothSeen = [&] {
        for (const Ref<Unit>& player : two)
            EXPECT_TRUE(CameraManager::Instance()->IsOnScreen(player->Position(), 0, 0)) << player->X();
    };
    // The second player runs ahead alone for 4 seconds, then the first follows for 4, and the
    // camera must keep both in the picture while they are apart. After that both keys stay down,
    // so they arrive together.
    game->Hold(Key::RightArrow, true);
    game->Run(4);
    expectBothSeen();
    game->Hold(Key::RightArrow, false);
    game->Hold(Key::D, true);
    game->Run(4);
    game->Hold(Key::RightArrow, true);
    game->Run(1);
    Look("dream_of_two");
    EXPECT_NEAR(two[0]->X(), two[1]->X(), 2);
    expectBothSeen();
    EXPECT_TRUE(Reaches("BuildingScene", 15));
    EXPECT_EQ(game->problems, std::vector<std::string>());
}

// From the fair through the gym, with one kind of device.
TEST_F(StoryScenes, AControllerAloneIsEnough) {
    Begin("Mode Hub");
    Input::PlugController(0);
    // The pause after the release makes two calls in a row two separate presses.
    const auto press = [&](ControllerButton button) {
        Input::FeedController(0, button, true);
        game->Run(0.1f);
        Input::FeedController(0, button, false);
        game->Run(0.1f);
    };
    // The direction is a sign, so one comparison serves both ways: from 0 to -4 the product starts
    // at 4 and the walk ends when it is no longer above 0.3. The stick is centred afterwards, so
    // he stands still when a button is pressed.
    const auto walk = [&](float x) {
        const float way = x > game->Hero().X() ? 1.0f : -1.0f;
        Input::FeedController(0, ControllerStick::Left, {way, 0});
        for (int i = 0; i < 300 && (x - game->Hero().X()) * way > 0.3f; ++i) game->Frame();
        Input::FeedController(0, ControllerStick::Left, {0, 0});
        game->Run(0.3f);
    };
    walk(-4);
    Look("controller_fair");
    press(ControllerButton::Action3);
    EXPECT_TRUE(Reaches("New Career"));
    Scenes::Load("Mode Hub");
    game->Run(0.5f);
    press(ControllerButton::Start);
    EXPECT_TRUE(Reaches("MenuSceneQuillmoor"));

    Scenes::Load("Gym");
    game->Run(0.5f);
    walk(-2.6f);
    Look("controller_gym");
    press(ControllerButton::Action2);
    EXPECT_EQ(Find("Squats").GetComponentInChildren<PlayerMovementTrigger>()->TriggerCount(), 1);
    press(ControllerButton::Start);
    game->Run(0.5f);
    Look("controller_break");
    // Down, back to the middle, and down again: the return to 0 makes the second push a new step
    // and not one long push.
    for (const float y : {-1, 0, -1, 0}) {  // two buttons down
        Input::FeedController(0, ControllerStick::Left, {0, y});
        game->Run(0.1f);
    }
    press(ControllerButton::Action1);
    EXPECT_TRUE(Reaches("MenuSceneQuillmoor")) << "the last of the buttons of a break";
    EXPECT_EQ(game->problems, std::vector<std::string>());
}

TEST_F(StoryScenes, AFingerAloneIsEnough) {
    Begin("Mode Hub");
    // This comes after Begin, so each scene is loaded again below to start in touch mode. The last
    // lines put it back, as it is set for more than this one game object.
    DevicePlatform::SetIsDesktopMode(false);
    const auto load = [&](const std::string& scene) {
        Scenes::Load(scene);
        game->Run(0.5f);
    };
    // Corners 0 and 2 lie opposite each other, so half their sum is the middle: {0, 0} and {200,
    // 100} give {100, 50}.
    const auto middle = [&](const std::string& name) {
        const std::array<Vec3, 4> corners = Find(name).GetComponent<RectTransform>()->WorldCorners();
        return Vec2(corners[0] + corners[2]) / 2.0f;
    };
    // Taps with finger 1, while walking uses finger 0, so the two are not taken for one touch.
    const auto tap = [&](const std::string& name) {
        const Vec2 place = middle(name);
        Input::FeedTouch(1, place, true);
        game->Run(0.1f);
        Input::FeedTouch(1, place, false);
        game->Run(0.1f);
    };
    // Sets the finger down in the middle of the joystick, gives the game a moment to notice, and
    // drags it 120 sideways. It stays down until he is within 0.3 of x or 300 frames are over, and
    // is lifted where the drag ended.
    const auto walk = [&](float x) {
        const Vec2 start = middle("joystick");
        const Vec2 end = start + Vec2(x > game->Hero().X() ? 120 : -120, 0);
        Input::FeedTouch(0, start, true);
        game->Run(0.05f);
        Input::FeedTouch(0, end, true);
        const bool isRight = end.x > start.x;
        for (int i = 0; i < 300 && (isRight ? game->Hero().X() < x - 0.3f : game->Hero().X() > x + 0.3f); ++i)
            game->Frame();
        Input::FeedTouch(0, end, false);
        game->Run(0.3f);
    };
    load("Mode Hub");
    EXPECT_FALSE(Find("Join").IsActiveInHierarchy()) << "two need more than a screen";
    walk(-4);
    Look("finger_fair");
    tap("Button attack");
    EXPECT_TRUE(Reaches("New Career"));
    load("Mode Hub");
    tap("Back");
    EXPECT_TRUE(Reaches("MenuSceneQuillmoor"));

    load("Gym");
    walk(-2.6f);
    Look("finger_gym");
    tap("Button attack");
    EXPECT_EQ(Find("Squats").GetComponentInChildren<PlayerMovementTrigger>()->TriggerCount(), 1);
    game->Run(0.5f);
    tap("Pause");
    game->Run(0.5f);
    Look("finger_break");
    tap("Main Menu");
    EXPECT_TRUE(Reaches("MenuSceneQuillmoor"));

    load("Nightmare");
    walk(0);
    EXPECT_GT(game->Hero().X(), -1);
    DevicePlatform::SetIsDesktopMode(true);
    EXPECT_EQ(game->problems, std::vector<std::string>());
}
