/*
 * Helps a climbing fighter through a platform for at most a second after TurnOn. OnPhysicsStep
 * lifts torso and legs while a platform is near the legs, and the first step that finds none ends
 * the help. The arms collide with nothing meanwhile; TurnOff asks for them back, and TryEnableArms
 * grants it to each arm once its end is clear of the ground.
 */
#include "game/character/contact/guarantee_climbing_ladder.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"

namespace game {

void GuaranteeClimbingLadder::OnStart() {
    _physics = GetComponent<CharacterPhysics>();
    _movement = GetComponent<CharacterMovement>();
}

void GuaranteeClimbingLadder::TurnOn() {
    // Nothing turns on without _physics, so the later steps can use it unchecked: the flags that
    // lead to it are set only after this test.
    if (!_physics) return;
    _turnedOnTime = 1;
    _isTurnedOn = true;
    _isInHatch = false;
    _disableArmCollidersAgain = true;
    _tryEnableLeftArm = _tryEnableRightArm = false;
    _physics->SetArmColliders(false);
}

void GuaranteeClimbingLadder::OnPhysicsStep() {
    if (std::exchange(_disableArmCollidersAgain, false)) _physics->SetArmColliders(false);
    if (_isTurnedOn) {
        const float step = Time::Delta();
        _turnedOnTime -= step;
        const bool isInHatch = IsPlatformNearLegs();
        // The exchange stores the new state and yields the old one, so StepOut runs only in the
        // step that loses the platform.
        if (std::exchange(_isInHatch, isInHatch) && !isInHatch) StepOut();
        if (_turnedOnTime <= 0 || !isInHatch)
            TurnOff();
        else if (_torsoBody && _torsoBody->Velocity().y < _minimumYSpeed)
            Lift(step);
    }
    TryEnableArms();
}

bool GuaranteeClimbingLadder::IsPlatformNearLegs() const {
    const auto isNear = [](const Ref<SceneObject>& end, float radius) {
        if (!end) return false;
        Vec3 at = end->Position();
        // The ray finds a platform still overhead, the small sphere one that the leg is just
        // passing.
        if (Physics::Raycast(at, Up, 3, LayerMasks::OneWayPlatform)) return true;
        at.z = 0;
        return !Physics::OverlapSphere(at, radius, LayerMasks::OneWayPlatform).empty();
    };
    return isNear(_leftLegEnd, 0.03f) || isNear(_rightLegEnd, 0.04f);
}

void GuaranteeClimbingLadder::Lift(float step) {
    Vec3 v = _torsoBody->Velocity();
    // Aims above the minimum, by default at 15 instead of 10. Aiming at 10 itself would only creep
    // towards it; this way the speed passes 10 and the lifting stops.
    v.y = Lerp(v.y, _minimumYSpeed + _liftTorsoLerpTargetExtra, StepShare(_liftTorsoLerp, step));
    _torsoBody->SetVelocity(v);
    for (const Ref<RigidBody>& leg : {_leftLegBody, _rightLegBody})
        if (leg) leg->AddForce(Up * (_liftLegsForce * step), ForceMode::VelocityChange);
}

// His feet are through. What lifted him would shoot him up to the ceiling.
void GuaranteeClimbingLadder::StepOut() {
    constexpr float Step = 1.5f;
    // All bodies get the same change, so the limbs keep their motion relative to the torso. A
    // torso at 12 gets -10.5 and goes on at 1.5.
    if (_movement && _torsoBody && _torsoBody->Velocity().y > Step)
        _movement->AddVelocityToAllBodies({0, Step - _torsoBody->Velocity().y, 0});
}

void GuaranteeClimbingLadder::TurnOff() {
    _isTurnedOn = false;
    if (!_movement || !_movement->IsClimbingLadder()) _tryEnableLeftArm = _tryEnableRightArm = true;
}

void GuaranteeClimbingLadder::TryEnableArms() {
    const auto isFree = [](const Ref<SceneObject>& end) {
        // An arm without an end counts as free, or its colliders would stay off.
        return !end || Physics::OverlapSphere(end->Position(), 0.05f, LayerMasks::Ground).empty();
    };
    if (_tryEnableLeftArm && isFree(_leftArmEnd)) {
        _tryEnableLeftArm = false;
        _physics->SetLeftArmColliders(true);
    }
    if (_tryEnableRightArm && isFree(_rightArmEnd)) {
        _tryEnableRightArm = false;
        _physics->SetRightArmColliders(true);
    }
}

}  // namespace game
