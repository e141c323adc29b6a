/*
 * Charges a fighter along x towards a spot fixed on entry, then hands over to attackState.
 * EnterState settles the side and the target and moves him off the plane by zOffset; RunState
 * drives him and decides when he has arrived. The clip's action can bring the strike forward.
 * ExitState takes back the depth shift and the dodging, so zOffset must not change while the move
 * plays.
 */
#include "game/moves/attacks/charge_forward_movement_movement_state.h"

#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/contact/assign_character_layers.h"
#include "game/character/forces/body_forces.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"

namespace game {

void ChargeForwardMovementMovementState::EnterState(CharacterMovement& character, CharacterInput& input,
                                                    CharacterPhysics& physics) {
    SlowMovementMovementState::EnterState(character, input, physics);
    startingXPosition = character.Position().x;
    direction = character.FacingDirection();
    // The start and the side must be set first, because FindTargetX measures from both.
    targetX = FindTargetX(character);
    if (pausedStartTime <= 0)
        character.Torso()->AddForce({0.4f * chargeSpeed * static_cast<float>(direction), 0, 0},
                                    ForceMode::VelocityChange);
    if (auto* const layers = character.GetComponent<AssignCharacterLayers>()) layers->StartDodging(Infinity);
    if (character.Health()) character.Health()->SetInvulnerable(0.4f);
    character.Owner().SetPosition(character.Owner().Position() + Vec3(0, 0, zOffset));
}

// furtherest wins when both flags are set. With start 2, side 1 and maxDistance 5, an enemy at 9
// is 7 away, so the target is cut to 7; with nobody found it is 3, a single unit on.
float ChargeForwardMovementMovementState::FindTargetX(const CharacterMovement& character) const {
    const float side = static_cast<float>(direction);
    UnitManager* const units = UnitManager::Find();
    if (furtherest) {
        const Unit* const enemy = units ? units->GetFurthestEnemyOnFloor(character.Unit().Get(), direction) : nullptr;
        if (!enemy) return startingXPosition + side;
        const float x = enemy->Position().x;
        return std::fabs(x - startingXPosition) > maxDistance ? startingXPosition + maxDistance * side : x;
    }
    if (closest) {
        const Unit* const enemy = units ? units->GetClosestEnemyOnFloor(character.Unit().Get(), direction) : nullptr;
        if (!enemy) return startingXPosition + 0.5f * maxDistance * side;
        // Aims 2.2 short of him. From 0 facing right, an enemy at 1 gives -1.2, which lies behind,
        // so RunState strikes on its first step.
        const float x = enemy->Position().x - 2.2f * side;
        return std::fabs(x - startingXPosition) > maxDistance ? startingXPosition + (maxDistance - 1) * side : x;
    }
    return 0;
}

void ChargeForwardMovementMovementState::Strike(CharacterMovement& character) {
    if (attackState) character.PlayMovementState(attackState, /*forceInterrupt*/ true, ComboIndex());
}

void ChargeForwardMovementMovementState::RunState(CharacterMovement& character, CharacterInput& input,
                                                  CharacterPhysics& physics, float time) {
    SlowMovementMovementState::RunState(character, input, physics, time);
    const float left = targetX - character.Position().x;
    // The side test catches a fast runner who jumps over the half-unit window: from 0.7 short to
    // 0.6 past, left is -0.6 and its side no longer matches.
    if (std::fabs(left) < 0.5f || SideOf(left) != direction || time > maxTime) Strike(character);
    if (time >= pausedStartTime)
        ChaseVelocityX(*character.Torso(), chargeSpeed * static_cast<float>(direction), Time::Delta() * 20);
}

void ChargeForwardMovementMovementState::PerformAction(CharacterMovement& character, CharacterPhysics&, int,
                                                       const AnimationMessageData*) {
    chargeSpeed = 0;
    Strike(character);
}

void ChargeForwardMovementMovementState::ExitState(CharacterMovement& character, CharacterInput& input,
                                                   CharacterPhysics& physics, float time) {
    if (auto* const layers = character.GetComponent<AssignCharacterLayers>()) layers->StopDodging();
    character.Owner().SetPosition(character.Owner().Position() - Vec3(0, 0, zOffset));
    SlowMovementMovementState::ExitState(character, input, physics, time);
}

}  // namespace game
