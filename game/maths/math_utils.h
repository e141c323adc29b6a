// The scalar maths of the game: wrapping, mapping, approaching, the volume curve, rounding, angles, triangles. What has
// to do with space is in geometry/math_utils_geometry.h.
#pragma once

#include "engine/core/time.h"
#include "game/maths/float_range.h"

namespace game::MathUtils {

using engine::Colour;
using engine::Quat;
using engine::Vec2;
using engine::Vec2Int;
using engine::Vec3;
using engine::Vec3Int;
using engine::Vec4;

inline constexpr float ROUNDING_ERROR_TOLERENCE = 0.001f;
inline constexpr float TWO_PI = 6.2831855f;
inline constexpr float PI_OVER_TWO = 1.5707964f;
inline constexpr float PI_OVER_FOUR = 0.7853982f;
inline constexpr float PI_THREE_OVER_FOUR = 2.3561945f;
inline constexpr float SQUARE_ROOT_TWO = 1.4142135f;
inline constexpr float E = 2.7182817f;

// ---- wrapping. Counts and ranges must not be empty: that throws.

int Wrap(int value, int lowerBound, int upperBound);                  // both bounds can come out
inline float Wrap(float value, float lowerBound, float upperBound) {  // the upper bound is the lower one again
    const float range = upperBound - lowerBound;
    return value - range * std::floor((value - lowerBound) / range);
}
int WrapIndex(int value, int numElements);  // 0 to numElements - 1; -1 is the last element
inline float Wrap01(float value) {          // above 0 to 1 for negative values, 0 to below 1 for others
    return value - std::trunc(value) + (value < 0 ? 1.0f : 0.0f);
}
inline int Wrap01(int value) {
    return value & 1;
}

// ---- from one range to another

inline float ExponentialLerp(float min, float max, float t, float exponent) {
    return min + (max - min) * std::pow(t, exponent);
}
float PowerLerp(float a, float b, float t, float midpointValue);  // bent to pass the midpoint's value at 0.5
inline float MidpointLerp(float min, float midpoint, float max, float t) {
    return t < 0.5f ? engine::Lerp(min, midpoint, 2 * t) : engine::Lerp(midpoint, max, (t - 0.5f) * 2);
}
inline float MapUnclamped(float value, float inputMin, float inputMax, float outputMin, float outputMax) {
    const float proportion = inputMin == inputMax ? 0 : (value - inputMin) / (inputMax - inputMin);
    return outputMin + (outputMax - outputMin) * proportion;
}
inline float MapUnclamped(float value, const FloatRange& inputRange, const FloatRange& outputRange) {
    return MapUnclamped(value, inputRange.Min(), inputRange.Max(), outputRange.Min(), outputRange.Max());
}
inline float Map(float value, const FloatRange& inputRange, const FloatRange& outputRange) {
    return outputRange.GetValue(inputRange.GetProportion(value));
}
inline float Map(float value, float inputMin, float inputMax, float outputMin, float outputMax) {
    return Map(value, FloatRange(inputMin, inputMax), FloatRange(outputMin, outputMax));
}
inline float NormalizedSin(float t) {
    return (std::sin(t) + 1) * 0.5f;
}
inline float NormalizedCos(float t) {
    return (std::cos(t) + 1) * 0.5f;
}

// ---- towards a target: a share of the way that is left, the same after a second at any frame rate

namespace detail {
inline float Share(float speed, float seconds) {
    return engine::Clamp01(1 - std::exp(-speed * seconds));
}
inline float UnscaledDelta() {
    return std::min(engine::Time::UnscaledDelta(), engine::Time::MaximumDelta);
}
}  // namespace detail

template <engine::Gradual T>  // float, Vec2, Vec3 or Colour
T Approach(const T& from, const std::type_identity_t<T>& to, float speed) {
    return engine::Lerp(from, to, detail::Share(speed, engine::Time::Delta()));
}
template <engine::Gradual T>
T ApproachUnscaled(const T& from, const std::type_identity_t<T>& to, float speed) {
    return engine::Lerp(from, to, detail::Share(speed, detail::UnscaledDelta()));
}
inline Quat SlerpApproach(Quat from, Quat to, float speed) {
    return engine::Slerp(from, to, detail::Share(speed, engine::Time::Delta()));
}
inline Quat SlerpApproachUnscaled(Quat from, Quat to, float speed) {
    return engine::Slerp(from, to, detail::Share(speed, detail::UnscaledDelta()));
}
inline float MoveTowards(float from, float to, float speed) {  // by `speed`, whatever the frame lasts
    return from < to ? std::min(from + speed, to) : std::max(from - speed, to);
}

// ---- volume: linear is how loud it seems, logarithmic what the sound is multiplied by

inline float GetLogarithmicVolume(float linearVolume) {
    return std::pow(engine::Clamp01(linearVolume), 2.0170333f);
}
inline float GetLinearVolume(float logarthmicVolume) {
    return std::pow(engine::Clamp01(logarthmicVolume), 0.49577764f);
}
inline float LinearToDecibel(float linearVolume) {
    return linearVolume == 0 ? -144 : 20 * std::log10(linearVolume);
}
inline float DecibelToLinear(float decibelVolume) {
    return std::pow(10.0f, decibelVolume / 20);
}

// ---- to multiples of an interval; halves go to the even multiple

inline float RoundToNearest(float value, float interval) {
    return std::nearbyint(value / interval) * interval;
}
inline float FloorToNearest(float value, float interval) {
    return std::floor(value / interval) * interval;
}
inline float CeilToNearest(float value, float interval) {
    return std::ceil(value / interval) * interval;
}
int RoundToNearest(int value, int interval);
int FloorToNearest(int value, int interval);  // exact up to 2^24
int CeilToNearest(int value, int interval);

// ---- angles in degrees, and lengths

inline Vec2 AngleToVector(float angle) {  // clockwise from up
    const float radians = angle * engine::DegToRad;
    return engine::Normalized(Vec2(std::sin(radians), std::cos(radians)));
}
inline float AngleDistanceSigned(float angleA, float angleB) {
    const float distance = angleA - angleB;
    return distance > 180 ? distance - 360 : distance < -180 ? distance + 360 : distance;
}
inline float AngleDistance(float angleA, float angleB) {
    return std::fabs(AngleDistanceSigned(angleA, angleB));
}
inline float ReduceLength(float value, float amount) {  // towards 0, and past it
    return value >= 0 ? value - amount : value + amount;
}
inline float IncreaseLength(float value, float amount) {
    return ReduceLength(value, -amount);
}
inline int ManhattanDistance(Vec2Int a, Vec2Int b) {
    return std::abs(a.x - b.x) + std::abs(a.y - b.y);
}
inline float ManhattanDistance(Vec2 a, Vec2 b) {
    return std::fabs(a.x - b.x) + std::fabs(a.y - b.y);
}

// ---- comparing

inline bool IsValueNear(float value, float target, float tolerance) {
    return std::fabs(value - target) <= tolerance;
}
template <class T>  // Vec2, Vec3, Vec4 or Quat, whose negative is the same rotation and yet not equal
bool Approximately(const T& a, const T& b) {
    for (int i = 0; i < T::length(); ++i)
        if (!engine::Approximately(a[i], b[i])) return false;
    return true;
}

// ---- places in a list that stands for a table, or for a block of layers

inline int Get1DArrayIndex(int x, int y, int width) {
    return x + y * width;
}
inline int Get1DArrayIndex(int x, int y, int z, int width, int height) {
    return x + width * (y + z * height);
}
int Get2DArrayXIndex(int index, int width);
int Get2DArrayYIndex(int index, int width);
inline Vec2Int Get2DArrayIndex(int index, int width) {
    return {Get2DArrayXIndex(index, width), Get2DArrayYIndex(index, width)};
}
inline int Get3DArrayIndexX(int index, int width, int height) {
    return Get2DArrayXIndex(Get2DArrayXIndex(index, width * height), width);
}
inline int Get3DArrayIndexY(int index, int width, int height) {
    return Get2DArrayYIndex(Get2DArrayXIndex(index, width * height), width);
}
inline int Get3DArrayIndexZ(int index, int width, int height) {
    return Get2DArrayYIndex(index, width * height);
}
inline Vec3Int Get3DArrayIndex(int index, int width, int height) {
    return {Get3DArrayIndexX(index, width, height), Get3DArrayIndexY(index, width, height),
            Get3DArrayIndexZ(index, width, height)};
}

// ---- right-angled triangles, angles in degrees

inline float OppositeFromHypotenuseAndAngle(float hypotenuse, float degrees) {
    return std::sin(degrees * engine::DegToRad) * hypotenuse;
}
inline float OppositeFromAdjacentAndAngle(float adjacent, float degrees) {
    return std::tan(degrees * engine::DegToRad) * adjacent;
}
inline float AdjacentFromHypotenuseAndAngle(float hypotenuse, float degrees) {
    return std::cos(degrees * engine::DegToRad) * hypotenuse;
}
inline float AdjacentFromOppositeAndAngle(float opposite, float degrees) {
    return opposite / std::tan(degrees * engine::DegToRad);
}
inline float HypotenuseFromOppositeAndAdjacent(float opposite, float adjacent) {
    return std::sqrt(opposite * opposite + adjacent * adjacent);
}
inline float HypotenuseFromOppositeAndAngle(float opposite, float degrees) {
    return opposite / std::sin(degrees * engine::DegToRad);
}
inline float HypotenuseFromAdjacentAndAngle(float adjacent, float degrees) {
    return adjacent / std::cos(degrees * engine::DegToRad);
}
inline float AngleFromOppositeAndHypotenuse(float opposite, float hypotenuse) {
    return std::asin(opposite / hypotenuse) * engine::RadToDeg;
}
inline float AngleFromAdjacentAndHypotenuse(float adjacent, float hypotenuse) {
    return std::acos(adjacent / hypotenuse) * engine::RadToDeg;
}
inline float AngleFromOppositeAndAdjacent(float opposite, float adjacent) {
    return std::atan(opposite / adjacent) * engine::RadToDeg;
}

// ---- reciprocal and hyperbolic functions, in radians; those that begin with A undo the others

inline float SinH(float x) {
    return (std::exp(x) - std::exp(-x)) / 2;
}
inline float CosH(float x) {
    return (std::exp(x) + std::exp(-x)) / 2;
}
inline float TanH(float x) {
    return (std::exp(2 * x) - 1) / (std::exp(2 * x) + 1);
}
inline float Sec(float x) {
    return 1 / std::cos(x);
}
inline float Cot(float x) {
    return 1 / std::tan(x);
}
inline float Cosec(float x) {
    return 1 / std::sin(x);
}
inline float SecH(float x) {
    return 1 / CosH(x);
}
inline float CotH(float x) {
    return 1 / TanH(x);
}
inline float CosecH(float x) {
    return 1 / SinH(x);
}
inline float ASinH(float x) {
    return std::log(std::sqrt(x * x + 1) + x);
}
inline float ACosH(float x) {
    return std::log(std::sqrt(x * x - 1) + x);
}
inline float ATanH(float x) {
    return std::log((1 + x) / (1 - x)) / 2;
}
inline float ASec(float x) {
    return std::acos(1 / x);
}
inline float ACot(float x) {
    return std::atan(1 / x);
}
inline float ACosec(float x) {
    return std::asin(1 / x);
}
inline float ASecH(float x) {
    return std::log(1 / x + std::sqrt(1 / x * (1 / x) - 1));
}
inline float ACotH(float x) {
    return std::log((x + 1) / (x - 1)) / 2;
}
inline float ACosecH(float x) {
    return std::log(1 / x + std::sqrt(1 / x * (1 / x) + 1));
}

}  // namespace game::MathUtils
