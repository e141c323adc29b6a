// Climbs a ladder rung by rung: the hips are drawn up or down, and the hands pull themselves to the rungs.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class ClimbingMovementState : public CharacterMovementState {
    DESIGNED(ClimbingMovementState, ladderClimbSound, _climbRate, _climbUpRate)
public:
    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void SetLadder(CharacterMovement& character, Ladder& ladder) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;

private:
    void MoveAlong(CharacterMovement& character, const CharacterInput& input) const;
    bool ClimbUp(CharacterMovement& character);    // false at the top, where he leaves it
    bool ClimbDown(CharacterMovement& character);  // false at the bottom
    void PassHatch(const CharacterMovement& character, CharacterPhysics& physics);
    void TakeRung(const CharacterMovement& character, bool withLeftHand);
    void PullHands(const CharacterMovement& character) const;
    bool IsLadderAt(Vec3 position) const;
    void ConsiderLettingGo(CharacterMovement& character, CharacterInput& input);

    Ref<EffectSoundBank> ladderClimbSound;
    float _climbRate = 0.3f;    // seconds a rung on the way down
    float _climbUpRate = 0.1f;  // and on the way up

    Ref<Ladder> _ladder;
    Ref<SceneObject> _leftArmTransform, _rightArmTransform;  // the rungs that the hands hold
    float _armCounter = 0;
    int _rungIndex = -8;
    bool _isInHatch = false;
};

}  // namespace game
