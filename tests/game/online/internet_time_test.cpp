/*
 * Checks how the time is fetched from web servers, shared between callers and read from their date
 * headers. The fake web counts requests and lets the first few fail, so the tests can tell an
 * answer from memory from a new request. Each callback adds a plus or a minus to one string, which
 * shows both outcome and order.
 */
#include "game/online/internet_time.h"

#include <gtest/gtest.h>

#include "engine/services/web.h"
#include "tests/game/app/played.h"

using namespace game;
using namespace std::chrono;

namespace {

class InternetTimeTest : public testing::Test {
protected:
    struct Sites final : engine::Web {
        void Send(engine::WebRequest request, std::function<void(const engine::WebAnswer&)> answer) override {
            EXPECT_TRUE(request.onlyHeaders);
            ++asked;
            engine::WebAnswer page;
            // With silent = 1 the first request times out and the second carries a date; with 2 it
            // takes a third request to get one.
            if (asked <= silent)
                page.failure = "Timeout";
            else
                page.headers["date"] = "Tue, 15 Nov 2033 08:12:31 GMT";
            answer(page);
        }
        int asked = 0, silent = 0;
    };

    InternetTimeTest() {
        game.Frame();
        engine::Web::Use(std::make_unique<Sites>());
    }
    static Sites& Web() { return static_cast<Sites&>(engine::Web::Get()); }
    void Fetch() {
        InternetTime::Fetch(
            [this](UtcTime utc) {
                told += '+';
                time = utc;
            },
            [this] { told += '-'; });
    }

    tests::Played game{"Practice"};
    std::string told;
    UtcTime time;
};

TEST_F(InternetTimeTest, OneAnswerServesAllForAWhile) {
    Web().silent = 1;  // the first site does not answer: the next one is asked
    Fetch();
    Fetch();
    game.Run(0.1f);
    EXPECT_EQ(told, "++");
    EXPECT_EQ(Web().asked, 2);
    // Time has moved on a little since the answer came, so the fraction of a second is cut off
    // before comparing.
    EXPECT_EQ(floor<seconds>(time), sys_days(2033y / 11 / 15) + 8h + 12min + 31s);
    Fetch();
    EXPECT_EQ(told, "+++");
    EXPECT_EQ(Web().asked, 2);
    Scenes::FindAll<InternetTime::Runner>().at(0)->OnAppPause(true);
    Fetch();
    game.Run(0.1f);
    EXPECT_EQ(Web().asked, 3) << "the device has slept";
}

TEST_F(InternetTimeTest, AfterAFailureNobodyIsAskedAtOnce) {
    // Both requests of the first fetch fail. If the second fetch went out as well, request 3 would
    // succeed and leave a plus instead of the second minus.
    Web().silent = 2;
    Fetch();
    game.Run(0.1f);
    Fetch();
    game.Run(0.1f);
    EXPECT_EQ(told, "--");
    EXPECT_EQ(Web().asked, 2);
}

TEST(InternetTime, ReadsWhatServersWrite) {
    // All three spellings name the same moment, so the two-digit year 94 must become 1994. An
    // impossible day such as 31 February and text left over after the date are refused.
    UtcTime time;
    for (const char* const text :
         {"Sun, 06 Nov 1994 08:49:37 GMT", "Sunday, 06-Nov-94 08:49:37 GMT", "Sun Nov  6 08:49:37 1994"}) {
        SCOPED_TRACE(text);
        time = {};
        EXPECT_TRUE(InternetTime::TryParseDate(text, time));
        EXPECT_EQ(time, sys_days(1994y / 11 / 6) + 8h + 49min + 37s);
    }
    for (const char* const text :
         {"", "soon", "Sun, 31 Feb 1994 08:49:37 GMT", "Sun, 06 Nov 1994 08:49:37 GMT and more"})
        EXPECT_FALSE(InternetTime::TryParseDate(text, time)) << text;
}

}  // namespace
