/*
 * Moves a character in one jump to a point chosen on entry, and shoves enemies at both ends.
 * EnterState starts the dodge and calls FindArrival; RunState then goes through Float, Shove,
 * Teleport and the exit by time, with two flags that let Shove and Teleport run once each.
 * Everything after entry relies on the stored teleportPoint. ExitState must run, since the dodge
 * is started without an end.
 */
#include "game/moves/attacks/teleport_movement_state.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/contact/assign_character_layers.h"
#include "game/character/forces/body_forces.h"
#include "game/character/unit_manager.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/health.h"
#include "game/combat/time_manager.h"
#include "game/moves/clips/send_animation_messages.h"
#include "game/progression/passive_manager.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

static float FloorHeight(const CharacterMovement& character) {
    return static_cast<float>(character.Floor()) * FloorHolder::StoreyHeight;
}

static void MakeWhiteSparks(Vec3 point, int count, float speed) {
    if (EffectsController* const effects = EffectsController::Find())
        effects->MakeWhiteparks(point, 0.4f, Up * speed, 0, count, 1);
}
static void MakeRing(Vec3 point) {
    if (EffectsController* const effects = EffectsController::Find()) effects->CreateSmallWhiteRing(point);
}

void TeleportMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    CharacterMovementState::EnterState(character, input, physics);
    if (auto* const layers = character.GetComponent<AssignCharacterLayers>()) layers->StartDodging(Infinity);
    // Runs out by itself, 0.06 s after the planned end: with the default time, 0.31 s after entry.
    // ExitState does not touch it.
    if (character.Health()) character.Health()->SetInvulnerable(teleportTime + 0.06f);
    if (character.CharacterColors()) character.CharacterColors()->GrowBrighter();
    // Chosen before the sparks, which show the arrival point ahead of the jump.
    teleportPoint = FindArrival(character);
    if (teleportParticles) MakeWhiteSparks(teleportPoint, 10, 2);
}

// Through a wall is fine, out of the house is not.
static bool CanStandAt(Vec3 point) {
    constexpr float Storey = FloorHolder::StoreyHeight;
    // There must be nothing solid within 0.5 of the point, and a floor or platform at most one
    // storey below it.
    return Physics::OverlapSphere(point, 0.5f, LayerMasks::Ground | LayerMasks::Default).empty() &&
           Physics::Raycast(point, -Up, Storey, LayerMasks::Ground | LayerMasks::OneWayPlatform);
}

Vec3 TeleportMovementState::FindArrival(const CharacterMovement& character) const {
    const Vec3 centre = character.Torso()->WorldCentreOfMass();
    // The height comes from his floor, not from his body, so a jump begun in mid-air still ends
    // raiseFromGround above that floor.
    const Vec3 from(centre.x, raiseFromGround + FloorHeight(character), centre.z);
    const float facing = static_cast<float>(character.FacingDirection());
    const UnitManager* const units = UnitManager::Find();
    if (teleportToEnemy && character.Unit() && units)
        if (const Unit* const enemy =
                units->FindNearestEnemyUnit(*character.Unit(), character.FacingDirection(), character.Floor())) {
            const float way = enemy->Position().x - character.Position().x;  // and a little of where he runs to
            // Stops 1.1 short of the enemy. Facing right, with the enemy 4 ahead and running on at
            // 2, the shift is 4 - 1.1 + 0.1 = 3.
            return from + Right * (way - facing * 1.1f + enemy->Movement()->Torso()->Velocity().x * 0.05f);
        }
    const float d = teleportDistance;
    // The order is the preference. With d = 3 it tries 3, then 3.33, 3.66 and 3.99 to get past an
    // obstacle, then shorter ways of 2.46, 1.98, 1.5 and 0.99, and at last his own place.
    for (const float distance : {d, d + 0.33f, d + 0.66f, d + 0.99f, d * 0.82f, d * 0.66f, d * 0.5f, d * 0.33f, 0.0f}) {
        const Vec3 point = from + Right * (facing * distance);
        if (CanStandAt(point)) return point;
    }
    // Nowhere to stand, not even here: his own centre as the target means hardly any jump.
    return centre;
}

void TeleportMovementState::RunState(CharacterMovement& character, CharacterInput&, CharacterPhysics& physics,
                                     float time) {
    if (!_hasTeleported && slowAmount > 0) Float(character);
    // With teleportTime 0.25 the shove comes after 0.1 s, the jump from 0.2 s and the exit from
    // 0.25 s. A long step can pass several of these at once, so they must stay in this order: the
    // jump has to happen before the exit.
    if (!_hasShovedEnemies && time > teleportTime - 0.15f) Shove(character);
    if (!_hasTeleported && time >= teleportTime - 0.05f) Teleport(character, physics);
    if (time >= teleportTime) character.ExitState();
}

