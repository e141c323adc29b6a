/*
 * Steers a short flight: the held direction and the facing side make up a sideways speed that the
 * torso is drawn towards, until 0.3 seconds are over.
 */
#include "game/moves/hurt/thrown_movement_state.h"

#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"

namespace game {

void ThrownMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    CharacterMovementState::EnterState(character, input, physics);
    // The legs are corrected only while he steers to neither side; RunState asks again in each
    // step.
    physics.SetLegCorrection(!input.HoldingLeft() && !input.HoldingRight());
}

void ThrownMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                   float time) {
    character.CalculateFacingDirection();
    // Facing right, he gets 11 when steering right, -17 when steering left and -3 with nothing
    // held, so he drifts backwards by himself.
    const float speed = 14 * input.HeldDirection().x - 3 * static_cast<float>(character.FacingDirection());
    ChaseVelocityX(*character.Torso(), speed, Time::Delta() * 24);
    physics.SetLegCorrection(!input.HoldingLeft() && !input.HoldingRight());
    if (time > 0.3f) character.ExitState();
}

}  // namespace game
