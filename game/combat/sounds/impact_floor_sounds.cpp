/*
 * Sorts contacts with the ground into hard, soft and unheard ones by the least speeds of the sound
 * banks. A hard one goes on to LandHard, which throws the body back along the floor's normal and
 * makes blood. While the part is fragile, LandHard first calls Hurt, which costs health and ends
 * the fragile state that BecomeFragile opened for 2.6 seconds.
 */
#include "game/combat/sounds/impact_floor_sounds.h"

#include "engine/core/time.h"
#include "game/audio/impact_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/forces/add_force_for_time.h"
#include "game/character/layer_masks.h"
#include "game/character/unit.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/health.h"

namespace game {

void ImpactFloorSounds::OnCreate() {
    _rigidbody = GetComponent<RigidBody>();
    _unit = GetComponentInParents<Unit>();
}

void ImpactFloorSounds::BecomeFragile() {
    _fragileTime = Time::Now();
}
bool ImpactFloorSounds::IsFragile() const {
    return Time::Now() - _fragileTime < 2.6;
}
bool ImpactFloorSounds::IsDodging() const {
    return _unit && _unit->Movement() && _unit->Movement()->IsDodging();
}

void ImpactFloorSounds::OnContactBegin(const Contact& contact) {
    if (!contact.otherObject || contact.otherObject->Layer() != Layers::Ground || contact.points.empty()) return;
    const Vec3 place = Owner().Position();
    const float heard = Length(contact.relativeVelocity);
    float speed = heard;
    // Lifts a slow landing just past the hard limit: with a limit of 5, a touch at speed 1 counts
    // as 6. The sound still gets the true speed.
    if (IsFragile() && impactHardSounds) speed = std::max(speed, impactHardSounds->VelocityRange().Min() + 1);

    if (impactHardSounds && speed > impactHardSounds->VelocityRange().Min() && !IsDodging()) {
        // Played before LandHard, which may end the fragile state and so change the choice of
        // bank.
        ImpactSoundBankExtenstions::Play(IsFragile() ? impactDamageSounds : impactHardSounds, place, heard);
        LandHard(contact.points[0], speed);
    } else if (impactSounds && speed > impactSounds->VelocityRange().Min()) {
        ImpactSoundBankExtenstions::Play(impactSounds, place, heard);
    }
}

void ImpactFloorSounds::LandHard(const ContactPoint& ground, float speed) {
    // Further hard contacts within 0.1 s are heard, but bring no second bounce, wound or blood.
    if (Time::Now() - _lastDustTime <= 0.1) return;
    _lastDustTime = Time::Now();
    if (!_unit || !_rigidbody) return;

    // Kept from before Hurt clears it, since the bounce depends on it.
    const bool wasFragile = IsFragile();
    if (wasFragile) Hurt(ground);
    const float least = wasFragile ? 6 : 4;
    // At speed 9 on a level floor this is 2.97 + 8 = 10.97, or 14.97 when fragile; on steep ground
    // the second part is not doubled.
    const float bounce = speed * 0.33f + least * (ground.normal.y > 0.6f ? 2.0f : 1.0f);
    _rigidbody->AddForce(ground.normal * bounce, ForceMode::VelocityChange);

    EffectsController* const effects = EffectsController::Find();
    if (!effects) return;
    const Vec3 splash = ground.normal * (speed * 0.25f + 3) + _rigidbody->Velocity() * 0.1f;
    // Gives 6 to 11 drops: speed 15 makes 5 + 3 = 8.
    const int drops = FloorToInt(Clamp((speed - 5) * 0.5f, 3.0f, 8.0f)) + 3;
    effects->MakeBlood(ground.point + ground.normal * 0.1f, splash, drops, _unit->Faction());
}

void ImpactFloorSounds::Hurt(const ContactPoint& ground) {
    _fragileTime = LongAgo;
    if (Health* const health = _unit->Health()) {
        Damage landing(_unit, static_cast<float>(DamageData::GetHeroDamage(0)), DamageType::Force);
        landing.damagePoint = ground.point;
        health->TakeDamage(landing);
    }
    if (CharacterMovement* const movement = _unit->Movement()) movement->AddVelocityToAllBodies(Up * 0.4f);
    if (ground.normal.y > 0.3f) AddForceForTime::AddForce(Owner(), Up * 82.0f, 0.2f, /*useVelocityChange*/ false);
}

}  // namespace game
