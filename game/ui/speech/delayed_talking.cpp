/*
 * Counts down a delay and then makes a character speak once, with a sound, a moving mouth, a turn,
 * a move and perhaps a change to an aggressive mood. OnFrame holds the countdown back while its
 * conditions aren't met, and Speak does the rest in one go. A delay of zero or less means that the
 * line is spent, so nothing repeats even if the component stays.
 */
#include "game/ui/speech/delayed_talking.h"

#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/ui/speech/talking_head.h"

namespace game {

// With _autoTalk on, OnFrame skips IsHeard, so the hero's place and work don't matter, and Speak
// moves the mouth without words.
void DelayedTalking::Setup(float delay, Ref<EffectSoundBank> sound, Ref<CharacterMovementState> movementState) {
    _waitForEnabledAI = false;
    _delay = delay;
    playState = std::move(movementState);
    _voiceLine = std::move(sound);
    _destroyAfterwards = true;
    _becomeAgressive = false;
    _autoTalk = true;
}

void DelayedTalking::OnStart() {
    _character = GetComponent<CharacterMovement>();
    // Standing at x = 3 gives -1, at x = -3 gives 1.
    if (forceFacingDirection == 0) forceFacingDirection = Owner().Position().x >= 0 ? -1 : 1;
    talkingHead = GetComponentInChildren<TalkingHead>(/*includeInactive*/ true);
}

void DelayedTalking::OnFrame() {
    if (Time::SinceSceneLoad() < 0.1 || _delay <= 0 || !_character) return;
    if (_waitForEnabledAI && !IsPuppet() && _character->AI() && !_character->AI()->IsEnabled()) return;
    if (!_autoTalk && !IsHeard()) return;
    // A frame takes off 0.0334 at most, so a delay of 1 lasts at least 30 frames.
    _delay -= Clamp(Time::Delta(), 0.0f, 0.0334f);  // a level that stutters at its start swallows no line
    if (_delay > 0) return;
    const Ref<Unit>& unit = _character->Unit();
    // For a unit of another faction the line is used up in silence: the delay has already run out.
    if (_autoTalk || _onlyIfFaction == FactionType::None || (unit && unit->Faction() == _onlyIfFaction)) Speak();
    if (_destroyAfterwards) Destroy(this);
}

// His brain is on another device, which says what he does with his words.
bool DelayedTalking::IsPuppet() const {
    return _character->Health() && _character->Health()->IsPuppetUnit();
}

// Words wait until the hero stands before him and neither is busy.
bool DelayedTalking::IsHeard() const {
    const Unit* const hero = UnitManager::FindHero();
    if (!hero || !hero->Movement() || !_character->Unit() || !_character->Unit()->IsAlive()) return false;
    if (hero->Floor() != _character->Floor()) return false;
    if (_waitForNotWorkingPlayer && hero->IsBusyWorking()) return false;
    return _autoTalkNew || (!_character->IsBusyWorking() && hero->Movement()->IsEnabled());
}

// It has to be a template: only there does the untaken branch compile for a brain without that
// method.
template <class Brain>
static void Provoke(Brain& brain) {
    if constexpr (requires { brain.TransitionToAgressiveState(); }) brain.TransitionToAgressiveState();
}

void DelayedTalking::Speak() {
    const Ref<RigidBody>& body = _character->Torso();
    EffectSoundBankExtenstions::Play(_voiceLine, body ? body->WorldCentreOfMass() : _character->Position());
    if (talkingHead) {
        if (_autoTalk)
            talkingHead->Talk(0.25f);
        else
            talkingHead->Talk(message);
    }
    // A puppet still sounds and moves his mouth, but facing, move and mood are left alone.
    if (IsPuppet()) return;
    // Who fights already keeps his eyes on his opponent.
    const bool isFighting = _character->AI() && _character->AI()->TargetUnit();
    if (!isFighting) _character->ForceFacingDirection(forceFacingDirection);
    if (playState) _character->PlayMovementState(playState, /*forceInterrupt*/ true, /*comboIndex*/ -1);
    const Ref<Unit>& unit = _character->Unit();
    if (_becomeAgressive && _character->AI() && unit && unit->Faction() == FactionType::Enemy)
        Provoke(*_character->AI());
}

}  // namespace game
