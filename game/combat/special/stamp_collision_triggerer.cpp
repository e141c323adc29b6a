/*
 * Turns a leg's contact with the ground, or with something on the enemy layer, into a stamp. Touch
 * sifts the contacts, both new and lasting ones; Stamp shakes the camera, halts time briefly,
 * knocks enemies on the storey, throws loose things and shows the effects; Recoil then throws the
 * stamper's own limbs back. The time of the last stamp is shared, so one stamp holds back those of
 * all other triggerers for a moment.
 */
#include "game/combat/special/stamp_collision_triggerer.h"

#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/character/player_input.h"
#include "game/character/unit_manager.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects/camera_shake.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/health.h"
#include "game/combat/special/ground_slam.h"
#include "game/combat/time_manager.h"
#include "game/moves/clips/animation_message_data.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

// Takes only the clip's values; the unit is looked up among the parents instead.
void StampCollisionTriggerer::Setup(Unit&, const AnimationMessageData& data) {
    _xRange = data.range;
    _sound = data.sound;
    _damageData = data.damageData;
}

void StampCollisionTriggerer::OnStart() {
    _unit = GetComponentInParents<Unit>();
}

void StampCollisionTriggerer::OnFrame() {
    _life -= Time::Delta();
    // Removes only this component; the leg it sits on stays.
    if (_life <= 0) Destroy(this);
}

void StampCollisionTriggerer::Touch(const Contact& contact) {
    // Things with a rigid body are no ground to stamp on. The check for empty points has to
    // precede the reads of points[0] below.
    if (Time::Now() - _lastStampTime <= 0.4 || contact.otherBody || !contact.other || contact.points.empty()) return;
    if (!_unit) _unit = GetComponentInParents<Unit>();  // the first contact may come before the first frame
    const int layer = contact.other->Owner().Layer();
    // The normal must point upwards, up to a slope of about 78 degrees, so walls and ceilings
    // don't count.
    const bool isFloor = layer == Layers::Ground && contact.points[0].normal.y > 0.2f;
    if (_unit && (isFloor || layer == Layers::Enemy)) Stamp(contact.points[0].point);
}

void StampCollisionTriggerer::Stamp(Vec3 point) {
    // Set at once, so that further contacts in the next 0.4 s are turned away.
    _lastStampTime = Time::Now();
    if (CameraShake* const shake = CameraShake::Find()) shake->ShakeY(0.8f, 0.6f, 1.3f, /*reversed*/ false);
    if (TimeManager* const clock = TimeManager::Find()) clock->Stutter();

    CharacterMovement* const owner = _unit->Movement();
    const int player = _unit->PlayerInput() ? _unit->PlayerInput()->_playerNumber : 0;
    // Without damage data the amount is 0, but Knock is still called, with 2.6 upwards instead of
    // 3.6.
    const float amount = _damageData ? _damageData->GetDamage(owner ? owner->DamageBonus() : 0, player) : 0;
    if (const UnitManager* const units = UnitManager::Find())
        for (Unit* const victim : units->GetNearbyEnemiesOnFloor(_unit.Get(), _xRange, true)) {
            GroundSlam::Knock(*victim, *_unit, point, _damageData ? 3.6f : 2.6f, amount, 1.4f);
            if (owner) owner->HasDealtDamageTo(victim->Health());
        }
    // Centred on the contact, not on the stamper: a range of 2 reaches 1.8 to either side of it.
    // The direction of the throw still goes by his own position.
    GroundSlam::ThrowLooseThings(*_unit, point.x, _xRange - 0.2f, 2);

    constexpr float Storey = FloorHolder::StoreyHeight;
    const float line = Storey * static_cast<float>(RoundToInt(point.y / Storey));
    if (EffectsController* const effects = EffectsController::Find())
        effects->StampEffects(*_unit, {point.x, line, point.z}, 0.5f * _xRange);
    EffectSoundBankExtenstions::Play(_sound, point);
    // Recoil uses the movement without asking, so it must exist here.
    if (owner) Recoil();
}

// The ground hits back.
void StampCollisionTriggerer::Recoil() const {
    CharacterMovement& owner = *_unit->Movement();
    // Before the pushes, which build on the velocities that it leaves.
    owner.StopHorizontalMovement();
    const float facing = static_cast<float>(owner.FacingDirection());
    // Reads, changes and writes back the velocity, so each change decides what it keeps. A missing
    // limb is passed over.
    const auto push = [](const Ref<RigidBody>& body, auto&& change) {
        if (!body) return;
        Vec3 velocity = body->Velocity();
        change(velocity);
        body->SetVelocity(velocity);
    };
    push(owner.LeftThigh(), [](Vec3& v) { v.y = 2; });
    push(owner.LeftLeg(), [](Vec3& v) { v.y = 2; });
    // Backwards and up: facing right at 3 a second he ends at -1, with 6 upwards whatever he had
    // before. The spine below adds to its upward speed instead.
    push(owner.Torso(), [&](Vec3& v) { v = {v.x - 4 * facing, 6, v.z}; });
    push(owner.Spine1(), [&](Vec3& v) { v += Vec3(-3 * facing, 5, 0); });
    push(owner.Spine2(), [&](Vec3& v) { v += Vec3(-2 * facing, 5, 0); });
}

}  // namespace game
