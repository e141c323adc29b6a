/*
 * Brightens a label from dim to its own colour while its edges sharpen, over _duration; once the
 * counter reaches that, frames change nothing.
 */
#include "game/ui/widgets/blur_in_text.h"

#include "engine/core/time.h"

namespace game {

void BlurInText::OnCreate() {
    _text = GetComponentInChildren<Label>(/*includeInactive*/ true);
    if (!_text) return;
    _textColor = _text->GetColour();
    Show(0);
}

void BlurInText::OnFrame() {
    if (!_text || _counter >= _duration) return;
    _counter += Time::Delta();
    Show(Clamp01(_counter / _duration));
}

void BlurInText::Show(float sharpness) {
    // Squared, so the light lags behind: at half sharpness it is 0.3 + 0.7 * 0.25 = 0.475.
    const float light = 0.3f + 0.7f * sharpness * sharpness;
    _text->SetColour({_textColor.r * light, _textColor.g * light, _textColor.b * light, 1});
    _text->SetSoftness(0.45f * (1 - sharpness));
}

}  // namespace game
