/*
 * Tips the trunk over while the ordinary run control of the base state goes on, and ends when the
 * head has come up again.
 */
#include "game/moves/getting_about/rolling_movement_state.h"

#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"

namespace game {

void RollingMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                    float time) {
    MobileMovementState::RunState(character, input, physics, time);
    const float step = Time::Delta();
    const float facing = static_cast<float>(character.FacingDirection());
    RigidBody& torso = *character.Torso();
    // Scaled by the step, the impulse acts as a steady torque at any step length.
    torso.AddLocalTorque({200 * step, 0, 0}, ForceMode::Impulse);
    TurnAxisTowards(torso, {-facing, 0, 0}, Forward * (50 * step));
    const RigidBody& head = *character.Head();
    // He may start with his head up, so the first 0.2 seconds do not count. After that the head
    // must be both rising and clearly above the trunk.
    if (time > 0.2f && head.Velocity().y > 0 && head.WorldCentreOfMass().y > torso.WorldCentreOfMass().y + 0.2f)
        character.ExitState();
}

}  // namespace game
