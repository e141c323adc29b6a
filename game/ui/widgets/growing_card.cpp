/*
 * Scales a card up and back, with one flag that makes repeated calls do nothing until the opposite
 * one.
 */
#include "game/ui/widgets/growing_card.h"

#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "game/audio/effect_sound_bank_extenstions.h"

namespace game {

void GrowingCard::OnCreate() {
    ShowBorder(false);
}

void GrowingCard::ShowBorder(bool isShown) const {
    if (_border) _border->SetActive(isShown);
}

void GrowingCard::ScaleTo(float size) const {
    // Tweens run on game time, so at half speed 0.125 game seconds still last a quarter of a real
    // one.
    Tween::Scale(Owner(), size, 0.25f * Time::Scale());
}

void GrowingCard::GrowSilently(float size) {
    if (!std::exchange(hasIncreased, true)) ScaleTo(size);
}

bool GrowingCard::Grow(float size) {
    if (hasIncreased) return false;
    GrowSilently(size);
    EffectSoundBankExtenstions::Play(_hoverOverSound);
    return true;
}

void GrowingCard::ShrinkBack() {
    if (!std::exchange(hasIncreased, false)) return;
    ScaleTo(1);
    ShowBorder(false);
}

}  // namespace game
