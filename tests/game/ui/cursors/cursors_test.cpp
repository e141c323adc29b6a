// Several players on one screen, each with a cursor of his own.
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "game/progression/game_progress_manager.h"
#include "game/tower/player_manager.h"
#include "game/ui/cursors/i_multiple_player_cursor_handler.h"
#include "game/ui/cursors/individual_player_ui_controller.h"
#include "game/ui/cursors/no_players_screen.h"
#include "game/ui/cursors/player_cursor.h"
#include "game/ui/cursors/scroll_rect_focus.h"
#include "tests/game/app/played.h"

using namespace engine;
using game::IndividualPlayerUIController;

namespace {

// Writes down what happens to it.
class Witness : public Component, public ISelectHandler, public game::IMultiplePlayerCursorHandler {
    DESIGNED(Witness)
public:
    // Both interfaces write into this one string, so it also keeps the order between them: a
    // handler without a player leaves + or -, one with a player leaves a word and his number.
    std::string told;
    void OnSelect() override { told += "+ "; }
    void OnDeselect() override { told += "- "; }
    void OnSelect(int player) override { told += "select" + std::to_string(player) + " "; }
    void OnDeselect(int player) override { told += "leave" + std::to_string(player) + " "; }
    void OnClick(int player) override { told += "click" + std::to_string(player) + " "; }
};

// Gives the tests three buttons in a row, 200 apart, a fourth that hangs on the canvas outside
// that row, and two controllers that are set up for players 0 and 1 but have no focus yet. A test
// names a button by its index in _controls: 0 to 2 from left to right, 3 above the first.
class Cursors : public testing::Test {
protected:
    Cursors() {
        _game.Frame();
        game::PlayerManager::Instance()->totalPlayers = 2;
        SceneObject& canvas = SceneObject::Create("Canvas");
        canvas.AddComponent<ui::Canvas>().Fit();
        _row = SceneObject::Create("Row", &canvas);
        for (int i = 0; i < 3; ++i) Add(*_row, {200.0f * static_cast<float>(i), 0});
        Add(canvas, {0, 200});  // above the first one
        for (int player = 0; player < 2; ++player) {
            _players[player] = SceneObject::Create("Player").AddComponent<IndividualPlayerUIController>();
            _players[player]->Setup(player);
        }
        _game.Frame();
    }
    void Add(SceneObject& parent, Vec2 place) {
        SceneObject& object = SceneObject::Create("Control", &parent);
        RectTransform::Of(object).SetAnchoredPosition(place);
        object.AddComponent<ui::Image>();
        _controls.push_back(&object.AddComponent<Button>());
        object.AddComponent<Witness>();
    }
    // Without a container the cursor may go to a control anywhere; with one it stays among that
    // object's children.
    void Focus(int player, size_t control, SceneObject* container = nullptr) {
        _players[player]->SetFocus(Assets::Get<Template>("Player Cursor"), *_controls[control], container);
    }
    // Empties the record as it reads it, so a call gives what has happened since the last one; a
    // bare call just forgets.
    std::string Told(size_t control) { return std::exchange(_controls[control]->GetComponent<Witness>()->told, ""); }
    size_t CursorsOn(size_t control) const {
        return _controls[control]->GetComponentsInChildren<game::PlayerCursor>().size();
    }
    void Tap(Key key) {
        _game.Tap(key);
        _game.Run(0.05f);
    }

