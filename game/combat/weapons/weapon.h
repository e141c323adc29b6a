// A thing in a fighter's hand, below his right arm. It fires projectiles in bursts, or it lengthens the blow of the arm
// that swings it. Guns may help to aim: they turn the arm towards the nearest enemy in front.
#pragma once

#include "engine/core/asset.h"
#include "engine/core/routine.h"
#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class CollisionDamager;
class DamageData;
class EffectSoundBank;
class Projectile;
class Unit;

class Weapon : public Component {
    DESIGNED(Weapon, projectile, firePoint, _fireRate, _ammoCount, _fireSound, _isMelee, _multiMeleeHit,
             _multiMeleeHitRate, _doesntNeedToBeFast, _automatticallyStartTargetting, _sightYDistance, _targettingForce,
             _screenshake, _disableAfterFiring, _alwaysFireAtTarget, _alwaysFireHorizontal, _spawnProjectileAtRotation,
             _canDoSelfHarm, _projectileInitialOverlapRange)
public:
    void Fire(CharacterMovement& character);  // the first shot of the burst comes at once
    void StartTargetting() { _targettingOn = true; }
    void StopTargetting() { _targettingOn = false; }

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnPhysicsStep() override;

private:
    Routine FireGun(Ref<CharacterMovement> character, int fireCount);
    void Shoot(CharacterMovement& character, CharacterMovement& thrower);
    Quat ShotRotation() const;
    void FindVictimAtMuzzle(Projectile& shot) const;
    void Aim(float seconds);
    void Swing();
    float Facing() const;

    Ref<Template> projectile;
    Ref<SceneObject> firePoint;  // the muzzle, which shots leave along its z axis; or what hits of a blade
    float _fireRate = 0;         // seconds between the shots of a burst
    int _ammoCount = 1;          // shots of a burst
    Ref<EffectSoundBank> _fireSound;
    bool _isMelee = false;
    bool _multiMeleeHit = false;  // a chainsaw hits the same victim again and again
    float _multiMeleeHitRate = 0.25f;
    bool _doesntNeedToBeFast = false;
    bool _automatticallyStartTargetting = true;
    float _sightYDistance = 3;
    float _targettingForce = 0;  // 0: no help; more than 40 changes nothing
    float _screenshake = 0.3f;
    bool _disableAfterFiring = false;    // thrown: the hand is empty afterwards
    bool _alwaysFireAtTarget = false;    // wherever the arm points
    bool _alwaysFireHorizontal = false;  // the same, straight ahead
    bool _spawnProjectileAtRotation = false;
    bool _canDoSelfHarm = false;
    float _projectileInitialOverlapRange = 0.2f;  // above 0.21 it also looks a little behind the muzzle

    bool _targettingOn = false;
    Ref<Unit> _targetUnit;
    Ref<DamageData> _meleeDamageData;
    float _multiMeleeHitCounter = 0;
    Ref<CharacterMovement> _character;
    Ref<RigidBody> _armRigidbody;
    Ref<CollisionDamager> _armCollisionDamager;
};

}  // namespace game
