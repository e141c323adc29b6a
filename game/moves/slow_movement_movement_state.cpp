/*
 * Damps the torso's velocity until slowForTime is reached and then does nothing; it never ends the
 * state itself.
 */
#include "game/moves/slow_movement_movement_state.h"

#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"

namespace game {

void SlowMovementMovementState::RunState(CharacterMovement& character, CharacterInput&, CharacterPhysics&, float time) {
    if (time >= slowForTime) return;
    RigidBody& torso = *character.Torso();
    // Scales all three axes, so a rise or fall is braked as well.
    torso.SetVelocity(torso.Velocity() * Braked(slowAmount, Time::Delta()));
}

}  // namespace game
