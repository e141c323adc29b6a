#include "game/online/firebase_init.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/services/remote_configuration.h"
#include "game/tower/floors/level_balance_config.h"
#include "game/tower/floors/level_design_data_provider.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {

struct Remote final : RemoteConfiguration {
    explicit Remote(bool answers) : isFetched(answers) {}
    void Fetch(std::function<void(bool)> answer) override { answer(isFetched); }
    std::optional<std::string> Find(const std::string& key) override {
        const auto value = values.find(key);
        return value == values.end() ? std::nullopt : std::optional(value->second);
    }
    bool isFetched;
    std::map<std::string, std::string> values{
        {"level_balance", R"({"version": 3, "overrides": [{"chapter": 0, "floor": 5, "workerCount": 4}]})"},
        {"LevelDesignData", R"({"chapters": [{"tiers": [{"workerCount": 9}]}]})"},
        {"level_design_use_json", "false"}};
};

}  // namespace

// Without a connection the values of an earlier start hold, but no old table of levels.
TEST(FirebaseInit, WhatIsSetFromOutsideReachesTheTower) {
    for (const bool isFetched : {true, false}) {
        SCOPED_TRACE(isFetched);
        tests::Played game("BuildingScene", {.headless = true}, 5,
                           [=] { RemoteConfiguration::Use(std::make_unique<Remote>(isFetched)); });
        game.Run(1);
        EXPECT_EQ(game::LevelBalanceConfig::Version(), 3);
        EXPECT_FALSE(game::LevelDesignDataProvider::Enabled);
        EXPECT_EQ(game::LevelDesignDataProvider::RemoteLevelDesign.has_value(), isFetched);
        game::LevelBalanceConfig::Apply("");
        game::LevelDesignDataProvider::Enabled = true;
        game::LevelDesignDataProvider::RemoteLevelDesign.reset();
    }
}
