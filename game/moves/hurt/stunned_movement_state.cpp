/*
 * Waits out the stun and then chooses what follows. While it lasts, the upright and facing forces
 * may sink step by step; afterwards the dead leave the state first, then speed decides on a
 * tumble, lying down on getting up, and the rest simply go on.
 */
#include "game/moves/hurt/stunned_movement_state.h"

#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"
#include "game/combat/health.h"

namespace game {

void StunnedMovementState::RunState(CharacterMovement& character, CharacterInput&, CharacterPhysics& physics, float) {
    if (decreaseUprightness) {
        // Goes towards 0 from either side and stops there: 0.01 less a step of 0.02 gives 0, not
        // -0.01, which would turn the force round.
        const auto sink = [](float value) {
            return value > 0 ? std::max(0.0f, value - Time::Delta()) : std::min(0.0f, value + Time::Delta());
        };
        // Written back to the fields, as the next step goes on from there.
        holdUprightForceM = sink(holdUprightForceM);
        facingDirectionM = sink(facingDirectionM);
        physics.SetHoldUprightForce(holdUprightForceM);
        physics.SetFacingForceM(facingDirectionM);
    }
    if (character.IsStunned()) return;
    // Some die of a slap or a kick that they still take in full. Then they drop; only the living get up.
    if (character.Health() && !character.Health()->IsAlive()) return character.ExitState();
    const RigidBody& torso = *character.Torso();
    // Asked before getting up, as a body still moving fast may also be low and tilted.
    if (tumbleState && Length(torso.Velocity()) > 7)
        character.PlayMovementState(tumbleState, /*forceInterrupt*/ true);
    else if (getUpState && !character.IsInAir(0.9f) && torso.Owner().UpAxis().y < 0.5f)
        character.PlayMovementState(getUpState, /*forceInterrupt*/ true);
    else
        character.ExitState();
}

}  // namespace game
