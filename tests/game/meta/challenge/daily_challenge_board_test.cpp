// The notice board in the lobby, as it is shown and used.
#include "game/meta/challenge/daily_challenge_board.h"

#include <gtest/gtest.h>

#include "engine/render/camera.h"
#include "game/meta/challenge/daily_challenge.h"
#include "game/save/data_manager.h"
#include "game/ui/menu/menu_control.h"
#include "tests/game/app/played.h"

using namespace engine;
using game::DailyChallenge;
using game::GamePrefs;

namespace {

class Board : public testing::Test {
protected:
    Board() {
        _game.Run(0.5f);
        // Has to come before the values below: were the day set up later, it would replace the
        // theme and targets written here.
        DailyChallenge::EnsureToday();
        GamePrefs::SetInt("dc_theme", 5);  // coins
        const int targets[] = {100, 250, 450};
        for (int tier = 0; tier < 3; ++tier) GamePrefs::SetInt("dc_target_" + std::to_string(tier), targets[tier]);
        _board = Scenes::Find<game::DailyChallengeBoard>();
    }
    // Writes the preferences directly, past the DailyChallenge functions, so Changed must be
    // raised by hand. The frame after it lets the board take up the new values before they are
    // read.
    void Show(int progress, int claimed) {
        GamePrefs::SetInt("dc_progress", progress);
        GamePrefs::SetInt("dc_claimed", claimed);
        DailyChallenge::Changed().Raise();
        _game.Frame();
    }
    std::string Text(const std::string& path) { return _board->Owner().FindChild(path)->GetComponent<Label>()->Text(); }
    bool IsShown(const std::string& path) { return _board->Owner().FindChild(path)->IsActive(); }
    static size_t Boards() { return Scenes::FindAll<game::DailyChallengeBoard>().size(); }

