/*
 * Keeps each game that a player made as a JSON file in one folder and reads it back within limits
 * on its size. The name of the file is the name of the game: loading puts it in place of the one
 * stored inside. A file that can't be read, is malformed or goes beyond the limits gives no value,
 * so callers have to test the result.
 */
#include "game/customgame/custom_game_manager.h"

#include "engine/assets/json.h"
#include "engine/core/log.h"
#include "engine/storage/files.h"
#include "engine/text/utf8.h"

namespace game {

static const std::string _saveDirectoryName = "Startups", _saveFileSuffix = ".startup";

static std::string FileOf(const std::string& name) {
    return _saveDirectoryName + "/" + name + _saveFileSuffix;
}

// A file that was written elsewhere may hold millions of letters, which would be laid out anew in every frame.
static void Shorten(std::string& text) {
    // NextLetter moves the end past one whole letter, so the cut never falls inside a UTF-8
    // sequence. A text within the limit keeps its full length.
    size_t end = 0;
    for (int letters = 0; letters < CustomGameManager::LongestMessage && end < text.size(); ++letters)
        NextLetter(text, end);
    text.resize(end);
}

static size_t CountParts(const CustomGameData& game) {
    // Two floors of three waves each, with four moves and one passive, make 4 + 1 + 2 + 6 = 13
    // parts.
    size_t parts = game.playerMoves.size() + game.playerPassives.size() + game.floors.size();
    for (const CustomFloorData& floor : game.floors) parts += floor.waves.size();
    return parts;
}

std::string CustomGameManager::SaveFolder() {
    Files::MakeFolder(_saveDirectoryName);  // there is none before the first company
    return Files::PathOf(_saveDirectoryName);
}

bool CustomGameManager::SaveCustomGameData(const CustomGameData& game) {
    Log::Debug("Saving custom game: " + game.saveName);
    return Files::Write(FileOf(game.saveName), ToJson(game));
}

std::optional<CustomGameData> CustomGameManager::LoadCustomGameData(const std::string& name) {
    Log::Debug("Loading custom game: " + name);
    const std::optional<std::string> text = Files::Read(FileOf(name));
    if (!text) return std::nullopt;
    constexpr size_t largest = 4 << 20;  // tens of thousands of waves; a file that is no company could fill the memory
    // Tested before parsing. 4 << 20 is 4194304 bytes, and a file of just that size still passes.
    if (text->size() > largest) {
        Log::Warning(FileOf(name) + " is too large for a company");
        return std::nullopt;
    }
    try {
        CustomGameData game;
        FromJson(*text, game);
        constexpr size_t most = 5000;  // each has a card in the editor, and that would stand still
        if (CountParts(game) > most) {
            Log::Warning(FileOf(name) + " has too many parts for a company");
            return std::nullopt;
        }
        // A file that was renamed still holds its old name, and saving would then write to a
        // different file.
        game.saveName = name;
        Shorten(game.victoryMessage);
        for (CustomFloorData& floor : game.floors)
            for (CustomWaveData& wave : floor.waves) Shorten(wave.enemyType);  // whoever nobody knows is shown by name
        return game;
    } catch (const FormatError& error) {
        // Whatever was parsed up to here is dropped; a half-filled game never gets out.
        Log::Warning(FileOf(name) + ": " + error.what());
        return std::nullopt;
    }
}

bool CustomGameManager::DoesSaveExist(const std::string& name) {
    return Files::Exists(FileOf(name));
}

std::vector<std::string> CustomGameManager::GetSavedGames() {
    std::vector<std::string> games;
    // Other files in the folder are passed over. The suffix is cut off so that the names fit the
    // other methods here: "Mine.startup" gives "Mine".
    for (const std::string& file : Files::List(_saveDirectoryName))
        if (file.ends_with(_saveFileSuffix)) games.push_back(file.substr(0, file.size() - _saveFileSuffix.size()));
    return games;
}

void CustomGameManager::DeleteCustomGame(const std::string& name) {
    Log::Debug("Deleting custom game: " + name);
    Files::Delete(FileOf(name));
}

std::vector<std::string> CustomGameManager::GetWarnings(const CustomGameData& game) {
    std::vector<std::string> warnings;
    // The checks don't exclude each other: an empty game gets all three warnings.
    if (game.saveName.empty()) warnings.push_back("No save name set.");
    if (game.playerMoves.empty()) warnings.push_back("You haven't chosen any moves.");
    if (game.floors.empty()) warnings.push_back("You haven't added any floors to your office building.");
    return warnings;
}

}  // namespace game
