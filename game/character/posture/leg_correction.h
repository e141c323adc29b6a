// Keeps the feet under the hips and the hips over one spot, and lets the figure tumble when it is dragged off too far.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class CharacterMovement;

class LegCorrection : public Component {
    DESIGNED(LegCorrection, _canCauseTumble, _tumbleThreshold, _leftLeg, _rightLeg, _torso, _legStanceWidth, _legForce,
             _torsoForceM, straightenUpward)
public:
    bool straightenUpward = true;

    void SetTargetPos(float x);
    void Shift(float shift) { _legStanceWidth = _originalLegStanceWidth + shift; }

    void OnCreate() override;
    void OnEnable() override;
    void OnPhysicsStep() override;

private:
    bool TumblesWhenDragged(float toTarget, int side);
    void PullLeg(RigidBody& leg, Vec3 target);
    void HoldTorso(float toTarget, int side);

    bool _canCauseTumble = false;
    float _tumbleThreshold = 6;  // speed towards the target at which it tumbles
    Ref<RigidBody> _leftLeg, _rightLeg, _torso;
    float _legStanceWidth = 0.33f;  // half the distance between the feet
    float _legForce = 10;
    float _torsoForceM = 1;

    Vec3 _torsoTarget = Zero;
    Ref<CharacterMovement> _movement;
    double _enabledTime = 0;
    float _originalLegStanceWidth = 0.33f;
};

}  // namespace game
