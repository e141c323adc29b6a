// A company from its founding to its opening, made as a player would.
#include <gtest/gtest.h>

#include <fstream>
#include <random>

#include "engine/ui/input_field.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/scroll_view.h"
#include "engine/window/screen.h"
#include "game/audio/music_manager.h"
#include "game/customgame/custom_game_manager.h"
#include "game/customgame/editor/custom_game_enemy_card.h"
#include "game/customgame/editor/custom_game_floor_card.h"
#include "game/customgame/editor/custom_game_screen.h"
#include "game/customgame/editor/custom_game_setup_ui.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/online/ads_toast.h"
#include "game/save/game_prefs.h"
#include "game/tower/elevator/elevator.h"
#include "game/ui/story/victory_screen.h"
#include "tests/game/app/played.h"
#include "tests/game/customgame/own_folder.h"

using namespace game;
using engine::Key;

namespace {

// Drives the editor of companies headless, from naming a company to playing it, and checks what
// ends up in its file. Editor opens the scene, on a given company if there is one, and offers
// presses by key, controller, finger or button name; Clicker further down has to hit with the
// mouse what is really in front. After each input some time is played, since screens take a moment
// to move. Most checks read the file again through Saved, so they also prove that the editor saves
// without being told to.
class Editor : OwnFolder, public tests::Played {
public:
    // Without a game the scene opens on its list of companies, with "New" selected. With one, the
    // callback saves it and names it before the scene is there, so the editor opens straight on
    // it.
    explicit Editor(std::optional<CustomGameData> game = {})
        : Played("Company Editor", {.headless = true}, 5, [game] {
              if (!game) return;
              CustomGameManager::SaveCustomGameData(*game);
              CustomGameSetupUI::saveToLoad = game->saveName;
          }) {
        Run(0.4f);
    }
    static CustomGameSetupUI& Ui() { return *CustomGameSetupUI::Instance(); }
    // Reads the file anew on each call, so a copy taken earlier doesn't follow later presses. The
    // file must exist and be readable, as the result is taken out unchecked.
    static CustomGameData Saved(const std::string& name = "paper & co") {
        return *CustomGameManager::LoadCustomGameData(name);
    }
    void Press(Key key) {
        Tap(key);
        Run(0.3f);
    }
    // Down for one frame, then up: a press, not a hold.
    void Press(engine::ControllerButton button) {  // of the first controller
        engine::Input::FeedController(1, button, true);
        Frame();
        engine::Input::FeedController(1, button, false);
        Run(0.4f);
    }
    // Corners 0 and 2 lie opposite each other, so half their sum is the middle. How long the
    // finger stays decides what the touch means: the tests use 0.1 for a tap and 0.8 for a hold.
    void Touch(const engine::SceneObject& thing, float seconds) {
        const auto corners = thing.GetComponent<engine::RectTransform>()->WorldCorners();
        const Vec2 middle((corners[0] + corners[2]) / 2.0f);
        engine::Input::FeedTouch(0, middle, true);
        Run(seconds);
        engine::Input::FeedTouch(0, middle, false);
        Run(0.3f);
    }
    // Clicks the first button of that name that takes input, even one covered by something else.
    // Where several share a name, as "Delete" does with one for each floor, the order of FindAll
    // decides.
    void Press(const std::string& button) {
        for (engine::Button* const each : engine::Scenes::FindAll<engine::Button>())
            if (each->Owner().GetName() == button && each->IsInteractable()) {
                engine::EventSystem::Select(&each->Owner());
                each->Click();
                return Run(0.3f);
            }
        ADD_FAILURE() << "nothing to press is called " << button;
    }
};

// All but the name is left at its default. It has no moves and no floors, so a test that wants to
// play it adds them first.
CustomGameData Company() {
    CustomGameData game;
    game.saveName = "paper & co";
    return game;
}

}  // namespace

