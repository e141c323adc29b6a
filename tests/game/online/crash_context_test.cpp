/*
 * Checks that crash context gathered before the report service is ready is held back, then handed
 * over in order. The fake service appends keys and lines to one list, so their relative order can
 * be compared too.
 */
#include "game/online/crash_context.h"

#include <gtest/gtest.h>

#include "engine/services/crash_reports.h"
#include "game/online/types.h"
#include "tests/headless.h"

using namespace engine;

namespace {

struct Reports final : CrashReports {
    explicit Reports(std::vector<std::string>& t) : told(t) {}
    void SetKey(const std::string& key, const std::string& value) override { told.push_back(key + " = " + value); }
    void AddLine(const std::string& line) override { told.push_back(line.substr(line.find("] ") + 2)); }
    std::vector<std::string>& told;
};

}  // namespace

TEST(CrashContext, KeepsTheLastThingsUntilReportsMayBeWritten) {
    std::vector<std::string> told;
    tests::Headless world({.types = {game::ListOnlineTypes}}, {{"Menu", [] {}}, {"Cellar", [] {}}});
    CrashReports::Use(std::make_unique<Reports>(told));
    game::CrashContext::Boot();
    Scenes::Load("Menu");
    world.Frame();
    for (int step = 1; step <= 45; ++step) game::CrashContext::Log("step " + std::to_string(step));
    Scenes::LoadBeside(1);
    world.Frame();
    EXPECT_TRUE(told.empty());
    game::CrashContext::OnFirebaseReady();
    // One key and 40 lines are expected. The scene loaded beside the first is the newest line,
    // which leaves 39 places for steps: 45 - 39 + 1 = 7 is the oldest still kept.
    ASSERT_EQ(told.size(), 1u + 40u);
    EXPECT_EQ(told[0], "scene = Cellar");
    EXPECT_EQ(told[1], "step 7");
    EXPECT_EQ(told[40], "scene Cellar (additive)");
    game::CrashContext::Log("step 46");
    EXPECT_EQ(told.back(), "step 46") << "from now on at once";
}
