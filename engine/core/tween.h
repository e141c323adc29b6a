// Values that change over time by themselves:
//
//   Tween::Scale(button, 1.12f, 0.5f).Ease(EasingType::SineInOut).Yoyo().Unscaled();
//   Tween::Position(panel, Axis::Y, -400, 0.25f).Relative().OnComplete([this] { ShowList(); });
//   Tween::Value(image, &Image::Alpha, &Image::SetAlpha, 0, 0.4f);
//   Tween::Sequence(toast).Then(Tween::Position(...)).With(Tween::Value(...)).Wait(2).Then(...);
//
// A tween takes the value that it finds when its time begins as its start, and ends silently when its target goes.
// Several may work on one value: the youngest has the last word. An inactive target's tweens go on.
#pragma once

#include <functional>
#include <memory>
#include <type_traits>

#include "engine/core/easing.h"
#include "engine/core/scene_object.h"
#include "engine/core/system.h"

namespace engine {

enum class Axis { X, Y, Z };

namespace detail {
struct RunningTween;

// What a tween can change, as up to four numbers.
using TweenValue = glm::dvec4;
template <class V>
TweenValue ToTweenValue(const V& value) {
    if constexpr (std::is_arithmetic_v<V>)
        return {static_cast<double>(value), 0, 0, 0};
    else if constexpr (std::is_same_v<V, Vec2>)
        return {value.x, value.y, 0, 0};
    else if constexpr (std::is_same_v<V, Colour>)
        return {value.r, value.g, value.b, value.a};
    else
        return {value.x, value.y, value.z, 0};
}
template <class V>
V FromTweenValue(const TweenValue& value) {
    if constexpr (std::is_integral_v<V>)
        return static_cast<V>(std::nearbyint(value.x));
    else if constexpr (std::is_floating_point_v<V>)
        return static_cast<V>(value.x);
    else if constexpr (std::is_same_v<V, Vec2>)
        return Vec2(value);
    else if constexpr (std::is_same_v<V, Colour>)
        return Colour(Vec4(value).x, Vec4(value).y, Vec4(value).z, Vec4(value).w);
    else
        return Vec3(value);
}
}  // namespace detail

// Also the handle of the tween, safe to use when it has long ended.
class Tween {
public:
    Tween() = default;

    // ---- what changes; positions, rotations and scales are the local ones

    static Tween Position(SceneObject& object, Vec3 to, float seconds);
    static Tween Position(SceneObject& object, Axis axis, float to, float seconds);
    static Tween WorldPosition(SceneObject& object, Axis axis, float to, float seconds);
    static Tween Scale(SceneObject& object, Vec3 to, float seconds);
    static Tween Scale(SceneObject& object, float to, float seconds) { return Scale(object, Vec3(to), seconds); }
    static Tween Scale(SceneObject& object, Axis axis, float to, float seconds);
    static Tween Rotation(SceneObject& object, Quat to, float seconds);   // the short way
    static Tween Turn(SceneObject& object, Vec3 degrees, float seconds);  // by so much, also several times round

    // Anything else that can be read and set: a number, a vector or a colour.
    template <class Target, class Get, class Set, class V>
    static Tween Value(Target& target, Get get, Set set, V to, float seconds) {
        using Type = std::remove_cvref_t<std::invoke_result_t<Get, Target&>>;
        return Start(
            target, [&target, get] { return detail::ToTweenValue<Type>(std::invoke(get, target)); },
            [&target, set](const detail::TweenValue& v) { std::invoke(set, target, detail::FromTweenValue<Type>(v)); },
            detail::ToTweenValue<Type>(static_cast<Type>(to)), seconds);
    }
    // A number counted from one value to another. The target only says how long the setter may be called.
    static Tween Number(Object& target, double from, double to, float seconds, std::function<void(double)> set);

    // Pushed off by an amount, swings back to where it was. Elasticity 0 to 1: how far it swings beyond on the way.
    static Tween PunchPosition(SceneObject& object, Vec3 amount, float seconds, int vibrationsASecond = 10,
                               float elasticity = 1);
    static Tween PunchScale(SceneObject& object, Vec3 amount, float seconds, int vibrationsASecond = 10,
                            float elasticity = 1);
    static Tween PunchRotation(SceneObject& object, Vec3 degrees, float seconds, int vibrationsASecond = 10,
                               float elasticity = 1);

    static Tween Wait(Object& target, float seconds);

    // ---- how it changes; said at once, in the frame that makes it

    Tween Ease(EasingType easing);  // QuadraticOut, when nothing is said
    Tween Relative();               // the value to reach counts from the start
    Tween Delay(float seconds);     // once, before the first loop
    Tween Loops(int count);         // each from the same start; -1: without end
    Tween Yoyo(int count = -1);     // there and back, each way counted
    Tween Unscaled();               // goes on when the game is slowed or stopped
    Tween OnComplete(std::function<void()> call);

    // ---- several in a row; those that are put in follow the sequence's clock, target and end

    static Tween Sequence(Object& target);
    Tween Then(Tween next);    // after all that is in it so far
    Tween With(Tween beside);  // begins together with the last one that was put in
    Tween Wait(float seconds);
    Tween Call(std::function<void()> call);

    // ---- later

    bool IsRunning() const;
    void Stop() const;      // where it is; nothing more is called
    void Complete() const;  // at its end, with all that it would still have called; one without end just stops

    // All of a target. An object and its components are different targets.
    static bool IsRunning(const Object& target);
    static void Stop(const Object& target);
    static void Complete(const Object& target);

private:
    using Get = std::function<detail::TweenValue()>;
    using Set = std::function<void(const detail::TweenValue&)>;
    static Tween Start(Object& target, Get get, Set set, const detail::TweenValue& to, float seconds);
    Tween(detail::RunningTween* running);
    detail::RunningTween* Running() const;  // none when it has ended
    Tween Swinging(float seconds, int vibrationsASecond, float elasticity) const;
    Tween Put(Tween part, bool isBeside);

    detail::RunningTween* _running = nullptr;
    uint64_t _id = 0;
};

// Moves all tweens on once a frame.
std::unique_ptr<System> MakeTweens();

}  // namespace engine
