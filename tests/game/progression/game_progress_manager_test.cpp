#include "game/progression/game_progress_manager.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/storage/settings.h"
#include "game/save/secure_prefs.h"
#include "tests/game/app/played.h"

using namespace engine;
namespace fs = std::filesystem;

// The game is killed right after a ride; another program then looks for its coins.
TEST(GameProgressManager, SavesWhatALevelHasEarned) {
    const fs::path folder = fs::temp_directory_path() / ("progress_test_" + std::to_string(::getpid()));
    const fs::path played = folder / "played", killed = folder / "killed";
    {
        tests::Played game("Practice");
        const auto settings = MakeSettings(played);
        game::SecurePrefs::Reset();
        game.Frame();
        game::DataManager::Instance()->SetCoin(777);
        game::DataManager::Instance()->SetCurrentLevel(game::DataManager::Instance()->CurrentLevel() + 1);
        for (int i = 0; i < 50; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));  // it is written beside the game
            game.Frame();
        }
        fs::copy(played, killed);
    }
    const auto settings = MakeSettings(killed);
    game::SecurePrefs::Reset();
    EXPECT_GE(game::SecurePrefs::GetInt("coin"), 777);
    game::SecurePrefs::Reset();
    fs::remove_all(folder);
}
