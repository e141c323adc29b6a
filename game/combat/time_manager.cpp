/*
 * Owns the game's time scale and the physics step that goes with it. Others name a target;
 * OnPhysicsStep eases towards it, SnapTimeScaleTo jumps there. Freezes are stacked, each
 * remembering the target it replaced, and a hit-stop lies over all this with its own remembered
 * scale. Whatever sets the scale outright must therefore end a hit-stop first, or its end would
 * bring an old scale back.
 */
#include "game/combat/time_manager.h"

#include "engine/core/time.h"
#include "game/coop/p2p_mode.h"
#include "game/progression/upgrade_manager.h"

namespace game {

static float Allowed(float scale) {
    // With two devices time may not run slower than normal: 0.4 becomes 1, while 2 stays 2.
    return P2PMode::Active ? std::max(scale, 1.0f) : scale;
}

float TimeManager::StepOfTimedMoves() {
    const TimeManager* const clock = Find();
    return Time::Step() * (clock ? clock->fixTime1 : 1);
}

void TimeManager::OnStart() {
    Time::SetScale(1);
    Time::SetStep(_lowerTimestepInitiallyTo * fixTime);
}

void TimeManager::OnDestroy() {
    // A second instance that goes away must not reset the time under the one in charge.
    if (Instance() == this) {
        Time::SetScale(1);
        Time::SetStep(0.01f);
    }
    SingletonBehaviour::OnDestroy();
}

void TimeManager::AdjustStep() {
    if (_adjustFixedDeltaTimeWithTimeScale) Time::SetStep(Time::Scale() * 0.01f * fixTime);
}

// While play is frozen: what others want of the time meanwhile counts from the moment when it goes on.
bool TimeManager::WaitsForUnfreeze(float scale) {
    if (_scalesBeforeFreezes.empty()) return false;
    // The front is the outermost freeze. Frozen twice from 1 the stack is {1, 0}; a wish for 0.4
    // makes it {0.4, 0}, so the first unfreeze still gives 0 and the second gives 0.4.
    _scalesBeforeFreezes.front() = Allowed(scale);
    return true;
}

void TimeManager::LerpTimeScaleTo(float scale) {
    if (!WaitsForUnfreeze(scale)) _targetScale = Allowed(scale);
    if (UpgradeManager* const upgrades = UpgradeManager::Find()) upgrades->FollowTimeScale(scale);
}

void TimeManager::SnapTimeScaleTo(float scale) {
    if (WaitsForUnfreeze(scale)) return;
    EndStutter();
    _targetScale = Allowed(scale);
    Time::SetScale(_targetScale);
    AdjustStep();
}

void TimeManager::FreezeTime() {
    if (P2PMode::Active) return;
    EndStutter();  // else its end would set play going again
    // Inside another freeze this stores 0, which keeps play frozen until the outer one ends too.
    _scalesBeforeFreezes.push_back(_targetScale);
    _targetScale = 0;
    Time::SetScale(0);
}

void TimeManager::UnfreezeTime() {
    if (P2PMode::Active && Time::Scale() == 0)
        return;  // nobody but a final end stops it, and whoever does lets it go on
    EndStutter();
    // An unfreeze without a freeze simply means normal speed.
    _targetScale = _scalesBeforeFreezes.empty() ? 1 : _scalesBeforeFreezes.back();
    if (!_scalesBeforeFreezes.empty()) _scalesBeforeFreezes.pop_back();
    Time::SetScale(_targetScale);
    if (_targetScale > 0) AdjustStep();  // it may come from slow motion, whose short steps would make all run slower
    if (UpgradeManager* const upgrades = UpgradeManager::Find()) upgrades->ShowOverlay(IsPaused());
}

void TimeManager::TakeOver(float hisScale) {
    SetEnabled(true);
    // If slow motion was ended during a pause, its scale waits in here, and unfreezing would bring
    // it back with nobody left to end it.
    for (float& scale : _scalesBeforeFreezes)
        if (scale == hisScale) scale = 1;
    if (_targetScale == hisScale) _targetScale = 1;
    Time::SetStep(0.01f * fixTime);
    // At scale 0 AdjustStep would set a step of 0, so a frozen game keeps the normal step from the
    // line above.
    if (Time::Scale() > 0) AdjustStep();
}

// ---- easing

void TimeManager::OnPhysicsStep() {
    const float now = Time::Scale();
    if (_stuttering || now == _targetScale) return;
    const float step = Time::Delta() * fixTime1;
    const bool rises = _targetScale > now;
    // A share of what is left, to which a fixed least amount is added below so that it does
    // arrive. From 0.4 to 1 with a step of 0.01 this gives 0.42, and the least amount makes it
    // about 0.423.
    const float eased = now + (_targetScale - now) * Clamp01(step * (rises ? 3.33f : 5));
    // After a hit-stop it is back at once.
    const float least = step * (!rises ? 0.5f : Time::Now() - stutterTime < 0.15 ? 20.333f : 0.333f);
    const float left = _targetScale - eased;
    // Within the least amount it lands exactly on the target, else it would overshoot and swing
    // around it.
    Time::SetScale(std::fabs(left) <= least ? _targetScale : eased + (left >= 0 ? least : -least));
    AdjustStep();
}

// ---- hit-stop

void TimeManager::Stutter(float duration) {
    if (P2PMode::Active || !IsEnabled()) return;
    stutterTime = Time::Now();
    // Only for the first of overlapping hit-stops; a second would remember the 0 that the first
    // one set. The duration does start anew.
    if (!_stuttering) _preStutterTimescale = Time::Scale();
    _stuttering = true;
    _stutterTimeLeft = duration;
    Time::SetScale(0);
}

void TimeManager::OnAfterFrame() {
    if (!_stuttering) return;
    // Unscaled, because scaled time stands still during a hit-stop and it would never end.
    _stutterTimeLeft -= Time::UnscaledDelta();
    if (_stutterTimeLeft <= 0) EndStutter();
}

void TimeManager::EndStutter() {
    // Does nothing without a hit-stop, so the others may call it freely.
    if (std::exchange(_stuttering, false)) Time::SetScale(_preStutterTimescale);
}

}  // namespace game
