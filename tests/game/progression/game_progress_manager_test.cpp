/*
 * Checks that coins reach the disk while the game still runs, with and without the sandbox of a
 * run on two devices. The settings folder is copied in the middle of the game and the copy is then
 * opened on its own, so nothing written as the game closes can help.
 */
#include "game/progression/game_progress_manager.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <chrono>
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
    for (const bool isRunOfTwoDevices : {false, true}) {
        SCOPED_TRACE(isRunOfTwoDevices);
        {
            tests::Played game("Practice");
            const auto settings = MakeSettings(played);
            game::SecurePrefs::Reset();
            const auto letItWrite = [&] {  // it does so while the game goes on
                // Sixty frames with a sleep of 5 milliseconds each give the writing at least 300
                // milliseconds of real time.
                for (int i = 0; i < 60; ++i) {
                    game.Frame();
                    std::this_thread::sleep_for(std::chrono::milliseconds(5));
                }
            };
            letItWrite();  // what has changed as the scene began
            if (isRunOfTwoDevices) game::GamePrefs::BeginSandbox();
            game::DataManager::Instance()->SetCoin(777);
            game::DataManager::Instance()->SetCurrentLevel(game::DataManager::Instance()->CurrentLevel() + 1);
            letItWrite();
            fs::copy(played, killed);
        }
        const auto settings = MakeSettings(killed);
        game::SecurePrefs::Reset();
        EXPECT_GE(game::SecurePrefs::GetInt("coin"), 777);
        game::SecurePrefs::Reset();
        // Without this the second pass would copy onto the files of the first, and fs::copy throws
        // when a file is already there.
        fs::remove_all(folder);
    }
}
