/*
 * Throws one punch by driving one hand forward and the other back while the torso runs on or
 * stops. EnterState chooses the hands, RunState pulls them towards their speeds, and PerformAction
 * gives the fist its full speed at once and notes the time. From that time RunState reckons when
 * the next punch may cut in.
 */
#include "game/moves/attacks/punch_movement_state.h"

#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"
#include "game/combat/effects/effects_controller.h"

namespace game {

void PunchMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    CharacterMovementState::EnterState(character, input, physics);
    // Even means left, odd right. Facing right, move index 0 gives the left fist; facing left it
    // becomes 1 and gives the right one.
    punchIndex = character.MoveIndex() + (character.FacingDirection() <= 0 ? 1 : 0);
    const bool isRight = punchIndex % 2 != 0;
    const std::string& clip = isRight ? fullBodyAnimationState2 : fullBodyAnimationState;
    // The base has already started fullBodyAnimationState; for a right punch this replaces it.
    if (!clip.empty() && physics.animator) physics.animator->Play(clip);
    _punchingFist = isRight ? character.RightHand() : character.LeftHand();
    _otherFist = isRight ? character.LeftHand() : character.RightHand();
    EffectsController* const effects = EffectsController::Find();
    if (input.HoldingLeftOrRight() && effects)
        effects->MakeSparks(character.Torso()->WorldCentreOfMass(),
                            {9.0f * static_cast<float>(character.FacingDirection()), 0, 0});
}

void PunchMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics&, float time) {
    const float step = Time::Delta();
    const float facing = static_cast<float>(character.FacingDirection());
    if (_punchingFist) ChaseVelocity(*_punchingFist, {punchSpeed * facing, 0, 0}, step * 14);
    if (_otherFist) ChaseVelocity(*_otherFist, {-punchSpeed * facing, 0, 0}, step * 9);
    // Either key makes him run the way he faces, not the way of the key. Without one he stops at
    // twice the rate.
    if (input.HoldingLeft() || input.HoldingRight())
        ChaseVelocityX(*character.Torso(), character.RunSpeed() * facing, step * 12);
    else
        ChaseVelocityX(*character.Torso(), 0, step * 24);
    // Counted from the swing, not from the start of the move: before PerformAction has run,
    // nothing here opens the move to interruption, and it ends at 0.35 s.
    if (hasSwung && Time::Now() - swingTime > 0.04) canInterrupt = canInterruptWithSameState = true;
    if (time > 0.35f) character.ExitState();
}

void PunchMovementState::PerformAction(CharacterMovement& character, CharacterPhysics&, int,
                                       const AnimationMessageData*) {
    if (_punchingFist) _punchingFist->SetVelocity({punchSpeed * static_cast<float>(character.FacingDirection()), 0, 0});
    swingTime = Time::Now();
    hasSwung = true;
}

}  // namespace game
