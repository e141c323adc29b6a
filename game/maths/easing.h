// From one value to another along a named curve, one way or there and back.
#pragma once

#include "engine/core/easing.h"

namespace game {

using engine::EasingType;

namespace Easing {

// Each curve by its name: Functions::BounceOut(t). Unlike the engine's tweens, ElasticIn and ElasticInOut do not begin
// at 0 exactly.
namespace Functions = engine::easings;

inline float Ease(float t, EasingType easingType) {  // Linear for what is no type
    return Functions::Find(easingType)(t);
}
template <engine::Gradual T>  // float, Vec2 or Vec3; may swing beyond the ends
T Ease(T from, std::type_identity_t<T> to, float t, EasingType easingType) {
    return from + (to - from) * Ease(t, easingType);
}
inline engine::Colour Ease(engine::Colour from, engine::Colour to, float t, EasingType easingType) {  // never beyond
    return engine::Lerp(from, to, Ease(t, easingType));
}

// Arrives at 0.5 and is back at 1, along the same curve or another.
template <engine::Gradual T>
T EaseThereAndBack(T from, std::type_identity_t<T> to, float t, EasingType easingTypeThere, EasingType easingTypeBack) {
    return t < 0.5f ? Ease(from, to, 2 * t, easingTypeThere) : Ease(from, to, 1 - (t - 0.5f) * 2, easingTypeBack);
}
template <engine::Gradual T>
T EaseThereAndBack(T from, std::type_identity_t<T> to, float t, EasingType easingType) {
    return EaseThereAndBack(from, to, t, easingType, easingType);
}

}  // namespace Easing
}  // namespace game
