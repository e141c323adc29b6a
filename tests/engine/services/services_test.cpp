/*
 * Puts questions to the engine's services and checks when and how often they answer. Most tests
 * build a headless world with MakeServices, ask through the global Get() of a service, and let the
 * world run, since answers arrive by callback only while it does. Use() replaces a service, which
 * tests need for their own clock or device. DesktopBoard adds a folder and a clock of its own, so
 * that weeks pass and rivals appear at will.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/services/adverts.h"
#include "engine/services/consent.h"
#include "engine/services/device.h"
#include "engine/services/games_service.h"
#include "engine/services/notifications.h"
#include "engine/storage/files.h"
#include "tests/headless.h"

using namespace engine;

namespace {

const Program withServices{.systems = {MakeServices}};

TEST(Services, EveryQuestionIsAnsweredOnceAndLater) {
    struct Case {
        const char* question;
        std::function<void(std::function<void(bool)>)> ask;
        bool expected = true;
    };
    // Show has one callback for success and one for failure; both are turned into a single bool
    // here, so that adverts fit the same table as the other questions.
    const auto advert = [](Advert kind) {
        return [kind](std::function<void(bool)> answer) {
            Adverts::Get().Show(
                kind, "test", [=] { answer(true); }, [=](bool /*wasShown*/) { answer(false); });
        };
    };
    const Case cases[] = {
        {"a rewarded video", advert(Advert::RewardedVideo)},
        {"an interstitial, which no desktop has", advert(Advert::Interstitial), false},
        {"consent", [](auto answer) { Consent::Get().Request(answer); }},
        {"permission", [](auto answer) { Notifications::Get().AskPermission(answer); }},
        {"signing in", [](auto answer) { GamesService::Get().SignIn(true, answer); }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.question);
        tests::Headless world(withServices);
        std::vector<bool> answers;
        c.ask([&](bool answer) { answers.push_back(answer); });
        // No answer may come from within the asking call, as callers may not be ready for it yet.
        EXPECT_TRUE(answers.empty());
        world.Run(2);
        // The whole list is compared, so a second answer fails as surely as a wrong one.
        EXPECT_EQ(answers, std::vector<bool>{c.expected});
    }
}

TEST(Services, NoAnswerComesAfterTheEnd) {
    int answers = 0;
    {
        tests::Headless world(withServices);
        world.Frame();
        // Due after 0.1, but the world ends with this scope. The counter lives outside, so an
        // answer carried over into the next world would be counted.
        AnswerAfter(0.1f, [&] { ++answers; });
    }
    tests::Headless world(withServices);
    world.Run(1);
    EXPECT_EQ(answers, 0);
}

TEST(Services, EachProgramStartsWithFreshOnes) {
    for (int program = 0; program < 2; ++program) {
        tests::Headless world(withServices);
        // The first round leaves the player signed in; the second would find him so if the service
        // outlived its program.
        EXPECT_FALSE(GamesService::Get().SignedIn()) << "program " << program;
        GamesService::Get().SignIn(false, [](bool) {});
        world.Run(1);
        EXPECT_TRUE(GamesService::Get().SignedIn());
    }
}

TEST(Services, AnAnswerOutlivesItsService) {
    tests::Headless world(withServices);
    int answers = 0;
    GamesService::Get().SignIn(true, [&](bool) { ++answers; });
    GamesService::Get().LoadWeek("board", GamesService::Part::Top, 10, [&](auto) { ++answers; });
    Adverts::Get().Load(Advert::AppOpen, [&](bool) { ++answers; });
    // Three questions are open when their services go. Each must still be answered once, so what
    // waits may not lean on the service that was asked.
    GamesService::Use(nullptr);
    Adverts::Use(nullptr);
    world.Run(1);
    EXPECT_EQ(answers, 3);
}

class DesktopBoard : public testing::Test {
protected:
    // The world is a member and so exists already, with the usual services in it. The board is
    // then replaced by one that reads the fixture's clock, and the world runs until the player is
    // signed in.
    DesktopBoard() {
        Files::SetFolder(folder);
        GamesService::Use(GamesService::ForDesktop([this] { return now; }));
        GamesService::Get().SignIn(true, [](bool) {});
        world.Run(1);
    }
    ~DesktopBoard() override {
        Files::SetFolder("");
        std::filesystem::remove_all(folder);
    }

