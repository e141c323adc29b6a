// A foot: knows whether it stands on something, and kicks light things away that it steps on.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class CharacterMovement;

class CharacterFoot : public Component {
    DESIGNED(CharacterFoot)
public:
    bool IsOnGround() const { return _isOnGround || _wasOnGround; }
    bool RecentlyTouchedGround() const;

    void OnStart() override;
    void OnPhysicsStep() override;
    void OnContactBegin(const Contact& contact) override;
    void OnContactStay(const Contact& contact) override;

private:
    void Feel(const Contact& contact);

    bool _isOnGround = false;  // contacts say so anew in every step
    bool _wasOnGround = false;
    Vec3 _lastVelocity = Zero;  // from before the contact
    Ref<RigidBody> _rigidbody;
    Ref<CharacterMovement> _characterMovement;
    double lastOnGroundTime = -10;
};

}  // namespace game
