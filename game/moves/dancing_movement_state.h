// Dances, turning round now and then, until somebody hostile comes to his floor.
#pragma once

#include "game/moves/temporary_movement_state.h"

namespace game {

class DancingMovementState : public TemporaryMovementState {
    DESIGNED(DancingMovementState)
public:
    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;

private:
    static void Twirl(const CharacterMovement& character);
    void NoticeEnemies(CharacterMovement& character);

    float rotateCounter = 0;
    bool _hasNoticed = false;  // and is turning to the fight
};

}  // namespace game
