// Whether co-op is open to the player, and how often he may still host today without watching an advert; joining is
// free. The day is that of a clock which he can't set: an internet time, carried on by how long the device has been
// running.
#pragma once

#include <string>

#include "engine/core/per_program.h"
#include "game/names.h"
#include "game/save/game_clock.h"

namespace game {

struct P2PCoopAccess {
    static constexpr int DefaultUnlockLevel = 5, DefaultDailyHosts = 5;
    static constexpr const char* RemoteUnlockLevelKey = "coop_unlock_level";
    static constexpr const char* RemoteDailyHostsKey = "coop_daily_hosts";
    inline static PerProgram<int> Version;  // another one after every change: time to draw anew

    struct HostStatus {
        bool FreeDay = false;  // as the first day is, and every one while nobody can tell the time
        int Remaining = 0;     // tickets included
        int Tickets = 0;       // which keep
        bool operator==(const HostStatus&) const = default;
    };

    static int UnlockLevel();
    static int DailyHosts();
    static int HostTickets();
    static int PlayerLevel();
    static bool IsUnlocked() { return PlayerLevel() >= UnlockLevel(); }
    static void ApplyRemoteConfig(int unlockLevel, int dailyHosts);  // below 0: not said

    static HostStatus GetHostStatus();
    static std::string HostQuotaLabel(const HostStatus& status);
    static bool CanHostWithoutAd();
    static int DailyHostsLeft();
    static void ConsumeHost();                // a game has really begun
    static void GrantBonusHost();             // for an advert
    static void GrantHostTickets(int count);  // a daily gift

    static void RefreshClock();
    static bool TryGetToday(int& today);  // days since 2000; false without a time to trust
};

}  // namespace game
