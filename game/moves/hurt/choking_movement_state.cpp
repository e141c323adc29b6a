/*
 * Plays a choking fit that differs each time and may end in a collapse. Entry draws the moment of
 * the possible fall, the strength of the spine and the pace of the clip. RunState makes one
 * attempt to fall when that moment has passed, and Collapse then loosens the joints and twists the
 * trunk. On the way out the animator gets its normal pace back.
 */
#include "game/moves/hurt/choking_movement_state.h"

#include "engine/core/random.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/add_torque_for_time.h"
#include "game/character/forces/body_forces.h"

namespace game {

void ChokingMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    TemporaryMovementState::EnterState(character, input, physics);
    // With the default of 1.8, the attempt comes between 0.72 and 2.34 seconds.
    tryFallOverTime *= 0.4f + 0.9f * Random::Unit();
    physics.SetSpineJointForces(spineJointFollowForceM * fullBodyJointFollowForceM * (Random::Unit() + 0.5f));
    // Between 0.66 and just under full pace. The animator is the character's, not this state's, so
    // ExitState must set it back.
    const float pace = 0.66f + 0.334f * Random::Unit();
    if (physics.animator) physics.animator->speed = pace;
}

void ChokingMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                    float time) {
    TemporaryMovementState::RunState(character, input, physics, time);
    // The flag is touched only once the time is over, as the left side is tested first. From then
    // on it blocks a second draw.
    if (time <= tryFallOverTime || std::exchange(_hasTriedToFallOver, true)) return;
    if (Random::Unit() < chanceToFallOver) Collapse(character, physics);
}

void ChokingMovementState::Collapse(CharacterMovement& character, CharacterPhysics& physics) {
    const float all = fullBodyJointFollowForceM;
    physics.SetLegJointForces(legJointFollowForceM * all * (0.2f + 0.8f * Random::Unit()));
    // The spine keeps 10 to 30 percent, while legs, head and arms may keep up to all of theirs, so
    // the trunk gives way most surely.
    physics.SetSpineJointForces(spineJointFollowForceM * all * (0.1f + 0.2f * Random::Unit()));
    physics.SetHeadJointForces(headJointFollowForceM * all * (0.2f + 0.8f * Random::Unit()));
    physics.SetArmsJointForces(armsJointFollowForceM * all * (0.2f + 0.8f * Random::Unit()));
    // Holding the height and correcting the legs would work against the fall.
    physics.SetMaintainHeightComponents(false);
    physics.SetLegCorrection(false);
    duration += 1;
    SceneObject& torso = character.Torso()->Owner();
    // Six times in ten he twists about the upright axis, otherwise he tips over forwards or
    // backwards.
    if (Random::Unit() < 0.6f)
        AddTorqueForTime::AddTorque(torso, SnapAxis::Y, 8 * Random::Unit() - 4, 0.4f, 0);
    else
        AddTorqueForTime::AddTorque(torso, SnapAxis::X, 12 * Random::Unit() - 6, 0.6f, 0);
}

// Runs in every step from the end on until something else is chosen.
void ChokingMovementState::ConsiderExitingState(CharacterMovement& character, CharacterInput& input,
                                                CharacterPhysics& physics, float time) {
    TemporaryMovementState::ConsiderExitingState(character, input, physics, time);
    // Lying means near the ground with the trunk tilted by more than 60 degrees.
    const bool lies = !character.IsInAir(0.9f) && character.Torso()->Owner().UpAxis().y < 0.5f;
    // With a getUpState, a man who lies is left to the base's decision alone. The call names its
    // class because the override below only resets the pace and does not pass on to the base.
    if (!getUpState || !lies) CharacterMovementState::ExitState(character, input, physics, time);
}

void ChokingMovementState::ExitState(CharacterMovement&, CharacterInput&, CharacterPhysics& physics, float) {
    if (physics.animator) physics.animator->speed = 1;
}

}  // namespace game
