// Owns the time scale while people fight: eases it to a wanted scale, freezes play, and stops time for an instant when
// a heavy hit lands. In a co-op run two devices share the time: there it never slows, freezes or stutters.
// How long a player may slow it, and how much, stands in special/special_abilities.h.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class TimeManager : public SingletonBehaviour<TimeManager> {
    DESIGNED(TimeManager, _adjustFixedDeltaTimeWithTimeScale, _lowerTimestepInitiallyTo, fixTime, fixTime1)
public:
    float fixTime = 1;   // of the physics step: it is 0.01 s times this
    float fixTime1 = 1;  // of the easing, and of timed moves elsewhere

    static float StepOfTimedMoves();  // what a physics step takes off their time; also in a scene without this

    void LerpTimeScaleTo(float scale);
    void SnapTimeScaleTo(float scale);
    void TrySnapTimeScaleTo(float) {}  // whoever slowed time down brings it back
    void FreezeTime();
    void UnfreezeTime();                   // to the scale wanted before: a pause over a frozen screen leaves it frozen
    void Stutter(float duration = 0.06f);  // real seconds
    bool IsPaused() const { return _targetScale <= 0.1f; }
    float TargetScale() const { return _targetScale; }
    // From somebody who ran the time himself while this was disabled. The scale that he wanted counts no more, not even
    // after a pause that began meanwhile.
    void TakeOver(float hisScale);
    bool IsSlowMo() const { return _targetScale > 0.3f && _targetScale <= 0.9f; }

    void OnStart() override;
    void OnPhysicsStep() override;
    void OnAfterFrame() override;
    void OnDisable() override { EndStutter(); }
    void OnDestroy() override;  // the next scene begins at the usual speed

private:
    bool WaitsForUnfreeze(float scale);
    void EndStutter();
    void AdjustStep();

    float _targetScale = 1;
    std::vector<float> _scalesBeforeFreezes;
    double stutterTime = -10;
    float _stutterTimeLeft = 0;
    float _preStutterTimescale = 0;
    bool _stuttering = false;
    bool _adjustFixedDeltaTimeWithTimeScale = false;
    float _lowerTimestepInitiallyTo = 0.01f;
};

}  // namespace game
