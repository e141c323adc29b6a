// What a boss does when he is hurt for the n-th time, has only so much health left, or dies: a move, a line of speech,
// other attacks, a present, the end of the level.
#pragma once

#include "engine/core/routine.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class CharacterMovementState;
class ColorsProfile;
class EffectSoundBank;
class FloorHolder;
class Health;

class CharacterHealthTrigger : public Component {
    DESIGNED(CharacterHealthTrigger, _triggerWhenHurt, _triggerWhenHurtTwice, _triggerWhenHurtThrice,
             _triggerWhenHurtFourth, _triggerWhenHurtFifth, _triggerWhenHurtSixth, _triggerWhenDead,
             _triggerWhenThreeQuartersHealth, _triggerWhenTwoThirdsHealth, _triggerWhenHalfHealth,
             _triggerWhenThirdHealth, _triggerWhenQuarterHealth, _triggerWhenFifthHealth, _triggerWhenSixthHealth,
             _delay, _endLevel, _spawnPresent, _playSpeech, _playSound, _playMovementState, _becomeEnemy, _timeSlow,
             _victory, _newCloseRangeMoves, _newLongRangeMoves, _newExitStunMoves, _colorProfile, _cameraFollow,
             _cameraFollowRelease)
    OPERATIONS(CharacterHealthTrigger, Trigger)
    using State = Ref<CharacterMovementState>;

public:
    void Trigger();

    void OnStart() override;
    void OnFrame() override;

private:
    void CountDrop();
    Routine TriggerRoutine();
    Routine HoldMovementState(State state);
    bool MayMove() const;
    void PlayMove();
    void Speak() const;
    void EndLevel() const;
    void SpawnPresent() const;
    void BecomeEnemy() const;
    void ChangeMoves() const;
    void StartVictory() const;
    void SteerCamera() const;

    // ---- when; the shares of health fire once
    bool _triggerWhenHurt = false, _triggerWhenHurtTwice = false, _triggerWhenHurtThrice = false,
         _triggerWhenHurtFourth = false, _triggerWhenHurtFifth = false, _triggerWhenHurtSixth = false;
    bool _triggerWhenDead = false;
    bool _triggerWhenThreeQuartersHealth = false, _triggerWhenTwoThirdsHealth = false, _triggerWhenHalfHealth = false,
         _triggerWhenThirdHealth = false, _triggerWhenQuarterHealth = false, _triggerWhenFifthHealth = false,
         _triggerWhenSixthHealth = false;

    // ---- what
    float _delay = 0;
    bool _endLevel = false;
    bool _spawnPresent = false;
    std::string _playSpeech;
    Ref<EffectSoundBank> _playSound;
    State _playMovementState;
    bool _becomeEnemy = false;
    bool _timeSlow = false;
    bool _victory = false;
    std::vector<State> _newCloseRangeMoves, _newLongRangeMoves, _newExitStunMoves;
    Ref<ColorsProfile> _colorProfile;  // the sky takes sides
    bool _cameraFollow = false, _cameraFollowRelease = false;

    Ref<Health> _health;
    Ref<CharacterMovement> _character;
    Ref<FloorHolder> _floor;   // that he came on
    float _currentHealth = 0;  // at the last drop
    bool _hasLooked = false;
    bool _isAlive = true;
    int _hurtCount = 0;
};

}  // namespace game
