/*
 * Checks two things that depend on outside services at start: remote values that reach the level
 * tables, and analytics events that are queued until their service reports ready. Both use fakes
 * put in place before the component under test runs. The remote one answers at once, while the
 * analytics one keeps its callback so that the test decides when it is ready.
 */
#include "game/online/firebase_init.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/services/analytics.h"
#include "engine/services/remote_configuration.h"
#include "game/online/types.h"
#include "game/tower/floors/level_balance_config.h"
#include "game/tower/floors/level_design_data_provider.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {

// Find gives the same values whether or not the fetch succeeded, just as values stored by an
// earlier start would still be there.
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
        // These settings are static and outlive the game of this round. Enabled goes back to true
        // so that the next round can see it being switched off again.
        game::LevelBalanceConfig::Apply("");
        game::LevelDesignDataProvider::Enabled = true;
        game::LevelDesignDataProvider::RemoteLevelDesign.reset();
    }
}

TEST(FirebaseInit, EventsWaitForTheirServiceInTheirOrder) {
    struct Late final : Analytics {
        explicit Late(std::vector<std::string>& s) : sent(s) {}
        void Start(std::function<void(bool)> answer) override { ready = std::move(answer); }
        void Send(const std::string& event, const std::vector<Parameter>&) override { sent.push_back(event); }
        std::vector<std::string>& sent;
        std::function<void(bool)> ready;
    };
    std::vector<std::string> sent;
    tests::Headless world({.types = {game::ListOnlineTypes}});
    Analytics::Use(std::make_unique<Late>(sent));
    tests::Add<game::FirebaseInit>();
    for (int i = 1; i <= 150; ++i) game::FirebaseInit::PostEventCustom(std::to_string(i));
    game::FirebaseInit::RunAnalytics([] { throw std::runtime_error("one that fails keeps nothing from the others"); });
    game::FirebaseInit::PostEventCustom("the last");
    EXPECT_TRUE(sent.empty());
    static_cast<Late&>(Analytics::Get()).ready(true);
    // 150 events, the failing action and the last event make 152 entries. The newest hundred are
    // entries 53 to 152; the failing one sends nothing, so 99 events follow app_open.
    ASSERT_EQ(sent.size(), 1u + 99u) << "a hundred wait at most";
    EXPECT_EQ(sent[0], "app_open");
    EXPECT_EQ(sent[1], "53");
    EXPECT_EQ(sent[98], "150");
    EXPECT_EQ(sent[99], "the last");
}
