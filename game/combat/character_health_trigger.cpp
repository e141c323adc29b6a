/*
 * Watches the Health beside it from frame to frame and sets off a chosen set of effects when it
 * has dropped a given number of times, fallen to a share, or ended. OnFrame notices the drop,
 * CountDrop decides which conditions it meets, and each Trigger starts its own TriggerRoutine, so
 * one blow can start several. The routine waits out the delay and then goes through the effects in
 * a fixed order, skipping those not set. Of these only the move is held back by MayMove once he is
 * dead.
 */
#include "game/combat/character_health_trigger.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/health.h"
#include "game/combat/presents/present_spawner.h"
#include "game/combat/time_manager.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/scenery/colors_controller.h"
#include "game/ui/speech/talking_head.h"
#include "game/ui/story/scene_fade_out_wipe.h"
#include "game/ui/story/victory_screen.h"

namespace game {

void CharacterHealthTrigger::OnStart() {
    _health = GetComponent<Health>();
    _character = GetComponent<CharacterMovement>();
    const LevelGenerator* const tower = LevelGenerator::Find();
    if (_character && tower) _floor = tower->GetFloor(_character->Position().y);
}

void CharacterHealthTrigger::OnFrame() {
    if (!_health || !_isAlive) return;
    const float now = _health->CurrentHealth();
    // Not at the start: others may raise the health in theirs.
    if (!std::exchange(_hasLooked, true)) _currentHealth = now;
    // After the first look _currentHealth only goes down: after a fall to 50 and healing to 80, a
    // blow to 60 is no drop, but one to 40 is. Several blows between two frames count as one.
    if (now < _currentHealth) {
        CountDrop();
        _currentHealth = now;
    }
    // Comes after CountDrop, so the last blow also counts as a drop. Clearing _isAlive makes the
    // death fire once and ends the watching.
    if (_triggerWhenDead && !_health->IsAlive()) {
        _isAlive = false;
        Trigger();
    }
}

void CharacterHealthTrigger::CountDrop() {
    ++_hurtCount;
    const bool* const counts[] = {&_triggerWhenHurt,       &_triggerWhenHurtTwice, &_triggerWhenHurtThrice,
                                  &_triggerWhenHurtFourth, &_triggerWhenHurtFifth, &_triggerWhenHurtSixth};
    // The first drop reads counts[0], the sixth counts[5]; from the seventh on, the bound check
    // keeps the index inside the array.
    if (_hurtCount <= static_cast<int>(std::size(counts)) && *counts[_hurtCount - 1]) Trigger();

    struct Share {
        // A reference to the member, not a copy: clearing it below is what makes a share fire only
        // once.
        bool& isSet;
        float most;
    };
    const Share shares[] = {{_triggerWhenThreeQuartersHealth, 0.75f}, {_triggerWhenTwoThirdsHealth, 0.666f},
                            {_triggerWhenHalfHealth, 0.5f},           {_triggerWhenThirdHealth, 0.33f},
                            {_triggerWhenQuarterHealth, 0.25f},       {_triggerWhenFifthHealth, 0.2f},
                            {_triggerWhenSixthHealth, 0.1667f}};
    for (const Share& share : shares) {
        // One drop may pass several shares: from 0.8 to 0.3 with the half and the third set, both
        // fire.
        if (!share.isSet || _health->NormalizedHealth() > share.most) continue;
        share.isSet = false;
        if (&share.isSet == &_triggerWhenThirdHealth) Log::Debug("Trigger at third health ");
        Trigger();
    }
}

void CharacterHealthTrigger::Trigger() {
    StartRoutine(TriggerRoutine());
}

// ---- what happens

Routine CharacterHealthTrigger::TriggerRoutine() {
    if (_delay > 0) co_await Seconds(_delay);
    // Asked after the delay, as he may be gone by then.
    if (!_character) co_return;
    PlayMove();
    if (!_playSpeech.empty()) Speak();
    if (_playSound) EffectSoundBankExtenstions::Play(_playSound, _character->Head()->Owner().Position());
    if (_endLevel) EndLevel();
    if (_spawnPresent) SpawnPresent();
    if (_becomeEnemy) BecomeEnemy();
    ChangeMoves();
    TimeManager* const clock = TimeManager::Find();
    if (_timeSlow && clock) clock->LerpTimeScaleTo(0.1f);
    if (_victory) StartVictory();
    ColorsController* const colours = ColorsController::Find();
    if (_colorProfile && colours) colours->StartTransition(_colorProfile);
    SteerCamera();
}

// One heavy blow may take him past all that he would have done on the way: he would get up again, and stand there dead.
// What he does at his death is another matter.
bool CharacterHealthTrigger::MayMove() const {
    // Once OnFrame has cleared _isAlive for his death, having no health left no longer forbids the
    // move.
    return _character && ((_health && _health->IsAlive()) || !_isAlive);
}

void CharacterHealthTrigger::PlayMove() {
    if (!_playMovementState || !MayMove()) return;
    Log::Debug("Play movement state  " + _playMovementState->Name());
    _character->PlayMovementState(_playMovementState, /*forceInterrupt*/ true);
    if (_playMovementState->takeFullControl) StartRoutine(HoldMovementState(_playMovementState));
}

// Blows that land in the same moment would end it at once.
Routine CharacterHealthTrigger::HoldMovementState(State state) {
    co_await EndOfFrame();
    // For a quarter of a second any other state is replaced again at the end of the frame; MayMove
    // can end this sooner.
    for (const double until = Time::Now() + 0.25; Time::Now() < until && MayMove();) {
        if (_character->CurrentMovementState() != state) {
            Log::Debug("Force Play state " + state->Name());
            _character->PlayMovementState(state, /*forceInterrupt*/ true);
        }
        co_await EndOfFrame();
    }
}

void CharacterHealthTrigger::Speak() const {
    if (_character->talkingHead) _character->talkingHead->Talk(_playSpeech);
}

void CharacterHealthTrigger::EndLevel() const {
    Log::Info("End level ");
    if (SceneFadeOutWipe* const wipe = SceneFadeOutWipe::Find()) wipe->FadeOut(&_character->Head()->Owner());
}

void CharacterHealthTrigger::SpawnPresent() const {
    Log::Debug("Spawn Present ");
    if (PresentSpawner* const presents = PresentSpawner::Find())
        presents->SpawnPresent(_floor.Get(), /*forceHealth*/ false);
}

void CharacterHealthTrigger::BecomeEnemy() const {
    if (!_character->Unit()) return;
    _character->Unit()->AssignNewFaction(FactionType::Enemy, 100000, /*revertWhenNoHostilesLeft*/ false);
    if (_character->CharacterColors()) _character->CharacterColors()->Flash();
    if (!_character->AI()) return;
    _character->AI()->LookForEnemy();
    _character->AI()->TransitionToAgressiveState();
}

void CharacterHealthTrigger::ChangeMoves() const {
    if (!_newCloseRangeMoves.empty() || !_newLongRangeMoves.empty()) {
        Log::Debug("Change moves ");
        // One filled list is enough to get here, and both are handed over, so the other may be
        // empty.
        if (_character->AI()) _character->AI()->ChangeOverridenAttacks(_newCloseRangeMoves, _newLongRangeMoves);
    }
    if (!_newExitStunMoves.empty()) {
        Log::Debug("Change exit stun moves ");
        _character->ChangeExitStunMoves(_newExitStunMoves);
    }
}

void CharacterHealthTrigger::StartVictory() const {
    const Unit* const hero = UnitManager::FindHero();
    // Without a hero who has both movement and health the screen doesn't start either; otherwise
    // he is made invulnerable before it does.
    if (!hero || !hero->Movement() || !hero->Health()) return;
    hero->Movement()->SetStunInvulnerabilityTime(10000);
    hero->Health()->SetInvulnerable(10000);
    if (VictoryScreen* const screen = VictoryScreen::Find()) screen->StartVictory();
}

void CharacterHealthTrigger::SteerCamera() const {
    CameraFloorMovement* const movement = CameraFloorMovement::Find();
    if (!movement) return;
    if (_cameraFollow) movement->SetForceFollowTransform(_character->Torso()->Owner());
    // Comes last, so the release wins when both are set.
    if (_cameraFollowRelease) movement->SetForceFollowTransform(nullptr);
}

}  // namespace game
