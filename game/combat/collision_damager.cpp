/*
 * Turns the movement of a limb into damage while it is armed. Enable reads the current move's
 * DamageData, empties the list of those hit and starts the time; OnPhysicsStep then records the
 * limb's velocity, runs down the time and searches around the limb's end, while OnContactBegin
 * handles what the limb touches. Both ways ask IsFoe and HasAlreadyHit, build the blow with Hit
 * and deliver it with Strike, which enters the victim in the shared list. The private helpers rely
 * on these two entrances having checked _damageData, _movement and _unit.
 */
#include "game/combat/collision_damager.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/forces/add_force_for_time.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"
#include "game/character/player_input.h"
#include "game/character/unit.h"
#include "game/combat/combo_manager.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects/camera_shake.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/health.h"
#include "game/combat/time_manager.h"
#include "game/tower/props/i_damageable_prop.h"
#include "game/ui/hud/attack_indicator.h"

namespace game {

// Called from OnCreate and again from each Enable; the flag lets the rest run once.
void CollisionDamager::Setup() {
    if (std::exchange(_hasSetup, true)) return;
    _unit = GetComponentInParents<Unit>();
    _movement = GetComponentInParents<CharacterMovement>();
    _rigidbody = GetComponent<RigidBody>();
    EffectsController* const effects = EffectsController::Find();
    if (!_movement || !_unit || !effects) return;
    _attackIndicator = effects->GetAttackIndicator(*_movement);
    if (_attackIndicator) _attackIndicator->Setup(*this, *_unit, 0);
}

void CollisionDamager::OnStart() {
    if (_normalMaterial && _renderer) _renderer->SetMaterial(_normalMaterial);
}

void CollisionDamager::Enable(float time) {
    Setup();
    if (_attackIndicator) _attackIndicator->Appear();
    _enableTime = time;
    SetEnabled(true);
    _isMovingFastAndTrue = false;
    _alreadyHitHealths.clear();
    // The move must already be playing when this is called, since its preset and combo index are
    // taken from the movement here.
    _damageData = _movement ? _movement->GetDamageData() : nullptr;
    _comboIndex = _movement ? _movement->CurrentMovementStateComboIndex() : -1;
    if (_damageData && _damageData->reduceFriction && endCollider) endCollider->SetMaterial(_lowFrictionMaterial);
    if (_hilightMaterial && _renderer) _renderer->SetMaterial(_hilightMaterial);
}

void CollisionDamager::Disable() {
    _enableTime = 0;
    SetEnabled(false);
}

bool CollisionDamager::HasAlreadyHit(const Health& health) const {
    return std::any_of(_alreadyHitHealths.begin(), _alreadyHitHealths.end(),
                       [&](const Ref<Health>& hit) { return hit == &health; });
}

int CollisionDamager::Player() const {
    return _damageData->isHeroDamage && _movement->PlayerInput() ? _movement->PlayerInput()->_playerNumber : 0;
}

float CollisionDamager::AttackerX() const {
    return _movement->Torso()->Owner().Position().x;
}

bool CollisionDamager::IsLastVelocityFastAndTrue() const {
    if (!_damageData || Length(_lastVelocity) <= 2) return false;
    Vec3 push = _damageData->extraForce;
    // The preset's push is written for facing 1 and mirrored for -1: a push of x 3 becomes -3, so
    // a limb flying at x -5 still counts as true. Any angle below 90 degrees passes.
    push.x *= static_cast<float>(_movement->FacingDirection());
    return Dot(Normalized(_lastVelocity), Normalized(push)) > 0;
}

// ---- around the end of the limb

void CollisionDamager::OnPhysicsStep() {
    if (!_rigidbody || !_movement || !_unit) return;
    _lastVelocity = _rigidbody->Velocity();
    // Counted in physics steps: 0.05 with steps of 0.02 leaves 0.03 and 0.01, then falls below
    // zero, which gives two steps of searching.
    _enableTime -= Time::Delta();
    if (_enableTime <= 0) return Disable();
    if (_damageData && Length(_lastVelocity) > 4) {
        if (MovesAlongItsPush()) FindVictims();
        // Stays true once reached, so pulling back before the strike doesn't end the arming, but
        // turning away or slowing to 2 or less afterwards does, if the preset asks for it.
        if (!_isMovingFastAndTrue) _isMovingFastAndTrue = IsLastVelocityFastAndTrue();
    }
    if (_isMovingFastAndTrue && _damageData && _damageData->endDamagerWhenTravellingWrongDirection &&
        !IsLastVelocityFastAndTrue())
        Disable();
}

bool CollisionDamager::MovesAlongItsPush() const {
    const AddForceForTime* const push = GetComponent<AddForceForTime>();
    // Above 0.5 means within 60 degrees of the push; a limb without AddForceForTime passes at any
    // angle.
    return !push || Dot(Normalized(push->force), Normalized(_lastVelocity)) > 0.5f;
}

bool CollisionDamager::IsCounteredBy(const Collider& collider) const {
    if (!_damageData->canBeOverridenByCounterDamage) return false;
    const CollisionDamager* const other = collider.GetComponentInParents<CollisionDamager>();
    return other && other != this && other->IsEnabled();
}

// Who sides with the hero does not hurt him.
static bool IsFoe(const Unit& attacker, const Health* health) {
    if (!health || !health->Unit()) return false;
    const FactionType own = attacker.Faction(), other = health->Unit()->Faction();
    // This holds one way only: a neutral attacker spares the hero, but for a hero attacking a
    // neutral the answer is true.
    return own != other && !(own == FactionType::Neutral && other == FactionType::Hero);
}

// A hero and his fists pass through those who helped him. Instead of touching them he hits whoever stands between him
// and his fist.
Found<Collider*> CollisionDamager::WithinReach(Vec3 end) const {
    const LayerMask foes = LayerMasks::FoesOf(*_unit);
    if (_unit->Faction() != FactionType::Hero || !foes.Has(Layers::Neutral))
        return Physics::OverlapSphere(end, _damageData->range, foes);
    const Vec3 body = _movement->Torso()->WorldCentreOfMass();
    // With body and fist 1 apart and a range of 0.3, the sphere sits halfway between them with a
    // radius of 0.8, so it reaches 0.3 beyond both.
    return Physics::OverlapSphere((body + end) / 2.0f, Distance(body, end) / 2 + _damageData->range, foes);
}

void CollisionDamager::FindVictims() {
    const Vec3 end = Owner().ToWorld(_localOffset);
    const Found<Collider*> near = WithinReach(end);
    // All are asked before anyone is hurt, so one armed counter within reach cancels the whole
    // blow.
    if (std::any_of(near.begin(), near.end(), [this](const Collider* other) { return IsCounteredBy(*other); }))
        return Disable();
    for (Collider* const collider : near) {
        Health* const health = collider->GetComponentInParents<Health>();
        // Asked anew for each collider, because Strike adds to the list during this loop and
        // several colliders can lead to one Health.
        if (!IsFoe(*_unit, health) || HasAlreadyHit(*health)) continue;
        TryDamageEnemy(end, *collider, *health);
    }
}

void CollisionDamager::TryDamageEnemy(Vec3 point, Collider& collider, Health& health) {
    const int facing = _movement->FacingDirection();
    int side = SideOf(point.x - AttackerX()) == facing ? facing : -facing;
    const float victimX = health.Unit()->Position().x;
    // A one-sided blow needs both the fist and the victim in front: facing 1 with the attacker at
    // 2, the fist at 3 and the victim at 1.5, nothing happens.
    if (_damageData->canDamageBothDirections)
        side = SideOf(victimX - _movement->Torso()->WorldCentreOfMass().x);
    else if (side != facing || SideOf(victimX - AttackerX()) != facing)
        return;
    // Comes before Strike: ShowImpact asks whether the victim is alive, and after a deadly blow
    // the answer would be no.
    ShowImpact(health);
    Strike(health, Hit(collider.Body(), point, side));
}

// ---- what every hit does

void CollisionDamager::ShowImpact(const Health& victim) const {
    if (!victim.IsAlive()) return;
    if (CameraShake* const shake = CameraShake::Find()) shake->ShakeRumble(0.26f, 0.5f, 1);
    TimeManager* const clock = TimeManager::Find();
    if (_damageData->causeStutter && clock) clock->Stutter();
}

void CollisionDamager::CountForCombo(const Health& victim) const {
    const ComboManager* const combos = ComboManager::Find();
    if (!victim.IsAlive() || !_damageData->isHeroDamage || !combos) return;
    if (ComboCounter* const counter = combos->Counter(Player())) counter->IncreaseComboCount(1);
}

// The blow carries the limb's velocity times velocitySpeedM plus the push: 6 at 0.5 with a push of
// 4 gives 7.
Damage CollisionDamager::Hit(RigidBody* hitBody, Vec3 point, int side) const {
    const Vec3 push = _damageData->GetExtraForce(_movement->FacingDirection(), side, Player());
    return {
        _unit,
        _damageData->GetDamage(_movement->DamageBonus(), Player()) + static_cast<float>(_movement->GetExtraDamage()),
        _damageData->damageType,
        hitBody,
        point,
        _lastVelocity * _damageData->velocitySpeedM + push,
        _rigidbody,
        _damageData->explosionForce,
        _damageData};
}

void CollisionDamager::Strike(Health& victim, Damage damage) {
    EffectSoundBankExtenstions::Play(_damageData->dealDamageToBodySound, Owner().Position());
    // Entered before TakeDamage, so whatever that sets off already finds the victim marked.
    _alreadyHitHealths.emplace_back(victim);
    const Ref<RigidBody> hitBody = damage.damagedRigidbody;
    victim.TakeDamage(damage);
    if (hitBody) hitBody->SetVelocity(hitBody->Velocity() + _lastVelocity);
    _movement->HasDealtDamageTo(&victim);
}

// ---- by touch

void CollisionDamager::OnContactBegin(const Contact& contact) {
    if (!IsEnabled() || !_damageData || !_movement || !_unit || !contact.other || contact.points.empty() ||
        Length(contact.relativeVelocity) <= _minVelocity)
        return;
    const Vec3 point = contact.points[0].point;
    const int facing = _movement->FacingDirection();
    const int side = SideOf(point.x - AttackerX()) == facing ? facing : -facing;
    if (!_damageData->canDamageBothDirections && side != facing) return;
    if (IsCounteredBy(*contact.other)) return Disable();

    Health* const victim = contact.other->GetComponentInParents<Health>();
    if (IsFoe(*_unit, victim) && !HasAlreadyHit(*victim)) {
        const bool isInFront = SideOf(victim->Unit()->Position().x - AttackerX()) == facing;
        // alwaysDamageOnContact forgives a victim standing behind, but not a touch point behind,
        // for which the method has already returned above.
        if (_damageData->alwaysDamageOnContact || _damageData->canDamageBothDirections || isInFront) {
            ShowImpact(*victim);
            CountForCombo(*victim);
            Strike(*victim, Hit(contact.otherBody, point, side));
        }
    }
    // Props don't enter the list of those hit, so each new contact can strike them again.
    if (IDamageableProp* const prop = contact.other->GetComponentInParents<IDamageableProp>()) {
        Damage damage = Hit(contact.otherBody, point, side);
        damage.damageType = DamageType::Melee;
        // A base damage of 2 gives a factor of 1.06 on the limb's velocity; the push adds only a
        // tenth of itself.
        damage.damageVelocity = _lastVelocity * (_damageData->BaseDamage(_movement->DamageBonus()) * 0.33f + 0.4f) +
                                _damageData->GetExtraForce(facing, side, Player()) * 0.1f;
        prop->TakeDamage(damage);
    }
}

}  // namespace game
