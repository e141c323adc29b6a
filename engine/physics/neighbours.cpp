/*
 * Finds the pairs of colliders that are close enough to touch, in two stages. Put sorts colliders
 * into bunches, Update enters the boxes of changed bunches in Bullet's tree, and FindPairs goes
 * from near bunches to pairs of colliders. Those pairs stay in _pairs from step to step until
 * their boxes part or ForgetPairs drops them. What Put and Leave change takes effect in Update,
 * which Collect and FindPairs therefore run first.
 */
#include "engine/physics/neighbours.h"

#include <algorithm>

#include "engine/physics/rigid_body.h"
#include "engine/physics/simulation.h"

namespace engine {

static constexpr float Room = 0.1f;  // a bunch may grow this much before its place in the tree changes

// Meant for proxies of _broadphase, which Update creates with the bunch as client object; those in
// _pairs are read through PlacedCollider::Of.
static Bunch& BunchIn(const btBroadphaseProxy* proxy) {
    return *static_cast<Bunch*>(proxy->m_clientObject);
}

bool Neighbours::BunchFilter::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
    // The first collider speaks for all: without a body a bunch holds a single one. There is a
    // first, because Leave removes a bunch together with its last collider.
    return BunchIn(a).colliders.front()->body || BunchIn(b).colliders.front()->body;  // not two that stand still
}
bool Neighbours::ColliderFilter::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
    return Simulation::MayTouch(PlacedCollider::Of(a), PlacedCollider::Of(b));
}

Neighbours::Neighbours(btDispatcher& dispatcher) : _dispatcher(dispatcher) {
    _broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&_bunchFilter);
    _pairs.setOverlapFilterCallback(&_colliderFilter);
}

void Neighbours::Put(PlacedCollider& placed) {
    const RigidBody* const body = placed.body;
    // The minus keeps figures apart from bodies: figure 7 gets -7, the body with id 7 gets 7.
    const int64_t key = !body ? placed.collider.Id() : body->_figure == 0 ? body->Id() : -body->_figure;
    if (!placed.bunch || placed.bunch->key != key) {
        if (placed.bunch) Leave(placed);
        // An unordered_map leaves its elements in place when it grows, so the pointers held by
        // colliders, _changed and the proxies stay good.
        placed.bunch = &_bunches[key];
        placed.bunch->key = key;
        placed.bunch->colliders.push_back(&placed);
    }
    MarkChanged(*placed.bunch);
}

void Neighbours::MarkChanged(Bunch& bunch) {
    if (std::exchange(bunch.isChanged, true)) return;
    _changed.push_back(&bunch);
}

void Neighbours::Leave(PlacedCollider& placed) {
    Bunch& bunch = *std::exchange(placed.bunch, nullptr);
    std::erase(bunch.colliders, &placed);
    if (!bunch.colliders.empty()) return MarkChanged(bunch);
    // _changed may still point to the bunch, and its proxy does; both have to go before it is
    // erased.
    std::erase(_changed, &bunch);
    if (bunch.proxy) _broadphase.destroyProxy(bunch.proxy, &_dispatcher);
    _bunches.erase(bunch.key);
}

void Neighbours::Remove(PlacedCollider& placed) {
    ForgetPairs(placed);
    if (placed.bunch) Leave(placed);
}

void Neighbours::ForgetPairs(PlacedCollider& placed) {
    // A pair dropped here comes back only through AddPairs, where the filter is asked anew.
    _pairs.removeOverlappingPairsContainingProxy(&placed.proxy, &_dispatcher);
}

