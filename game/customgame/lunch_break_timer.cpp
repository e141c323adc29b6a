/*
 * Shows the time left as minutes and seconds, hidden from creation until ShowTime gets more than
 * zero.
 */
#include "game/customgame/lunch_break_timer.h"

#include <cstdio>

namespace game {

void LunchBreakTimer::OnCreate() {
    SingletonBehaviour::OnCreate();
    if (_container) _container->SetActive(false);
}

void LunchBreakTimer::ShowTime(float time) {
    if (!_container) return;
    if (_container->IsActive() != (time > 0)) _container->SetActive(time > 0);
    if (time <= 0 || !_timerText) return;
    // Rounded up: 75.3 shows 01:16, and 00:00 never appears.
    const int seconds = static_cast<int>(std::ceil(time));
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
    _timerText->SetText(text);
}

}  // namespace game
