// The shapes by which things touch. One on or below the object of a RigidBody belongs to that body; any other stands
// still, like a wall. What it collides with is decided by the layer of its own object (see Physics::SetLayersCollide).
#pragma once

#include <memory>
#include <vector>

#include "engine/core/asset.h"
#include "engine/core/component.h"
#include "engine/physics/follower.h"

namespace engine {

class RigidBody;
class ColliderShape;
struct PlacedCollider;

// How a surface grips. Two touching ones multiply their friction; the bouncier one decides the bounce.
class FrictionMaterial : public Asset {
    DESIGNED(FrictionMaterial, friction, bounciness)
public:
    float friction = 0.6f;
    float bounciness = 0;  // the share of the impact speed that comes back
};

class Collider : public Component, private Follower {
    DESIGNED(Collider, isTrigger, material)
    bool isTrigger = false;  // tells of what is inside it and stops nothing
    Ref<FrictionMaterial> material;

public:
    RigidBody* Body() const;                   // on its object or the nearest one above; none for what stands still
    Bounds GetBounds() const;                  // in the world
    Vec3 ClosestPoint(Vec3 worldPoint) const;  // the point itself when it is inside

    bool IsTrigger() const { return isTrigger; }
    void SetTrigger(bool value);
    const Ref<FrictionMaterial>& Material() const { return material; }  // none: a plain one
    void SetMaterial(Ref<FrictionMaterial> value) { material = std::move(value); }

    Collider();
    ~Collider() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

protected:
    void ShapeChanged();

private:
    friend class Physics;
    friend class RigidBody;
    friend class Simulation;

    void OwnerMoved() override;
    virtual ColliderShape MakeShape(Vec3 scale) const = 0;      // about its own centre
    virtual Vec3 ShapeCentre() const { return Zero; }           // in the object's space
    ColliderShape ShapeAt(Vec3 position, Quat rotation) const;  // with its object there

    std::vector<int64_t> _ignored;            // colliders, by identity
    std::unique_ptr<PlacedCollider> _placed;  // while it is in the world
    bool _isQueued = false;
    bool _isReshaped = false, _isRefiltered = false;
};

class BoxCollider : public Collider {
    DESIGNED(BoxCollider, centre, size)
    Vec3 centre = Zero;
    Vec3 size = One;  // no side longer than about 120, or things stick to it

public:
    Vec3 Centre() const { return centre; }
    void SetCentre(Vec3 value);
    Vec3 Size() const { return size; }
    void SetSize(Vec3 value);

private:
    ColliderShape MakeShape(Vec3 scale) const override;
    Vec3 ShapeCentre() const override { return centre; }
};

class SphereCollider : public Collider {
    DESIGNED(SphereCollider, centre, radius)
    Vec3 centre = Zero;
    float radius = 0.5f;

public:
    Vec3 Centre() const { return centre; }
    void SetCentre(Vec3 value);
    float Radius() const { return radius; }
    void SetRadius(float value);

private:
    ColliderShape MakeShape(Vec3 scale) const override;
    Vec3 ShapeCentre() const override { return centre; }
};

class CapsuleCollider : public Collider {
    DESIGNED(CapsuleCollider, centre, radius, height, axis)
    Vec3 centre = Zero;
    float radius = 0.5f;
    float height = 2;  // with both round ends
    int axis = 1;      // 0 x, 1 y, 2 z

public:
    Vec3 Centre() const { return centre; }
    void SetCentre(Vec3 value);
    float Radius() const { return radius; }
    void SetRadius(float value);
    float Height() const { return height; }
    void SetHeight(float value);
    int Axis() const { return axis; }
    void SetAxis(int value);

private:
    ColliderShape MakeShape(Vec3 scale) const override;
    Vec3 ShapeCentre() const override { return centre; }
};

// The tightest hull around its points: wedges, wheels, odd furniture. Something hollow takes several.
class MeshCollider : public Collider {
    DESIGNED(MeshCollider, points)
    std::vector<Vec3> points;

public:
    const std::vector<Vec3>& Points() const { return points; }
    void SetPoints(std::vector<Vec3> value);

private:
    ColliderShape MakeShape(Vec3 scale) const override;
};

}  // namespace engine
