// How a career begins: a question, a friend's name, and a salary.
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/ui/input_field.h"
#include "game/foundation/device_platform.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/meta/career/friends_name_text.h"
#include "game/meta/career/job_card.h"
#include "game/meta/career/job_story.h"
#include "game/meta/career/salary_screen.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/player_promotion.h"
#include "game/save/data_manager.h"
#include "game/save/game_prefs.h"
#include "game/tower/player_manager.h"
#include "tests/game/app/played.h"

using namespace engine;
using game::GamePrefs;
using game::PlayerPromotion;

namespace {

// Starts at the first page of the story. Page() also finds pages that are hidden, so a test can
// skip ahead by switching one page off and a later one on. The name has to exist, as the result is
// dereferenced.
class NewCareer : public testing::Test {
protected:
    NewCareer() { _game.Run(0.2f); }

    static SceneObject& Page(const std::string& name) {
        return *Scenes::Find<game::JobStory>()->Owner().FindBelow(name);
    }
    static bool IsShown(const std::string& name) { return Page(name).IsActiveInHierarchy(); }
    // Clicks the button itself, whatever is selected at the moment, and leaves time for the next
    // page to appear.
    void Press(const std::string& page, const std::string& button) {
        Page(page).FindBelow(button)->GetComponent<Button>()->Click();
        _game.Run(0.2f);
    }

