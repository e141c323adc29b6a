// A company from its founding to its opening, made with keys as a player would.
#include <gtest/gtest.h>

#include "engine/ui/input_field.h"
#include "game/customgame/custom_game_manager.h"
#include "game/customgame/editor/custom_game_enemy_card.h"
#include "game/customgame/editor/custom_game_screen.h"
#include "game/customgame/editor/custom_game_setup_ui.h"
#include "tests/game/app/played.h"
#include "tests/game/customgame/own_folder.h"

using namespace game;
using engine::Key;

namespace {

class Editor : OwnFolder, public tests::Played {
public:
    explicit Editor(std::optional<CustomGameData> game = {})
        : Played("Company Editor", {.headless = true}, 5, [game] {
              if (!game) return;
              CustomGameManager::SaveCustomGameData(*game);
              CustomGameSetupUI::saveToLoad = game->saveName;
          }) {
        Run(0.3f);
    }
    static CustomGameSetupUI& Ui() { return *CustomGameSetupUI::Instance(); }
    static CustomGameData Saved(const std::string& name = "paper & co") {
        return *CustomGameManager::LoadCustomGameData(name);
    }
    void Press(Key key) {
        Tap(key);
        Run(0.3f);
    }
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

CustomGameData Company() {
    CustomGameData game;
    game.saveName = "paper & co";
    return game;
}

}  // namespace

TEST(CompanyEditor, FoundsACompanyUnderATidyName) {
    Editor editor;
    editor.Press("New");
    auto& field = *engine::Scenes::Find<engine::InputField>();
    for (const char* const refused : {"  ", "a/b"}) {
        field.SetText(refused);
        editor.Press(Key::Return);
        EXPECT_TRUE(CustomGameManager::GetSavedGames().empty()) << refused;
    }
    field.SetText("  Paper & Co ");
    editor.Press(Key::Return);
    EXPECT_EQ(CustomGameManager::GetSavedGames(), std::vector<std::string>{"paper & co"});
    EXPECT_TRUE(Editor::Ui().CurrentScreen()->IsInteractable()) << "the editor opens on it";
    EXPECT_EQ(Editor::Ui().CurrentScreen()->CustomGameData()->saveName, "paper & co");
    for (const std::string& problem : editor.problems) ADD_FAILURE() << problem;
}

TEST(CompanyEditor, SavesWhatIsChosenAtOnce) {
    Editor editor(Company());
    editor.Press("Salary 2");
    editor.Press("Water");
    editor.Press("Promotions");
    editor.Press("A Floor");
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
    EXPECT_EQ(saved.excludedMoves, std::vector<std::string>{saved.playerMoves[0]});

    editor.Press(Key::E);
    editor.Press(Key::Return);
    EXPECT_EQ(Editor::Saved().playerPassives.size(), 1u);
    editor.Press(Key::X);
    saved = Editor::Saved();
    EXPECT_TRUE(saved.playerPassives.empty()) << "it can't be both";
    EXPECT_EQ(saved.excludedPassives.size(), 1u);
    for (const std::string& problem : editor.problems) ADD_FAILURE() << problem;
}

TEST(CompanyEditor, BuildsFloorsAndTheirWaves) {
    Editor editor(Company());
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
    EXPECT_EQ(saved.floors[0].waves.size(), 1u);
    for (const std::string& problem : editor.problems) ADD_FAILURE() << problem;
}

TEST(CompanyEditor, OpensOnlyWhatCanBePlayed) {
    CustomGameData game = Company();
    game.floors.resize(1);
    Editor editor(game);
    Editor::Ui().GoToScreen(4);
    editor.Run(0.3f);
    editor.Press(Key::Return);
    EXPECT_FALSE(Editor::Ui().CurrentScreen()->IsInteractable()) << "a warning lies over it";
    editor.Press(Key::Escape);
    EXPECT_TRUE(Editor::Ui().CurrentScreen()->IsInteractable());
    Editor::Ui().CurrentScreen()->CustomGameData()->playerMoves = {"Punch"};
    CustomGameManager::SaveCustomGameData(*Editor::Ui().CurrentScreen()->CustomGameData());
    editor.Press(Key::Return);
    editor.Run(2.5f);
    ASSERT_TRUE(CustomGameManager::HasInstance());
    EXPECT_EQ(CustomGameManager::Instance()->LoadedGame().saveName, "paper & co");
}
