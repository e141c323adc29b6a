#include "game/ui/speech/delayed_talking.h"

#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/ui/speech/talking_head.h"

namespace game {

void DelayedTalking::Setup(float delay, Ref<EffectSoundBank> sound, Ref<CharacterMovementState> movementState) {
    _delay = delay;
    _voiceLine = std::move(sound);
    playState = std::move(movementState);
    _isReady = true;
}

void DelayedTalking::OnFrame() {
    if (!_isReady || (_delay -= Time::Delta()) > 0) return;
    Destroy(this);
    auto* const character = GetComponent<CharacterMovement>();
    if (!character) return;
    EffectSoundBankExtenstions::Play(_voiceLine, character->Position());
    if (auto* const head = GetComponentInChildren<TalkingHead>(/*includeInactive*/ true)) head->Talk(0.25f);
    if (playState) character->PlayMovementState(playState, /*forceInterrupt*/ true);
}

}  // namespace game
