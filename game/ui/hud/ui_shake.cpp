/*
 * Adds a fading sine bounce and a noise rumble to the element's resting place. The shake calls set
 * times and strengths, OnAfterFrame advances both, and ApplyOffset writes their sum. Both share
 * one resting place, noted by Begin when the first of them starts.
 */
#include "game/ui/hud/ui_shake.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/maths/random/noise.h"

namespace game {

void UIShake::OnStart() {
    _rect = GetComponent<RectTransform>();
    // A random start in the noise keeps the rumbles from being alike in each run.
    rumbleShakeCounter = Random::Range(0.0f, 130.0f);
}

// The resting place is asked for each time: it is another one when the screen was turned, and nobody else may move the
// element while it shakes.
void UIShake::Begin() {
    // Only at rest: during a shake the current place already holds an offset, which would then
    // stay for good.
    if (_rect && !_isShaking) _startOffset = _rect->AnchoredPosition();
    _isShaking = true;
}

Vec3 UIShake::Centre() const {
    const Vec3 place = Owner().Position();
    return {place.x, place.y, 0};
}

float UIShake::CalculateDistanceM(Vec3 position, Vec3 cameraCenter) {
    const Vec3 way = cameraCenter - position;
    // Height counts for 0.3 of its distance. 13 away still gives 1, 20 gives 0.5, and 27 or more
    // gives 0.
    return 1 - Clamp01((Length(Vec3(way.x, 0.3f * way.y, way.z)) - 13) / 14);
}

void UIShake::ShakeY(float duration, float strengthM) {
    if (duration <= 0) return;
    Begin();
    // A bounce under way keeps its phase, so that the element doesn't jump.
    if (yShakeTime <= 0) yShakeCounter = 0;
    yShakeSpeed = defaultYShakeSpeed;
    // Never shortens what is left, and makes it the new whole, so the swing starts again from
    // full.
    yShakeTime = yShakeDuration = std::max(yShakeTime, std::max(duration, 0.3f));
    yStengthM = std::max(yStengthM, strengthM);
}

void UIShake::ShakeY(Vec3 position, float duration, float strengthM) {
    const float weight = CalculateDistanceM(position, Centre());
    // From too far away the duration becomes 0, and the call is dropped.
    ShakeY(weight * duration, weight * strengthM);
}

void UIShake::ShakeRumble(float duration, float strengthM, float speedM, float distanceM) {
    if (duration <= 0 || distanceM <= 0) return;
    Begin();
    rumbleShakeTime = rumbleShakeDuration = std::max(rumbleShakeTime, std::max(duration * distanceM, 0.06f));
    rumbleShakeSpeed = defaultPerlinShakeSpeed * speedM;
    rumbleStengthM = std::max(rumbleStengthM, strengthM * distanceM);
    ApplyOffset();
}

void UIShake::ShakeRumble(float duration, float strengthM, float speedM, Vec3 position) {
    ShakeRumble(duration, strengthM, speedM, CalculateDistanceM(position, Centre()));
}

void UIShake::OnAfterFrame() {
    if (!_isShaking) return;
    const float time = Time::Delta();
    yShakeCounter += time * yShakeSpeed;
    // The swing slows as it goes, faster for short bounces: 1 s loses speed at a rate of 2 a
    // second, 10 s at 0.2.
    yShakeSpeed *= 1 - time * Clamp(2 / yShakeDuration, 0.2f, 2.0f);
    yShakeTime -= time;
    rumbleShakeCounter += time * rumbleShakeSpeed;
    rumbleShakeSpeed *= 1 - time * Clamp(6 / rumbleShakeDuration, 0.2f, 4.0f);
    rumbleShakeTime -= time;
    rumbleShakeCurrentIntensity =
        Lerp(rumbleShakeCurrentIntensity, rumbleStengthM * Clamp01(rumbleShakeTime / rumbleShakeDuration), 15 * time);
    // The intensity trails behind its goal, so the rumble may outlast its time until it has sunk
    // to 0.01.
    _isShaking = yShakeTime > 0 || rumbleShakeTime > 0 || rumbleShakeCurrentIntensity > 0.01f;
    if (!_isShaking) rumbleShakeCurrentIntensity = 0;
    // Also in the last frame: with both parts at 0 it puts the element back exactly where it
    // rested.
    ApplyOffset();
}

void UIShake::ApplyOffset() {
    if (!_rect) return;
    // Used squared below: with half the time left, a quarter of the swing remains.
    const float left = Clamp01(yShakeTime / yShakeDuration);
    const float rumble = perlinDistance * rumbleShakeCurrentIntensity;
    _rect->SetAnchoredPosition(_startOffset + Vec2(Noise::GetPerlin(rumbleShakeCounter) * rumble,
                                                   left * left * std::sin(yShakeCounter) * yDistance * yStengthM +
                                                       Noise::GetPerlin(rumbleShakeCounter + 500) * rumble));
}

}  // namespace game
