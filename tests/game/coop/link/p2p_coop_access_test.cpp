/*
 * Checks how often a player may host a co-op game in a day before an ad or a ticket is needed.
 * Day() stores a time in SecurePrefs, and the label shows what P2PCoopAccess makes of it. The
 * steps build on each other: hosts used and tickets granted early on still count later.
 */
#include "game/coop/link/p2p_coop_access.h"

#include "tests/game/save/saved.h"

using namespace game;

namespace {

class P2PCoopAccessTest : public tests::Saved {
protected:
    P2PCoopAccessTest() { Start(); }
    // The last time that the internet told, at noon, before the device was started anew.
    static void Day(int day) {
        using namespace std::chrono;
        // Seconds since the start of year 1; the seven zeros turn them into steps of 100
        // nanoseconds.
        const auto since = sys_days(2030y / 1 / day) + 12h - sys_days(year(1) / 1 / 1);
        SecurePrefs::SetString("coop_trusted_utc", std::to_string(duration_cast<seconds>(since).count()) + "0000000");
        SecurePrefs::SetString("coop_trusted_boot_ms", "-1");
    }
    static std::string Label() { return P2PCoopAccess::HostQuotaLabel(P2PCoopAccess::GetHostStatus()); }
};

TEST_F(P2PCoopAccessTest, HostingIsFreeOnTheFirstDayAndThenCounted) {
    EXPECT_EQ(Label(), "FREE TODAY") << "nobody knows the time";
    Day(10);
    for (int i = 0; i < 9; ++i) P2PCoopAccess::ConsumeHost();
    EXPECT_EQ(Label(), "FREE TODAY");
    EXPECT_EQ(P2PCoopAccess::Version, 0);

    Day(11);
    EXPECT_EQ(Label(), "5 LEFT TODAY");
    // This fits into 64 bits but lies some 25000 years ahead, so the range has to be checked as
    // well.
    SecurePrefs::SetString("coop_trusted_utc", "8000000000000000000");
    EXPECT_EQ(Label(), "FREE TODAY") << "a damaged time is none";
    Day(11);
    for (int i = 0; i < 5; ++i) P2PCoopAccess::ConsumeHost();
    EXPECT_EQ(Label(), "WATCH AD TO HOST");
    EXPECT_FALSE(P2PCoopAccess::CanHostWithoutAd());
    P2PCoopAccess::GrantBonusHost();
    EXPECT_EQ(Label(), "1 LEFT TODAY");

    P2PCoopAccess::GrantHostTickets(-1);
    P2PCoopAccess::GrantHostTickets(3);
    EXPECT_EQ(Label(), "1 LEFT TODAY +3 TICKETS");
    // What is left for today goes before the tickets.
    P2PCoopAccess::ConsumeHost();
    EXPECT_EQ(Label(), "3 TICKETS LEFT");
    P2PCoopAccess::ConsumeHost();
    EXPECT_EQ(P2PCoopAccess::HostTickets(), 2);

    Day(12);
    EXPECT_EQ(Label(), "5 LEFT TODAY +2 TICKETS") << "tickets keep";
    P2PCoopAccess::ApplyRemoteConfig(-1, 0);
    EXPECT_EQ(Label(), "2 TICKETS LEFT");
    // Zero is a real setting and means none a day; a negative number brings back the usual 5.
    P2PCoopAccess::ApplyRemoteConfig(-1, -1);
    EXPECT_EQ(P2PCoopAccess::DailyHosts(), 5);
    Day(9);
    EXPECT_EQ(Label(), "FREE TODAY") << "the clock was put right: the first day is a new one";
}

}  // namespace
