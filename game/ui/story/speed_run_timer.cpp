/*
 * Adds up the time in which the hero is not busy working and the run is not yet won, and shows it
 * as text. The clock also runs while it is hidden; the stored setting only decides what is seen.
 */
#include "game/ui/story/speed_run_timer.h"

#include <cmath>
#include <cstdio>

#include "engine/core/time.h"
#include "engine/storage/settings.h"
#include "game/character/unit_manager.h"
#include "game/save/saved_keys.h"
#include "game/ui/story/victory_screen.h"

namespace game {

void SpeedRunTimer::OnStart() {
    _showTimer = Settings::GetInt(SavedKeys::showTimer);
    ShowSetting();
}

void SpeedRunTimer::ToggleTimer() {
    // Flips between 0 and 1, so the stored value has to be one of these.
    _showTimer = 1 - _showTimer;
    ShowSetting();
    Settings::SetInt(SavedKeys::showTimer, _showTimer);
    Settings::SaveMeanwhile();
}

void SpeedRunTimer::ShowSetting() {
    if (_timerText) _timerText->Owner().SetActive(_showTimer != 0);
    if (_buttonImg) _buttonImg->SetPicture(_checkBoxSprites[_showTimer != 0 ? 1 : 0]);
}

void SpeedRunTimer::OnFrame() {
    const Unit* const hero = UnitManager::FindHero();
    _isWorking = hero && hero->IsBusyWorking();
    if (_isWorking) {
        // Only the first moments are dropped; later work merely stops the clock.
        if (_timer < 0.5) _timer = 0;  // he has only just sat down to his first day
    } else if (!VictoryScreen::IsRunWon()) {
        _timer += Time::Delta();
    }
    if (_timerText && _showTimer != 0) _timerText->SetText(Format(static_cast<float>(_timer)));
}

std::string SpeedRunTimer::Format(float time) {
    const int minutes = static_cast<int>(time) / 60;
    // 75.25 seconds give 1 minute, 15 seconds and 75250 - 75000 = 250 thousandths: "01:15:250".
    const int seconds = FloorToInt(time - static_cast<float>(minutes) * 60);
    // Never 1000, which would read like a second that has not come.
    const int thousandths =
        std::min(999, RoundToInt(time * 1000 - static_cast<float>(seconds * 1000 + minutes * 60000)));
    char text[40];
    std::snprintf(text, sizeof text, "%02d:%02d:%03d", minutes, seconds, std::max(0, thousandths));
    return text;
}

}  // namespace game