void Neighbours::Update() {
    for (Bunch* const bunch : _changed) {
        bunch->isChanged = false;
        bunch->boxes.clear();
        Box& all = bunch->box = bunch->colliders.front()->box;
        for (const PlacedCollider* const placed : bunch->colliders) {
            // In the same order as colliders: Collect and AddPairs use one index for both.
            bunch->boxes.push_back(placed->box);
            all.low = Least(all.low, placed->box.low);
            all.high = Most(all.high, placed->box.high);
        }
        const btVector3 low(all.low[0], all.low[1], all.low[2]), high(all.high[0], all.high[1], all.high[2]);
        const btVector3 room(Room, Room, Room);
        btBroadphaseProxy*& proxy = bunch->proxy;
        // A new proxy gets the exact box; room is added once that is outgrown. A box from 0 to 1
        // that grows to 1.05 is entered as -0.1 to 1.15, and growth to 1.12 then leaves the tree
        // alone.
        if (!proxy)
            proxy = _broadphase.createProxy(low, high, 0, bunch, 1, 1, &_dispatcher);
        else if (!btDbvtVolume::FromMM(proxy->m_aabbMin, proxy->m_aabbMax).Contain(btDbvtVolume::FromMM(low, high)))
            _broadphase.setAabb(proxy, low - room, high + room, &_dispatcher);
    }
    _changed.clear();
}

void Neighbours::Collect(const Bounds& bounds, LayerMask layers, std::vector<PlacedCollider*>& found) {
    Update();
    struct Collector final : btBroadphaseAabbCallback {
        const Box box;
        LayerMask layers;
        std::vector<PlacedCollider*>& found;
        Collector(const Bounds& b, LayerMask l, std::vector<PlacedCollider*>& f) : box(b), layers(l), found(f) {}
        bool process(const btBroadphaseProxy* proxy) override {
            const Bunch& bunch = BunchIn(proxy);
            for (size_t i = 0; i < bunch.boxes.size(); ++i)
                if (bunch.boxes[i].Overlaps(box) && layers.Has(bunch.colliders[i]->layer))
                    found.push_back(bunch.colliders[i]);
            return true;
        }
    } collector(bounds, layers, found);
    _broadphase.aabbTest(ToBullet(bounds.Min()), ToBullet(bounds.Max()), collector);
}

btBroadphasePairArray& Neighbours::FindPairs(int step) {
    Update();
    _broadphase.calculateOverlappingPairs(&_dispatcher);
    const auto hasMoved = [&](const Bunch& bunch) {
        return std::any_of(bunch.colliders.begin(), bunch.colliders.end(),
                           [&](const PlacedCollider* placed) { return placed->HasMoved(step); });
    };
    btBroadphasePairArray& near = _broadphase.getOverlappingPairCache()->getOverlappingPairArray();
    for (int i = 0; i < near.size(); ++i) {
        const Bunch &one = BunchIn(near[i].m_pProxy0), &other = BunchIn(near[i].m_pProxy1);
        // The tree holds boxes with room, so the exact ones are compared here. Bunches in which
        // nothing has moved are passed over; the pairs they had are still in _pairs.
        if (one.box.Overlaps(other.box) && (hasMoved(one) || hasMoved(other))) AddPairs(one, other);
    }
    btBroadphasePairArray& pairs = _pairs.getOverlappingPairArray();
    for (int i = 0; i < pairs.size();) {
        // Copied, because removal overwrites the entry. After it i stays where it is, since
        // another pair may now sit in that slot.
        btBroadphaseProxy *const a = pairs[i].m_pProxy0, *const b = pairs[i].m_pProxy1;
        if (PlacedCollider::Of(a).box.Overlaps(PlacedCollider::Of(b).box))
            ++i;
        else
            _pairs.removeOverlappingPair(a, b, &_dispatcher);  // the last one takes its place
    }
    return pairs;
}

void Neighbours::AddPairs(const Bunch& one, const Bunch& other) {
    for (size_t i = 0; i < one.boxes.size(); ++i) {
        // Passes over colliders that are far from the whole other bunch: with 10 against 12 and
        // one of the 10 near, this takes 10 + 12 tests instead of 120.
        if (!one.boxes[i].Overlaps(other.box)) continue;
        for (size_t k = 0; k < other.boxes.size(); ++k) {
            if (!one.boxes[i].Overlaps(other.boxes[k])) continue;
            btBroadphaseProxy *const a = &one.colliders[i]->proxy, *const b = &other.colliders[k]->proxy;
            if (!_pairs.findPair(a, b)) _pairs.addOverlappingPair(a, b);
        }
    }
}

}  // namespace engine
