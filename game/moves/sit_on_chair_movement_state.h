// Sits on an office chair: walks up to it, is held on its seat, works or sleeps there, and gets up at a press.
#pragma once

#include "engine/physics/joint.h"
#include "game/moves/character_movement_state.h"

namespace game {

class SitOnChairMovementState : public CharacterMovementState {
    DESIGNED(SitOnChairMovementState, exitStateName, teleportToSitting, isSleeping)
public:
    void EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) override;
    void RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void PerformAction(CharacterMovement& character, CharacterPhysics& physics, int actionCount,
                       const AnimationMessageData* data) override;  // sits down
    void ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics, float time) override;
    void SetChair(CharacterMovement& character, OfficeChair& chair) override;
    bool IsWorking() const override { return true; }

private:
    void SitAtOnce(CharacterMovement& character, CharacterPhysics& physics);
    void WalkUp(const CharacterMovement& character) const;
    void HoldOnSeat(const CharacterMovement& character);
    void MoveArms(const CharacterMovement& character, const CharacterInput& input);
    void Type(const CharacterMovement& character);
    void GetUp(CharacterMovement& character, CharacterPhysics& physics);
    void ComeForward(const CharacterMovement& character) const;
    void Sleep(const CharacterMovement& character);
    Vec3 SeatOnChair() const;

    std::string exitStateName;       // the clip that gets him up
    bool teleportToSitting = false;  // begins on the chair
    bool isSleeping = false;

    int _sittingActionCount = 0;  // 3 once he sits
    Ref<OfficeChair> _chair;
    Ref<Joint> _chairJoint;
    Vec3 _heldAt = Zero;  // in the chair's space: where the joint holds him, on its way to the seat
    double _exitTime = 0;
    bool _isExiting = false;
    float _leftDownTime = 0, _rightDownTime = 0;  // that a hand is still on its way down, or still up when it types
    bool _hasTeleported = false;
    float _sleepingCounter = 0;
};

}  // namespace game
