// Over the working hero: how long it takes until his first hour is paid.
#pragma once

#include "engine/ui/label.h"
#include "game/names.h"
#include "game/save/meta_records.h"

namespace game {

class WorkClaimCountdown : public Component {
    DESIGNED(WorkClaimCountdown)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    static constexpr float SecondsPerReward = 3600;
    static constexpr Mission WorkingMissionIndex = Mission::ThingsBuilt;
    static constexpr int WorkingMissionValue = 1;  // he works from the next one on
    static constexpr const char* ClaimText = "Tap to claim";
    static constexpr float RetryAfter = 30;  // when nobody could tell the time

    void Refresh();

    Ref<Label> _text;  // on the same object
    float _lastTimeWorking = -1;
    double _lastTimeWorkingRealtime = 0;  // when it changed
    int _shownSeconds = -1;
    bool _refreshRequested = false;
};

}  // namespace game
