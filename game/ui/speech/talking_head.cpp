/*
 * Swaps a closed head for two halves and swings them while a countdown lasts. Talk sets the time
 * and opens the mouth, OnFrame moves it, and Close brings the closed head back. Talk with words
 * also fills the bubble and takes its time from their length.
 */
#include "game/ui/speech/talking_head.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "game/character/character_movement.h"
#include "game/character/unit.h"
#include "game/foundation/runtime.h"
#include "game/ui/speech/speech_bubble.h"

namespace game {

constexpr float WidestMouth = 20;  // degrees

void TalkingHead::OnStart() {
    _character = GetComponentInParents<CharacterMovement>();
    if (!IsTalking()) ResetMouthForPuppet();  // somebody may have made him talk before his first frame
}

void TalkingHead::Talk(float time) {
    if (_isMute) return;
    _talkTime = time;
    // The sine is -1 here, so the mouth starts at its widest.
    _mouthCounter = 3 * Pi / 2;
    Open(true);
}

void TalkingHead::Talk(const std::string& text) {
    if (_isMute) return;
    if (_bubble) _bubble->Talk(text);
    Talk(SpeechBubble::TimeFor(text));
}

void TalkingHead::OnFrame() {
    if (Runtime::IsDebug() && Input::WasPressed(Key::Tab)) TryHisLine();
    if (!IsTalking()) return;
    _talkTime = std::max(0.0f, _talkTime - Time::Delta());
    // The pace swings between 0.67 and 1.33 times the set speed, so the mouth doesn't move evenly.
    const float haste = 1 + 0.33f * std::sin(0.4f * _mouthAnimateSpeed * static_cast<float>(Time::Now()));
    _mouthCounter += Time::Delta() * _mouthAnimateSpeed * haste;
    // True only in the frame in which the time runs out, so the head is closed once.
    if (!IsTalking()) return Close();
    // Each half turns by up to 10 degrees, which makes 20 between them.
    const float open = WidestMouth / 2 * std::fabs(std::sin(_mouthCounter));
    if (_topHalfPivot) _topHalfPivot->SetLocalRotation(Euler(-open, 0, 0));
    if (_bottomHalfPivot) _bottomHalfPivot->SetLocalRotation(Euler(open, 0, 0));
}

// For who builds levels: all enemies say something.
void TalkingHead::TryHisLine() {
    if (!_character || !_character->Unit() || _character->Unit()->Faction() != FactionType::Enemy || _isMute) return;
    if (_bubble) _bubble->Talk("YOU'RE FIRED!");
    Talk(2 + 0.5f * Random::Unit());
}

void TalkingHead::Close() {
    Owner().SetLocalRotation(Quat(1, 0, 0, 0));
    ResetMouthForPuppet();
}

void TalkingHead::ResetMouthForPuppet() {
    Open(false);
}

void TalkingHead::Open(bool isOpen) {
    if (_sphereRenderer && !_isMute) _sphereRenderer->SetEnabled(!isOpen);
    if (_topHalfHolder) _topHalfHolder->SetActive(isOpen);
    if (_bottomHalfPivot) _bottomHalfPivot->SetActive(isOpen);
}

}  // namespace game
