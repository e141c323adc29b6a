/*
 * Decides on entry whether he lies on his front or his back, and picks the clip to match. RunState
 * levers the trunk up for a short time, and an action in the clip ends that and hands him over to
 * the forces that hold him upright.
 */
#include "game/moves/hurt/get_up_movement_state.h"

#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"

namespace game {

void GetUpMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    // Lying on the side counts as the front, too: only a chest pointing more than about 19 degrees
    // above level means the back.
    gettingUpFromFront = character.Torso()->Owner().ForwardAxis().y < 0.33f;
    gettingUpFromBack = !gettingUpFromFront;
    // Chosen before the base's EnterState, so that the right clip is already set there.
    fullBodyAnimationState = gettingUpFromFront ? getUpFrontAnimationState : getUpBackAnimationState;
    SlowMovementMovementState::EnterState(character, input, physics);
    if (gettingUpFromBack) physics.SetMaintainHeightOffset(maintainHeightOffset - 0.12f);
}

void GetUpMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                  float time) {
    SlowMovementMovementState::RunState(character, input, physics, time);
    if (time >= correctionTime || !(gettingUpFromFront || gettingUpFromBack)) return;
    const float push = correctionForce * Time::Delta();
    RigidBody& torso = *character.Torso();
    // Opposite pushes at both ends turn the trunk, and the stronger one lifts it a little. At a
    // push of 4 that is 4.8 up against 4 down.
    torso.AddForceAtLocal(Up * (gettingUpFromBack ? 1.2f * push : -push), Forward, ForceMode::VelocityChange);
    torso.AddForceAtLocal(Up * (gettingUpFromBack ? -push : 1.2f * push), -Forward, ForceMode::VelocityChange);
}

void GetUpMovementState::PerformAction(CharacterMovement&, CharacterPhysics& physics, int,
                                       const AnimationMessageData*) {
    // With both flags down, RunState stops pushing even before correctionTime is over.
    gettingUpFromFront = gettingUpFromBack = false;
    physics.SetHoldUprightForce(1);
    physics.SetMaintainHeightComponents(true);
}

}  // namespace game