TEST(CompanyEditor, FoundsACompanyUnderATidyName) {
    Editor editor;
    editor.Tap(Key::Return);  // on "New"
    // Long enough for the field to appear, and short enough to catch it if it were shaking.
    editor.Run(0.08f);
    auto& field = *engine::Scenes::Find<engine::InputField>();
    EXPECT_EQ(field.Owner().LocalRotation(), engine::Quat(1, 0, 0, 0)) << "nothing was refused yet";
    // The name becomes a file name, so blanks, a path into a folder and the parent folder are all
    // turned down, and nothing is written.
    for (const char* const refused : {"  ", "a/b", ".."}) {
        field.SetText(refused);
        editor.Press(Key::Return);
        EXPECT_TRUE(CustomGameManager::GetSavedGames().empty()) << refused;
    }
    // Blanks at both ends go and capitals become small, those outside ASCII too.
    field.SetText("  ÄPFEL & Co ");
    editor.Press(Key::Return);
    EXPECT_EQ(CustomGameManager::GetSavedGames(), std::vector<std::string>{"äpfel & co"});
    EXPECT_TRUE(Editor::Ui().CurrentScreen()->IsInteractable()) << "the editor opens on it";
    EXPECT_EQ(Editor::Ui().CurrentScreen()->CustomGameData()->saveName, "äpfel & co");
    for (const std::string& problem : editor.problems) ADD_FAILURE() << problem;
}

TEST(CompanyEditor, FoundsACompanyByController) {
    using Pad = engine::ControllerButton;
    Editor editor;
    engine::Input::PlugController(1);
    const std::string folder = CustomGameManager::SaveFolder();
    std::filesystem::remove_all(folder);
    // A plain file where the folder should be makes each save fail until it is removed. The
    // unnamed stream closes at the end of this line.
    std::ofstream(folder) << "in the way";
    editor.Press(Pad::Start);  // he means a company with it, and not the way home
    for (const Pad button : {Pad::Action1, Pad::PadRight, Pad::Action1}) editor.Press(button);
    EXPECT_TRUE(AdsToast::IsShown()) << "he hears why not";
    std::filesystem::remove_all(folder);
    // The same button again, with the way now free: a failed save must leave him where he can
    // simply retry.
    editor.Press(Pad::Action1);
    // He typed nothing, so the name offered to him has to be one that can be saved.
    EXPECT_EQ(CustomGameManager::GetSavedGames(), std::vector<std::string>{"company"});
}

TEST(CompanyEditor, SavesWhatIsChosenAtOnce) {
    Editor editor(Company());
    editor.Press("Salary 2");
    editor.Press("Water");
    editor.Press("Promotions");
    editor.Press("A Floor");
    // No button for saving was pressed; each choice has to be in the file by itself.
    CustomGameData saved = Editor::Saved();
    EXPECT_EQ(saved.difficultyLevel, 2);
    EXPECT_FALSE(saved.addWaterCoolers);
    EXPECT_EQ(saved.promotionType, CustomGamePromotionType::Floor);
    EXPECT_EQ(saved.promotionsPerFloor, 2);

    editor.Press(Key::Q);  // nothing lies there
    editor.Press(Key::E);
    editor.Press(Key::Return);  // the first move
    editor.Press(Key::Return);
    editor.Press(Key::X);
    saved = Editor::Saved();
    ASSERT_EQ(saved.playerMoves.size(), 2u);
    EXPECT_EQ(saved.playerMoves[0], saved.playerMoves[1]);
    // A move may be chosen and excluded at once, and chosen twice; a passive, further down, may
    // not be both.
    EXPECT_EQ(saved.excludedMoves, std::vector<std::string>{saved.playerMoves[0]});

    editor.Press(Key::E);
    editor.Press(Key::Return);
    EXPECT_EQ(Editor::Saved().playerPassives.size(), 1u);
    // The same card as before: excluding it has to take it out of the chosen ones in the same
    // step.
    editor.Press(Key::X);
    saved = Editor::Saved();
    EXPECT_TRUE(saved.playerPassives.empty()) << "it can't be both";
    EXPECT_EQ(saved.excludedPassives.size(), 1u);
    for (const std::string& problem : editor.problems) ADD_FAILURE() << problem;
}

TEST(CompanyEditor, SaysSoWhenNothingCanBeSaved) {
    Editor editor(Company());
    const std::string folder = CustomGameManager::SaveFolder();
    std::filesystem::remove_all(folder);
    std::ofstream(folder) << "in the way";
    // Checked before the press, so that the message below can come from nothing but the failed
    // save.
    EXPECT_FALSE(AdsToast::IsShown());
    editor.Press("Water");
    EXPECT_TRUE(AdsToast::IsShown());
}

