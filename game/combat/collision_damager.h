// The hit volume of a fist, a foot, the head or a weapon arm. A clip arms it for a moment at its strike; then it finds
// victims around the end of the limb and by touching them, each at most once.
#pragma once

#include "engine/physics/collider.h"
#include "engine/physics/contact.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"
#include "engine/render/mesh_renderer.h"
#include "game/names.h"

namespace game {

class AttackIndicator;
class CharacterMovement;
class DamageData;
class Health;
class Unit;
struct Damage;

class CollisionDamager : public Component {
    DESIGNED(CollisionDamager, _lowFrictionMaterial, endCollider, _minVelocity, _localOffset, _normalMaterial,
             _hilightMaterial, _renderer)
public:
    void Setup();
    void Enable(float time);  // arms it with the preset of the move that plays
    void Disable();
    bool HasAlreadyHit(const Health& health) const;
    void ClearAlreadyHits() { _alreadyHitHealths.clear(); }
    bool IsLastVelocityFastAndTrue() const;
    void TryDamageEnemy(Vec3 point, Collider& collider, Health& health);
    RigidBody* Body() const { return _rigidbody.Get(); }
    Vec3 LimbEnd() const { return _localOffset; }  // in the limb's own frame

    void OnCreate() override { Setup(); }
    void OnStart() override;
    void OnPhysicsStep() override;
    void OnContactBegin(const Contact& contact) override;

private:
    Found<Collider*> WithinReach(Vec3 end) const;
    void FindVictims();
    bool MovesAlongItsPush() const;
    int Player() const;
    float AttackerX() const;
    Damage Hit(RigidBody* hitBody, Vec3 point, int side) const;
    void ShowImpact(const Health& victim) const;
    void CountForCombo(const Health& victim) const;
    void Strike(Health& victim, Damage damage);
    bool IsCounteredBy(const Collider& collider) const;

    Ref<FrictionMaterial> _lowFrictionMaterial;
    Ref<Collider> endCollider;
    float _minVelocity = 1;
    Vec3 _localOffset{0, 0.33f, 0};                   // of the limb's end
    Ref<Material> _normalMaterial, _hilightMaterial;  // while disarmed and armed
    Ref<MeshRenderer> _renderer;

    Ref<Unit> _unit;
    Ref<CharacterMovement> _movement;
    Ref<RigidBody> _rigidbody;
    Ref<AttackIndicator> _attackIndicator;
    Vec3 _lastVelocity = Zero;  // from before the solver: a fist that hit has lost its speed
    float _enableTime = -1;
    Ref<DamageData> _damageData;
    int _comboIndex = -1;
    std::vector<Ref<Health>> _alreadyHitHealths;
    bool _isMovingFastAndTrue = false;
    bool _hasSetup = false;
};

}  // namespace game