    tests::Played _game{"MenuSceneQuillmoor"};
    Ref<game::DailyChallengeBoard> _board;
};

TEST_F(Board, ShowsTodaysChallenge) {
    ASSERT_TRUE(_board) << "it hangs in the lobby";
    // Progress beyond the last target is shown capped: 900 appears as 450 / 450.
    Show(900, 0);
    EXPECT_EQ(Text("Title"), "PAYDAY HEIST");
    EXPECT_EQ(Text("Goal"), "Grab 450 money in runs");
    EXPECT_EQ(Text("Bar/Progress"), "450 / 450");
    EXPECT_FALSE(IsShown("Streak"));

    // 260 has reached the targets 100 and 250 but not 450. With one star claimed, the second is
    // waiting, so its 400 coins are on offer and the first target reads DONE.
    Show(260, 1);
    EXPECT_EQ(Text("Bar/Target 1"), "DONE");
    EXPECT_EQ(Text("Bar/Target 2"), "250");
    EXPECT_FLOAT_EQ(_board->Owner().FindChild("Bar/Star 1")->LocalScale().x, 0.85f);
    EXPECT_EQ(Text("Claim/Content/Caption"), "CLAIM  +400");
    EXPECT_TRUE(IsShown("Claim"));
    EXPECT_FALSE(IsShown("Reward"));

    // Both reached stars are claimed now, so the button gives way to a preview of what the third
    // star will bring.
    Show(260, 2);
    EXPECT_FALSE(IsShown("Claim"));
    EXPECT_EQ(Text("Reward/Caption"), "STAR 3 REWARD");
    EXPECT_EQ(Text("Reward/Amount"), "+3");

    // A streak only counts together with the day it was last counted on. With that day set to
    // today, the third star pays its 3 hammers plus 1 for the streak of 3.
    GamePrefs::SetInt("dc_streak", 3);
    GamePrefs::SetInt("dc_streak_day", GamePrefs::GetInt("dc_day"));
    Show(500, 2);
    EXPECT_EQ(Text("Claim/Content/Caption"), "CLAIM  +4 HAMMER");
    EXPECT_EQ(Text("Streak"), "STREAK 3 · +1 BONUS");
    const int hammers = game::DataManager::Instance()->NumHammer();
    _board->Claim();
    _game.Frame();
    EXPECT_EQ(game::DataManager::Instance()->NumHammer(), hammers + 4);
    EXPECT_TRUE(IsShown("All Done"));
    EXPECT_FALSE(IsShown("Claim"));
}

TEST_F(Board, ATapOpensOneLargerCopy) {
    ASSERT_TRUE(_board);
    _board->OnClick();
    // The second click comes while the copy is already open and must not add another: the board on
    // the wall and one copy make 2.
    _board->OnClick();
    _game.Run(0.5f);
    ASSERT_EQ(Boards(), 2u);
    game::DailyChallengeBoard* copy = nullptr;
    // Both boards have the same type, so the copy is known only by not being the one the fixture
    // found at the start.
    for (game::DailyChallengeBoard* const board : Scenes::FindAll<game::DailyChallengeBoard>())
        if (board != _board.Get()) copy = board;
    EXPECT_FLOAT_EQ(copy->Owner().LocalScale().x, 1.4f);
    // A click on the copy opens nothing further. It puts a quip in place of the goal, which is
    // back once 4.2 seconds have run.
    copy->OnClick();
    _game.Frame();
    const Label& goal = *copy->Owner().FindChild("Goal")->GetComponent<Label>();
    EXPECT_EQ(goal.Text(), "\"Accounting won't find out.\"");
    _game.Run(4.2f);
    EXPECT_EQ(goal.Text(), "Grab 450 money in runs");
    _game.Tap(Key::Escape);
    _game.Run(0.3f);
    EXPECT_EQ(Boards(), 1u) << "as any window";
    // Opening it once more proves that closing by Escape also cleared whatever keeps a second copy
    // from opening.
    _board->OpenPopup();
    _game.Frame();
    EXPECT_EQ(Boards(), 2u) << "and again";
}

TEST_F(Board, StaysOnItsWallOncePlayWasPressed) {
    ASSERT_TRUE(_board);
    game::MenuControl::Instance()->TapToPlay();
    _game.Frame();
    // The board hangs in the world, so its position is projected to the screen to put the mouse
    // right on it. Press and release get a frame each, as a click needs both to be noticed.
    Input::FeedMouse(Vec2(Camera::Main()->WorldToScreen(_board->Owner().Position())));
    for (const bool down : {true, false}) {
        Input::FeedMouseButton(0, down);
        _game.Frame();
    }
    EXPECT_EQ(Boards(), 1u);
}

TEST_F(Board, KeysOpenItAndGetItBack) {
    ASSERT_TRUE(_board);
    Button& board = *_board->GetComponent<Button>();
    _game.LeadKeysTo(board.Owner());
    _game.Tap(Key::Return);
    _game.Run(0.5f);
    EXPECT_EQ(Boards(), 2u);
    ASSERT_TRUE(EventSystem::Selected());
    EXPECT_EQ(EventSystem::Selected()->GetName(), "Button Close");
    const SceneObject& frame = EventSystem::Selected()->GetComponent<Button>()->GetGraphic()->Owner();
    EXPECT_TRUE(frame.IsBelow(*EventSystem::Selected())) << "the board would seem to be selected, too";
    for (const Key key : {Key::LeftArrow, Key::RightArrow}) {
        _game.Tap(key);
        _game.Run(0.1f);
    }
    EXPECT_EQ(EventSystem::Selected()->GetName(), "Button Close") << "they have been on the board, which covers all";
    _game.Tap(Key::Return);
    _game.Run(0.5f);
    EXPECT_EQ(Boards(), 1u);
    // Closing hands the selection back to the button that opened the copy, so a player on keys
    // goes on from where he was.
    EXPECT_EQ(EventSystem::Selected(), &board.Owner());
}

}  // namespace
