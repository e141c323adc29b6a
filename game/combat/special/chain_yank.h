// A chain that tightens once it is seen. From then on whoever hangs on it slips when he is pulled back hard.
#pragma once

#include "engine/physics/joint.h"
#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class CharacterMovementState;

class ChainYank : public Component {
    DESIGNED(ChainYank, chainBodies, chainTriggerForce, chainTriggerDelay, slipState, chainedCharacter)
public:
    Ref<CharacterMovement> chainedCharacter;

    void OnCreate() override;
    void OnFrame() override;

private:
    void SetKinematic(bool kinematic);
    void Tighten();

    std::vector<Ref<RigidBody>> chainBodies;
    float chainTriggerForce = 900;
    float chainTriggerDelay = 2;
    Ref<CharacterMovementState> slipState;

    Ref<Joint> tighteningJoint;  // the second one on the object
    JointDrive drive;
    float tighteningTime = 0;
    bool hasConnected = false;
    Ref<RigidBody> _rigidbody;
    double _lastYankTime = 0;
};

}  // namespace game