    tests::Played _game{"New Career"};
};

TEST_F(NewCareer, AsksAgainWhoeverSaysNo) {
    Press("Story Letter", "Yes");
    // Each of the first three refusals has a page of its own, whose "Yes" leads back to the
    // question. The fourth page is the last.
    for (const char* const page : {"Story No 1", "Story No 2", "Story No 3"}) {
        Press("Story Question", "No");
        EXPECT_TRUE(IsShown(page));
        EXPECT_FALSE(IsShown("Story Question"));
        EXPECT_EQ(EventSystem::Selected(), Page(page).FindBelow("Yes")) << "who presses on must not be thrown out";
        Press(page, "Yes");
        EXPECT_FALSE(IsShown(page));
        EXPECT_TRUE(IsShown("Story Question"));
    }
    Press("Story Question", "No");
    EXPECT_TRUE(IsShown("Story No 4"));
    // Called directly, because the question with its button is hidden by now. One more no must not
    // run past the last page.
    Scenes::Find<game::JobStory>()->SelectNo();
    EXPECT_TRUE(IsShown("Story No 4")) << "there is no fifth life";
}

TEST_F(NewCareer, KeepsTheFriendsNameLetterByLetter) {
    Page("Story Letter").SetActive(false);
    Page("Story Friend").SetActive(true);
    _game.Run(1);
    InputField& field = *Page("Story Friend").GetComponentInChildren<InputField>();
    EXPECT_TRUE(field.IsEditing()) << "whoever reads the question writes the answer";
    const auto type = [&](const char* text) {
        Input::FeedText(text);
        _game.Run(0.1f);
    };
    type("Zoë");
    EXPECT_EQ(GamePrefs::GetString("friendName"), "Zoë");
    type("Wintermute");
    // Letters are counted, not bytes. "Zoë" has three letters, so five of "Wintermute" still fit;
    // in UTF-8 it takes four bytes, and a limit of eight bytes would have ended at "Wint".
    EXPECT_EQ(PlayerPromotion::friendsName, "ZoëWinte") << "eight letters have room on the door";
    // An emptied field must not wipe out the name that was saved before.
    field.SetText("");
    type("");
    EXPECT_EQ(GamePrefs::GetString("friendName"), "ZoëWinte");

    auto& door = SceneObject::Create("Door").AddComponent<TextInWorld>();
    door.Owner().SetPosition({0, 50, 0});
    door.Owner().AddComponent<game::FriendsNameText>();
    _game.Run(0.1f);
    // The door shows capitals, and the ë has to become one as well.
    EXPECT_EQ(door.Text(), "ZOËWINTE");
}

TEST_F(NewCareer, PaysWhatHasBeenEarned) {
    Page("Story Letter").SetActive(false);
    Page("Salary Screen").SetActive(true);
    _game.Run(1);
    EXPECT_EQ(EventSystem::Selected()->GetName(), "Salary 0");
    // Takes the selection away, as may happen with a pointer; the screen has to restore it within
    // the next frames.
    EventSystem::Select(nullptr);
    _game.Run(0.1f);
    EXPECT_EQ(EventSystem::Selected()->GetName(), "Salary 0") << "a controller never loses its place";

    // Starts from 0, so that the 1 expected below can only come from the accepted click.
    PlayerPromotion::difficultyLevel = 0;
    const Vec3 place = Page("Holder").Position();
    EventSystem::Click(Page("Salary 1"));
    // The greatest distance is kept, because the shaking may be over, and the holder back in its
    // place, when the loop ends.
    float shaken = 0;  // pixels
    for (int frame = 0; frame < 30; ++frame) {
        _game.Frame();
        shaken = std::max(shaken, Length(Page("Holder").Position() - place));
    }
    EXPECT_GT(shaken, 3);
    EXPECT_TRUE(Page("Salary 1").FindBelow("Rejected")->IsActive());
    EXPECT_FALSE(IsShown("Worker Screen"));
    // The same button is refused before the raise and accepted after it.
    game::UnlockManager::Instance()->RaiseWage();
    EventSystem::Click(Page("Salary 1"));
    _game.Run(1);
    EXPECT_EQ(PlayerPromotion::difficultyLevel, 1);
    EXPECT_TRUE(IsShown("Worker Screen"));
    EXPECT_NEAR(Page("Holder").GetComponent<RectTransform>()->AnchoredPosition().y, 0, 30) << "above the picture";
}

TEST_F(NewCareer, OldProfilesHaveEarnedGamesOfTheirOwn) {
    // Builds a new card at each call. Its object stays inactive until the fields are set, so that
    // the card already has them when it wakes.
    const auto isLocked = [&] {
        SceneObject& object = SceneObject::Create("Job");
        object.SetActive(false);
        SceneObject& lock = SceneObject::Create("Lock", &object);
        auto& card = object.AddComponent<game::JobCard>();
        card._isCustomModeCard = true;
        card._lockedOverlay = lock;
        object.SetActive(true);
        _game.Frame();
        return lock.IsActive();
    };
    GamePrefs::DeleteKey("HasUnlockedCustomGame");
    EXPECT_TRUE(isLocked());
    // An older unlock is enough to open the custom games. The key for them is then written as
    // well, as the last expectation shows.
    GamePrefs::SetInt("Archetype_Unlock_Conservative", 1);
    EXPECT_FALSE(isLocked());
    EXPECT_EQ(GamePrefs::GetInt("HasUnlockedCustomGame"), 1);
}

TEST(HowManyPlay, TwoCannotShareATouchScreen) {
    struct Case {
        bool isDesktop;
        int controllers;
        bool mayBeTwo;
    };
    // A desktop needs no controller for two players. Elsewhere one controller is still too few,
    // and only the second makes it possible.
    for (const Case& c : {Case{true, 0, true}, Case{false, 0, false}, Case{false, 1, false}, Case{false, 2, true}}) {
        // A new game for each case, so that every row begins from its own start.
        tests::Played game("Practice");
        game.Frame();
        game::DevicePlatform::SetIsDesktopMode(c.isDesktop);
        for (int device = 0; device < c.controllers; ++device) Input::PlugController(device);
        Scenes::Load("New Game");
        game.Run(0.5f);
        EXPECT_EQ(tests::Played::Find("Two").IsActive(), c.mayBeTwo);
        EXPECT_TRUE(tests::Played::Find("One").IsActiveInHierarchy());
    }
}

TEST(HowManyPlay, ASecondControllerCountsAsSoonAsItIsPluggedIn) {
    tests::Played game("Practice");
    game.Frame();
    game::DevicePlatform::SetIsDesktopMode(false);
    Input::PlugController(1);
    Scenes::Load("New Game");
    game.Run(0.5f);
    const SceneObject& together = tests::Played::Find("Two");
    // Plugs in, unplugs and plugs in again without loading the scene anew, so the screen has to
    // keep watching.
    for (const bool isThere : {true, false, true}) {
        isThere ? Input::PlugController(2) : Input::UnplugController(2);
        game.Run(0.1f);
        EXPECT_EQ(together.IsActive(), isThere);
    }
}

// ---- the whole way, with keys or a controller alone

enum class Who { Alone, WithAController, Together };

// Runs the same way three times: with keys, with a controller, and with two players at the keys.
// The test is written in keys, and Tap translates them where a controller is used.
class WayToWork : public testing::TestWithParam<Who> {
protected:
    void Tap(std::initializer_list<Key> keys, float pause = 0.5f) {
        for (const Key key : keys) {
            GetParam() == Who::WithAController ? TapController(key) : _game.Tap(key);
            _game.Run(pause);
        }
    }
    // Knows just the four keys of the map; at() throws for any other. The button is down for one
    // frame and up in the next. It feeds device 1, which the test must have plugged in before.
    void TapController(Key key) {
        static const std::map<Key, ControllerButton> same{{Key::Escape, ControllerButton::Start},
                                                          {Key::Return, ControllerButton::Action1},
                                                          {Key::DownArrow, ControllerButton::PadDown},
                                                          {Key::RightArrow, ControllerButton::PadRight}};
        for (const bool down : {true, false}) {
            Input::FeedController(1, same.at(key), down);
            _game.Frame();
        }
    }
    // ASSERT ends this function only, and the test goes on. It is needed here so that the next
    // line does not dereference null.
    void ExpectSelected(const char* name) {
        ASSERT_TRUE(EventSystem::Selected()) << name;
        EXPECT_EQ(EventSystem::Selected()->GetName(), name);
    }
    // Keeps the order of the list, so a comparison also fails if the right moves are in the wrong
    // order.
    static std::vector<std::string> MovesOf(int player) {
        std::vector<std::string> names;
        for (const Ref<game::MoveObject>& move : game::MoveManager::Instance()->GetMoveList(player)->moves)
            names.push_back(move->characterMovementState->Name());
        return names;
    }
    // The building is set up again from what has been saved, as after a break.
    void BeginRunAgain() {
        Scenes::Load("BuildingScene");
        _game.Run(1);
    }

