// A boss rises into the air and calls his staff up: workers come from below the floor, behind the fight, and fly at the
// hero. The first action of the clip lifts him off, each further one calls as many as its record's size says.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class AscendMovementState : public CharacterMovementState {
    DESIGNED(AscendMovementState, ascendencyTime, slowAmount, ascendHeight, blastOffSpeed, humanProjectileState,
             enemyPrefab)
public:
    float ascendencyTime = 6;
    float slowAmount = 20;      // the share of the speed lost a second, at the start
    float ascendHeight = 6.5f;  // off the ground
    float blastOffSpeed = 10;
    Ref<CharacterMovementState> humanProjectileState;  // of those who are called
    Ref<Template> enemyPrefab;

    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void PerformAction(CharacterMovement& character, CharacterPhysics& physics, int actionCount,
                       const AnimationMessageData* data) override;

private:
    static float HeightOffGround(const CharacterMovement& character);  // the least here and 10 to both sides
    void CallStaff(CharacterMovement& character, int count) const;
    void CallWorker(Vec3 position) const;
    void Hover(CharacterMovement& character, CharacterPhysics& physics, float time);
    static void StayCentral(CharacterMovement& character);
    static void FaceHero(CharacterMovement& character);

    bool _hasBlastedOff = false, _hasRisen = false;
};

}  // namespace game
