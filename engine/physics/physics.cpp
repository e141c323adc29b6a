/*
 * Answers questions about the colliders in the world and changes how they meet. A question draws a
 * box around what it asks about, CollidersIn lists the colliders near that box, and tests against
 * their shapes pick the results. Without a simulation the settings throw, while casts and overlaps
 * come back empty. Result lists are borrowed from a pool and go back to it when their Found is
 * destroyed.
 */
#include "engine/physics/physics.h"

#include <algorithm>
#include <tuple>

#include "engine/core/errors.h"
#include "engine/physics/simulation.h"

namespace engine {

// ---- settings

static Simulation& Needed() {
    Simulation* const simulation = Simulation::Current();
    if (!simulation) throw InvalidOperationError("This program has no physics");
    return *simulation;
}
static void CheckLayer(int layer) {
    if (layer < 0 || layer > 31) throw ArgumentOutOfRangeError("layer");
}

Vec3 Physics::Gravity() {
    return Needed().Gravity();
}
void Physics::SetGravity(Vec3 gravity) {
    Needed().SetGravity(gravity);
}
int Physics::SolverIterations() {
    return Needed().iterations;
}
void Physics::SetSolverIterations(int count) {
    Needed().iterations = std::max(count, 1);
}
LayerMask Physics::LayersThatCollideWith(int layer) {
    CheckLayer(layer);
    return Needed().LayersThatCollideWith(layer);
}
void Physics::SetLayersCollide(int a, int b, bool collide) {
    CheckLayer(a);
    CheckLayer(b);
    Needed().SetLayersCollide(a, b, collide);
}

void PhysicsSettings::OnLoad() {
    // The setters below go through Needed, which would throw here.
    if (!Simulation::Current()) return;
    Physics::SetGravity(gravity);
    Physics::SetSolverIterations(solverIterations);
    if (!layers) return;
    // b starts at a, so two layers are set once, 528 calls in all, and the answer is read from the
    // lower layer's entry.
    for (int a = 0; a < 32; ++a)
        for (int b = a; b < 32; ++b) Physics::SetLayersCollide(a, b, layers->CollidesWith(a).Has(b));
}

// ---- pairs

// The younger of two keeps in mind that they ignore each other: floors outlive whatever passes through them.
bool Physics::IsCollisionIgnored(const Collider& a, const Collider& b) {
    // The higher id is the younger: with a floor of id 5 and a ball of id 9, the ball's list holds
    // 5, whichever of them is passed first.
    const auto& [younger, older] = a.Id() > b.Id() ? std::tie(a, b) : std::tie(b, a);
    const std::vector<int64_t>& ignored = younger._ignored;
    return std::find(ignored.begin(), ignored.end(), older.Id()) != ignored.end();
}

void Physics::IgnoreCollision(Collider& a, Collider& b, bool ignore) {
    // Leaves alone what is already so, which also keeps an id from entering the list twice.
    if (&a == &b || IsCollisionIgnored(a, b) == ignore) return;
    const auto& [younger, older] = a.Id() > b.Id() ? std::tie(a, b) : std::tie(b, a);
    if (ignore)
        younger._ignored.push_back(older.Id());
    else
        std::erase(younger._ignored, older.Id());
    // Refiltering a is enough, as a pair of the two contains it.
    if (a._placed) Needed().Refilter(a);
}

// ---- questions

// Lists that are not in use, one kind of result each.
template <class T>
static std::vector<std::vector<T>>& Spare() {
    static std::vector<std::vector<T>> spare;
    return spare;
}

template <class T>
Found<T>::Found() {
    // A list from the pool is empty but keeps the room it had grown to, so repeated questions
    // seldom allocate. Results that are alive at the same time have a list each.
    if (Spare<T>().empty()) return;
    _items = std::move(Spare<T>().back());
    Spare<T>().pop_back();
}
template <class T>
Found<T>::~Found() {
    if (_items.capacity() == 0) return;
    _items.clear();
    Spare<T>().push_back(std::move(_items));
}
// The members are defined here and not in the header, so the kinds that others use have to be
// instantiated here.
template class Found<Collider*>;
template class Found<RayHit>;

static constexpr float Farthest = 10000;

static const std::vector<PlacedCollider*>& CollidersIn(const Bounds& box, LayerMask layers) {
    static const std::vector<PlacedCollider*> none;
    Simulation* const simulation = Simulation::Current();
    // A single NaN or endless number in the centre or extents makes the sum unfit, and the
    // question then finds nothing.
    if (!simulation || !std::isfinite(LengthSquared(box.centre) + LengthSquared(box.extents))) return none;
    simulation->Sync();
    return simulation->FindNear(box, layers);
}

static bool IsAsked(const PlacedCollider& placed, Triggers triggers) {
    return !placed.isTrigger || triggers == Triggers::Include;
}

// What a sphere touches on the part of its way that lies between two distances from the origin.
template <class Call>
static void CastPart(Vec3 origin, float radius, Vec3 direction, float from, float to, LayerMask layers,
                     Triggers triggers, Call&& call) {
    // from narrows the box, not the cast: the sphere still starts at origin, so travelled is
    // counted from there whichever part is searched.
    Bounds box{origin + direction * from, One * radius};
    box.Encapsulate(Bounds{origin + direction * to, One * radius});
    for (const PlacedCollider* const placed : CollidersIn(box, layers)) {
        Spot spot;
        float travelled;
        if (IsAsked(*placed, triggers) && CastSphere(origin, radius, direction, to, placed->shape, spot, travelled))
            call(RayHit{&placed->collider, spot.point, spot.normal, travelled});
    }
}

RayHit Physics::SphereCast(Vec3 origin, float radius, Vec3 direction, float distance, LayerMask layers,
                           Triggers triggers) {
    RayHit nearest;
    direction = Normalized(direction);
    // Written with a not so that a NaN distance ends here as well.
    if (!(distance > 0) || direction == Zero) return nearest;
    // An endless distance becomes Farthest. Left endless, it would make the box unfit for
    // CollidersIn.
    distance = std::min(distance, Farthest);
    // Most find something near, however far they may look: a part at a time, each longer than the last.
    for (float from = 0, to = 4; from < distance && !nearest; from = to, to *= 4)
        CastPart(origin, radius, direction, from, std::min(to, distance), layers, triggers, [&](const RayHit& hit) {
            // A part may hold several hits in any order, so the nearest is kept. A distance of 50
            // is searched as 0 to 4, 4 to 16 and 16 to 50; once a part has a hit the rest is
            // skipped, being farther away.
            if (!nearest || hit.distance < nearest.distance) nearest = hit;
        });
    return nearest;
}

RayHit Physics::Raycast(Vec3 origin, Vec3 direction, float distance, LayerMask layers, Triggers triggers) {
    return SphereCast(origin, 0, direction, distance, layers, triggers);
}

Found<RayHit> Physics::RaycastAll(Vec3 origin, Vec3 direction, float distance, LayerMask layers, Triggers triggers) {
    Found<RayHit> found;
    direction = Normalized(direction);
    if (!(distance > 0) || direction == Zero) return found;
    // The whole way is one part, since all hits are wanted; nothing here sorts them by distance.
    CastPart(origin, 0, direction, 0, std::min(distance, Farthest), layers, triggers,
             [&](const RayHit& hit) { found._items.push_back(hit); });
    return found;
}

static void CollectOverlapping(const ColliderShape& shape, LayerMask layers, Triggers triggers,
                               std::vector<Collider*>& found) {
    // Bounds choose the candidates, shapes decide. A separation of 0, mere touching, counts as
    // overlapping.
    for (const PlacedCollider* const placed : CollidersIn(shape.GetBounds(), layers))
        if (IsAsked(*placed, triggers) && NearestSpot(placed->shape, shape).separation <= 0)
            found.push_back(&placed->collider);
}

Found<Collider*> Physics::OverlapSphere(Vec3 centre, float radius, LayerMask layers, Triggers triggers) {
    Found<Collider*> found;
    ColliderShape sphere = ColliderShape::MakeRound(Zero, radius);
    sphere.Place(centre, Mat3(1));
    CollectOverlapping(sphere, layers, triggers, found._items);
    return found;
}

Found<Collider*> Physics::OverlapBox(Vec3 centre, Vec3 halfExtents, Quat rotation, LayerMask layers,
                                     Triggers triggers) {
    Found<Collider*> found;
    // The sign of a half extent does not matter: -2 is taken as 2.
    ColliderShape box = ColliderShape::MakeBlock(glm::abs(halfExtents));
    box.Place(centre, glm::mat3_cast(rotation));
    CollectOverlapping(box, layers, triggers, found._items);
    return found;
}

bool Physics::Penetrate(const Placed& a, const Placed& b, Vec3* wayOut) {
    // Works from the positions and rotations passed in, so a move can be tried out before it is
    // made.
    const Spot spot =
        NearestSpot(a.collider.ShapeAt(a.position, a.rotation), b.collider.ShapeAt(b.position, b.rotation));
    if (spot.separation > 0) return false;
    // A separation of -0.3 gives the normal times 0.3. At 0 the answer is true with a way out of
    // no length; when the answer is false, wayOut is not written.
    if (wayOut) *wayOut = spot.normal * -spot.separation;
    return true;
}

}  // namespace engine
