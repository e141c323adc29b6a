/*
 * Checks how the runtime passes on the engine's events, where it keeps its folders, and how the
 * choice between desktop and touch is stored. These parts hold state outside any world: callbacks,
 * environment variables and a cached choice. So the tests remove their callbacks, put the
 * environment back, or reset the cache before they start. The folder tests work below a temporary
 * root that TearDown deletes.
 */
#include "game/foundation/runtime.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "engine/storage/application.h"
#include "engine/storage/files.h"
#include "engine/storage/settings.h"
#include "game/foundation/device_platform.h"
#include "tests/headless.h"

using namespace engine;
using tests::Headless;

namespace game {

TEST(Runtime, PassesCallbacksOn) {
    Program program;
    // Initialize runs as a step before the first scene, so the awake callback has to be added
    // before the world is created.
    program.start.push_back({Program::Step::BeforeFirstScene, Runtime::Initialize});
    std::string calls;
    const int awake = Runtime::AwakeCallback.Add([&] { calls += "awake "; });
    const int step = Runtime::FixedUpdateCallback.Add([&] { calls += "step "; });
    const int frame = Runtime::UpdateCallback.Add([&] { calls += "frame "; });
    const int quit = Runtime::OnApplicationQuitCallback.Add([&] { calls += "quit"; });
    {
        Headless world(program, {{"One", [] {}}, {"Two", [] {}}});
        EXPECT_EQ(Scenes::Survivors().Roots().front()->GetName(), "Runtime Update Pump");
        // A second call must change nothing: "awake" appears once in the expected text, and each
        // frame still gives a single "step frame".
        Runtime::Initialize();
        world.Frame();
        // The pump is among the survivors, so the callbacks go on in the second scene.
        Scenes::Load("Two");
        world.Frame();
        Runtime::FixedUpdateCallback.Remove(step);
        world.Frame();
        EXPECT_FALSE(Runtime::IsShuttingDown());
        EXPECT_FALSE(Runtime::StartedInThisSceneFromEditor());
    }
    // Read after the block, since "quit" is added only when the world ends.
    EXPECT_EQ(calls, "awake step frame step frame frame quit");
    // The callbacks outlast the test and hold references to its local string, so they have to go
    // before it does.
    Runtime::AwakeCallback.Remove(awake);
    Runtime::UpdateCallback.Remove(frame);
    Runtime::OnApplicationQuitCallback.Remove(quit);
}

class StorageFolders : public testing::Test {
protected:
    void SetUp() override {
        // Keeps the old values for TearDown. A variable that is unset and one that is set but
        // empty are stored alike, and both are unset afterwards.
        for (const char* const name : {"HOME", "XDG_DATA_HOME", "XDG_CONFIG_HOME"}) {
            const char* const value = std::getenv(name);
            _before.emplace_back(name, value ? value : "");
        }
        Files::SetFolder(root + "/own");
        Application::SetNames("Our Company", "The/Tower");
        setenv("HOME", (root + "/home").c_str(), 1);
        unsetenv("XDG_CONFIG_HOME");
    }
    void TearDown() override {
        for (const auto& [name, value] : _before) value.empty() ? unsetenv(name) : setenv(name, value.c_str(), 1);
        std::filesystem::remove_all(root);
    }
    // The process number keeps test programs that run side by side out of each other's folders.
    const std::string root = testing::TempDir() + "storage_folders_" + std::to_string(::getpid());

private:
    std::vector<std::pair<const char*, std::string>> _before;
};

TEST_F(StorageFolders, AreMadeWhereTheSystemWantsThem) {
    // An empty variable counts as unset, so the path falls back to .local/share under HOME. The
    // slash is dropped from "The/Tower", as it would otherwise split the name into two folders.
    setenv("XDG_DATA_HOME", "", 1);
    EXPECT_EQ(Runtime::GetSaveDirectory(true), root + "/home/.local/share/Our Company/TheTower");
    EXPECT_TRUE(std::filesystem::is_directory(root + "/home/.local/share/Our Company/TheTower"));
    setenv("XDG_DATA_HOME", (root + "/data").c_str(), 1);
    // With false the company's name is left out of the path.
    EXPECT_EQ(Runtime::GetGeneralStorageDirectory(false), root + "/data/TheTower");
    EXPECT_EQ(Runtime::GetConfigDirectory(false), root + "/home/.config/TheTower");
    unsetenv("HOME");
    EXPECT_EQ(Runtime::GetConfigDirectory(false), root + "/own") << "nowhere else to go";
    EXPECT_TRUE(std::filesystem::is_directory(root + "/own"));
    // One folder name of 300 letters is longer than the 255 bytes common file systems allow, so
    // creating it fails and the own folder is used instead.
    Application::SetNames("", std::string(300, 'x'));
    EXPECT_EQ(Runtime::GetLogDirectory(false), root + "/own") << "the system's folder cannot be made";
}

TEST(DevicePlatform, RemembersTheChoice) {
    Program program;
    program.systems.push_back([] { return MakeSettings(""); });
    Headless world(program);
    // The cached choice is kept between tests in the same process, so it is dropped before the
    // first question.
    DevicePlatform::ResetCache();
    EXPECT_FALSE(DevicePlatform::IsDesktopMode()) << "touch without a choice";
    EXPECT_TRUE(DevicePlatform::IsTouchDevice());
    DevicePlatform::SetIsDesktopMode(true);
    EXPECT_EQ(Settings::GetInt("DesktopMode"), 1);
    // Written past DevicePlatform, which would go on answering from its cache without the reset.
    // The 5 shows that a number other than 1 can mean yes.
    Settings::SetInt("DesktopMode", 5);
    DevicePlatform::ResetCache();
    EXPECT_TRUE(DevicePlatform::IsDesktopMode());
    DevicePlatform::SetIsDesktopMode(false);
    // A stored "no" counts as a choice and is left alone. Once the settings are deleted, the same
    // call decides for desktop here.
    DevicePlatform::ChooseAtFirstStart();
    EXPECT_FALSE(DevicePlatform::IsDesktopMode()) << "the player has chosen";
    Settings::DeleteAll();
    DevicePlatform::ChooseAtFirstStart();
    EXPECT_TRUE(DevicePlatform::IsDesktopMode());
}

}  // namespace game
