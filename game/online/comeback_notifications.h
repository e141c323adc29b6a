// While the game is not in front, the device reminds its player once a day for four weeks.
#pragma once

#include "game/names.h"

namespace game {

class ComebackNotifications : public Component {
    DESIGNED(ComebackNotifications)
public:
    static constexpr const char* ChannelId = "Comeback";
    static constexpr int DaysAhead = 28;

    static void ScheduleAll();  // from tomorrow on, in place of those before
    static void CancelAll();

    void OnStart() override { CancelAll(); }
    void OnAppPause(bool isPaused) override { isPaused ? ScheduleAll() : CancelAll(); }
    void OnAppQuit() override { ScheduleAll(); }
};

}  // namespace game
