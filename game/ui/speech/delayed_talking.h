// Somebody says something once, after a moment: on sight of the hero, or as an answer to what was done to him.
#pragma once

#include "game/character/faction_type.h"
#include "game/moves/character_movement_state.h"

namespace game {

class CharacterMovement;
class TalkingHead;

class DelayedTalking : public Component {
    DESIGNED(DelayedTalking, _delay, message, playState, _voiceLine, forceFacingDirection, _waitForEnabledAI,
             _waitForNotWorkingPlayer, _onlyIfFaction, _destroyAfterwards, _becomeAgressive, _autoTalk, _autoTalkNew)
public:
    std::string message;
    Ref<CharacterMovementState> playState;  // what he does with it
    int forceFacingDirection = 0;           // 0: towards the middle of the tower, -1 left, 1 right
    Ref<TalkingHead> talkingHead;

    // For one that was just added to a fighter: it makes a sound whoever is there, and goes.
    void Setup(float delay, Ref<EffectSoundBank> sound, Ref<CharacterMovementState> movementState);

    void OnStart() override;
    void OnFrame() override;

private:
    bool IsPuppet() const;
    bool IsHeard() const;
    void Speak();

    float _delay = 1;
    Ref<EffectSoundBank> _voiceLine;
    bool _waitForEnabledAI = true;
    bool _waitForNotWorkingPlayer = false;
    FactionType _onlyIfFaction = FactionType::None;  // none: whatever side he is on
    bool _destroyAfterwards = false;
    bool _becomeAgressive = true;
    bool _autoTalk = false;     // a sound without words, whoever is there
    bool _autoTalkNew = false;  // says his words also while he or the hero is busy

    Ref<CharacterMovement> _character;
};

}  // namespace game