TEST(CompanyEditor, BuildsFloorsAndTheirWaves) {
    Editor editor(Company());
    // Screens count from 0: settings, moves, passives, floors, play.
    Editor::Ui().GoToScreen(3);
    editor.Run(0.3f);
    editor.Press("Add Floor");
    editor.Press(Key::Return);  // who comes?
    editor.Press(Key::Return);  // the first there is
    editor.Press(Key::P);
    editor.Press(Key::P);
    editor.Press(Key::O);
    editor.Press(Key::I);
    CustomGameData saved = Editor::Saved();
    ASSERT_EQ(saved.floors.size(), 1u);
    ASSERT_EQ(saved.floors[0].waves.size(), 1u);
    EXPECT_EQ(saved.floors[0].waves[0].enemyType, "BasicEnemy");
    EXPECT_EQ(saved.floors[0].waves[0].enemyCount, 2);
    EXPECT_EQ(saved.floors[0].waves[0].spawnLocationType, SpawnLocationType::LeftWindow);

    editor.Press("Add Floor");
    editor.Press("Add Floor");
    EXPECT_EQ(Editor::Saved().floors.size(), 3u);
    editor.Press("Delete");  // the highest stands first
    saved = Editor::Saved();
    ASSERT_EQ(saved.floors.size(), 2u);
    // The wave was put on the lowest floor, so finding it here shows that an empty floor was
    // deleted and not this one.
    EXPECT_EQ(saved.floors[0].waves.size(), 1u);
    for (const std::string& problem : editor.problems) ADD_FAILURE() << problem;
}

TEST(CompanyEditor, ChangesNoWaveOfAFloorThatHeHasLeft) {
    CustomGameData game = Company();
    game.floors.assign(2, {{{"AxeEnemy", 3, SpawnLocationType::Elevator}}});
    Editor editor(game);
    Editor::Ui().GoToScreen(3);
    editor.Run(0.3f);
    // Raises the wave on the lower floor from 3 to 4 while it is still the selected one.
    editor.Press(Key::P);
    for (const Key key : {Key::LeftArrow, Key::UpArrow}) editor.Press(key);  // from one floor's bin to the other's
    // Now a bin is selected and no wave. If the keys still reached the wave he was at last, P
    // would make it 5 and X would remove it.
    for (const Key key : {Key::P, Key::X}) editor.Press(key);
    const CustomGameData saved = Editor::Saved();
    ASSERT_EQ(saved.floors[0].waves.size(), 1u);
    EXPECT_EQ(saved.floors[0].waves[0].enemyCount, 4);
    EXPECT_EQ(saved.floors[1].waves.size(), 1u);
}

// By mouse too, or he would change a wave that he doesn't see.
TEST(CompanyEditor, ShowsTheFloorThatHeIsAt) {
    CustomGameData game = Company();
    // Enough floors that the list has to scroll to show the selected one.
    game.floors.resize(12);
    Editor editor(game);
    Editor::Ui().GoToScreen(3);
    editor.Run(1);
    const auto* const list = Editor::Ui().CurrentScreen()->GetComponentInChildren<engine::ScrollView>();
    EXPECT_NEAR(list->NormalizedPosition().y, 0, 0.02f) << "he begins at the lowest";
    // Six steps up and six down, so both edges of the window are tried.
    for (const Key key : {Key::UpArrow, Key::DownArrow})
        for (int step = 0; step < 6; ++step) {
            editor.Press(key);
            // Leaves the list time to finish scrolling before it is measured.
            editor.Run(0.5f);
            // What is selected may be a part of the card, so the card is looked for upwards from
            // it.
            const auto* const card = engine::EventSystem::Selected()->GetComponentInParents<CustomGameFloorCard>();
            const auto corners = card->GetComponent<engine::RectTransform>()->WorldCorners();
            const engine::Rect window = list->GetComponent<engine::RectTransform>()->LocalRect();
            constexpr float frame = 12;  // around the card
            // Corner 0 is the lower left and corner 2 the upper right, both brought into the
            // list's own space. With a window from -200 to 200, the card has to lie between -188
            // and 188.
            EXPECT_GE(list->Owner().ToLocal(corners[0]).y - frame, window.y) << card->Owner().GetName();
            EXPECT_LE(list->Owner().ToLocal(corners[2]).y + frame, window.YMax()) << card->Owner().GetName();
        }
}

