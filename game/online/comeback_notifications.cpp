/*
 * Plans the reminders that call a player back, one for each of the coming 28 days. Each scheduling
 * clears the old plan, picks a message by the day since install, fills in the floor and works out
 * the local time. The component does this when the game is paused or quits, and clears the plan
 * when it starts or resumes.
 */
#include "game/online/comeback_notifications.h"

#include <ctime>

#include "engine/core/log.h"
#include "engine/services/notifications.h"
#include "game/save/data_manager.h"

namespace game {

using namespace std::chrono;

namespace {

struct Reminder {
    const char *title, *body;  // {floor}: the one above the best
    int hour, minute;

    // Splits the midday messages from the evening ones; only the former move at weekends.
    bool IsLunch() const { return hour < 15; }
};

}  // namespace

// In turn, a day each, counted from the first day of the game.
static constexpr Reminder Messages[] = {
    {"🚪 Floor {floor} is open…", "Someone left the door unlocked.", 20, 0},
    {"📦 A package arrived for you", "It's ticking.", 19, 30},
    {"The Boss is laughing 😏", "He thinks you gave up.", 20, 30},
    {"🔦 Lights out on Floor {floor}", "Something moved in the dark…", 21, 0},
    {"🍕 Lunch break!", "The janitor is hiding something.", 12, 10},
    {"📞 1 missed call: THE BOSS", "\"We need to talk.\"", 19, 45},
    {"⚠️ Elevator stuck", "Between floors. Someone's inside.", 20, 15},
    {"Your coworkers are whispering…", "About you. Again.", 12, 20},
    {"🎁 It has your name on it", "Open it before someone else does.", 19, 30},
    {"The Boss hired someone new", "He's bigger. And angry.", 20, 0},
    {"🔑 You dropped your keycard", "It opens a door you've never seen.", 12, 15},
    {"📹 Security footage leaked", "Floor {floor}. 3:07 AM. Watch?", 21, 10},
    {"They changed the locks 🔒", "But not the windows.", 20, 30},
    {"Your desk is not empty 👀", "Who left this here?", 19, 40},
};

// Names the floor above the best, but never one below 2: a best of 7 gives 8, and 0 gives 2. Only
// the first mark is replaced, and a text without one comes back unchanged.
static std::string WithFloor(std::string text) {
    const int best = DataManager::Find() ? DataManager::Instance()->HighLestFloorHero() : 0;
    static const std::string mark = "{floor}";
    if (const size_t place = text.find(mark); place != std::string::npos)
        text.replace(place, mark.size(), std::to_string(std::max(2, best + 1)));
    return text;
}

static system_clock::time_point MomentOf(local_days day, int hour, int minute) {
    const year_month_day date(day);
    std::tm parts{};
    // std::tm counts years from 1900 and months from 0.
    parts.tm_year = static_cast<int>(date.year()) - 1900;
    parts.tm_mon = static_cast<int>(static_cast<unsigned>(date.month())) - 1;
    parts.tm_mday = static_cast<int>(static_cast<unsigned>(date.day()));
    parts.tm_hour = hour;
    parts.tm_min = minute;
    // Leaves it to mktime to find out whether summer time holds on that day, so the clock time
    // stays right across the change.
    parts.tm_isdst = -1;
    return system_clock::from_time_t(std::mktime(&parts));
}

void ComebackNotifications::CancelAll() {
    Notifications::Get().CancelAll();
}

// An exception ends the planning with a warning and goes no further; the days scheduled before it
// stay.
void ComebackNotifications::ScheduleAll() try {
    CancelAll();
    // Kept from going below zero, since a negative sum would turn into a huge index in the cast
    // below.
    const int played = DataManager::Find() ? std::max(0, DataManager::Instance()->DaysSinceInstall()) : 0;
    for (int id = 1; id <= DaysAhead; ++id) {
        const local_days day = GameClock::Today() + days(id);
        // The sum ties a message to its day, whenever it is planned: day 3 with id 2 and day 4
        // with id 1 both give entry 5. There are 14 messages, so 28 days go round twice.
        const Reminder& message = Messages[static_cast<size_t>(played + id) % std::size(Messages)];
        const weekday name(day);
        const bool sleepsLong = message.IsLunch() && (name == Saturday || name == Sunday);
        Notifications::Get().Schedule(
            {.id = id,
             .channel = ChannelId,
             .title = WithFloor(message.title),
             .text = WithFloor(message.body),
             .smallIcon = "icon_0",
             .largeIcon = "icon_1",
             .when = sleepsLong ? MomentOf(day, 10, 30) : MomentOf(day, message.hour, message.minute)});
    }
} catch (const std::exception& error) {
    Log::Warning(std::string("[ComebackNotifications] ") + error.what());
}

}  // namespace game
