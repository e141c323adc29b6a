/*
 * Runs a weapon that hangs on a fighter's arm, from the moment it is shown until it is hidden.
 * Showing it picks the nearest foe; the physics step then pulls the arm towards him and, for a
 * melee weapon, hurts what the blade meets by way of the arm's CollisionDamager. Firing goes
 * another way: Fire starts a burst, and each shot is copied from the template, set up with its
 * owner, and checked at the muzzle for somebody who stands too close. The foe picked at the start
 * serves both the aiming and the shots.
 */
#include "game/combat/weapons/weapon.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"
#include "game/character/unit_manager.h"
#include "game/combat/collision_damager.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects/camera_shake.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/health.h"
#include "game/combat/weapons/projectile.h"
#include "game/tower/props/breakable_prop.h"

namespace game {

void Weapon::OnCreate() {
    _character = GetComponentInParents<CharacterMovement>();
    _armRigidbody = GetComponentInParents<RigidBody>();
    _armCollisionDamager = GetComponentInParents<CollisionDamager>();
}

void Weapon::OnStart() {
    if (_character && _character->CharacterColors()) _character->CharacterColors()->SetupColors(Owner());
}

float Weapon::Facing() const {
    return _character ? static_cast<float>(_character->FacingDirection()) : 1;
}

// Each time it is shown.
void Weapon::OnEnable() {
    // A weapon that hangs on nobody has no foe to look for.
    if (!_character) return;
    const UnitManager* const units = UnitManager::Find();
    if (const Unit* const unit = _character->Unit().Get(); unit && units)
        _targetUnit = units->FindNearestEnemyUnit(*unit, _character->FacingDirection(), 28, _sightYDistance);
    // A stunned fighter does not begin to aim; the setting stays as it was.
    if (!_character->IsStunned()) _targettingOn = _automatticallyStartTargetting;
    if (!_isMelee) return;
    _meleeDamageData = _character->GetDamageData();
    Log::Debug("Enabled " + Name() + " melee data " + (_meleeDamageData ? "True" : "False"));
}

void Weapon::OnPhysicsStep() {
    const float seconds = Time::Delta();
    if (_targettingOn && _targettingForce > 0 && _armRigidbody && firePoint) Aim(seconds);
    // The move switches the arm's damager on and off, so the blade is only sharp while the arm is.
    if (!_isMelee || !_armCollisionDamager || !_armCollisionDamager->IsEnabled()) return;
    Swing();
    if (!_multiMeleeHit) return;
    _multiMeleeHitCounter += seconds;
    if (_multiMeleeHitCounter < _multiMeleeHitRate) return;
    // Takes off a little more or less than the rate, so the hits do not come like clockwork. At a
    // rate of 0.2 it is 0.17 when Unit() gives 0, and 0.23 when it gives 1.
    _multiMeleeHitCounter -= _multiMeleeHitRate * (0.85f + 0.3f * Random::Unit());
    // The damager hurts each victim once until this list is emptied; that is what lets a saw bite
    // again.
    _armCollisionDamager->ClearAlreadyHits();
}

void Weapon::Aim(float seconds) {
    RigidBody& arm = *_armRigidbody;
    // Without a foe the arm is held out ahead with 0.4 of the pull, since the way to a foe is
    // brought to length 1.
    Vec3 way = Right * (Facing() * 0.4f);
    if (_targetUnit) {
        way = _targetUnit->Position() + Up * 0.42f - firePoint->Position();
        way.z = 0;
        way = Normalized(way);
    }
    TurnAxisTowards(arm, Up, way * (_targettingForce * seconds));
    // Brakes the swing that the pull builds up, harder with a foe, so that the arm settles on him
    // instead of swaying past.
    arm.SetAngularVelocity(arm.AngularVelocity() * Braked(_targetUnit ? 5 : 3, seconds));
}

// What the blade meets, the arm has hit.
void Weapon::Swing() {
    // OnEnable sets the damage data only once there is a character, so testing it first covers the
    // use of _character that follows.
    if (!_meleeDamageData || !firePoint || !_character->Unit()) return;
    // A resting or slowly moved blade does no harm, unless the weapon is one that works without a
    // swing.
    if (!_doesntNeedToBeFast && Length(_armRigidbody->Velocity()) <= 6) return;
    Log::Debug("attacking " + Name() + " melee data True");
    const FactionType own = _character->Unit()->Faction();
    const Vec3 blade = firePoint->Position();
    for (Collider* const collider :
         Physics::OverlapSphere(blade, _meleeDamageData->range, LayerMasks::FoesOf(*_character->Unit()))) {
        Health* const health = collider->GetComponentInParents<Health>();
        // The mask has already narrowed the search to foes' layers; the faction is asked as well,
        // and those hit in this swing are left out.
        if (health && health->Unit() && health->Unit()->Faction() != own &&
            !_armCollisionDamager->HasAlreadyHit(*health))
            _armCollisionDamager->TryDamageEnemy(blade, *collider, *health);
    }
}

// ---- shots

void Weapon::Fire(CharacterMovement& character) {
    if (!Owner().IsActiveInHierarchy()) return;  // it was thrown already
    if (projectile)
        StartRoutine(FireGun(character, _ammoCount));
    else
        EffectSoundBankExtenstions::Play(_fireSound, Owner().Position());
}

// Fires the burst with a wait after each shot. The fighter is held by a Ref, as he may be gone
// after a wait; the weapon's own character then takes his place.
Routine Weapon::FireGun(Ref<CharacterMovement> character, int fireCount) {
    for (; fireCount > 0; --fireCount) {
        if (!character) character = _character;
        // Whoever is struck down while he fires fires on for the hero.
        const Ref<CharacterMovement> thrower = character;
        if (character->IsStunned())
            if (const Unit* const hero = UnitManager::FindHero(); hero && hero->Movement())
                character = hero->Movement();
        Shoot(*character, *thrower);
        EffectSoundBankExtenstions::Play(_fireSound, Owner().Position());
        CameraShake* const shake = CameraShake::Find();
        if (_screenshake > 0 && shake) shake->ShakeRumble(0.18f, _screenshake, 1, 1.0f);
        if (fireCount == 1 && _disableAfterFiring) Owner().SetActive(false);  // which ends the burst
        co_await Seconds(_fireRate);
    }
}

Quat Weapon::ShotRotation() const {
    const Vec3 muzzle = firePoint->Position();
    if (_alwaysFireAtTarget && _targetUnit && !_alwaysFireHorizontal) {
        // Who stands so near that the muzzle is behind him is not shot in the back.
        const Vec3 way = _targetUnit->Position() + Up * 0.3f - muzzle;
        // With the muzzle at x = 5, facing right, a foe at 4.8 gives -0.2: he is behind it, and
        // the shot goes straight ahead instead.
        if (way.x * Facing() > 0) return LookRotation(Normalized(way), Up);
    }
    if (_alwaysFireAtTarget || _alwaysFireHorizontal) return LookRotation(Right * Facing(), Up);
    return firePoint->Rotation();
}

void Weapon::Shoot(CharacterMovement& character, CharacterMovement& thrower) {
    const Ref<SceneObject> from = firePoint ? firePoint : Ref<SceneObject>(Owner());
    SceneObject& object = projectile->Copy({.position = from->Position(), .rotation = ShotRotation()});
    if (auto* const prop = object.GetComponent<BreakableProp>()) prop->SetUp(thrower);
    Projectile* const shot = object.GetComponent<Projectile>();
    // A thrown prop need not be a projectile; it has its thrower by now, and nothing more is to be
    // done.
    if (!shot) return;
    shot->Setup(character);
    // After Setup, which took the starting speed from the rotation of the shot. One that maintains
    // its speed follows this new forward axis in its physics steps.
    if (_spawnProjectileAtRotation) object.SetRotation(from->Rotation());
    // Only now, as Setup writes the faction and shuts out the shooter's colliders; done earlier,
    // both would be overwritten.
    if (_canDoSelfHarm) shot->ReverseFaction();
    FindVictimAtMuzzle(*shot);
}

void Weapon::FindVictimAtMuzzle(Projectile& shot) const {
    constexpr float Range = 0.2f;
    if (_projectileInitialOverlapRange <= 0.21f) return shot.CheckCurrentPositionForEnemies(Range);
    const Vec3 muzzle = shot.Owner().Position();
    // Looks 0.2 behind the muzzle first. With the muzzle at x = 5, facing right, the two searches
    // reach from 4.6 to 5.2.
    shot.Owner().SetPosition(muzzle - firePoint->ForwardAxis() * Range);
    shot.CheckCurrentPositionForEnemies(Range);
    // Put back before the second search, or the flight would begin behind the muzzle.
    shot.Owner().SetPosition(muzzle);
    if (!shot.HasHitSomething()) shot.CheckCurrentPositionForEnemies(Range);
}

}  // namespace game
