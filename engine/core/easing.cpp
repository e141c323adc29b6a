/*
 * Computes easing curves, which take progress from 0 to 1 and answer the share of the way covered.
 * Ease looks the function up by its type through Find and calls it. The functions here limit t
 * themselves, so they can also be called directly; the Back and Elastic ones leave the range of 0
 * to 1 on their way.
 */
#include "engine/core/easing.h"

#include <cmath>

namespace engine {

namespace easings {

namespace {

// BackIn is lowest near t = 0.42, at about -0.1.
constexpr float Overshoot = 1.70158f;  // of the Back family: a tenth of the way

float Power(float x, int exponent) {
    float result = x;
    while (--exponent > 0) result *= x;
    return result;
}
float Swing(float x, float period) {
    // The quarter period makes this -1 at x = 0, so ElasticOut starts at 1 * -1 + 1 = 0.
    return std::sin((x - period / 4) * (2 * Pi) / period);
}

}  // namespace

float ExponentialIn(float t) {
    t = Clamp01(t);
    // At 0 the formula alone gives 2^-10, about 0.001.
    return t == 0 ? 0 : std::exp2(10 * (t - 1));
}
float ExponentialOut(float t) {
    t = Clamp01(t);
    return t == 1 ? 1 : 1 - std::exp2(-10 * t);
}
float SineIn(float t) {
    return 1 - std::cos(Clamp01(t) * (Pi / 2));
}
float SineOut(float t) {
    return std::sin(Clamp01(t) * (Pi / 2));
}
float QuadraticIn(float t) {
    return Power(Clamp01(t), 2);
}
float QuadraticOut(float t) {
    t = Clamp01(t);
    return -t * (t - 2);
}
float CubicIn(float t) {
    return Power(Clamp01(t), 3);
}
float CubicOut(float t) {
    return Power(Clamp01(t) - 1, 3) + 1;
}
float QuarticIn(float t) {
    return Power(Clamp01(t), 4);
}
float QuarticOut(float t) {
    // An even power loses the sign of t - 1, so it is subtracted from 1; the odd powers keep it
    // and are added.
    return 1 - Power(Clamp01(t) - 1, 4);
}
float QuinticIn(float t) {
    return Power(Clamp01(t), 5);
}
float QuinticOut(float t) {
    return Power(Clamp01(t) - 1, 5) + 1;
}
float CircularIn(float t) {
    return 1 - std::sqrt(1 - Power(Clamp01(t), 2));
}
float CircularOut(float t) {
    return std::sqrt(1 - Power(Clamp01(t) - 1, 2));
}
float ElasticIn(float t) {
    t = Clamp01(t);
    return t == 1 ? 1 : -std::exp2(10 * (t - 1)) * Swing(t - 1, 0.3f);
}
float ElasticOut(float t) {
    t = Clamp01(t);
    return t == 1 ? 1 : std::exp2(-10 * t) * Swing(t, 0.3f) + 1;
}
float ElasticInOut(float t) {  // slower swings than its two halves have alone
    t = Clamp01(t);
    if (t == 1) return 1;
    const float v = 2 * t - 1;
    // Both halves give 0.5 at v = 0, where they meet.
    return v < 0 ? -0.5f * std::exp2(10 * v) * Swing(v, 0.45f) : 0.5f * std::exp2(-10 * v) * Swing(v, 0.45f) + 1;
}
float BackIn(float t) {
    t = Clamp01(t);
    return t * t * ((Overshoot + 1) * t - Overshoot);
}
float BackOut(float t) {
    t = Clamp01(t) - 1;
    return t * t * ((Overshoot + 1) * t + Overshoot) + 1;
}
float BackInOut(float t) {  // swings as far beyond as its halves do, though each has only half the way
    // Halving the way halves the swing too: with 2.59 it is about 0.2 before the division by 2 and
    // 0.1 after.
    constexpr float wider = Overshoot * 1.525f;
    const float u = 2 * Clamp01(t);
    if (u < 1) return u * u * ((wider + 1) * u - wider) / 2;
    const float y = u - 2;
    return (y * y * ((wider + 1) * y + wider) + 2) / 2;
}
float BounceOut(float t) {  // four parabolas, each bounce lower than the one before
    t = Clamp01(t);
    // 7.5625 is 2.75 squared, so this reaches 1 at t = 1 / 2.75, where the next parabola starts
    // from 1 as well.
    if (t < 1 / 2.75f) return 7.5625f * t * t;
    if (t < 2 / 2.75f) return 7.5625f * Power(t - 1.5f / 2.75f, 2) + 0.75f;
    if (t < 2.5f / 2.75f) return 7.5625f * Power(t - 2.25f / 2.75f, 2) + 0.9375f;
    return 7.5625f * Power(t - 2.625f / 2.75f, 2) + 0.984375f;
}
float BounceIn(float t) {
    return 1 - BounceOut(1 - Clamp01(t));
}

Function Find(EasingType type) {
    static constexpr Function functions[] = {ENGINE_EASINGS};
    const size_t index = static_cast<size_t>(type);
    // The type is the index, so the table must keep the enumeration's order.
    return index < std::size(functions) ? functions[index] : Linear;
}

}  // namespace easings

float Ease(EasingType type, float t) {
    // ElasticIn alone would answer about -0.0005 at 0.
    return t <= 0 ? 0 : easings::Find(type)(t);
}

}  // namespace engine