void TeleportMovementState::Float(CharacterMovement& character) const {
    RigidBody& torso = *character.Torso();
    ChaseVelocityX(torso, 0, Time::Delta() * slowAmount);
    // Makes up for gravity and adds 4: with a gravity of -10, it gives 14 per second, of which 4
    // upwards remain.
    torso.SetVelocity(torso.Velocity() + Up * ((4 - Physics::Gravity().y) * Time::Delta()));
}

static void ShakeOffGrabs(const CharacterMovement& character) {
    if (auto* const clips = character.GetComponentInChildren<SendAnimationMessages>(/*includeInactive*/ true))
        clips->ShakeOffGrabbedEnemies(/*forced*/ true);
}

// Clears the arrival point shortly before he gets there, while the first ring still appears where
// he is now.
void TeleportMovementState::Shove(CharacterMovement& character) {
    _hasShovedEnemies = true;
    if (teleportParticles) MakeRing(character.Torso()->WorldCentreOfMass());
    ShakeOffGrabs(character);
    if (knockAwayEnemies) KnockAwayEnemies(character, teleportPoint, 1.2f, 9);
}

void TeleportMovementState::Teleport(CharacterMovement& character, CharacterPhysics& physics) {
    _hasTeleported = true;
    const Vec3 centre = character.Torso()->WorldCentreOfMass();
    if (spawnObjectBehind) spawnObjectBehind->Copy({.position = {centre.x, FloorHeight(character) + 1.2f, centre.z}});
    // Once more, so that an enemy grabbed since Shove is let go before the jump.
    ShakeOffGrabs(character);
    // The negative force draws enemies to the place he is leaving, so this uses the centre read
    // before the jump.
    if (knockAwayEnemies) KnockAwayEnemies(character, centre + Up * 0.2f, 0.4f, -3);
    if (teleportParticles) MakeRing(teleportPoint);
    // Given as a shift from where he is now, not from where he was on entry, so drifting in
    // between does not move the landing. He stays in his plane, as z is 0.
    physics.TeleportPosition(Vec3(Vec2(teleportPoint - centre), 0));
    EffectSoundBankExtenstions::Play(teleportSound, teleportPoint);
    if (teleportParticles) MakeWhiteSparks(teleportPoint, 15, 12);
    if (TimeManager* const clock = TimeManager::Find()) clock->Stutter(0.12f);
    const PassiveManager* const passives = PassiveManager::Find();
    if (passives && character.Unit() && character.Unit()->Faction() == FactionType::Hero &&
        passives->DoesHeroSmellBad(character.PlayerNumber()))
        Smell(character);
}

void TeleportMovementState::Smell(CharacterMovement& character) const {
    if (EffectsController* const effects = EffectsController::Find())
        effects->MakeStinkLines(teleportPoint, Up, 20, 0.6f);
    // A character with several colliders is found several times; the list makes each react once.
    // The dead are passed over.
    std::vector<const CharacterMovement*> met;
    for (const Collider* const collider : Physics::OverlapSphere(teleportPoint, 1.6f, LayerMasks::Enemy)) {
        auto* const other = collider->GetComponentInParents<CharacterMovement>();
        if (!other || !other->Health() || !other->Health()->IsAlive() ||
            std::find(met.begin(), met.end(), other) != met.end())
            continue;
        met.push_back(other);
        other->Knock(Zero, teleportPoint, 5, /*spinForce*/ 0);
        other->ReactToSmell(character);
    }
}

void TeleportMovementState::KnockAwayEnemies(CharacterMovement& character, Vec3 point, float range, float force) {
    std::vector<const Health*> met;
    for (const Collider* const collider : Physics::OverlapSphere(point, range, LayerMasks::Enemy)) {
        auto* const health = collider->GetComponentInParents<Health>();
        if (!health || !health->Unit() || std::find(met.begin(), met.end(), health) != met.end()) continue;
        met.push_back(health);
        const float way = health->Unit()->Position().x - point.x;
        // Enemies nearer than 0.6 of the range get double the sideways push. With range 1.2, one
        // 0.5 to the right gets 2 and one 1 to the right gets 1; a negative force turns these into
        // -2 and -1, towards the point.
        const float push =
            (std::fabs(way) < range * 0.6f ? 2.0f : 1.0f) * static_cast<float>(SideOf(way) * SideOf(force));
        Damage damage(character.Unit(), 0, DamageType::Force, nullptr, point, {push, 1, 0}, nullptr, force, nullptr);
        health->TakeDamage(damage);
    }
}

void TeleportMovementState::ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                      float time) {
    if (auto* const layers = character.GetComponent<AssignCharacterLayers>()) layers->StopDodging();
    // Here, for another move may end this one before its time: he would stay white.
    if (character.CharacterColors()) character.CharacterColors()->Flash();
    CharacterMovementState::ExitState(character, input, physics, time);
}

}  // namespace game