TEST(CompanyEditor, OpensOnlyWhatCanBePlayed) {
    CustomGameData game = Company();
    game.floors.resize(1);
    Editor editor(game);
    Editor::Ui().GoToScreen(4);
    editor.Run(0.3f);
    // There is a floor but no move, and that is enough to be held back.
    editor.Press(Key::Return);
    EXPECT_FALSE(Editor::Ui().CurrentScreen()->IsInteractable()) << "a warning lies over it";
    editor.Press(Key::Escape);
    EXPECT_TRUE(Editor::Ui().CurrentScreen()->IsInteractable());
    // Changed in the editor's own data and then written to the file too, so both agree before he
    // tries again.
    Editor::Ui().CurrentScreen()->CustomGameData()->playerMoves = {"Punch"};
    CustomGameManager::SaveCustomGameData(*Editor::Ui().CurrentScreen()->CustomGameData());
    editor.Press(Key::Return);
    editor.Run(1);
    EXPECT_EQ(MusicManager::Instance()->GetComponent<engine::AudioSource>()->volume, 0) << "it sinks on the way in";
    editor.Run(1.5f);
    // The manager lives in the company that is played and not in the editor, so its being there
    // shows that the way in was completed.
    ASSERT_TRUE(CustomGameManager::HasInstance());
    EXPECT_EQ(CustomGameManager::Instance()->LoadedGame().saveName, "paper & co");
}

TEST(CompanyEditor, ShakesItsHeadAtAFileThatCannotBeRead) {
    Editor editor(Company());
    editor.Press("Leave");
    // Cut off in the middle of a list. It is spoilt after the editor has left it, so the row is
    // still there to be chosen.
    engine::Files::Write("Startups/paper & co.startup", "{ \"floors\": [");
    for (const char* const wish : {"Play", "Edit"}) {
        editor.Press(wish);
        // Tap and a short run instead of Press, whose 0.3 seconds could outlast the shaking. The
        // row counts as shaking while its rotation is not the identity.
        editor.Tap(Key::Return);
        editor.Run(0.08f);
        const engine::SceneObject& row = *editor.Shown("Saved Company");
        EXPECT_NE(row.LocalRotation(), engine::Quat(1, 0, 0, 0)) << wish;
        editor.Press(Key::Escape);
    }
}

TEST(CompanyEditor, OpensACompanyFromTheListForGood) {
    CustomGameData game = Company();
    game.playerMoves = {"Punch"};
    game.floors.resize(1);
    Editor editor(game);
    editor.Press("Leave");
    editor.Press("Play");
    editor.Press("Saved Company");
    // Once the company is chosen there is no way back: neither Escape may stop the game from
    // starting.
    editor.Press(Key::Escape);  // the doors are closing already
    editor.Press(Key::Escape);
    editor.Run(2.5f);
    EXPECT_TRUE(CustomGameManager::HasInstance());
}

// Its salary comes to where its name was.
TEST(CompanyEditor, ChangesNothingForWhomeverTapsACompanyTwice) {
    Editor editor(Company());
    editor.Press("Leave");
    editor.Press("Edit");
    // The second tap comes 0.34 seconds after the first, when the editor may already be open with
    // a salary button under the finger. It must not count as a choice.
    editor.TapTwice(*editor.Shown("Saved Company"), 0.34f);
    editor.Run(0.5f);
    EXPECT_TRUE(editor.Shown("Salary 2"));
    EXPECT_EQ(Editor::Saved().difficultyLevel, 0);
}

namespace {

// All he has is a mouse, and keys for a name.
class Clicker : OwnFolder, public tests::Played {
public:
    // The menu is loaded a second time because the first one was built before companies were
    // unlocked.
    Clicker() : Played("MenuSceneQuillmoor") {
        UnlockManager::Instance()->TryUnlockCustomGame(6);
        engine::Scenes::Load("MenuSceneQuillmoor");
        Run(1);
    }

