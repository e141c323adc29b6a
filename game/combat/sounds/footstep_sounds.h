// The steps of one foot: heard when its sole comes down on the floor.
#pragma once

#include "engine/physics/contact.h"
#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class ImpactSoundBank;

class FootstepSounds : public Component {
    DESIGNED(FootstepSounds, impactSounds, dirtImpactSounds)
public:
    // For a figure that is moved by poses, each frame: nothing of it ever touches the floor.
    void ComeDown(float ground, float walkingSpeed);

    void OnCreate() override { _rigidbody = GetComponent<RigidBody>(); }
    void OnPhysicsStep() override;
    void OnContactBegin(const Contact& contact) override;

private:
    bool ComesDown() const;

    Ref<ImpactSoundBank> impactSounds;
    Ref<ImpactSoundBank> dirtImpactSounds;  // for floors of earth, which there are none of yet

    Ref<RigidBody> _rigidbody;
    Vec3 _lastVelocity = Zero;  // from before the solver: a foot that has landed stands still
    double _lastFootstepTime = 0;
    bool _isRaised = false;
};

}  // namespace game
