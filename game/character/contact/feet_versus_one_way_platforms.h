// Lets a fighter's feet through platforms while it climbs, rises, wants down or lies, and holds it again once it stands
// above them. Only feet ever touch such platforms.
#pragma once

#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class CharacterInput;
class CharacterMovement;

class FeetVersusOneWayPlatforms : public Component {
    DESIGNED(FeetVersusOneWayPlatforms, _feetColliders, _rigidbodies)
public:
    void OnCreate() override;
    void OnPhysicsStep() override;

private:
    using Colliders = std::vector<Ref<Collider>>;

    bool WantsThrough() const;
    bool AreFeetAbove(const Collider& platform) const;
    void CollectPlatforms(Vec3 around, bool keepThoseUnderFeet);
    void ApplyIgnores();
    void Ignore(Collider& platform, bool ignore) const;

    Colliders _feetColliders;
    std::vector<Ref<RigidBody>> _rigidbodies;  // of the two feet

    Ref<CharacterMovement> _character;
    Ref<CharacterInput> _input;
    Colliders _ignoredPlatforms;
    Colliders newCollidersToIgnore;
    double _lastIgnoredTime = -3;
};

}  // namespace game