    // What lies in front counts, as for a player.
    void Click(const std::string& name) {
        for (engine::Button* const each : engine::Scenes::FindAll<engine::Button>()) {
            if (each->Owner().GetName() != name || !each->IsInteractable()) continue;
            const std::array<Vec3, 4> corners = each->GetComponent<engine::RectTransform>()->WorldCorners();
            const Vec2 middle((corners[0] + corners[2]) / 2.0f);
            const auto hits = engine::EventSystem::HitsAt(middle);
            // Whatever is drawn frontmost at the button's middle has to belong to the button. A
            // covered one is passed over and the search goes on, so another of the same name can
            // still be hit.
            if (hits.empty() || !hits.front().graphic->Owner().IsBelow(each->Owner())) continue;
            // Moving, pressing and letting go each reach the game in a frame of their own, as from
            // a real mouse.
            engine::Input::FeedMouse(middle);
            Frame();
            engine::Input::FeedMouseButton(0, true);
            Frame();
            engine::Input::FeedMouseButton(0, false);
            return Run(0.5f);
        }
        ADD_FAILURE() << "no way to click " << name;
    }
};

}  // namespace

TEST(CompanyEditor, LeadsFromTheMenuThroughAGameAndBackByMouse) {
    Clicker player;
    player.Click("Companies");
    player.Click("New");
    engine::Scenes::Find<engine::InputField>()->SetText("Mouse & Sons");
    player.Click("OK");
    player.Click("Moves Tab");
    player.Click("Company Move Card");
    player.Click("Floors Tab");
    // Each round adds a floor above the last and fills it. The same names are clicked each time,
    // so the new floor's buttons have to be the ones within reach.
    for (int floor = 0; floor < 3; ++floor) {
        player.Click("Add Floor");
        player.Click("Add Wave");
        player.Click("Company Enemy Card");
        player.Click("More");
    }
    const CustomGameData made = Editor::Saved("mouse & sons");
    ASSERT_EQ(made.floors.size(), 3u);
    for (const CustomFloorData& floor : made.floors) {
        // One wave on each floor, raised once from 1 to 2; a click that went to the wrong floor
        // would upset these numbers.
        ASSERT_EQ(floor.waves.size(), 1u);
        EXPECT_EQ(floor.waves[0].enemyCount, 2);
    }
    player.Click("Play Tab");
    player.Click("Play");
    player.Run(3.5f);
    ASSERT_TRUE(CustomGameManager::HasInstance());
    VictoryScreen::Instance()->StartVictory();
    player.Run(14);
    player.Click("Restructure");
    // Back from the game, its manager has to be gone, and the editor stands on the company that
    // was just played and not on the list.
    EXPECT_FALSE(CustomGameManager::HasInstance());
    EXPECT_EQ(Editor::Ui().CurrentScreen()->CustomGameData()->saveName, "mouse & sons");
    player.Click("Leave");
    player.Click("Back");
    player.Run(0.5f);
    EXPECT_EQ(engine::Scenes::Active()->Name(), "MenuSceneQuillmoor");
    for (const std::string& problem : player.problems) ADD_FAILURE() << problem;
}

TEST(CompanyEditor, IsReachedAndLeftByKeysOnceItIsEarned) {
    tests::Played player("MenuSceneQuillmoor");
    player.Run(1);
    const auto press = [&](Key key) {
        player.Tap(key);
        player.Run(0.4f);
    };
    // Gives an empty name when nothing is selected, so that the loops below can go on comparing.
    const auto at = [] {
        const engine::SceneObject* const selected = engine::EventSystem::Selected();
        return selected ? selected->GetName() : "";
    };
    // Looks for the entry by going right up to five times and then down up to three, so it doesn't
    // hang on the menu's exact layout. It returns nothing, as ASSERT_EQ needs.
    const auto open = [&] {
        for (int i = 0; i < 5 && at() != "Companies"; ++i) press(Key::RightArrow);
        for (int i = 0; i < 3 && at() != "Companies"; ++i) press(Key::DownArrow);
        ASSERT_EQ(at(), "Companies");
        press(Key::Return);
    };
    open();
    // The entry can be reached and pressed from the start, but it opens no editor until enough
    // bosses are defeated.
    ASSERT_FALSE(CustomGameSetupUI::HasInstance()) << "he is new here";
    GamePrefs::SetInt(SavedKeys::bossesDefeated, 6);  // on his last run
    // The menu is loaded again to take up the new number.
    engine::Scenes::Load("MenuSceneQuillmoor");
    player.Run(1);
    open();
    ASSERT_TRUE(CustomGameSetupUI::HasInstance());
    EXPECT_EQ(at(), "New");
    press(Key::Return);
    // The first Escape closes just the naming and gives the selection back to "New"; the second
    // leaves for the menu.
    press(Key::Escape);
    EXPECT_EQ(at(), "New");
    press(Key::Escape);
    player.Run(0.5f);
    EXPECT_EQ(engine::Scenes::Active()->Name(), "MenuSceneQuillmoor");
}