    tests::Played _game{"Practice"};
    Ref<SceneObject> _row;
    std::vector<Button*> _controls;
    Ref<IndividualPlayerUIController> _players[2];
};

// The shared selection is counted over the players: + comes with the first cursor and - when the
// last one goes.
TEST_F(Cursors, StaySelectedUntilTheLastOneLeaves) {
    Focus(0, 0);
    Focus(1, 0);
    EXPECT_EQ(Told(0), "+ select0 + select1 ");
    for (const int player : {0, 1}) Focus(player, 0);  // as when other cards are offered
    _game.Frame();
    Told(0);
    const auto here = _controls[0]->GetComponentsInChildren<game::PlayerCursor>();
    ASSERT_EQ(here.size(), 2u);
    for (const game::PlayerCursor* const cursor : here)
        EXPECT_EQ(cursor->GetComponentsInChildren<ui::Image>().size(), 1u) << "each shows half a frame";

    // Player 0 goes while player 1 stays, so the button hears nothing at all, not even leave0.
    _players[0]->Select(*_controls[1]);
    EXPECT_EQ(Told(0), "");
    EXPECT_EQ(_controls[0]->GetComponentsInChildren<ui::Image>().size(), 3u) << "the other one's is whole again";
    _players[1]->Select(*_controls[2]);
    EXPECT_EQ(Told(0), "- leave1 ");
}

TEST_F(Cursors, FollowTheirOwnPlayersKeys) {
    Focus(0, 0, _row.Get());
    Focus(1, 0, _row.Get());
    // Player 0 moves with D and A and clicks with Space; player 1 has the arrows and I. Both begin
    // on button 0, so one D leads to button 1, and two right arrows lead past it to button 2.
    Tap(Key::D);
    Tap(Key::Space);
    EXPECT_EQ(Told(1), "+ select0 click0 ");
    Tap(Key::RightArrow);
    Tap(Key::RightArrow);
    Tap(Key::I);
    EXPECT_EQ(Told(2), "+ select1 click1 ");
    Tap(Key::A);
    Told(0);
    Tap(Key::W);
    EXPECT_EQ(Told(3), "") << "it lies outside the row";
    EXPECT_EQ(_players[0]->CurrentSelection(), _controls[0]);
    // No prefab is given: the one from the earlier Focus is still in use. With the container gone,
    // the key that led nowhere now leads to button 3.
    _players[0]->SetFocus(*_controls[0]);  // anywhere
    _game.Run(0.4f);
    Tap(Key::W);
    EXPECT_EQ(Told(3), "+ select0 ");
}

TEST_F(Cursors, AreReplacedWithTheFocus) {
    // This controller has not been given a prefab yet, so the call reports a problem and the
    // button hears nothing of it.
    _players[0]->SetFocus(*_controls[0]);
    EXPECT_EQ(_game.problems.back(), "No prefab set, dumbass");
    Focus(0, 0);
    Focus(0, 0);
    _game.Frame();
    EXPECT_EQ(CursorsOn(0), 1u);
    EXPECT_EQ(_controls[0]->GetComponentsInChildren<ui::Image>().size(), 3u) << "a whole frame";
    EXPECT_EQ(Told(0), "+ select0 - leave0 + select0 ");
}

// The shared navigation rests while a player has a focus of his own. It may not come back when the
// first of two controllers is destroyed, but must when the second one is.
TEST_F(Cursors, KeepTheSharedSelectionStill) {
    EXPECT_TRUE(EventSystem::IsNavigating()) << "nobody has one yet";
    Focus(0, 0);
    Focus(1, 1);
    EXPECT_FALSE(EventSystem::IsNavigating());
    Destroy(&_players[0]->Owner());
    _game.Frame();
    EXPECT_FALSE(EventSystem::IsNavigating());
    Destroy(&_players[1]->Owner());
    _game.Frame();
    EXPECT_TRUE(EventSystem::IsNavigating());
}

TEST(ScrollRectFocus, ScrollsToTheRowOfTheSelected) {
    tests::Played game("Practice");
    game.Frame();
    SceneObject& canvas = SceneObject::Create("Canvas");
    canvas.AddComponent<ui::Canvas>().Fit();
    SceneObject& list = SceneObject::Create("List", &canvas);
    list.SetActive(false);
    auto& view = list.AddComponent<ScrollView>();
    SceneObject& content = SceneObject::Create("Content", &list);
    RectTransform::Of(content).SetSizeDelta({300, 400});
    view.content = content.GetComponent<RectTransform>();
    auto& focus = list.AddComponent<game::ScrollRectFocus>();
    focus._contentRectTransform = view.content;
    focus._columnCount = 3;
    for (int i = 0; i < 10; ++i) {
        SceneObject& item = SceneObject::Create("Item", &content);
        item.AddComponent<Button>();
        RectTransform& rect = RectTransform::Of(item);
        rect.SetAnchors({{0, 1}, {0, 1}});
        // Integer division makes the rows: items 0 to 2 at -50, 3 to 5 at -150, 6 to 8 at -250,
        // item 9 at -350.
        rect.SetAnchoredPosition({50, -50.0f - 100.0f * static_cast<float>(i / 3)});
    }
    list.SetActive(true);

    focus._focusByPositionInHeirarchy = true;
    EventSystem::Select(&content.Child(7));
    game.Run(0.5f);
    // By order in the list: item 7 is in row 7 / 3 = 2 and the last one in row 9 / 3 = 3, so the
    // target is two thirds of the way down from 1, the top.
    EXPECT_FLOAT_EQ(focus.TargetScrollPosition(), 1 - 2 / 3.0f);
    EXPECT_NEAR(view.NormalizedPosition().y, 1 / 3.0f, 0.01f);
    focus._focusByPositionInHeirarchy = false;
    focus.FocusOnObject(content.Child(0));
    EXPECT_FLOAT_EQ(focus.TargetScrollPosition(), 1);
    focus.FocusOnObject(content.Child(7));  // begins half way down, and shows itself from there
    // By place: the item hangs 250 below the top of a content 400 high, which leaves 150 under it,
    // or 0.375.
    EXPECT_FLOAT_EQ(focus.TargetScrollPosition(), (400 - 200 - 50) / 400.0f);
}

TEST(NoPlayersScreen, BeginsAGameForTwo) {
    tests::Played game("Practice");
    game.Frame();
    SceneObject& object = SceneObject::Create("Screen");
    object.SetActive(false);
    SceneObject& next = SceneObject::Create("Next");
    SceneObject& holder = SceneObject::Create("Holder", &object);
    auto& screen = object.AddComponent<game::NoPlayersScreen>();
    screen._screenHolder = RectTransform::Of(holder);
    screen._modeSelectScreen = next;
    auto& card = SceneObject::Create("Two", &object).AddComponent<game::PlayerCard>();
    card.noPlayerScreen = screen;
    card._noOfPlayers = 2;
    object.SetActive(true);
    // Nothing here has switched it off: the screen does so itself when it wakes.
    EXPECT_FALSE(next.IsActive());
    game.Run(0.5f);
    EXPECT_FLOAT_EQ(screen._screenHolder->AnchoredPosition().y, -1000);
    card.SelectCard();
    EXPECT_EQ(game::GameProgressManager::CurrentGameState()->NumPlayers(), 2);
    // The number of players is stored at once, but the screens change by and by: the next one is
    // there after 0.3 seconds, and this one is gone after 0.8.
    game.Run(0.3f);
    EXPECT_TRUE(next.IsActive());
    game.Run(0.5f);
    EXPECT_FALSE(object.IsActive());
}

}  // namespace
