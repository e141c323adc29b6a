/*
 * Keeps count of how many games the player may host today and reckons which day it is. Every
 * question about the quota goes through GetHostStatus, which also starts a new day in the saved
 * numbers, so it has to run before a count is changed. The day comes from an internet time that
 * RefreshClock fetches and saves, carried on by the running time of the program or of the device.
 * Changes made through SaveChange raise Version, by which others can tell that something is new.
 */
#include "game/coop/link/p2p_coop_access.h"

#include <charconv>
#include <optional>

#include "engine/services/device.h"
#include "game/maths/date_time.h"
#include "game/online/guarded.h"
#include "game/online/internet_time.h"
#include "game/save/data_manager.h"
#include "game/save/saved_keys.h"
#include "game/save/secure_prefs.h"

namespace game {

using namespace std::chrono;

// Days are counted from here in local time: 1 January 2000 is day 0, 2 January is day 1. The saved
// first day and quota day are such numbers.
static constexpr local_days DayZero = local_days(year(2000) / 1 / 1);

// ---- what is set from outside

int P2PCoopAccess::UnlockLevel() {
    return SecurePrefs::GetInt(SavedKeys::coopUnlockLevel, DefaultUnlockLevel);
}
int P2PCoopAccess::DailyHosts() {
    return SecurePrefs::GetInt(SavedKeys::coopDailyHosts, DefaultDailyHosts);
}
int P2PCoopAccess::HostTickets() {
    return SecurePrefs::GetInt(SavedKeys::coopHostTickets);
}
int P2PCoopAccess::PlayerLevel() {
    // Without a data manager the level counts as 0, which keeps co-op locked as long as the unlock
    // level is above 0.
    return DataManager::Find() ? DataManager::Instance()->LevelUpgradePassive() : 0;
}

static void SaveChange() {
    SecurePrefs::Save();
    P2PCoopAccess::Version += 1;
}

void P2PCoopAccess::ApplyRemoteConfig(int unlockLevel, int dailyHosts) {
    // A negative value deletes the key, so that the default holds again: -1 for dailyHosts gives
    // 5. A 0 is stored and really means none.
    const auto apply = [](const char* key, int value) {
        if (value < 0)
            SecurePrefs::DeleteKey(key);
        else
            SecurePrefs::SetInt(key, value);
    };
    apply(SavedKeys::coopUnlockLevel, unlockLevel);
    apply(SavedKeys::coopDailyHosts, dailyHosts);
    SaveChange();
}

// ---- the quota

static void Add(const char* key, int more) {
    SecurePrefs::SetInt(key, SecurePrefs::GetInt(key) + more);
}

P2PCoopAccess::HostStatus P2PCoopAccess::GetHostStatus() {
    int today = 0;
    // Without a known time the day is free, and the saved counts stay untouched.
    if (!TryGetToday(today)) return {.FreeDay = true};
    const int first = SecurePrefs::GetInt(SavedKeys::coopFirstDay, -1);
    // The first day ever seen is noted and free. A day before the noted one takes its place and is
    // free as well.
    if (first < 0 || today < first) {
        SecurePrefs::SetInt(SavedKeys::coopFirstDay, today);
        SecurePrefs::Save();
        return {.FreeDay = true};
    }
    if (today == first) return {.FreeDay = true};
    // Any day other than the saved one begins a fresh quota. Tickets aren't reset here, so they
    // outlast the day.
    if (SecurePrefs::GetInt(SavedKeys::coopQuotaDay, -1) != today) {
        SecurePrefs::SetInt(SavedKeys::coopQuotaDay, today);
        SecurePrefs::SetInt(SavedKeys::coopHostsUsed, 0);
        SecurePrefs::SetInt(SavedKeys::coopBonusHosts, 0);
        SecurePrefs::Save();
    }
    const int tickets = HostTickets();
    // With 5 a day, 1 bonus, 3 used and 2 tickets, 3 are left of the day and Remaining is 5.
    return {.Remaining = DailyHostsLeft() + tickets, .Tickets = tickets};
}

int P2PCoopAccess::DailyHostsLeft() {
    // Reckoned in 64 bits, as large saved numbers could overflow an int when added. Used may
    // exceed what there is, for ConsumeHost counts on; the result then stays at 0.
    const int64_t all = int64_t{DailyHosts()} + SecurePrefs::GetInt(SavedKeys::coopBonusHosts);
    return static_cast<int>(std::max<int64_t>(0, all - SecurePrefs::GetInt(SavedKeys::coopHostsUsed)));
}

bool P2PCoopAccess::CanHostWithoutAd() {
    const HostStatus status = GetHostStatus();
    return status.FreeDay || status.Remaining > 0;
}

void P2PCoopAccess::ConsumeHost() {
    // This also resets yesterday's counts before they are read below. A free day costs nothing.
    if (GetHostStatus().FreeDay) return;
    // Tickets are touched only once the day's own games are used up, because those would lapse
    // overnight and tickets don't.
    if (DailyHostsLeft() == 0 && HostTickets() > 0)
        Add(SavedKeys::coopHostTickets, -1);
    else
        Add(SavedKeys::coopHostsUsed, 1);  // counted also when there was none left
    SaveChange();
}

void P2PCoopAccess::GrantBonusHost() {
    GetHostStatus();  // a new day begins first
    Add(SavedKeys::coopBonusHosts, 1);
    SaveChange();
}

void P2PCoopAccess::GrantHostTickets(int count) {
    if (count <= 0) return;
    Add(SavedKeys::coopHostTickets, count);
    SaveChange();
}

std::string P2PCoopAccess::HostQuotaLabel(const HostStatus& status) {
    if (status.FreeDay) return "FREE TODAY";
    if (status.Remaining <= 0) return "WATCH AD TO HOST";
    // Remaining includes the tickets, so they are taken off again. Remaining 5 with 2 tickets
    // gives "3 LEFT TODAY +2 TICKETS"; Remaining 2 with 2 tickets gives "2 TICKETS LEFT".
    const int daily = status.Remaining - status.Tickets;
    const std::string today = std::to_string(daily) + " LEFT TODAY";
    if (status.Tickets <= 0) return today;
    const std::string tickets = std::to_string(status.Tickets) + " TICKETS";
    return daily <= 0 ? tickets + " LEFT" : today + " +" + tickets;
}

// ---- the clock

struct TrustedTime {
    bool _haveSessionTime = false;  // this run of the program has asked the internet
    UtcTime _sessionUtc;
    double _sessionAt = 0;  // by GameClock::RealtimeAsDouble: the day goes on while the game waits in the background
    bool _fetching = false;
};
static PerProgram<TrustedTime> _clock;

static int64_t BootMillis() {  // -1: nobody knows
    int64_t milliseconds = -1;
    game::Guarded("[P2P] elapsedRealtime", [&] { milliseconds = Device::Get().MillisecondsSinceBoot(); });
    return milliseconds;
}

static std::optional<int64_t> SavedNumber(const char* key) {
    const std::string text = SecurePrefs::GetString(key);
    int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be a number: an empty one or "12x" gives nothing, rather than 0 or 12.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

static void SetTrustedTime(UtcTime utc) {
    _clock._haveSessionTime = true;
    _clock._sessionUtc = utc;
    _clock._sessionAt = GameClock::RealtimeAsDouble();
    // The time and the device's counter are saved as a pair taken at the same moment; later only
    // their difference is used. An unknown counter is saved as -1.
    SecurePrefs::SetString(SavedKeys::coopTrustedUtc, std::to_string(ToTicks(utc)));
    SecurePrefs::SetString(SavedKeys::coopTrustedBoot, std::to_string(BootMillis()));
    SaveChange();
}

void P2PCoopAccess::RefreshClock() {
    // Sets the mark and tests it in one step, so only one request runs at a time. Both callbacks
    // must clear it, or no later refresh would start.
    if (std::exchange(_clock._fetching, true)) return;
    InternetTime::Fetch(
        [](UtcTime utc) {
            _clock._fetching = false;
            SetTrustedTime(utc);
        },
        [] { _clock._fetching = false; });
}

static bool TryGetUtcNow(UtcTime& utc) {
    if (_clock._haveSessionTime) {
        const duration<double> since(GameClock::RealtimeAsDouble() - _clock._sessionAt);
        utc = _clock._sessionUtc + duration_cast<milliseconds>(since);
    } else {
        const std::optional<UtcTime> saved = FromTicks(SavedNumber(SavedKeys::coopTrustedUtc).value_or(-1));
        if (!saved) return false;
        utc = *saved;
        // After a restart of the device the counter begins anew: then the saved time stands still until the next
        // answer.
        const int64_t boot = BootMillis(), bootThen = SavedNumber(SavedKeys::coopTrustedBoot).value_or(-1);
        // Saved at counter 60000 and read at 3660000, the time moves on by 3600000 ms, one hour.
        // An unknown counter on either side adds nothing.
        if (bootThen >= 0 && boot >= bootThen) utc += milliseconds(boot - bootThen);
    }
    utc = GameClock::Shift(utc);
    return true;
}

bool P2PCoopAccess::TryGetToday(int& today) {
    UtcTime utc;
    today = 0;
    if (!TryGetUtcNow(utc)) return false;
    // Rounds down to local midnight, so the number changes at the player's midnight and not at
    // that of UTC.
    today = static_cast<int>((floor<days>(GameClock::ToLocal(utc)) - DayZero).count());
    return true;
}

}  // namespace game