TEST(CompanyEditor, LetsOutWhoPlaysWithAController) {
    Editor editor(Company());
    engine::Input::PlugController(1);
    const auto press = [&](engine::ControllerButton button) { editor.Press(button); };
    // Kept to compare by address: one shoulder must lead away from this screen and the other back
    // to the very same one.
    const CustomGameScreen* const first = Editor::Ui().CurrentScreen();
    press(engine::ControllerButton::RightShoulder);
    EXPECT_NE(Editor::Ui().CurrentScreen(), first);
    press(engine::ControllerButton::LeftShoulder);
    EXPECT_EQ(Editor::Ui().CurrentScreen(), first);

    press(engine::ControllerButton::Action2);
    ASSERT_TRUE(Editor::Ui().IsPaused());
    // One step down in the pause menu is the entry that leads to the list.
    press(engine::ControllerButton::PadDown);
    press(engine::ControllerButton::Action1);
    EXPECT_FALSE(Editor::Ui().CurrentScreen()->IsInteractable()) << "the list of companies is open";
    press(engine::ControllerButton::Action2);
    editor.Run(0.5f);
    EXPECT_EQ(engine::Scenes::Active()->Name(), "MenuSceneQuillmoor");
}

TEST(CompanyEditor, IsAllWithinReachOfAController) {
    using Pad = engine::ControllerButton;
    CustomGameData game = Company();
    game.floors = {{{{"BasicEnemy", 1, SpawnLocationType::Random}, {"Wait", 5, SpawnLocationType::Random}}}};
    Editor editor(game);
    engine::Input::PlugController(1);
    // The first press halts time and the second lets it go on, so the same button opens and closes
    // the menu.
    for (const float timeScale : {0.0f, 1.0f}) {
        editor.Press(Pad::Start);
        EXPECT_EQ(engine::Time::Scale(), timeScale) << "its menu, which no stick leads to";
    }
    // To the moves, where Action3 excludes the selected card; among the waves below, the same
    // button removes one.
    for (const Pad button : {Pad::RightShoulder, Pad::Action3}) editor.Press(button);
    EXPECT_EQ(Editor::Saved().excludedMoves.size(), 1u);
    // Two screens on are the floors. The triggers take the first wave from 1 to 3 and back to 2,
    // and Action4 moves it from Random to LeftWindow. PadRight then goes to the "Wait" wave, and
    // Action3 removes it, so one wave is left.
    for (const Pad button : {Pad::RightShoulder, Pad::RightShoulder, Pad::RightTrigger, Pad::RightTrigger,
                             Pad::LeftTrigger, Pad::Action4, Pad::PadRight, Pad::Action3})
        editor.Press(button);
    const CustomGameData saved = Editor::Saved();
    ASSERT_EQ(saved.floors[0].waves.size(), 1u);
    EXPECT_EQ(saved.floors[0].waves[0].enemyCount, 2);
    EXPECT_EQ(saved.floors[0].waves[0].spawnLocationType, SpawnLocationType::LeftWindow);
}

TEST(CompanyEditor, ExcludesWhatAFingerStaysOn) {
    Editor editor(Company());
    // Tab 1 holds the moves and tab 2 the passives; both have to answer a finger alike.
    for (const int tab : {1, 2}) {
        SCOPED_TRACE(tab);
        Editor::Ui().GoToScreen(tab);
        editor.Run(0.5f);
        const auto chosen = [&] {
            const CustomGameData saved = Editor::Saved();
            return (tab == 1 ? saved.playerMoves : saved.playerPassives).size();
        };
        const auto excluded = [&] {
            const CustomGameData saved = Editor::Saved();
            return (tab == 1 ? saved.excludedMoves : saved.excludedPassives).size();
        };
        const engine::SceneObject& card = *Editor::Ui().CurrentScreen()->FindFirstSelectedObject();
        editor.Touch(card, 0.8f);
        EXPECT_EQ(excluded(), 1u);
        // Letting go after a long touch must not count as a tap as well, or the card would be
        // excluded and chosen at once.
        EXPECT_EQ(chosen(), 0u) << "the same touch does one thing";
        // A second long touch takes the exclusion back.
        editor.Touch(card, 0.8f);
        EXPECT_EQ(excluded(), 0u);
        editor.Touch(card, 0.1f);
        EXPECT_EQ(chosen(), 1u);
    }
}

