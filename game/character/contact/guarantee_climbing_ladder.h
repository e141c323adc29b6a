// Carries a fighter up through the platform at the top of a ladder: lifts him, and keeps his arms from catching on it.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class CharacterPhysics;

class GuaranteeClimbingLadder : public Component {
    DESIGNED(GuaranteeClimbingLadder, _minimumYSpeed, _torsoBody, _leftLegBody, _rightLegBody, _leftLegEnd,
             _rightLegEnd, _leftArmEnd, _rightArmEnd, _liftTorsoLerp, _liftTorsoLerpTargetExtra, _liftLegsForce)
public:
    void TurnOn();
    bool IsTurnedOn() const { return _isTurnedOn; }

    void OnStart() override;
    void OnPhysicsStep() override;

private:
    bool IsPlatformNearLegs() const;
    void Lift(float step);
    void StepOut();
    void TurnOff();
    void TryEnableArms();

    float _minimumYSpeed = 10;  // of the torso
    Ref<RigidBody> _torsoBody, _leftLegBody, _rightLegBody;
    Ref<SceneObject> _leftLegEnd, _rightLegEnd, _leftArmEnd, _rightArmEnd;
    float _liftTorsoLerp = 20;
    float _liftTorsoLerpTargetExtra = 5;
    float _liftLegsForce = 10;

    float _turnedOnTime = 0;
    bool _isTurnedOn = false;
    bool _isInHatch = false;                 // at the last step
    bool _disableArmCollidersAgain = false;  // leaving the ladder switches them on once more
    Ref<CharacterPhysics> _physics;
    Ref<CharacterMovement> _movement;
    bool _tryEnableLeftArm = false, _tryEnableRightArm = false;  // as soon as they are out of the floor
};

}  // namespace game
