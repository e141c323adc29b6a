// What a new record says of the player's place in the weekly race.
#include "game/online/record_banner.h"

#include <gtest/gtest.h>

#include "game/ui/hud/health_bar.h"
#include "tests/game/app/pictures.h"

using namespace game;

TEST(RecordBanner, SaysWhereItPutsHim) {
    tests::Played game("MenuSceneQuillmoor");
    game.Frame();
    using Line = WeeklyLeaderboard::RecordLine;
    using Kind = WeeklyLeaderboard::LineKind;
    // The name carries markup of its own. Its opening bracket is dropped from the expected texts,
    // so that it cannot end the colour around it. The rank is told only when it is exact.
    const auto passed = [](bool isExact) {
        Line line{.kind = Kind::Passed, .rank = 4, .rankExact = isExact};
        line.passed = LeaderboardEntry{.id = "x", .name = "</color>Ana", .floor = 27, .rank = 4};
        return line;
    };
    const std::pair<Line, std::string> cases[] = {
        {{.kind = Kind::Rank, .rank = 1234}, "You're <color=#FFD23F>#1,234</color> this week!"},
        {passed(false), "You just passed <color=#7FE3FF>/color>Ana</color>!"},
        {passed(true), "You just passed <color=#7FE3FF>/color>Ana</color>! Now <color=#FFD23F>#4</color> this week"},
        {{.kind = Kind::Generic}, "Amazing climb!"},
    };
    const auto words = [] {
        return Scenes::Find<RecordBanner>()->Owner().FindChild("Root/Line1")->GetComponent<Label>()->Text();
    };
    for (const auto& [line, expected] : cases) {
        RecordBanner::Show(27, 30, /*weeklyOnly*/ true, &line);
        game.Run(2);
        EXPECT_EQ(words(), expected);
    }

    const Line best{.kind = Kind::Percent, .percent = 12};
    RecordBanner::Show(27, 30, /*weeklyOnly*/ false, &best);
    // Finds the percent sign that ends the coloured part and goes back to the nearest '>' before
    // it, so that a text with ">12%" gives 12. The rest of the wording does not matter.
    const auto percent = [&] {
        const std::string text = words();
        const size_t end = text.find("%</color>"), begin = text.rfind('>', end) + 1;
        return std::stoi(text.substr(begin, end - begin));
    };
    // No frame has run yet, so Show itself has to put up 100. The number is still falling after
    // 1.25 seconds and has reached 12 by 1.25 + 0.9 = 2.15.
    EXPECT_EQ(percent(), 100);
    game.Run(1.25f);
    EXPECT_GT(percent(), 12);
    EXPECT_LT(percent(), 100);
    const std::string before = words();
    game.Run(0.9f);
    EXPECT_EQ(percent(), 12);
    const std::string after = words();
    game.Run(0.3f);
    EXPECT_NE(words(), after) << "its colour goes on changing";
    // Called without a line, Show must also clear the text that the percentage left behind.
    RecordBanner::Show(27, 30);
    game.Frame();
    EXPECT_EQ(words(), "") << "another record begins anew";
}

TEST(RecordBanner, OnlyFadesOnceItMakesWay) {
    tests::Played game("MenuSceneQuillmoor");
    game.Frame();
    RecordBanner::Show(27, 30);
    game.Run(1);
    RecordBanner::MakeWay();
    game.Run(0.3f);
    const float& alpha = Scenes::Find<RecordBanner>()->GetComponentInChildren<FadeGroup>()->alpha;
    // This is a copy taken in the middle of the fade, while alpha refers to the live value. If the
    // second MakeWay began the fade again from full, alpha would rise above it.
    const float before = alpha;
    RecordBanner::MakeWay();
    game.Frame();
    EXPECT_LE(alpha, before) << "a pause as it goes does not bring it back";
}

TEST(RecordBanner, MakesWayForTheSettingsOfARun) {
    tests::Played game("BuildingScene");
    game.Run(1);
    RecordBanner::Show(27, 30);
    game.Run(1);
    EventSystem::Click(*tests::Played::Shown("Pause"));
    game.Run(1);
    EXPECT_FALSE(RecordBanner::IsShown());
}

TEST(RecordBanner, StaysInThePictureWhenAPhoneIsTurned) {
    tests::Played game("MenuSceneQuillmoor");
    game.Frame();
    RecordBanner::Show(27, 30);
    game.Run(0.5f);
    // The screen changes its shape while the banner is up. The banner must follow to the middle of
    // the new width, 1080 / 2 = 540, within one pixel.
    engine::Screen::SetSize({1080, 2400});
    game.Run(0.1f);
    const Vec3 middle = Scenes::Find<RecordBanner>()->Owner().FindChild("Root")->Position();
    EXPECT_NEAR(middle.x, 540, 1);
    EXPECT_GT(middle.y, 1080);
}

TEST(RecordBanner, CoversNoBar) {
    tests::Played game("BuildingScene");
    game.Run(1);
    const auto place = [](const SceneObject& object) {
        const RectTransform& rect = *object.GetComponent<RectTransform>();
        return tests::OnScreen(rect, rect.LocalRect());
    };
    for (const tests::ScreenShape& shape : tests::ScreenShapes) {
        SCOPED_TRACE(shape.mark);
        shape.Show();
        game.Run(0.1f);
        RecordBanner::Show(27, 30);
        game.Run(1);
        const Rect banner = place(*Scenes::Find<RecordBanner>()->Owner().FindChild("Root"));
        for (const char* const name : {"Health Bar 0", "Special Bar", "Xp Bar"}) {
            const Rect bar = place(*Scenes::Find<HealthBar>()->Owner().FindChild(name));
            // Sharing an edge is allowed. Only two ways of keeping clear are accepted: ending
            // where the bar's y begins, or starting at its right edge. A banner wholly beyond the
            // bar's YMax or wholly to its left fails even though the two do not touch.
            EXPECT_TRUE(banner.YMax() <= bar.y || banner.x >= bar.XMax()) << name;
        }
    }
}
