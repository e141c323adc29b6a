// What somebody says when a clip lets him speak: one line after the other, whoever asks; the last one again and again.
#pragma once

#include "game/moves/character_movement_state.h"

namespace game {

class AnimationMessageSpeachData : public Asset {
    DESIGNED(AnimationMessageSpeachData, phrases, playMovementState, _talkCount)
public:
    std::vector<std::string> phrases;
    Ref<CharacterMovementState> playMovementState;  // while he says it

    std::string GetNextPhrase();  // nothing, without lines
    int TalkCount() const { return _taken; }

    void OnLoad() override { _taken = _talkCount; }

private:
    int _talkCount = 0;  // lines that are skipped at first
    int _taken = 0;
};

}  // namespace game
