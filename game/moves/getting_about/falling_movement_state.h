// Off his feet: falling, tumbling, thrown high. Ends when he lies still enough to get up.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class FallingMovementState : public CharacterMovementState {
    DESIGNED(FallingMovementState, minTime, convertLegMovementToUpwardsMovement, getUpState, relaxState,
             releaseElectricity, slowForTime, cannotBeInterruptedByDamage, repeatVocalSound, repeatVocalDelay)
public:
    float minTime = 0;
    bool convertLegMovementToUpwardsMovement = false;    // the legs fly up from under him
    Ref<CharacterMovementState> getUpState, relaxState;  // the second while he is stunned
    bool releaseElectricity = false;                     // the shock that threw him hurts when it is over
    float slowForTime = 0;
    bool cannotBeInterruptedByDamage = false;
    bool repeatVocalSound = false;
    float repeatVocalDelay = 0.8f;

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void PerformAction(CharacterMovement& character, CharacterPhysics& physics, int actionCount,
                       const AnimationMessageData* data) override;
    bool CannotBeInterruptedByDamage() const override { return cannotBeInterruptedByDamage; }

private:
    void ConsiderLanding(CharacterMovement& character, float time);
    void WaitForNextCry();

    float repeatVocalTriggerTime = 0;
};

}  // namespace game
