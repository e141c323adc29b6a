// A head that speaks: in place of the closed one stand two halves that open and shut for as long as the words take.
#pragma once

#include "engine/render/renderer.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class SpeechBubble;

class TalkingHead : public Component {
    DESIGNED(TalkingHead, _bubble, _sphereRenderer, _topHalfPivot, _topHalfHolder, _bottomHalfPivot, _mouthAnimateSpeed,
             _isMute)
public:
    void Talk(float time);  // without words
    void Talk(const std::string& text);
    void ResetMouthForPuppet();
    bool IsTalking() const { return _talkTime > 0; }

    void OnStart() override;
    void OnFrame() override;

private:
    void TryHisLine();
    void Close();
    void Open(bool isOpen);

    Ref<SpeechBubble> _bubble;
    Ref<Renderer> _sphereRenderer;                                     // the closed head
    Ref<SceneObject> _topHalfPivot, _topHalfHolder, _bottomHalfPivot;  // the holder is below its pivot
    float _mouthAnimateSpeed = 19;
    bool _isMute = false;

    float _mouthCounter = 0;
    float _talkTime = 0;  // seconds left
    Ref<CharacterMovement> _character;
};

}  // namespace game
