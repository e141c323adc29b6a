/*
 * Lets a character set off a movement, use a thing, be shifted or switch an object on.
 * ImmediatelyCollect says whether this happens without a key and otherwise shows the key sign;
 * Collect does the work, and OnFrame hides the sign again.
 */
#include "game/moves/player_movement_trigger.h"

#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/tower/props/i_usable.h"

namespace game {

void PlayerMovementTrigger::OnCreate() {
    _usable = GetComponentInParents<IUsable>();  // it may stand beside the thing
}

bool PlayerMovementTrigger::ReadyForCollection() const {
    return !_usable || _usable->CanUse();
}

bool PlayerMovementTrigger::ImmediatelyCollect() const {
    if (!ReadyForCollection()) return false;
    if (_automatic) return true;
    if (_pressKeySign) _pressKeySign->SetActive(true);
    // Renewed with each call, so the sign stays for as long as the calls come less than 0.2
    // seconds apart.
    _pressKeySignTime = Time::Now();
    return false;
}

void PlayerMovementTrigger::Collect(CharacterMovement& collector) {
    // With no movement set, it counts as used straight away.
    const bool isUsed = !_movementState || collector.PlayMovementState(_movementState, _forceInterrupt);
    if (isUsed) {
        ++_count;
        ShowCount();
        if (_usable) _usable->Use(collector);
    }
    // From here on only the sound depends on the movement having been taken up.
    if (_teleportCharacterXDist != 0) collector.CharacterPhysics()->TeleportPosition({_teleportCharacterXDist, 0, 0});
    if (_activateObject) _activateObject->SetActive(true);
    if (_pressKeySign) _pressKeySign->SetActive(false);
    if (isUsed) EffectSoundBankExtenstions::Play(_triggerSound, Owner().Position());
    // Last, after everything that works with this object.
    if (!_repeatable) Owner().SetActive(false);
}

void PlayerMovementTrigger::ShowCount() const {
    if (!_counterText) return;
    std::string count = std::to_string(_count);
    // Each test adds one zero: with three digits, 42 becomes 042, and 7 becomes 07 and then 007.
    if (_count < 100 && digits >= 3) count = "0" + count;
    if (_count < 10 && digits >= 2) count = "0" + count;
    _counterText->SetText(count + textSuffix);
}

void PlayerMovementTrigger::OnFrame() {
    if (_pressKeySign && Time::Now() - _pressKeySignTime > 0.2) _pressKeySign->SetActive(false);
}

}  // namespace game
