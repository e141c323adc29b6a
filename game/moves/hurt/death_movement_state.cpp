/*
 * Gives the trunk a short twist at the start and brakes its drift in depth throughout.
 */
#include "game/moves/hurt/death_movement_state.h"

#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"

namespace game {

void DeathMovementState::RunState(CharacterMovement& character, CharacterInput&, CharacterPhysics&, float time) {
    RigidBody& torso = *character.Torso();
    const float step = Time::Delta();
    // The impulses add up to about 45 over the 0.3 seconds, whatever the step.
    if (time < 0.3f) torso.AddLocalTorque({0, 150 * step, 0}, ForceMode::Impulse);
    const Vec3 v = torso.Velocity();
    // Only z is braked, so he still flies and falls as the blow sent him.
    torso.SetVelocity({v.x, v.y, v.z * Braked(5, step)});
}

}  // namespace game
