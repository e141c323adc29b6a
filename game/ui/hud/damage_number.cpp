/*
 * Runs one text in either of two ways: a number that bursts out, rises and shrinks, or a banner
 * that swells, shivers and flickers. Setup or SetupOnePunch starts a life, and OnFrame counts it
 * down in scaled time. At its end a number only blanks itself and switches off, ready for another
 * Setup, whereas a banner destroys its object.
 */
#include "game/ui/hud/damage_number.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/tower/camera/camera_manager.h"

namespace game {

void DamageNumber::OnCreate() {
    if (!text) return;
    // Each frame's scale and place are computed from these and not from the last frame's, so a
    // number used again does not grow or drift from its start.
    _baseScale = text->Owner().LocalScale();
    _basePlace = text->Owner().LocalPosition();
}

void DamageNumber::Setup(int number, Colour color) {
    text->SetText(number > 0 ? std::to_string(number) : "+" + std::to_string(-number));
    text->SetColour(_colour = color);
    _life = number > 0 ? 1.66f : 1;
    _age = 0;
    SetEnabled(true);
    const float tilt = std::exchange(*_nextLeansLeft, !_nextLeansLeft) ? 1 : -1;
    text->Owner().SetLocalRotation(Euler(0, 0, 9 * tilt));
    // A 1 gives 0.9 and a 3 gives 1.1; from 5 on the size stays at 1.3.
    _size = std::clamp(0.8f + 0.1f * static_cast<float>(std::abs(number)), 0.8f, 1.3f);
    // Drawn at age 0 at once, or the scale and place of the last use could show first.
    AnimateNumber(0);
}

void DamageNumber::SetupOnePunch() {
    EffectSoundBankExtenstions::Play(_bannerSound);
    if (_bannerFont) text->SetFont(_bannerFont);
    text->SetText(_nextIsDeath ? "DEATH" : "1Punch 1Kill");
    _nextIsDeath = !_nextIsDeath;
    text->SetColour({1, 0.85f, 0.1f, 1});
    text->SetOutline(0.25f, {140 / 255.0f, 40 / 255.0f, 0, 1});
    text->SetWraps(false);
    text->SetAlign(TextAlign::Centre);
    // Set before the banner is moved, because the width to be fitted into the picture depends on
    // it.
    _baseScale = text->Owner().LocalScale() * OnePunchScale;
    // Most last blows fall at a wall, where half of the words would be outside.
    if (const CameraManager* const cameras = CameraManager::Find())
        Owner().SetPosition(
            cameras->MoveIntoPicture(Owner().Position(), text->WrittenSize().x * _baseScale.x * 0.55f));  // it breathes
    // AnimateBanner first sets a scale in the next OnFrame; until then the words would stand there
    // at full size.
    text->Owner().SetLocalScale(Zero);
    _isOnePunch = true;
    _life = OnePunchLife;
}

void DamageNumber::OnFrame() {
    const float time = Time::Delta();
    _life -= time;
    if (_isOnePunch) {
        AnimateBanner(time);
        if (_life <= 0) Destroy(&Owner());
    } else {
        AnimateNumber(time);
        if (_life <= 0) Vanish();
    }
}

void DamageNumber::Vanish() {
    text->SetText("");  // its object stays on: to switch writing on costs more than to write
    SetEnabled(false);
}

void DamageNumber::AnimateNumber(float time) {
    _age += time;
    Owner().SetPosition(Owner().Position() + Up * (0.4f * time));
    // Bursts out, and stays large for as long as a hit-stop holds the time.
    const float fresh = std::max(0.0f, 1 - _age / 0.12f);
    // Runs from 0 at 0.35 seconds to 1 at 0.55, by which the number has shrunk to 55 percent and
    // lost half of its opacity.
    const float old = HasBeenRead() ? std::min((_age - 0.35f) / 0.2f, 1.0f) : 0;
    // The burst multiplies by 1.4 at age 0, by 1.1 at 0.06 seconds and by 1 from 0.12 on.
    const float scale = _size * (1 + 0.4f * fresh * fresh) * (1 - 0.45f * old);
    text->Owner().SetLocalScale(_baseScale * scale);
    constexpr float halfHeight = 0.33f;  // it grows upwards only: below it is the face of who was hit
    // At a scale of 1.3 it is lifted by 0.33 * 0.3, about 0.1, which keeps the lower edge where it
    // was.
    text->Owner().SetLocalPosition(_basePlace + Up * (halfHeight * std::max(0.0f, scale - 1)));
    const float cover = (1 - 0.5f * old) * std::clamp(_life / 0.25f, 0.0f, 1.0f);
    if (old > 0) text->SetColour({_colour.r, _colour.g, _colour.b, _colour.a * cover});
}

void DamageNumber::AnimateBanner(float time) {
    _onePunchTime += time;
    const float t = _onePunchTime;
    const float p = std::clamp(t / 0.3f, 0.0f, 1.0f);
    // A smooth step with a bulge on top: 0.675 at p = 0.5, about 1.08 at p = 0.8, and 1 at the
    // end. After that it pulses by 5 percent.
    const float pop = p < 1 ? (3 * p * p - 2 * p * p * p) * (1 + 0.35f * std::sin(std::numbers::pi_v<float> * p))
                            : 1 + 0.05f * std::sin(14 * t);
    text->Owner().SetLocalScale(_baseScale * pop);
    // A sideways speed, not an offset; it dies down to nothing in the first 0.4 seconds.
    const float shiver = 3.5f * std::max(0.0f, 0.4f - t) * std::sin(90 * t);
    Owner().SetPosition(Owner().Position() + Vec3(time * shiver, time * 0.6f, 0));
    const float flicker = (std::sin(28 * t) + 1) / 2;
    text->SetColour({1, 0.85f + 0.15f * flicker, 0.1f + 0.5f * flicker, std::clamp(_life / 0.4f, 0.0f, 1.0f)});
}

}  // namespace game