    // Names and scores, in their order.
    std::string Ask(GamesService::Part part, int rows) {
        // Each row becomes rank, name and score, then the total follows: "2Cy7 3me7 of 5". The
        // player is known by the id "desktop" and written as "me".
        std::string text;
        GamesService::Get().LoadWeek("board", part, rows, [&](const std::optional<GamesService::Page>& page) {
            ASSERT_TRUE(page);
            for (const GamesService::Row& row : page->rows)
                text += std::to_string(row.rank) + (row.player.id == "desktop" ? "me" : row.player.name) +
                        std::to_string(row.score) + " ";
            text += "of " + std::to_string(page->total);
        });
        // The callback writes into the local text, so the answer has to arrive before this method
        // returns.
        world.Run(1);
        return text;
    }
    static void Report(int64_t score) { GamesService::Get().ReportScore("board", score); }

    const std::string folder = std::filesystem::temp_directory_path() / ("board_test_" + std::to_string(::getpid()));
    // Exactly on the border between two weeks, so a week less one second is still the same week
    // and one second more begins the next. The board reads it through a reference to the fixture,
    // so tests just change it.
    std::chrono::system_clock::time_point now = GamesService::FirstWeek + std::chrono::weeks(3000);
    tests::Headless world{withServices};
};

TEST_F(DesktopBoard, ShowsThePlayerAloneForAWeek) {
    EXPECT_EQ(Ask(GamesService::Part::Top, 10), "of 0");
    Report(9);
    // A lower score does not replace the 9. In the next week the 3 counts, since the 9 has gone
    // with its week.
    Report(6);
    EXPECT_EQ(Ask(GamesService::Part::Top, 10), "1me9 of 1");
    now += std::chrono::weeks(1) - std::chrono::seconds(1);
    EXPECT_EQ(Ask(GamesService::Part::AroundPlayer, 10), "1me9 of 1");
    now += std::chrono::seconds(1);
    EXPECT_EQ(Ask(GamesService::Part::Top, 10), "of 0");
    Report(3);
    EXPECT_EQ(Ask(GamesService::Part::Top, 10), "1me3 of 1");
}

TEST_F(DesktopBoard, AnExhibitionBringsItsRivals) {
    Files::Write("rivals.json",
                 R"({"rivals": [{"id": "a", "name": "Ana", "score": 5}, {"id": "b", "name": "Bob", "score": 9},
        {"id": "c", "name": "Cy", "score": 7}, {"id": "d", "name": "Di", "score": 1}]})");
    // Ties with Cy, who stands first; the two get the ranks 2 and 3 and share none. Around the
    // player, three rows are his own and one on either side, and 25 rows are simply all five.
    Report(7);
    EXPECT_EQ(Ask(GamesService::Part::Top, 2), "1Bob9 2Cy7 of 5");
    EXPECT_EQ(Ask(GamesService::Part::AroundPlayer, 3), "2Cy7 3me7 4Ana5 of 5");
    EXPECT_EQ(Ask(GamesService::Part::AroundPlayer, 25), "1Bob9 2Cy7 3me7 4Ana5 5Di1 of 5");
    // What cannot be parsed counts as no rivals, and the player's own score stays. The change
    // shows at the next question, without a restart.
    Files::Write("rivals.json", "nobody");
    EXPECT_EQ(Ask(GamesService::Part::Top, 10), "1me7 of 1");
}

TEST(Services, ATestPutsItsOwnInPlace) {
    struct Tablet : Device {
        std::string Model() override { return "Tablet"; }
        int MemoryMegabytes() override { return 3000; }
        int ProcessorCount() override { return 4; }
        int64_t MillisecondsSinceBoot() override { return 1000; }
        bool IsOnline() override { return true; }
    };
    EXPECT_FALSE(Device::Get().Model().empty());
    EXPECT_GT(Device::Get().MemoryMegabytes(), 100);
    Device::Use(std::make_unique<Tablet>());
    EXPECT_EQ(Device::Get().Model(), "Tablet");
    // Null brings the device of this machine back, so the next tests do not see the tablet.
    Device::Use(nullptr);
    EXPECT_NE(Device::Get().Model(), "Tablet");
}

}  // namespace