TEST(CompanyEditor, KeepsLastWordsShort) {
    Editor editor(Company());
    auto& field = *Editor::Ui().CurrentScreen()->GetComponentInChildren<engine::InputField>();
    field.Select();
    field.Edit();
    editor.Frame();
    engine::Input::FeedText(std::string(100000, 'a'));  // out of the clipboard, say
    editor.Run(0.1f);
    // The same 400 letters that loading a file allows, so what was typed here isn't cut when it is
    // read again.
    EXPECT_EQ(Editor::Saved().victoryMessage.size(), 400u);
}

// For longer runs: SEED=7 MINUTES=60 build/play/test_game_fight --gtest_filter=CompanyEditor.SurvivesAFool
TEST(CompanyEditor, SurvivesAFool) {
    // The same seed throws the same dice, so a run that failed can be played again.
    const int seed = tests::Asked("SEED", 1);
    std::minstd_rand dice(static_cast<uint32_t>(seed));
    // Both ends count: number(2) gives 0, 1 or 2.
    const auto number = [&](int most) { return std::uniform_int_distribution<int>(0, most)(dice); };
    CustomGameData game = Company();
    game.playerMoves = {"Punch"};
    game.floors.resize(2);
    Editor editor(game);
    // Return stands here twice, which makes it 2 chances in 13 and takes him into more screens.
    constexpr Key keys[] = {Key::Q,          Key::E,       Key::X,        Key::I,      Key::O,
                            Key::P,          Key::Return,  Key::Return,   Key::Escape, Key::LeftArrow,
                            Key::RightArrow, Key::UpArrow, Key::DownArrow};
    std::string last;
    // Counts the game's time without its scale, or a pause, which halts scaled time, would keep
    // the loop from ending.
    while (engine::Time::UnscaledNow() < 60 * tests::Asked("MINUTES", 1)) {
        // Goes with any failure in this round and tells when it came and what he did just before.
        SCOPED_TRACE("second " + std::to_string(engine::Time::UnscaledNow()) + " after " + last);
        if (engine::Scenes::Active()->Name() != "Company Editor") {  // he has found a way out
            // Two times in three he comes back to the company itself.
            if (number(2) > 0) CustomGameSetupUI::saveToLoad = game.saveName;
            engine::Scenes::Load("Company Editor");
            editor.Run(0.2f);
        }
        // One time in three a click, otherwise a key.
        if (number(2) == 0) {
            // Whole hundredths of the screen from 0 to 100, so its very edges are hit too.
            const Vec2 place = Vec2(engine::Screen::Size()) * Vec2(number(100), number(100)) / 100.0f;
            last = "a click at " + std::to_string(place.x) + " " + std::to_string(place.y);
            engine::Input::FeedMouse(place);
            editor.Frame();
            engine::Input::FeedMouseButton(number(1), true);
            editor.Frame();
            // Lets go of both buttons, since which of the two was pressed isn't kept.
            engine::Input::FeedMouseButton(0, false);
            engine::Input::FeedMouseButton(1, false);
        } else {
            const Key key = keys[number(std::size(keys) - 1)];
            last = "key " + std::to_string(static_cast<int>(key));
            editor.Tap(key);
        }
        // Between 0 and 12 frames, so the next input may also come in the middle of a movement.
        for (int i = number(12); i > 0; --i) editor.Frame();
        // After each input, whatever lies in the folder must still load, including companies that
        // he has founded himself.
        for (const std::string& name : CustomGameManager::GetSavedGames())
            ASSERT_TRUE(CustomGameManager::LoadCustomGameData(name));
        if (!CustomGameManager::DoesSaveExist(game.saveName)) CustomGameManager::SaveCustomGameData(game);  // deleted
        // Compared as whole lists, so a failure prints the problems and not just their number.
        ASSERT_EQ(editor.problems, std::vector<std::string>());
    }
}
