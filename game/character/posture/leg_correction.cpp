/*
 * In each physics step, measures how far the torso is from its target in x, then either starts a
 * tumble or pulls both legs and the torso with impulses. The target is where the torso was on
 * enabling, until SetTargetPos moves it. Both restart _enabledTime, which gives a short grace
 * against tumbling.
 */
#include "game/character/posture/leg_correction.h"

#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/forces/body_forces.h"

namespace game {

void LegCorrection::OnCreate() {
    _originalLegStanceWidth = _legStanceWidth;
}

void LegCorrection::OnEnable() {
    _movement = GetComponent<CharacterMovement>();
    if (_torso) _torsoTarget = _torso->Owner().Position();
    _enabledTime = Time::Now();
}

void LegCorrection::SetTargetPos(float x) {
    _torsoTarget.x = x;
    _enabledTime = Time::Now();
}

void LegCorrection::OnPhysicsStep() {
    if (!_torso || !_leftLeg || !_rightLeg) return;
    const float toTarget = _torsoTarget.x - _torso->Owner().Position().x;
    const int side = SideOf(toTarget);
    if (TumblesWhenDragged(toTarget, side)) return;
    const Vec3 shift(toTarget, 0, 0);
    PullLeg(*_leftLeg, _torso->Owner().ToWorld({-_legStanceWidth, 0, 0}) + shift);
    PullLeg(*_rightLeg, _torso->Owner().ToWorld({_legStanceWidth, 0, 0}) + shift);
    HoldTorso(toTarget, side);
}

bool LegCorrection::TumblesWhenDragged(float toTarget, int side) {
    // No tumble in the first 0.4 seconds after a new target, nor within 0.5 of it.
    if (!_canCauseTumble || Time::Now() - _enabledTime < 0.4 || std::fabs(toTarget) < 0.5f) return false;
    const float speed = _torso->Velocity().x;
    // Only a torso that moves towards the target below the threshold stays up. With the target to
    // the right and a threshold of 6, a speed of 4 passes, while 7 or -1 makes it tumble.
    if (SideOf(speed) == side && std::fabs(speed) < _tumbleThreshold) return false;
    if (_movement) _movement->TumbleFromStanding();
    return true;
}

void LegCorrection::PullLeg(RigidBody& leg, Vec3 target) {
    const float force = _legForce * Time::Delta();
    const Vec3 way = target - leg.Owner().Position();
    leg.AddForce(Vec3(way.x, 0, way.z) * force, ForceMode::Impulse);
    if (straightenUpward) TurnAxisTowards(leg, Up, -Up * (force * 0.5f));  // a leg's own up axis points to the foot
}

void LegCorrection::HoldTorso(float toTarget, int side) {
    const float step = Time::Delta();
    Vec3 v = _torso->Velocity();
    if (SideOf(v.x) != side) {  // being pushed away
        // Early on, a push faster than 0.5 takes the target along by 0.66 of the way the torso
        // makes in this step, so the figure gives ground.
        if (Time::Now() - _enabledTime < 0.3 && std::fabs(v.x) > 0.5f) _torsoTarget.x += v.x * step * 0.66f;
        v.x *= Braked(24 * _torsoForceM, step);
        _torso->SetVelocity(v);
    }
    _torso->AddForce({toTarget * _legForce * _torsoForceM * step, 0, 0}, ForceMode::Impulse);
}

}  // namespace game
