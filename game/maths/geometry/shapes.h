// Solids in the world: what is inside them, how far they are and where they are nearest. Each can be made of the
// collider of its kind.
#pragma once

#include <array>

#include "engine/core/designed.h"
#include "game/maths/geometry/line.h"

namespace engine {
class BoxCollider;
class CapsuleCollider;
class SceneObject;
class SphereCollider;
}  // namespace engine

namespace game {

// A box that may be turned.
class Box3 {
    DESIGNED(Box3, _center, _rotation, _dimensions)
    using Vec3 = engine::Vec3;
    using Quat = engine::Quat;

public:
    Box3() = default;
    Box3(Vec3 center, Quat rotation, Vec3 dimensions) : _center(center), _rotation(rotation), _dimensions(dimensions) {}
    Box3(Vec3 center, Vec3 dimensions) : Box3(center, Quat(1, 0, 0, 0), dimensions) {}
    explicit Box3(const engine::Mat4& matrix);            // of the cube from -1 to 1
    explicit Box3(const engine::SceneObject& transform);  // of a cube of one unit
    explicit Box3(const engine::Bounds& bounds) : Box3(bounds.centre, bounds.Size()) {}
    explicit Box3(const engine::BoxCollider& boxCollider);

    Vec3 Center() const { return _center; }
    Quat Rotation() const { return _rotation; }
    Vec3 Dimensions() const { return _dimensions; }
    Vec3 Extents() const { return _dimensions * 0.5f; }
    void SetCenter(Vec3 value) { _center = value; }
    void SetRotation(Quat value) { _rotation = value; }
    void SetDimensions(Vec3 value) { _dimensions = value; }
    void SetExtents(Vec3 value) { _dimensions = value + value; }
    float Volume() const { return _dimensions.x * _dimensions.y * _dimensions.z; }
    engine::Mat4 AsMatrix() const { return engine::TRS(_center, _rotation, Extents()); }

    Vec3 ForwardFacePosition() const { return TransformPoint({0, 0, 1}); }
    Vec3 BackFacePosition() const { return TransformPoint({0, 0, -1}); }
    Vec3 RightFacePosition() const { return TransformPoint({1, 0, 0}); }
    Vec3 LeftFacePosition() const { return TransformPoint({-1, 0, 0}); }
    Vec3 TopFacePosition() const { return TransformPoint({0, 1, 0}); }
    Vec3 BottomFacePosition() const { return TransformPoint({0, -1, 0}); }
    Vec3 ForwardDirection() const { return _rotation * engine::Forward; }
    Vec3 BackDirection() const { return _rotation * -engine::Forward; }
    Vec3 RightDirection() const { return _rotation * engine::Right; }
    Vec3 LeftDirection() const { return _rotation * -engine::Right; }
    Vec3 UpDirection() const { return _rotation * engine::Up; }
    Vec3 DownDirection() const { return _rotation * -engine::Up; }

    // The lower four first, each time front left, front right, back right, back left.
    std::array<Vec3, 8> GetCorners() const;
    Vec3 TransformPoint(Vec3 localPoint) const { return _center + _rotation * (localPoint * Extents()); }
    // -1 to 1 inside. A flat box has only its plane: 0 on it, infinite beside it.
    Vec3 InverseTransformPoint(Vec3 point) const;
    bool ContainsPoint(Vec3 point) const;  // the surface included
    Vec3 ClosestPoint(Vec3 point) const;

    // Before it is written: an empty box becomes a cube of one unit.
    void OnBeforeSerialize();
    void OnAfterDeserialize() {}

private:
    Vec3 _center{0, 0, 0};
    Quat _rotation{0, 0, 0, 0};
    Vec3 _dimensions{0, 0, 0};
};

class Sphere3 {
    DESIGNED(Sphere3, _center, _radius)
    using Vec3 = engine::Vec3;

public:
    Sphere3() = default;
    Sphere3(Vec3 center, float radius) : _center(center), _radius(std::fabs(radius)) {}
    explicit Sphere3(const engine::SphereCollider& sphereCollider);

