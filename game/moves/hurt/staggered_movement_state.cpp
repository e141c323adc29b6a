/*
 * Brakes the sideways push of a blow for a while, then either passes on to the fall or ends after
 * the set time.
 */
#include "game/moves/hurt/staggered_movement_state.h"

#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"

namespace game {

void StaggeredMovementState::RunState(CharacterMovement& character, CharacterInput&, CharacterPhysics&, float time) {
    RigidBody& torso = *character.Torso();
    const Vec3 v = torso.Velocity();
    if (dampeningLerpM > 0 && time < dampeningDuration)
        torso.SetVelocity({v.x * Braked(dampeningLerpM, Time::Delta()), v.y, v.z});
    // Tested before the time, so a fighter in the air falls even when his stagger is over. Without
    // a fallState only the time ends it.
    if (fallState && (v.y > 5 || character.IsInAir(1.2f)))
        character.PlayMovementState(fallState, /*forceInterrupt*/ true);
    else if (time > staggeredDuration)
        character.ExitState();
}

}  // namespace game
