// Comes out of an elevator or a door: waits inside until it is open, then walks to the fight, his face to the viewer.
#pragma once

#include "game/moves/move_in_z_movement_state.h"

namespace game {

class WalkOutMovementState : public MoveInZMovementState {
    DESIGNED(WalkOutMovementState, walkClip)
public:
    void WaitFor(float seconds) { _wait = seconds; }

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;

private:
    void StepAside(const CharacterMovement& character) const;

    std::string walkClip = "Run";  // after the state's own clip, which is for the wait
    float _wait = 0;
    bool _walks = false;
};

}  // namespace game
