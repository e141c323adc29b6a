/*
 * Counts down on a label to the first paid hour. The last change of the profile's worked time is
 * the anchor, and the realtime clock runs on from it. At zero the profile fetches the internet's
 * time and works the hours out again.
 */
#include "game/meta/heroes/work_claim_countdown.h"

#include <cstdio>

#include "game/save/data_manager.h"

namespace game {

void WorkClaimCountdown::OnCreate() {
    _text = GetComponent<Label>();
}

void WorkClaimCountdown::OnFrame() {
    const DataManager* const profile = DataManager::Find();
    if (!_text || !profile || profile->MissionValue(WorkingMissionIndex) <= WorkingMissionValue) return;
    const float worked = profile->TimeWorking();
    if (worked != _lastTimeWorking) {
        _lastTimeWorking = worked;
        _lastTimeWorkingRealtime = GameClock::RealtimeAsDouble();
    }
    if (worked >= SecondsPerReward) {
        if (_text->Text() != ClaimText) _text->SetText(ClaimText);
        _shownSeconds = -1;
        return;
    }
    const double left =
        static_cast<double>(SecondsPerReward - worked) - (GameClock::RealtimeAsDouble() - _lastTimeWorkingRealtime);
    if (left <= 0) {
        if (!_refreshRequested) Refresh();
        return;
    }
    // Rounded up, so 00:00 is never shown: with 3000 s worked and 12.5 s gone since, 587.5 are
    // left, and 588 reads 09:48.
    const int seconds = static_cast<int>(std::ceil(left));
    if (seconds == _shownSeconds) return;
    _shownSeconds = seconds;
    char text[64];
    std::snprintf(text, sizeof text, "Wait <color=#FF0000>%02d:%02d</color> to Claim", seconds / 60, seconds % 60);
    _text->SetText(text);
}

void WorkClaimCountdown::Refresh() {
    // OnFrame would come here on each frame at zero, so the flag holds back further requests until
    // this one succeeds or RetryAfter has passed since it failed.
    _refreshRequested = true;
    StartRoutine(DataManager::Instance()->GetInternetTime(
        [this] {
            _refreshRequested = false;
            DataManager::Instance()->CaculatorTimeWorking();
        },
        [this] { CallAfter(RetryAfter, [this] { _refreshRequested = false; }); }));
}

}  // namespace game
