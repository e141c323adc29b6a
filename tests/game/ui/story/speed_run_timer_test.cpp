/*
 * Checks the clock of a speed run in two ways: how single values are written, and whether a long
 * sum of tiny steps still shows the right minute.
 */
#include "game/ui/story/speed_run_timer.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "tests/game/app/played.h"

using namespace engine;

TEST(SpeedRunTimer, WritesMinutesSecondsAndThousandths) {
    // Thousandths are rounded, so 125.4567 ends in 457, but not up into the next second: 59.9996
    // stays at 999. There are no hours, so 3600 seconds are 60 minutes.
    const std::pair<float, const char*> cases[] = {
        {0, "00:00:000"}, {125.4567f, "02:05:457"}, {59.9996f, "00:59:999"}, {3600, "60:00:000"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(game::SpeedRunTimer::Format(seconds), text);
}

TEST(SpeedRunTimer, IsRightAfterHoursOfSmallSteps) {
    tests::Played game("Practice");
    const AddedAssets assets(R"({ "family": "Template", "entries": { "Clock": {
        "children": [{ "name": "Text", "components": { "Label": {} } }],
        "components": { "SpeedRunTimer": { "_timerText": "Text" } } } } })");
    SceneObject& clock = Assets::Get<Template>("Clock").Copy();
    auto& timer = *clock.GetComponent<game::SpeedRunTimer>();
    game.Frame();
    timer.ToggleTimer();
    // 432000 steps of a sixtieth of a second make 7200 seconds, or 120 minutes.
    for (int i = 0; i < 2 * 3600 * 60; ++i) timer.OnFrame();  // by itself: the whole game would take minutes
    EXPECT_EQ(clock.FindChild("Text")->GetComponent<Label>()->Text().substr(0, 6), "120:00");
}
