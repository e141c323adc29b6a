/*
 * Sets the animator's speed when the move begins and puts it back to 1 when it ends.
 */
#include "game/moves/adjust_animation_speed_movement_state.h"

#include "engine/core/random.h"
#include "game/character/character_physics.h"
#include "game/progression/player_promotion.h"

namespace game {

void AdjustAnimationSpeedMovementState::EnterState(CharacterMovement& character, CharacterInput& input,
                                                   CharacterPhysics& physics) {
    SlowMovementMovementState::EnterState(character, input, physics);
    // The random part spreads evenly to both sides: with speedM 1 and a variation of 0.2 the
    // result lies between 0.8 and 1.2, before the addition for difficulty 1 or 2.
    float speed = speedM + randomVarSpeedM * (1 - 2 * Random::Unit());
    if (PlayerPromotion::difficultyLevel == 2) speed += difficulty2AdditionalSpeedM;
    if (PlayerPromotion::difficultyLevel == 1) speed += difficulty1AdditionalSpeedM;
    if (physics.animator) physics.animator->speed = speed;
}

void AdjustAnimationSpeedMovementState::ExitState(CharacterMovement& character, CharacterInput& input,
                                                  CharacterPhysics& physics, float time) {
    // The animator outlives the move, so later clips would otherwise keep this speed.
    if (physics.animator) physics.animator->speed = 1;
    SlowMovementMovementState::ExitState(character, input, physics, time);
}

}  // namespace game