    Vec3 Center() const { return _center; }
    float Radius() const { return _radius; }
    void SetCenter(Vec3 value) { _center = value; }
    void SetRadius(float value) { _radius = value; }

    float DistanceTo(Vec3 point) const;  // 0 inside
    bool ContainsPoint(Vec3 point) const { return engine::LengthSquared(point - _center) <= _radius * _radius; }
    Vec3 ClosestPoint(Vec3 point) const;  // the point itself inside

private:
    Vec3 _center{0, 0, 0};
    float _radius = 0;
};

// What capsules and cylinders have in common: a length along their forward axis, and a radius.
class RoundShape3 {
    DESIGNED(RoundShape3, _center, _rotation, _length, _radius)

protected:
    using Vec3 = engine::Vec3;
    using Quat = engine::Quat;

public:
    RoundShape3() = default;
    RoundShape3(Vec3 center, Quat rotation, float length, float radius)
        : _center(center), _rotation(rotation), _length(std::fabs(length)), _radius(std::fabs(radius)) {}
    RoundShape3(Vec3 startPoint, Vec3 endPoint, float radius)
        : RoundShape3((startPoint + endPoint) * 0.5f, engine::LookRotation(endPoint - startPoint),
                      engine::Distance(startPoint, endPoint), radius) {}
    RoundShape3(Vec3 startPoint, Vec3 direction, float length, float radius)  // a unit direction
        : RoundShape3(startPoint + direction * (std::fabs(length) * 0.5f), engine::LookRotation(direction), length,
                      radius) {}

    Vec3 Center() const { return _center; }
    Quat Rotation() const { return _rotation; }
    float Length() const { return _length; }
    float Radius() const { return _radius; }

protected:
    Vec3 Along(float distance) const { return _center + _rotation * engine::Forward * distance; }

private:
    Vec3 _center{0, 0, 0};
    Quat _rotation{0, 0, 0, 0};
    float _length = 0, _radius = 0;
};

// Its length is that between the centres of its round ends.
class Capsule3 : public RoundShape3 {
public:
    using RoundShape3::RoundShape3;
    explicit Capsule3(const engine::CapsuleCollider& capsuleCollider);

    Vec3 Direction() const { return Rotation() * engine::Forward; }
    Vec3 InnerStartPoint() const { return Along(-Length() * 0.5f); }
    Vec3 InnerEndPoint() const { return Along(Length() * 0.5f); }
    Vec3 OuterStartPoint() const { return Along(-Length() * 0.5f - Radius()); }
    Vec3 OuterEndPoint() const { return Along(Length() * 0.5f + Radius()); }
    Sphere3 StartSphere() const { return {InnerStartPoint(), Radius()}; }
    Sphere3 EndSphere() const { return {InnerEndPoint(), Radius()}; }

    float DistanceTo(Vec3 point) const { return NearestSphere(point).DistanceTo(point); }
    bool ContainsPoint(Vec3 point) const { return NearestSphere(point).ContainsPoint(point); }
    Vec3 ClosestPoint(Vec3 point) const { return NearestSphere(point).ClosestPoint(point); }

private:
    Sphere3 NearestSphere(Vec3 point) const;  // of all that fill it
};

class Cylinder3 : public RoundShape3 {
public:
    using RoundShape3::RoundShape3;

    float HalfLength() const { return Length() * 0.5f; }
    Vec3 StartPoint() const { return Along(-HalfLength()); }
    Vec3 EndPoint() const { return Along(HalfLength()); }

    bool Contains(Vec3 point) const;  // without the surface
    float DistanceTo(Vec3 point) const;
    Vec3 ClosestPoint(Vec3 point) const;

private:
    Vec3 OnAxis(Vec3 point) const;
};

namespace RandomUtils {
engine::Vec3 InsideBox(const Box3& box);
}  // namespace RandomUtils

}  // namespace game
