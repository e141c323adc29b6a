// Has somebody who stands in the scene sit, sleep, dance or do something else from its beginning, or plays a move on
// demand.
#pragma once

#include "game/moves/character_movement_state.h"
#include "game/names.h"

namespace game {

class OfficeChair;
class WaitUntilPlayerArrives;

enum class IdleType { None, Sit, Random, Sleep, Stand, Dance };
ENUM_NAMES(IdleType, None, Sit, Random, Sleep, Stand, Dance)

class PlayAnimation : public Component {
    DESIGNED(PlayAnimation, _movementState, forceFacingDirection, _observeWaitingUntilPlayerHasArrived, officeChair,
             idleType)
public:
    static constexpr int CallOrder = 10;  // after the figure that it moves

    int forceFacingDirection = 0;  // 0: as he stands
    IdleType idleType = IdleType::None;

    void Setup(Ref<CharacterMovementState> movementState);
    void PlayMove();
    const Ref<OfficeChair>& OfficeChairRef() const { return officeChair; }

    void OnStart() override;
    void OnFrame() override;

private:
    void SitDownInFinishedOffice();
    void ChooseState();
    Ref<OfficeChair> FindChair() const;
    void SitOn(OfficeChair& chair);

    Ref<CharacterMovementState> _movementState;
    bool _observeWaitingUntilPlayerHasArrived = true;
    Ref<OfficeChair> officeChair;  // where there is none near him

    Ref<CharacterMovement> _character;
    Ref<WaitUntilPlayerArrives> _wait;
    bool _hasPlayed = false, _hasSeated = false;
};

}  // namespace game
