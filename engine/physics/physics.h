// The physical world: its settings, and questions about what is where. They see everything that was moved in this
// frame.
#pragma once

#include <memory>
#include <vector>

#include "engine/assets/layer_settings.h"
#include "engine/core/designed.h"
#include "engine/core/maths.h"
#include "engine/core/system.h"
#include "engine/physics/collider.h"

namespace engine {

enum class Triggers { Ignore, Include };  // ladders, doors and things to collect are triggers

struct RayHit {
    Collider* collider = nullptr;  // none: nothing was hit
    Vec3 point = Zero;
    Vec3 normal = Up;
    float distance = 0;

    explicit operator bool() const { return collider != nullptr; }
};

// What a query found. Its memory is used again by later queries, so asking in every step costs none.
template <class T>
class Found {
public:
    Found();
    ~Found();
    Found(Found&& other) noexcept : _items(std::exchange(other._items, {})) {}
    Found& operator=(Found&&) = delete;

    size_t size() const { return _items.size(); }
    bool empty() const { return _items.empty(); }
    const T& operator[](size_t index) const { return _items.at(index); }
    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }

private:
    friend class Physics;
    std::vector<T> _items;
};

class Physics {
public:
    static Vec3 Gravity();
    static void SetGravity(Vec3 gravity);
    static int SolverIterations();
    static void SetSolverIterations(int count);                // fewer: joints open and fighters sag
    static void SetLayersCollide(int a, int b, bool collide);  // all do at first
    static LayerMask LayersThatCollideWith(int layer);
    // Until it is changed again or one of them is destroyed.
    static void IgnoreCollision(Collider& a, Collider& b, bool ignore);
    static bool IsCollisionIgnored(const Collider& a, const Collider& b);

    // Casts pass over what their start already touches. No distance or direction hits nothing; any distance may be
    // infinite.
    static RayHit Raycast(Vec3 origin, Vec3 direction, float distance, LayerMask layers,
                          Triggers triggers = Triggers::Ignore);
    static Found<RayHit> RaycastAll(Vec3 origin, Vec3 direction, float distance, LayerMask layers,
                                    Triggers triggers = Triggers::Ignore);
    static RayHit SphereCast(Vec3 origin, float radius, Vec3 direction, float distance, LayerMask layers,
                             Triggers triggers = Triggers::Ignore);
    // Results come in the order in which the colliders were created.
    static Found<Collider*> OverlapSphere(Vec3 centre, float radius, LayerMask layers,
                                          Triggers triggers = Triggers::Ignore);
    static Found<Collider*> OverlapBox(Vec3 centre, Vec3 halfExtents, Quat rotation, LayerMask layers,
                                       Triggers triggers = Triggers::Ignore);

    // Whether two colliders would overlap with their objects at these places; how far and which way `a` has to move to
    // be free, when asked.
    struct Placed {
        const Collider& collider;
        Vec3 position;
        Quat rotation;
    };
    static bool Penetrate(const Placed& a, const Placed& b, Vec3* wayOut = nullptr);
};

// The world's settings as designer data; they hold from the moment the data is loaded.
class PhysicsSettings : public Asset {
    DESIGNED(PhysicsSettings, gravity, solverIterations, layers)
public:
    Vec3 gravity{0, -25, 0};
    int solverIterations = 30;
    Ref<LayerSettings> layers;  // who collides with whom; none: everything with everything

    void OnLoad() override;
};

std::unique_ptr<System> MakePhysics();
void ListPhysicsTypes(Types& types);

}  // namespace engine
