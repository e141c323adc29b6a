/*
 * Sends a projectile on its way and keeps it flying until its time is up. Whoever copied it calls
 * Setup at once: that puts it into the fighting plane, gives it speed, and takes over the side of
 * the one who fired. From then on each physics step renews the speed if asked, notes it in
 * _lastVelocity for the contact code, and counts _life down. The list of those already hit is
 * shared with that code too, and is emptied here at intervals for shots that may hit again.
 */
#include "game/combat/weapons/projectile.h"

#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "engine/render/mesh_renderer.h"
#include "game/character/character_movement.h"
#include "game/character/contact/ignore_collider_groups.h"
#include "game/character/follow/follow_transform.h"
#include "game/character/unit.h"
#include "game/combat/health.h"

namespace game {

static Vec3 InFightingPlane(Vec3 way) {
    return Normalized({way.x, way.y, 0});
}

void Projectile::OnCreate() {
    _rb = GetComponent<RigidBody>();
    // _groundBounces is counted down in flight; OnContactStay needs to know whether there were any
    // to begin with.
    _originalGroundBounces = _groundBounces;
}

void Projectile::OnStart() {
    if (_setRotationInitially) Flatten();
    if (_lockRotationInitially && _rb) _rb->SetConstraints(_rb->Constraints() | Freeze::Rotation);
    if (Collider* const collider = GetComponentInChildren<Collider>(/*includeInactive*/ true))
        collider->SetEnabled(true);
}

void Projectile::Flatten() {
    const Vec3 way = InFightingPlane(Owner().ForwardAxis());
    // An axis that points straight along z leaves nothing in the plane, and there is no direction
    // to look in: the rotation then stays as it is.
    if (way != Zero) Owner().SetRotation(LookRotation(way, Up));
}

void Projectile::Setup(CharacterMovement& character) {
    const Vec3 position = Owner().Position();
    Owner().SetPosition({position.x, position.y, 0});
    if (_setRotationInitially) Flatten();
    // After Flatten, since the speed may be taken from the forward axis that Flatten has just
    // turned.
    Launch(static_cast<float>(character.FacingDirection()));
    _unit = character.Unit();
    _isOnlySeen = character.Health() && character.Health()->IsPuppetUnit();
    _faction = _unit ? _unit->Faction() : FactionType::Neutral;
    Dress(_faction);
    // It may hurt his own side, so it can touch it; but it starts in the middle of him.
    IgnoreColliderGroups::IgnoreColliders(Owner(), character.Owner(), true);
}

void Projectile::Launch(float facing) {
    if (!_rb) return;
    if (_setSpeedInitially) {
        const Vec3 ahead = _setRotationInitially ? Owner().ForwardAxis() : InFightingPlane(Owner().ForwardAxis());
        const Vec3 way = _useRotationToCalculateVelocity ? ahead : Right * facing;
        _rb->SetVelocity(way * _speed + Up * _additionYStartingVelocity);
        // Noted at once: Touch judges the speed by this field, and a contact may come before the
        // first step has filled it.
        _lastVelocity = _rb->Velocity();
    }
    _rb->SetAngularVelocity(_rb->AngularVelocity() + Forward * (_additionZStartingAngularVelocity * facing));
}

void Projectile::Dress(FactionType faction) {
    // With neither a hero's nor an enemy's material the template keeps its looks, even if a
    // neutral one is set.
    if (!heroMaterial && !enemyMaterial) return;
    const Ref<Material> material = faction == FactionType::Neutral ? neutralMaterial
                                   : faction == FactionType::Hero  ? heroMaterial
                                   : faction == FactionType::Enemy ? enemyMaterial
                                                                   : nullptr;
    if (!material) return;
    for (MeshRenderer* const mesh : GetComponentsInChildren<MeshRenderer>())
        if (mesh->Owner().Tag() != "Decoration" && mesh->Owner().Tag() != "Weapon") mesh->SetMaterial(material);
}

void Projectile::ReverseFaction() {
    _faction = _faction == FactionType::Enemy ? FactionType::Hero : FactionType::Enemy;
    // Takes back what Setup arranged, so that the shot can now touch the one who fired it.
    if (_unit) IgnoreColliderGroups::IgnoreColliders(Owner(), _unit->Owner(), false);
}

void Projectile::OnPhysicsStep() {
    if (!_rb) return;
    if (_maintainSpeed) _rb->SetVelocity(Owner().ForwardAxis() * _speed);
    _lastVelocity = _rb->Velocity();
    _life -= Time::Delta();
    if (_life <= 0) return Destroy(&Owner());
    if (!_canHitMultipleTimes) return;
    _multiHitCounter += Time::Delta();
    if (_multiHitCounter <= _multiHitRate) return;
    // The remainder is carried over: at a rate of 0.2, a counter of 0.21 goes on from 0.01, so the
    // intervals do not drift.
    _multiHitCounter -= _multiHitRate;
    _alreadyHitHealths.clear();
}

}  // namespace game
