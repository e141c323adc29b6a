/*
 * Keeps the run control of the base state and takes strength from the legs bit by bit.
 */
#include "game/moves/hurt/struggle_to_balance_movement_state.h"

#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"

namespace game {

void StruggleToBalanceMovementState::RunState(CharacterMovement& character, CharacterInput& input,
                                              CharacterPhysics& physics, float time) {
    MobileMovementState::RunState(character, input, physics, time);
    // Reckoned from the unchanged start value: from 1 it is 0.65 after half a second and 0 after
    // about 1.43.
    physics.SetLegJointForces(Clamp01(legJointFollowForceM - 0.7f * time));
}

}  // namespace game
