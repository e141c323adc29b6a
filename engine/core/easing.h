// The shapes in which a value goes from its start to its end: how far it is (0 to 1, some swing beyond) at a share of
// its time. Robert Penner's equations in four kinds: In starts gently, Out ends gently, InOut does both, OutIn lingers
// in the middle.
#pragma once

#include "engine/core/designed.h"

// Their numbers are stored: new ones go to the end.
// clang-format off
#define ENGINE_EASINGS                                                 \
    Linear,                                                            \
    ExponentialIn, ExponentialOut, ExponentialInOut, ExponentialOutIn, \
    SineIn,        SineOut,        SineInOut,        SineOutIn,        \
    CubicIn,       CubicOut,       CubicInOut,       CubicOutIn,       \
    QuinticIn,     QuinticOut,     QuinticInOut,     QuinticOutIn,     \
    CircularIn,    CircularOut,    CircularInOut,    CircularOutIn,    \
    ElasticIn,     ElasticOut,     ElasticInOut,     ElasticOutIn,     \
    QuadraticIn,   QuadraticOut,   QuadraticInOut,   QuadraticOutIn,   \
    QuarticIn,     QuarticOut,     QuarticInOut,     QuarticOutIn,     \
    BackIn,        BackOut,        BackInOut,        BackOutIn,        \
    BounceIn,      BounceOut,      BounceInOut,      BounceOutIn
// clang-format on

namespace engine {

enum class EasingType { ENGINE_EASINGS };
ENUM_NAMES(EasingType, ENGINE_EASINGS)

// 0 at the start and 1 at the end for every type, so that nothing jumps when a movement begins.
float Ease(EasingType type, float t);

// The plain equations by the same names. The elastic ones that start gently do not start at 0 exactly.
namespace easings {

using Function = float (*)(float t);  // t outside 0 to 1 counts as the nearer end
Function Find(EasingType type);       // Linear for a number that is no type

inline float Linear(float t) {
    return Clamp01(t);
}
float ExponentialIn(float t);
float ExponentialOut(float t);
float SineIn(float t);
float SineOut(float t);
float CubicIn(float t);
float CubicOut(float t);
float QuinticIn(float t);
float QuinticOut(float t);
float CircularIn(float t);
float CircularOut(float t);
float ElasticIn(float t);
float ElasticOut(float t);
float ElasticInOut(float t);
float QuadraticIn(float t);
float QuadraticOut(float t);
float QuarticIn(float t);
float QuarticOut(float t);
float BackIn(float t);
float BackOut(float t);
float BackInOut(float t);
float BounceIn(float t);
float BounceOut(float t);

// One curve on the first half of the way, another on the second.
template <Function First, Function Second>
float Joined(float t) {
    return t < 0.5f ? First(2 * t) / 2 : Second(2 * t - 1) / 2 + 0.5f;
}
inline constexpr Function ExponentialInOut = Joined<ExponentialIn, ExponentialOut>;
inline constexpr Function ExponentialOutIn = Joined<ExponentialOut, ExponentialIn>;
inline constexpr Function SineInOut = Joined<SineIn, SineOut>;
inline constexpr Function SineOutIn = Joined<SineOut, SineIn>;
inline constexpr Function CubicInOut = Joined<CubicIn, CubicOut>;
inline constexpr Function CubicOutIn = Joined<CubicOut, CubicIn>;
inline constexpr Function QuinticInOut = Joined<QuinticIn, QuinticOut>;
inline constexpr Function QuinticOutIn = Joined<QuinticOut, QuinticIn>;
inline constexpr Function CircularInOut = Joined<CircularIn, CircularOut>;
inline constexpr Function CircularOutIn = Joined<CircularOut, CircularIn>;
inline constexpr Function ElasticOutIn = Joined<ElasticOut, ElasticIn>;
inline constexpr Function QuadraticInOut = Joined<QuadraticIn, QuadraticOut>;
inline constexpr Function QuadraticOutIn = Joined<QuadraticOut, QuadraticIn>;
inline constexpr Function QuarticInOut = Joined<QuarticIn, QuarticOut>;
inline constexpr Function QuarticOutIn = Joined<QuarticOut, QuarticIn>;
inline constexpr Function BackOutIn = Joined<BackOut, BackIn>;
inline constexpr Function BounceInOut = Joined<BounceIn, BounceOut>;
inline constexpr Function BounceOutIn = Joined<BounceOut, BounceIn>;

}  // namespace easings
}  // namespace engine
