/*
 * Swings an object by a damped spring in world space: the free end is pulled towards its hanging
 * place, then set back to the fixed length, and the object is turned to point at it. OnEnable puts
 * the end in place without speed.
 */
#include "engine/render/figure/hangs_loose.h"

#include <algorithm>

#include "engine/core/time.h"

namespace engine {

Vec3 HangsLoose::Hanging() const {
    const SceneObject* const parent = Owner().Parent();
    Vec3 way = Normalized(rest);
    if (flutter > 0) {
        // Wrapped before the cast, as a float loses its fine steps in large times.
        const float time = static_cast<float>(std::fmod(Time::Now(), 1000.0));
        way += Vec3(0, std::sin(time * 9), std::cos(time * 6.3f)) * flutter;
    }
    return Normalized((parent ? parent->DirectionToWorld(way) : way) + wind) * length;
}

void HangsLoose::OnEnable() {
    _end = Owner().Position() + Hanging();
    _speed = Zero;
}

void HangsLoose::OnAfterFrame() {
    SceneObject& object = Owner();
    const Vec3 from = object.Position(), hanging = Hanging();
    // Caps the step, so that a long frame does not throw the spring far past its rest.
    const float seconds = std::min(Time::Delta(), 0.04f);
    _speed += (from + hanging - _end) * (stiffness * seconds);
    _speed *= std::exp(-damping * seconds);
    _end += _speed * seconds;

    Vec3 way = _end - from;
    if (Length(way) > 4 * length) {  // it was put somewhere else, not moved there
        way = hanging;
        _speed = Zero;
    }
    way = Normalized(way);
    if (way == Zero) way = Normalized(hanging);
    _end = from + way * length;
    const Quat parent = object.Parent() ? object.Parent()->Rotation() : Quat(1, 0, 0, 0);
    object.SetRotation(FromToRotation(parent * -Up, way) * parent);
}

}  // namespace engine
