// How somebody who was just sent onto a floor comes in: in which state, and how fast.
#pragma once

#include "game/names.h"

namespace game {

class CharacterMovement;
class CharacterMovementState;

// The velocity is that of who starts on the left; on the right he goes the other way.
void StepIn(CharacterMovement& fighter, CharacterMovementState* startState, Vec3 velocity);

}  // namespace game
