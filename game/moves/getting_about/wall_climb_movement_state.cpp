/*
 * Drives a climb on top of the ordinary run control. Entry notes which way he was steered, and
 * each step then checks for a jump, for letting go and for the wall itself before it pushes him
 * up.
 */
#include "game/moves/getting_about/wall_climb_movement_state.h"

#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"

namespace game {

void WallClimbMovementState::EnterState(CharacterMovement& character, CharacterInput& input,
                                        CharacterPhysics& physics) {
    MobileMovementState::EnterState(character, input, physics);
    _clingingLeft = input.HoldingLeft();
    _clingingRight = input.HoldingRight();
}

void WallClimbMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                      float time) {
    MobileMovementState::RunState(character, input, physics, time);
    // The base step may already have ended this state, and nothing below may act for a state that
    // is no longer current.
    if (character.CurrentMovementState() != this) return;
    if (input.PressJumpFixedUpdate()) {
        ReleaseControl();
        return character.TryJump();
    }
    // For the first 0.2 seconds only a jump is heeded here; letting go and climbing come later.
    if (time < 0.2f) return;
    if ((_clingingLeft && !input.HoldingLeft()) || (_clingingRight && !input.HoldingRight()))
        return character.ExitState();

    RigidBody& torso = *character.Torso();
    const Vec3 wall(input.HeldDirection().x, 0, 0);
    if (!character.IsNearWall(wall, 0.4f, 1) && !character.IsNearWall(wall, 0.8f, 1)) {
        // Both probes above have missed. If the lower one still hits, he has reached the edge and
        // gets a last lift, whatever his mass.
        if (character.IsNearWall(wall, -0.25f, 1))
            torso.AddForce(Up * 8.0f, ForceMode::VelocityChange);  // over the top
        return character.ExitState();
    }
    const Vec3 v = torso.Velocity();
    // Takes away sliding down but leaves any speed upwards.
    if (v.y < 0) torso.SetVelocity({v.x, 0, v.z});
    const float into = input.HoldingLeft() ? -100.0f : 100.0f;
    torso.AddForce((Up * upwardClimbForce + Right * into) * Time::Delta(), ForceMode::Impulse);
}

}  // namespace game
