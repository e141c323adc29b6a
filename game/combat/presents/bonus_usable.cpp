/*
 * Use hides the object first, which makes CanUse false, then plays and hands out whichever moves
 * are set and switches the linked objects. Until then, OnFrame counts down to waking
 * _activateAfterDelay.
 */
#include "game/combat/presents/bonus_usable.h"

#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/progression/move_manager.h"

namespace game {

void BonusUsable::Use(CharacterMovement& character) {
    Owner().SetActive(false);
    if (_playMovementState) character.PlayMovementState(_playMovementState, /*forceInterrupt*/ true);
    if (MoveManager* const moves = MoveManager::Find()) {
        if (_addMovementState)
            moves->AddMoveToListAtCurrentPosition(*_addMovementState, character, /*isTemporary*/ false);
        if (_addTemporaryMovementState)
            moves->AddMoveToListAtCurrentPosition(*_addTemporaryMovementState, character, /*isTemporary*/ true);
    }
    // A delay of zero, or one that has already run out, wakes the object at once with the use.
    if (_delay <= 0 && _activateAfterDelay) _activateAfterDelay->SetActive(true);
    if (_deactivateObject) _deactivateObject->SetActive(false);
}

void BonusUsable::OnFrame() {
    if (!_activateAfterDelay || _activateAfterDelay->IsActive()) return;
    _delay -= Time::Delta();
    if (_delay <= 0) _activateAfterDelay->SetActive(true);
}

}  // namespace game
