// One run after another of a program that keeps its player's profile in a folder.
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "engine/assets/assets.h"
#include "engine/core/tween.h"
#include "engine/services/service.h"
#include "engine/storage/settings.h"
#include "game/save/data_manager.h"
#include "game/save/secure_prefs.h"
#include "game/save/types.h"
#include "tests/headless.h"

namespace tests {

// A small game: five move slots, ten missions, four heroes, and three rooms of which the first needs no building.
inline constexpr char ProfileData[] = R"({
    "family": "Template",
    "entries": { "Flying Coin": {}, "Flying Hammer": {}, "Profile": { "components": { "DataManager": {
        "playerMoves": ["move a", "move b", "move c", "move d", "move e"],
        "testMove1": "jab", "testMove2": "kick", "testMove3": "throw", "testMove4": "spin",
        "CountFloor": 10, "chapterNames": ["HOUSE", "BRIDGE", "CAVE", "SHIP"], "coinEffect": "Flying Coin", "hammerEffect": "Flying Hammer",
        "listPassive": [{ "status": "passive 0" }, { "status": "passive 1" }],
        "listHeroData": [{ "status": "hero 0" }, { "status": "hero 1" }, { "status": "hero 2" }, { "status": "hero 3" }],
        "listMissionData": [{ "value": "mission 0" }, { "value": "mission 1" }, { "value": "mission 2" },
                            { "value": "mission 3" }, { "value": "mission 4" }, { "value": "mission 5" },
                            { "value": "mission 6" }, { "value": "mission 7" },
                            { "value": "mission 8" }, { "value": "mission 9" }],
        "listBuildingData": [
            { "_currentValue": "steps 0", "buildings": [{ "_status": "room 0" }] },
            { "_currentValue": "steps 1", "max": 2, "rewardCoin": 50, "buildings": [{ "_status": "room 1" }] },
            { "_currentValue": "steps 2", "max": 3, "rewardCoin": 70, "buildings": [{ "_status": "room 2" }] }]
    } } } }
})";

class Saved : public testing::Test {
protected:
    Saved() { engine::Log::SetQuiet(true); }
    ~Saved() override {
        game::GamePrefs::EndSandbox();
        _world.reset();
        std::filesystem::remove_all(folder);
    }

    void Start(bool hasProfile = true) {
        _world.reset();
        engine::Program program;
        program.types = types;
        program.systems.push_back([this] { return engine::MakeSettings(folder); });
        program.systems.push_back(engine::MakeTweens);
        program.systems.push_back(engine::MakeServices);
        program.start.push_back({engine::Program::Step::BeforeAnyScene, game::SecurePrefs::Reset});
        const auto boot = [this, hasProfile] {
            if (!_data) _data = std::make_unique<engine::AddedAssets>(data);
            if (hasProfile) engine::Assets::Get<engine::Template>("Profile").Copy();
        };
        _world = std::make_unique<Headless>(program, std::vector<engine::SceneSource>{{"Boot", boot}, {"Menu", [] {}}});
    }
    void Quit() { _world.reset(); }
    Headless& World() { return *_world; }
    static game::DataManager& Profile() { return *game::DataManager::Instance(); }

    static std::string Read(const std::filesystem::path& file) {
        std::ifstream stream(file, std::ios::binary);
        return {std::istreambuf_iterator<char>(stream), {}};
    }
    static void Write(const std::filesystem::path& file, const std::string& content) {
        std::ofstream(file, std::ios::binary) << content;
    }

    using Disk = std::map<std::string, std::string>;
    // As it is when the program is killed now: a save that is under way may reach it, one that waits for it does not.
    Disk DiskNow() {
        engine::Settings::GetState();
        Disk disk;
        for (const auto& file : std::filesystem::directory_iterator(folder))
            disk[file.path().filename()] = Read(file.path());
        return disk;
    }
    // As it is a moment later.
    Disk Snapshot() {
        for (int i = 0; i < 2; ++i) {
            engine::Settings::GetState();
            World().Frame();
        }
        return DiskNow();
    }
    void Restore(const Disk& disk) {
        Quit();
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        for (const auto& [name, content] : disk) Write(folder / name, content);
    }

    // Before the first start: who tests more than the profile.
    decltype(engine::Program::types) types = {game::ListSaveTypes};
    std::string data = ProfileData;

    // In memory where that can be had, since thousands of saves take long on a disk.
    const std::filesystem::path place = std::filesystem::is_directory("/dev/shm")
                                            ? std::filesystem::path("/dev/shm")
                                            : std::filesystem::temp_directory_path();
    const std::filesystem::path folder = place / ("save_test_" + std::to_string(::getpid()));

private:
    std::unique_ptr<engine::AddedAssets> _data;
    std::unique_ptr<Headless> _world;
};

}  // namespace tests
