/*
 * Rolls a fighter forward for forceDodgeTime seconds while he is invulnerable, and shoves enemies
 * off the place where he stops. EnterState turns on the dodging layers, RunState spins and drives
 * the bodies until the time is up or a ladder is met in the air, and ExitState takes the layers
 * back. KnockAwayEnemies uses no state of the move, so it can be called on its own.
 */
#include "game/moves/attacks/dodging_movement_state.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/contact/assign_character_layers.h"
#include "game/character/forces/body_forces.h"
#include "game/character/unit.h"
#include "game/combat/damage.h"
#include "game/combat/health.h"
#include "game/combat/time_manager.h"

namespace game {

void DodgingMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    CharacterMovementState::EnterState(character, input, physics);
    if (auto* const layers = character.GetComponent<AssignCharacterLayers>()) layers->StartDodging(Infinity);
    // A little longer than the roll, since RunState leaves on the first step past forceDodgeTime;
    // with 1 it lasts 1.05.
    if (character.Health()) character.Health()->SetInvulnerable(forceDodgeTime + 0.05f);
}

void DodgingMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics&,
                                    float time) {
    const float step = Time::Delta();
    const int was = character.FacingDirection();
    if ((input.HoldingLeft() && was > 0) || (input.HoldingRight() && was < 0)) character.CalculateFacingDirection();
    const float facing = static_cast<float>(character.FacingDirection());
    const Vec3 centre = character.Torso()->WorldCentreOfMass();

    // The time test stands first, so the flag is not set before its moment. With forceDodgeTime 1
    // the wide shove comes once, after 0.89, and the small one below follows at the end.
    if (time > forceDodgeTime - 0.11f && !std::exchange(_hasShovedEnemies, true))
        KnockAwayEnemies(character, centre + Vec3(0.8f * facing, 0, 0), 0.6f);
    for (const Ref<RigidBody>& body : {character.Torso(), character.Head()})
        body->AddLocalTorque({spinForce * step, 0, 0}, ForceMode::Force);

    if (time > forceDodgeTime) {
        StopRolling(character);
        KnockAwayEnemies(character, centre + Vec3(0.2f * facing, 0, 0), 0.25f);
        character.ExitState();
    } else if (!Physics::OverlapSphere(centre, 0.4f, LayerMasks::Ladder, Triggers::Include).empty() &&
               character.IsInAir(1.2f)) {
        // A ladder ends the roll early and without the closing shove.
        StopRolling(character);
        character.ExitState();
    } else {
        ChaseVelocityX(*character.Torso(), rollSpeed * facing, step * 42);
    }
}

void DodgingMovementState::StopRolling(CharacterMovement& character) {
    RigidBody& torso = *character.Torso();
    const Vec3 v = torso.Velocity();
    // Only the run along x is cut to a fifth, 6 to 1.2; the vertical speed stays, so a fall goes
    // on unbroken.
    torso.SetVelocity({v.x * 0.2f, v.y, v.z});
    torso.SetAngularVelocity(torso.AngularVelocity() * 0.2f);
}

void DodgingMovementState::KnockAwayEnemies(const CharacterMovement& character, Vec3 worldDodgePoint, float range) {
    std::vector<Health*> shoved;
    for (Collider* const collider : Physics::OverlapSphere(worldDodgePoint, range, LayerMasks::Enemy)) {
        Health* const health = collider->GetComponentInParents<Health>();
        // One fighter may have several colliders in range, and each would otherwise shove him
        // again.
        if (!health || std::find(shoved.begin(), shoved.end(), health) != shoved.end()) continue;
        shoved.push_back(health);
        const CharacterMovement* const victim = health->GetComponent<CharacterMovement>();
        const float away = victim ? victim->Torso()->WorldCentreOfMass().x - worldDodgePoint.x : 0;
        Damage shove(character.Unit(), 0, DamageType::Force);
        shove.damagePoint = worldDodgePoint;
        // The extra 1.5 points the same way as the offset, so even someone close gets a firm push:
        // 0.3 to the right gives 1.8, 0.3 to the left -1.8.
        shove.damageVelocity = {away + 1.5f * static_cast<float>(SideOf(away)), 2.5f, 0};
        shove.explosionForce = 3;
        health->TakeDamage(shove);
    }
}

void DodgingMovementState::ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                     float time) {
    if (auto* const layers = character.GetComponent<AssignCharacterLayers>()) layers->StopDodging();
    TimeManager* const clock = TimeManager::Find();
    if (character.Unit() && character.Unit()->Faction() == FactionType::Hero && clock) clock->TrySnapTimeScaleTo(1);
    CharacterMovementState::ExitState(character, input, physics, time);
}

}  // namespace game