    // The run stands at level 4, which tells the old run from the new one at 0. The minimum wage
    // of 1 makes the second salary available.
    tests::Played _game{"BuildingScene", {.headless = true}, 5, [] {
                            // On his way through the tower; five promotions have brought a second worker.
                            GamePrefs::SetInt("keyGame", 0);
                            GamePrefs::SetInt("updateVersion", 1);
                            GamePrefs::SetInt("currentLevel", 4);
                            GamePrefs::SetInt("overallPromoLevel", 5);
                            GamePrefs::SetInt("MinimumWage", 1);
                        }};
};

TEST_P(WayToWork, LeadsFromThePauseToTheFirstFight) {
    const int players = GetParam() == Who::Together ? 2 : 1;
    if (GetParam() == Who::WithAController) Input::PlugController(1);
    // What the two workers bring along: the first player is to choose the one with the stapler,
    // while the second keeps the moves of a newcomer.
    const std::vector<std::string> temp{"Punch", "Stapler", "Coffee Cup", "Delivery Box", "Coffee Break"},
        newcomer{"Punch", "Kick", "Uppercut", "Head Butt"};
    _game.Run(4);
    Tap({Key::Escape, Key::DownArrow, Key::DownArrow});
    ExpectSelected("Career");
    Tap({Key::Return}, 1.5f);
    ASSERT_EQ(Scenes::Active()->Name(), "New Game");
    // One step to the right chooses two players; without it the first entry, for one, is
    // confirmed.
    if (players == 2) Tap({Key::RightArrow});
    Tap({Key::Return}, 1.5f);
    ExpectSelected("Career Job");
    Tap({Key::Return}, 3);
    ASSERT_EQ(Scenes::Active()->Name(), "New Career");
    Tap({Key::Return, Key::Return, Key::Return});  // the letter, yes, the contract
    ExpectSelected("Name");
    _game.Run(0.2f);
    if (GetParam() == Who::WithAController) Tap({Key::Return});  // at the keys he writes at once
    Input::FeedText("Zoe");
    _game.Frame();
    Tap({Key::Return});
    ExpectSelected("Yes");
    Tap({Key::Return}, 1.5f);
    ExpectSelected("Salary 0");
    // From "Salary 0" one step to the right, to the salary of difficulty 1. It is not saved yet,
    // as the expectations below show.
    Tap({Key::RightArrow});
    Tap({Key::Return}, 1.5f);
    EXPECT_EQ(GamePrefs::GetInt("difficulty"), 0) << "he may still leave, and goes on as he was";
    EXPECT_EQ(GamePrefs::GetInt("currentLevel"), 4);
    if (players == 1) {
        Tap({Key::RightArrow, Key::Return});
    } else {
        Tap({Key::D, Key::Space, Key::I});  // the second one stays a newcomer
    }
    _game.Run(4);

    ASSERT_EQ(Scenes::Active()->Name(), "Nightmare");
    // Holds the key until the nightmare has led to another scene, for 20 seconds at most, and lets
    // go before anything else is pressed.
    _game.Hold(Key::D, true);
    for (int i = 0; i < 20 && Scenes::Active()->Name() == "Nightmare"; ++i) _game.Run(1);
    _game.Hold(Key::D, false);
    _game.Run(2);
    ASSERT_EQ(Scenes::Active()->Name(), "BuildingScene");
    // Only now has the new career replaced the run at level 4, and the chosen difficulty counts.
    EXPECT_EQ(GamePrefs::GetInt("currentLevel"), 0);
    EXPECT_EQ(PlayerPromotion::difficultyLevel, 1);
    // Must hold before the moves of the second player are asked for.
    ASSERT_EQ(game::PlayerManager::Instance()->players.size(), static_cast<size_t>(players));
    EXPECT_EQ(MovesOf(0), temp);
    if (players == 2) {
        EXPECT_EQ(MovesOf(1), newcomer);
    }
    // Asks for the manager at each call, because the building is loaded again between two of them.
    const auto hasList = [] {
        return game::PassiveManager::Instance()->AlreadyHasPassive(Assets::Get<game::PassiveCards>("To-Do List"));
    };
    EXPECT_TRUE(hasList());
    EXPECT_EQ(Scenes::Find<game::FriendsNameText>()->GetComponentInChildren<TextInWorld>()->Text(), "ZOE");

    if (players == 1) {
        Tap({Key::Return, Key::Return}, 1);  // no roll: he fights as the one he is
        // A scale of 1 means that the game is running again and no window holds it up.
        EXPECT_FLOAT_EQ(Time::Scale(), 1);
        EXPECT_EQ(MovesOf(0), temp);
    }

    // Five floors up he has learnt something else, and goes home for the night.
    game::DataManager& profile = *game::DataManager::Instance();
    // Writes the state of a later floor straight into the profile. After the reload the learnt
    // move must have replaced the worker's first ones, while the to-do list is still there.
    profile.SetCurrentLevel(2);
    profile.CaculatorData({"Slap"});
    profile.SetCurrentHP(7);
    BeginRunAgain();
    EXPECT_EQ(MovesOf(0), std::vector<std::string>{"Slap"});
    EXPECT_TRUE(hasList());
    if (players == 1) {
        // The worker's own start must not be applied again, or he would get his health back with
        // every visit.
        EXPECT_FLOAT_EQ(_game.Hero().Health()->CurrentHealth(), 7) << "it heals nobody";
    }
    // He falls, and begins again as the same.
    profile.ClearDataNew();
    BeginRunAgain();
    EXPECT_EQ(MovesOf(0), temp);
}
INSTANTIATE_TEST_SUITE_P(Players, WayToWork, testing::Values(Who::Alone, Who::WithAController, Who::Together));

// Gets as far as the choice of worker and then leaves by Escape. Until a worker is confirmed, a
// new career may not touch the old run.
TEST_F(NewCareer, LosesNothingForWhoeverLeavesIt) {
    game::DataManager& profile = *game::DataManager::Instance();
    profile.SetCurrentLevel(4);
    profile.SetPlayerMove(0, "slap");
    // Without the raise the second salary would be refused, and the worker screen never reached.
    game::UnlockManager::Instance()->RaiseWage();
    Page("Story Letter").SetActive(false);
    Page("Salary Screen").SetActive(true);
    _game.Run(1);
    EventSystem::Click(Page("Salary 1"));
    _game.Run(1);
    ASSERT_TRUE(IsShown("Worker Screen"));
    _game.Tap(Key::Escape);
    _game.Run(1);
    ASSERT_EQ(Scenes::Active()->Name(), "MenuSceneQuillmoor");
    // Goes on with the old run, which must still have its difficulty 0, its level and its move
    // although another salary had been clicked.
    Scenes::Load("BuildingScene");
    _game.Run(1);
    EXPECT_EQ(PlayerPromotion::difficultyLevel, 0);
    EXPECT_EQ(profile.CurrentLevel(), 4);
    EXPECT_EQ(profile.GetPlayerMove(0), "slap");
}

TEST_F(NewCareer, WhoHammersThroughTheSalaryStillChoosesWhoHeIs) {
    game::DataManager& profile = *game::DataManager::Instance();
    profile.SetCurrentLevel(4);
    Page("Story Letter").SetActive(false);
    Page("Salary Screen").SetActive(true);
    _game.Run(1);
    const auto press = [&](float pause) {
        _game.Tap(Key::Return);
        _game.Run(pause);
    };
    // Ten presses, 0.15 seconds apart, pass the salary and go on over the worker screen, where
    // none of them may count as a choice.
    for (int i = 0; i < 10; ++i) press(0.15f);
    ASSERT_TRUE(IsShown("Worker Screen"));
    EXPECT_EQ(profile.CurrentLevel(), 4) << "his run would be over";
    // After half a second without a press the next one is meant, and ends the old run.
    _game.Run(0.5f);
    press(0.1f);
    EXPECT_EQ(profile.CurrentLevel(), 0);
}

TEST_F(NewCareer, WhoPressesTwiceASecondGetsOn) {
    game::DataManager& profile = *game::DataManager::Instance();
    profile.SetCurrentLevel(4);
    Page("Story Letter").SetActive(false);
    Page("Worker Screen").SetActive(true);
    // Down for 0.25 seconds and up for as long makes two presses a second. Whatever holds back the
    // hammering in the test above must let this slower rhythm through, within eight presses.
    for (int press = 0; press < 8 && profile.CurrentLevel() == 4; ++press) {
        for (const bool down : {true, false}) {
            _game.Hold(Key::Return, down);
            _game.Run(0.25f);
        }
    }
    EXPECT_EQ(profile.CurrentLevel(), 0);
}

// He takes a break on his way up from the top floor, and looks for another job.
TEST_F(NewCareer, TakesNoFinishedTowerAway) {
    game::DataManager& profile = *game::DataManager::Instance();
    // All floors are done, but the next chapter has not begun. BeginCareer must count the finished
    // tower before it sets the level to 0, or the chapter would have to be climbed again.
    profile.SetCurrentLevel(profile.CountFloor);
    game::GameProgressManager::Instance()->BeginCareer();
    EXPECT_EQ(profile.CurrentChap(), 1);
    EXPECT_EQ(profile.CurrentLevel(), 0);
}

}  // namespace
