// A head that speaks: its mouth moves for as long as the words take.
#pragma once

#include "game/names.h"

namespace game {

class TalkingHead : public Component {
    DESIGNED(TalkingHead, _isMute)
public:
    void Talk(float time);  // without words
    void Talk(const std::string& text);
    bool IsTalking() const { return _talkTime > 0; }

    void OnFrame() override;

private:
    bool _isMute = false;
    float _talkTime = 0;  // seconds left
};

}  // namespace game
