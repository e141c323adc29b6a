/*
 * Checks how companies are kept as files: what is saved comes back, and what is broken, missing or
 * far too big is refused or filled in. The tests write raw files beside those of CustomGameManager
 * and read them back through it. Each test gets a fixture of its own, and the first one counts on
 * a folder without any companies.
 */
#include "game/customgame/custom_game_manager.h"

#include <gtest/gtest.h>

#include "tests/game/customgame/own_folder.h"

using namespace game;

namespace {

class CustomGameFiles : OwnFolder, public testing::Test {};

TEST_F(CustomGameFiles, ComeBackAsTheyWereSaved) {
    EXPECT_TRUE(CustomGameManager::GetSavedGames().empty());
    // The same move twice on purpose: the list has to keep repeats and their order.
    CustomGameData game{.saveName = "paper & co", .difficultyLevel = 2, .playerMoves = {"Punch", "Punch"}};
    game.promotionType = CustomGamePromotionType::Floor;
    game.floors = {
        {.waves = {{.enemyType = "Wait", .enemyCount = 3},
                   {.enemyType = "Axe", .enemyCount = 1, .spawnLocationType = SpawnLocationType::Elevator}}}};
    ASSERT_TRUE(CustomGameManager::SaveCustomGameData(game));
    EXPECT_EQ(CustomGameManager::GetSavedGames(), std::vector<std::string>{"paper & co"});

    const std::string text = *engine::Files::Read("Startups/paper & co.startup");
    EXPECT_EQ(text.find("saveName"), std::string::npos) << "a file may be given another name";
    // The same text under a second file name has to come back as "ink", which shows that the name
    // is taken from the file.
    engine::Files::Write("Startups/ink.startup", text);
    const std::optional<CustomGameData> read = CustomGameManager::LoadCustomGameData("ink");
    ASSERT_TRUE(read);
    EXPECT_EQ(read->saveName, "ink");
    EXPECT_EQ(read->promotionType, CustomGamePromotionType::Floor);
    EXPECT_EQ(read->playerMoves, game.playerMoves);
    ASSERT_EQ(read->floors.at(0).waves.size(), 2u);
    EXPECT_EQ(read->floors[0].waves[1].spawnLocationType, SpawnLocationType::Elevator);
    CustomGameManager::DeleteCustomGame("ink");
    EXPECT_FALSE(CustomGameManager::DoesSaveExist("ink"));
}

TEST_F(CustomGameFiles, ForgiveWhatIsMissing) {
    // A null list has to read like a missing one, and fields that aren't there take their
    // defaults.
    engine::Files::Write("Startups/old.startup", R"({"playerSpecial": "by hand", "playerMoves": null})");
    engine::Files::Write("Startups/torn.startup", "{\"difficultyLevel\":");
    engine::Files::Write("Startups/readme.txt", "");
    // The list goes by the file's ending and not by its content: the torn file is in it, though it
    // can't be loaded, and the text file is not.
    EXPECT_EQ(CustomGameManager::GetSavedGames(), (std::vector<std::string>{"old", "torn"}));
    const std::optional<CustomGameData> old = CustomGameManager::LoadCustomGameData("old");
    ASSERT_TRUE(old);
    EXPECT_EQ(old->promotionsPerFloor, 1);
    EXPECT_TRUE(old->addWaterCoolers);
    EXPECT_EQ(old->playerSpecial, "by hand");
    EXPECT_EQ(CustomGameManager::GetWarnings(*old).size(), 2u);
    EXPECT_FALSE(CustomGameManager::LoadCustomGameData("torn"));
    EXPECT_FALSE(CustomGameManager::LoadCustomGameData("none"));
    // Valid but for its 5,000,002 bytes, so its size alone is the reason to refuse it.
    engine::Files::Write("Startups/vast.startup", "{" + std::string(5'000'000, ' ') + "}");
    EXPECT_FALSE(CustomGameManager::LoadCustomGameData("vast")) << "a few such files would fill the memory";
    std::string floors = "{}";
    // Makes 50,001 empty floors in about 150 KB, far less than the file above, so here it is the
    // number of floors that counts.
    for (int i = 0; i < 50'000; ++i) floors += ",{}";
    engine::Files::Write("Startups/crowd.startup", R"({"floors": [)" + floors + "]}");
    EXPECT_FALSE(CustomGameManager::LoadCustomGameData("crowd")) << "its editor would never open";
    std::string words;
    // Three bytes a round, two for the accented letter and one for the mark. The limit of 400
    // counts letters, so 600 bytes stay; a limit in bytes could cut a letter in half.
    for (int i = 0; i < 100'000; ++i) words += "\u00e9!";
    engine::Files::Write(
        "Startups/talker.startup",
        R"({"victoryMessage": ")" + words + R"(", "floors": [{"waves": [{"enemyType": ")" + words + "\"}]}]}");
    const std::optional<CustomGameData> talker = CustomGameManager::LoadCustomGameData("talker");
    EXPECT_EQ(talker->victoryMessage, words.substr(0, 600)) << "200 letters of two bytes, and 200 of one";
    EXPECT_EQ(talker->floors.at(0).waves.at(0).enemyType, words.substr(0, 600));
}

}  // namespace
