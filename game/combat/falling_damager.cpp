#include "game/combat/falling_damager.h"

#include "engine/core/time.h"
#include "game/audio/impact_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/character/unit.h"
#include "game/combat/health.h"

namespace game {

struct FallingDamager::Landing {
    float strength;  // of the sound
    float damage;    // for anybody but a hero, who loses 1
    float knock;
};

void FallingDamager::OnStart() {
    _startTime = Time::Now();
    _movement = GetComponent<CharacterMovement>();
    _unit = GetComponent<Unit>();
}

void FallingDamager::OnFrame() {
    const Ref<RigidBody>& torso = _movement->Torso();
    if (_unit->Faction() == FactionType::Hero && !torso->UseGravity()) return;  // he flies, or is held
    constexpr float Settling = 0.7f;  // fighters are put a little above the floor, or far from where they were made
    const Vec3 centre = torso->WorldCentreOfMass();
    const RayHit ground =
        Time::Now() - _startTime < Settling
            ? RayHit()
            : Physics::SphereCast(centre + Up * 0.2f, 0.2f, -Up, 6.5f, LayerMasks::Ground | LayerMasks::OneWayPlatform);
    if (!ground) {
        _lastGroundHeight = centre.y - 1;
        return;
    }
    const float height = ground.point.y;
    if (_lastGroundHeight > height && (_movement->IsClimbingLadder() || _movement->IsRunning()))
        _lastGroundHeight = height;
    if (_lastGroundHeight > height + maxFallHeight) {
        // His feet slow him down before his hips are there: what counts is how fast he came.
        _fallSpeed = std::max(-torso->Velocity().y, _fallSpeed - 60 * Time::Delta());
        const bool hasLanded = ground.distance < 0.75f || (ground.distance < 1.1f && _fallSpeed > 20);
        if (!hasLanded) return;
        if (_unit->IsAlive() && _fallSpeed > 23)
            Suffer({.strength = 23, .damage = 3, .knock = 6}, ground.point);
        else if (_unit->IsAlive() && _fallSpeed > 6)
            Suffer({.strength = _fallSpeed, .damage = 2, .knock = 5}, ground.point);
    }
    _fallSpeed = 0;
    _lastGroundHeight = height;
}

void FallingDamager::Suffer(const Landing& landing, Vec3 point) {
    const Ref<RigidBody>& torso = _movement->Torso();
    ImpactSoundBankExtenstions::Play(_fallSounds, Owner(), landing.strength);
    const Vec3 knock = _upwardKnockForceM * (landing.knock * Up + torso->Velocity().x * Right);
    Damage damage(nullptr, _unit->Faction() == FactionType::Hero ? 1 : landing.damage, DamageType::Melee, torso, point,
                  knock, nullptr, /*explosion*/ 3, nullptr);
    _unit->Health()->TakeDamage(damage);
}

}  // namespace game
