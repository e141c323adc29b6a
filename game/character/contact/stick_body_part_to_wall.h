// Holds a part of a fighter on the wall it has hit, until it comes loose by itself or is torn off.
#pragma once

#include "engine/physics/joint.h"
#include "game/names.h"

namespace game {

class CharacterMovement;

class StickBodyPartToWall : public Component {
    DESIGNED(StickBodyPartToWall, stickTime)
public:
    float stickTime = 8;  // weaker in the last 4; a dead one's passes three times as fast

    // None when the part sticks already, or two others of the fighter do.
    static StickBodyPartToWall* Setup(CharacterMovement& character, RigidBody& body, const Contact& contact);
    void UnStick();

    void OnFrame() override;
    void OnJointBreak(float force) override;

private:
    void Hold(RigidBody& body, const Contact& contact);

    Ref<RigidBody> _rigidbody;
    Ref<Joint> _joint;
    bool _destroyed = false;
    Ref<CharacterMovement> _movement;
};

}  // namespace game
