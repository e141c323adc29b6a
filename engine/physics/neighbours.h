// Who is near whom. What moves together is looked for together: to all who are far from it, a figure is a single box.
#pragma once

#include <BulletCollision/BroadphaseCollision/btDbvtBroadphase.h>

#include <unordered_map>
#include <vector>

#include "engine/physics/lanes.h"

namespace engine {

struct PlacedCollider;

// Bounds that are compared quickly.
struct Box {
    Float4 low, high;

    Box() = default;
    Box(Vec3 from, Vec3 to) : low(ToFloat4(from)), high(ToFloat4(to)) {}
    explicit Box(const Bounds& bounds) : Box(bounds.Min(), bounds.Max()) {}
    bool Overlaps(const Box& other) const { return !IsAny((low > other.high) | (other.low > high)); }
};

// The colliders of a figure, those of a single body, or one that stands still.
struct Bunch {
    int64_t key = 0;
    std::vector<PlacedCollider*> colliders;
    std::vector<Box> boxes;  // theirs
    Box box;                 // around them all
    btBroadphaseProxy* proxy = nullptr;
    bool isChanged = false;
};

class Neighbours {
public:
    explicit Neighbours(btDispatcher& dispatcher);

    void Put(PlacedCollider& placed);  // it is new, or its box has changed
    void Remove(PlacedCollider& placed);
    void ForgetPairs(PlacedCollider& placed);  // whom it may touch has changed

    // Colliders on these layers whose boxes touch the bounds, in no order that means anything.
    void Collect(const Bounds& bounds, LayerMask layers, std::vector<PlacedCollider*>& found);
    // Pairs of colliders that may touch each other and whose boxes do, with what Bullet found out about them.
    btBroadphasePairArray& FindPairs(int step);
    void Clean(btBroadphasePair& pair) { _pairs.cleanOverlappingPair(pair, &_dispatcher); }

private:
    struct BunchFilter final : btOverlapFilterCallback {
        bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
    };
    struct ColliderFilter final : btOverlapFilterCallback {
        bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
    };
    void Leave(PlacedCollider& placed);
    void MarkChanged(Bunch& bunch);
    void Update();  // the bunches that have changed
    void AddPairs(const Bunch& one, const Bunch& other);

    btDispatcher& _dispatcher;
    btDbvtBroadphase _broadphase;  // of bunches
    btHashedOverlappingPairCache _pairs;
    BunchFilter _bunchFilter;
    ColliderFilter _colliderFilter;
    std::unordered_map<int64_t, Bunch> _bunches;
    std::vector<Bunch*> _changed;
};

}  // namespace engine
