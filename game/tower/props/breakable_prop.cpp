/*
 * Breaks a prop on a hard knock, a blow or a call for the other device's break, and lets a fast
 * one hurt whom it hits. These ways all end in BreakApart, which reports the break, plays the
 * sound, throws chips and pieces and then destroys the object. A contact may call Hurt first,
 * which works with the velocity that OnPhysicsStep noted. Without a known thrower that hit is
 * credited to nobody.
 */
#include "game/tower/props/breakable_prop.h"

#include "engine/core/random.h"
#include "engine/physics/contact.h"
#include "engine/render/mesh_renderer.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/combat/combo_manager.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/progression/experience.h"
#include "game/progression/run_events.h"

namespace game {

void BreakableProp::SetUp(CharacterMovement& character) {
    _character = character;
}

void BreakableProp::OnCreate() {
    if (_piecesHolder) _piecesHolder->SetActive(false);
}

void BreakableProp::OnStart() {
    _rigidbody = GetComponent<RigidBody>();
    // Only a prop further back than 0.5 gets the dark material, and only on its first child.
    if (!materialBoxDark || Owner().Position().z <= 0.5f || Owner().ChildCount() == 0) return;
    if (MeshRenderer* const mesh = Owner().Child(0).GetComponent<MeshRenderer>()) mesh->SetMaterial(materialBoxDark);
}

void BreakableProp::OnPhysicsStep() {
    // When a contact is reported the body may already have been slowed by it, so the speed of
    // flight is noted here, step by step.
    if (_rigidbody) _lastVelocity = _rigidbody->Velocity();
}

// ---- what breaks it

void BreakableProp::OnContactBegin(const Contact& contact) {
    if (_broken || contact.points.empty()) return;
    // With a force of 8, a body of mass 2 breaks it at a relative speed of 5 (10), but not at 4
    // (exactly 8). What has no body never counts as a hard knock, so only _canBreakOnGround lets
    // it break the prop.
    const bool isHardKnock =
        contact.otherBody && Length(contact.relativeVelocity) * contact.otherBody->Mass() > _breakForce;
    if (!isHardKnock && !_canBreakOnGround) return;
    // This comes before BreakApart, which destroys the object. A knock that does not break it has
    // returned above and hurts nobody, however fast the prop flew.
    if (_canCauseDamage && Length(_lastVelocity) > _canCauseDamageThreshold) Hurt(contact);
    BreakApart(contact.relativeVelocity, contact.points[0].point);
}

void BreakableProp::TakeDamage(Damage& damage) {
    BreakApart(damage.damageVelocity, damage.damagePoint);
}

void BreakableProp::BreakRemote(Vec3 collisionVelocity) {
    if (!_rigidbody) _rigidbody = GetComponent<RigidBody>();  // it may break before its first frame
    BreakApart(collisionVelocity, Owner().Position());
}

void BreakableProp::Hurt(const Contact& contact) const {
    Health* const victim = contact.otherBody ? contact.otherBody->GetComponentInParents<Health>() : nullptr;
    if (!victim || !_rigidbody) return;
    // The thrower's damage bonus counts whenever he is known, but the player number, the combo and
    // the ownership of the hit need hero damage as well.
    const bool isThrown = _damageData && _damageData->isHeroDamage && _character;
    float amount = 1;
    Vec3 extraForce = Zero;
    if (_damageData) {
        amount = _damageData->GetDamage(_character ? _character->DamageBonus() : 0,
                                        isThrown ? _character->PlayerNumber() : 0);
        extraForce = _damageData->extraForce;
        // The designed force gives only the size; its side follows the flight, so 5 becomes -5 for
        // a prop that flies to the left.
        extraForce.x = std::copysign(extraForce.x, _lastVelocity.x);
    }
    const ComboManager* const combos = ComboManager::Find();
    if (isThrown && combos)
        if (ComboCounter* const counter = combos->Counter(_character->PlayerNumber())) counter->IncreaseComboCount(1);
    Damage damage(isThrown ? _character->Unit() : nullptr, amount, DamageType::Force, contact.otherBody,
                  contact.points[0].point, _lastVelocity * (_rigidbody->Mass() * 1.2f) + extraForce, _rigidbody,
                  Length(_lastVelocity) * 0.1f, _damageData);
    victim->TakeDamage(damage);
}

// ---- how it breaks

// Once, though two fists may meet it in one step: it is there until the step's end.
void BreakableProp::BreakApart(Vec3 collisionVelocity, Vec3 point) {
    if (std::exchange(_broken, true)) return;
    // A knock of 50 keeps its direction and counts as 30, for the other device, the chips and the
    // pieces alike.
    const float speed = std::min(Length(collisionVelocity), MaximumSpeed);
    const Vec3 velocity = Normalized(collisionVelocity) * speed;
    if (P2PMode::Active) P2PGame::OnPropBroken(*this, velocity);
    // While a break from the other device is applied, neither this event nor the present below
    // comes from it.
    if (!P2PMode::ApplyingRemoteProp) RunEvents::PropSmashed.Raise();
    EffectSoundBankExtenstions::Play(_breakSound, Owner().Position());
    MakeChips(velocity, speed * 0.7f);
    if (_breakIntoPieces) ScatterPieces(velocity, point);
    Destroy(&Owner());
}

void BreakableProp::MakeChips(Vec3 velocity, float force) {
    const Vec3 centre = _rigidbody ? _rigidbody->WorldCentreOfMass() : Owner().Position();
    EffectsController* const effects = EffectsController::Find();
    if (_breakIntoWoodChips) {
        if (effects) effects->MakeWoodChips(centre, 0.5f * velocity + 0.4f * _lastVelocity, force);
        if (!P2PMode::ApplyingRemoteProp) LuckyBullet(0.15f);
    }
    if (!effects) return;
    // By default this is a third of both velocities together: 10 from the knock and 5 from the
    // flight give 4.95.
    const Vec3 chipVelocity = 0.66f * _pieceShatterVelocityM * (velocity + _lastVelocity);
    if (_breakIntoWhiteChips) effects->MakeWhiteChips(Random::Range(4, 9), centre, chipVelocity, force);
    if (_breakIntoGlassChips) effects->MakeGlassChips(Random::Range(4, 9), centre, chipVelocity, force);
}

void BreakableProp::ScatterPieces(Vec3 velocity, Vec3 point) {
    if (!_piecesHolder) return;
    // The pieces leave the prop before they wake, since a child would be destroyed together with
    // it.
    _piecesHolder->SetParent(Owner().Parent());
    _piecesHolder->SetActive(true);
    for (RigidBody* const piece : _piecesHolder->GetComponentsInChildren<RigidBody>()) {
        // As a change of velocity it moves heavy and light pieces alike. A knock of 20 gives a
        // strength of 10 by default.
        piece->AddExplosionForce(Length(velocity) * _pieceShatterVelocityM, point, _pieceShatterRadius, 0.5f,
                                 ForceMode::VelocityChange);
        piece->SetAngularVelocity(piece->AngularVelocity() + 12.0f * Random::OnUnitSphere());
    }
}

void BreakableProp::LuckyBullet(float num) {
    const Experience* const experience = Experience::Find();
    // The tests run from left to right, so without a prefab no random number is drawn. With 0.15
    // about one box in seven passes the draw, and then the promotion door must still be possible.
    if (!_presentPrefab || Random::Unit() >= num || !experience || !experience->CanActivatePromotionDoor()) return;
    Vec3 place = Owner().Position();
    place.z = 0;
    // Taking the prefab out of the field means that this prop can give one present at most.
    SceneObject& present =
        std::exchange(_presentPrefab, nullptr)->Copy({.parent = Owner().Parent(), .position = place});
    present.SetRotation(present.Rotation() * Euler(0, 0, Random::Range(-180.0f, 180.0f)));
    RigidBody* const body = present.GetComponent<RigidBody>();
    if (!body) return;
    const float sideways = Random::Range(-1.0f, 1.0f);
    const float upwards = Random::Range(0.0f, 2.0f);
    body->SetVelocity({sideways * 10, upwards * 10, 0});
}

}  // namespace game
