#include "game/ui/speech/talking_head.h"

#include "engine/core/time.h"

namespace game {

void TalkingHead::Talk(float time) {
    if (!_isMute) _talkTime = time;
}

void TalkingHead::Talk(const std::string& text) {
    Talk(0.5f + 0.045f * static_cast<float>(text.size()));
}

void TalkingHead::OnFrame() {
    _talkTime = std::max(0.0f, _talkTime - Time::Delta());
}

}  // namespace game
