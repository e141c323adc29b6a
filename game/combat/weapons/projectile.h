// Everything that was fired or thrown. It flies until its first victim or wall, and then, as its template asks, goes
// on, bounces, sticks, bursts or is gone.
//
//   projectile.cpp       flight
//   projectile_hits.cpp  what it meets, and how it ends
#pragma once

#include <optional>

#include "engine/core/asset.h"
#include "engine/physics/contact.h"
#include "engine/physics/rigid_body.h"
#include "engine/render/material.h"
#include "game/character/faction_type.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class DamageData;
class EffectSoundBank;
class FollowTransform;
class Health;
class Unit;
struct Damage;

class Projectile : public Component {
    DESIGNED(Projectile, _speed, _maintainSpeed, _setSpeedInitially, _useRotationToCalculateVelocity,
             _setRotationInitially, _additionYStartingVelocity, _additionZStartingAngularVelocity,
             _lockRotationInitially, _life, heroMaterial, enemyMaterial, neutralMaterial, _bodyImpactSound,
             _wallImpactSound, _damage, _damageInRadius, _canHitMultipleTimes, _multiHitRate, _collisionRate,
             _causeStickiness, _destroyOnCollision, _onlyCollideWithFloor, _groundBounces, _enemyHits, _spawnOnDestroy,
             _spawnExplosionGroundOnDestroy, _spawnExplosionAirOnDestroy, _explosionAirHeight, _deparentOnDestroy,
             _disableOnCollision, _embedOnCollision, _embeddedDistance, _embeddedForce, _spawnOnEmbed, _follower)
public:
    void Setup(CharacterMovement& character);  // by whoever made it, at once
    void ReverseFaction();                     // it hurts the other side: a hero's shot heroes
    // Whoever already stands where it begins is hit as well: contacts come only with the first step.
    void CheckCurrentPositionForEnemies(float range);
    bool HasHitSomething() const { return _lastCollisionTime > 0.1; }

    void OnCreate() override;
    void OnStart() override;
    void OnPhysicsStep() override;
    void OnContactBegin(const Contact& contact) override;
    void OnContactStay(const Contact& contact) override;

private:
    struct Meeting {
        Collider* collider;
        RigidBody* body;
        Vec3 point;
        const Contact* contact;  // none when it was found by looking around
    };
    void Flatten();
    void Launch(float facing);
    void Dress(FactionType faction);

    void Touch(const Contact& contact);
    bool IsValidVictim(const Health* health) const;
    bool HasAlreadyHit(const Health& health) const;
    void DealHit(Health& health, const Meeting& meeting);
    Vec3 PointOfHit(const Health& victim) const;
    Damage Hit(const Meeting& meeting, const Health& victim) const;
    void HurtAround(Vec3 centre, const Meeting& meeting);
    void CauseStickiness(const Meeting& meeting) const;
    void DamageProp(const Contact& contact) const;
    void Collide(const Meeting& meeting, Health* health);
    void End();
    void Embed(const Meeting& meeting, Health* health);
    void HoldOnTo(const Meeting& meeting);
    void IgnoreWhatItIsStuckIn(const Meeting& meeting, Health* health) const;
    SceneObject* SpawnBeside(Ref<Template>& what, Vec3 position) const;
    int Player() const;

    // ---- flight
    float _speed = 200;
    bool _maintainSpeed = true;  // thrown things, which fall, do without
    bool _setSpeedInitially = true;
    bool _useRotationToCalculateVelocity = true;  // else it flies the way that its thrower faces
    bool _setRotationInitially = true;            // turned into the fighting plane
    float _additionYStartingVelocity = 0;
    float _additionZStartingAngularVelocity = 0;
    bool _lockRotationInitially = false;
    float _life = 2.5f;

    // ---- looks and sounds
    Ref<Material> heroMaterial, enemyMaterial, neutralMaterial;
    Ref<EffectSoundBank> _bodyImpactSound, _wallImpactSound;

    // ---- what it does to others
    Ref<DamageData> _damage;
    bool _damageInRadius = false;
    bool _canHitMultipleTimes = false;
    float _multiHitRate = 0.2f;
    float _collisionRate = 0.2f;  // seconds after a hit in which it touches nobody
    bool _causeStickiness = false;

    // ---- how it ends
    bool _destroyOnCollision = true;
    bool _onlyCollideWithFloor = false;
    int _groundBounces = 0;
    int _enemyHits = 0;  // victims that it passes through; needs _disableOnCollision off
    Ref<Template> _spawnOnDestroy, _spawnExplosionGroundOnDestroy, _spawnExplosionAirOnDestroy;
    float _explosionAirHeight = 1.5f;
    Ref<SceneObject> _deparentOnDestroy;  // a trail, which lasts a little longer
    bool _disableOnCollision = true;
    bool _embedOnCollision = false;
    float _embeddedDistance = 0.15f;
    float _embeddedForce = 50;
    Ref<Template> _spawnOnEmbed;
    Ref<FollowTransform> _follower;

    Ref<RigidBody> _rb;
    int _originalGroundBounces = 0;
    FactionType _faction = FactionType::Neutral;
    Ref<Unit> _unit;
    Vec3 _lastVelocity = Zero;
    double _lastCollisionTime = 0;
    std::vector<Ref<Health>> _alreadyHitHealths;
    float _multiHitCounter = 0;
    bool _isOver = false;      // it ended or stuck; what is left of it goes on time
    bool _isOnlySeen = false;  // whoever fired it lives on the other device, which says whom it hits
};

}  // namespace game
