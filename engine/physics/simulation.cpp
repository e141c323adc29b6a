/*
 * Runs the physical world in steps and keeps it in line with the scene's objects. Bodies and
 * colliders that were moved or changed wait in queues until Sync takes them over, before a step or
 * a picture. A step hands moving bodies, joints and contacts to the solver, writes the result back
 * to the objects and lets quiet groups sleep. Between steps Draw shows objects part of the way
 * along their last move, and AfterDraw has to put them back. The statics moving and isDrawing keep
 * these moves from being queued as changes from outside.
 */
#include "engine/physics/simulation.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/core/world.h"
#include "engine/physics/joint.h"
#include "engine/physics/rigid_body.h"

namespace engine {

static Simulation* current = nullptr;
static const RigidBody* moving = nullptr;  // whose object is being moved by us, so that it needs no notice
static bool isDrawing = false;             // all are, for the picture only

std::unique_ptr<System> MakePhysics() {
    return std::make_unique<Simulation>();
}

Simulation* Simulation::Current() {
    return current;
}

// Room for so many pairs from the beginning; more take theirs as they come. The library's own 4096 cost every start.
static btDefaultCollisionConstructionInfo Pools() {
    btDefaultCollisionConstructionInfo info;
    info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = 1024;
    return info;
}

Simulation::Simulation() : _configuration(Pools()), _dispatcher(&_configuration) {
    current = this;
    _layers.fill(LayerMask::All());
    _configuration.setConvexConvexMultipointIterations();  // so that hulls come to rest on more than a corner
    _dispatcher.setDispatcherFlags(0);                     // one distance for all at which contacts are given up
}

Simulation::~Simulation() {
    current = nullptr;
}

void Simulation::Step(float seconds) {
    // Must come first, so that contacts are sought where the objects are now.
    Sync();
    FindTouching(seconds);

    _solver.Clear();
    for (RigidBody* const body : _bodies) {
        // Numbers belong to one filling of the solver. Kinematic and sleeping bodies keep 0, by
        // which MoveBodies and LetSleep pass over them.
        body->_number = 0;
        body->_strayedFrom = nullptr;
        if (!body->isKinematic && !body->_isAsleep) LetMove(*body, seconds);
    }
    AddJoints(seconds);
    AddContacts(seconds);
    AddContactsOfFastBodies(seconds);
    // The solver is told how this step compares with the last, 2 when it is twice as long, and 0
    // in the first step, which has none before it.
    _solver.Solve(_lastStep > 0 ? seconds / _lastStep : 0);
    _lastStep = seconds;
    _lastStepTime = Time::Now();
    NoteTouches();
    MoveBodies(seconds);
    LetSleep(seconds);
    ++_step;

    // Told last, when bodies have their new places and the step has been counted.
    TellBrokenJoints(seconds);
    TellTouches();
}

void Simulation::LetMove(RigidBody& body, float seconds) {
    SolverBody start;
    start.velocity = body._velocity + (body.useGravity ? _gravity * seconds : Zero);
    // Gravity is damped along with the rest. A damping of 2 in a step of 0.02 s leaves 0.96 of the
    // velocity; the floor at 0 makes very strong damping stop a body instead of turning it back.
    start.velocity =
        body.WithoutFrozen(start.velocity * std::max(0.0f, 1 - body.linearDamping * seconds), Freeze::PositionX);
    start.spin = body._angularVelocity * std::max(0.0f, 1 - body.angularDamping * seconds);
    // An inverse mass of 0 along a frozen axis acts like an endless mass, so no impulse moves the
    // body that way.
    start.inverseMass = body.WithoutFrozen(One / body.mass, Freeze::PositionX);
    start.inverseInertia = body.InverseInertia(body._rotation);
    body._number = _solver.Add(start);
}

// ---- who is there

void Simulation::Add(RigidBody& body) {
    _bodies.push_back(&body);
    _isUnsorted = true;
    body.Rouse();
    Queue(body);
    // Queued so that Place finds out anew whose they are and hangs them on this body.
    for (Collider* const collider : body.GetComponentsInChildren<Collider>())  // they may have stood alone until now
        if (collider->_placed) Queue(*collider);
}

void Simulation::Remove(RigidBody& body) {
    std::erase(_bodies, &body);
    // Blanked, not erased, so that the queue keeps its length and indices; Sync skips the null.
    std::replace(_changedBodies.begin(), _changedBodies.end(), &body, static_cast<RigidBody*>(nullptr));
    body._isQueued = false;
    body._velocity = body._angularVelocity = Zero;
    for (PlacedCollider* const placed : body._colliders) {
        // Let go before the refiltering, so that a later Place does not reach back into this body
        // through the old pointer.
        placed->body = nullptr;
        Refilter(placed->collider);
    }
    body._colliders.clear();
}

void Simulation::Queue(RigidBody& body) {
    // Our own moves must not come in here: Sync would take them for a jump and rouse the body, and
    // it would never come to rest.
    if (body._isQueued || &body == moving || isDrawing) return;
    body._isQueued = true;
    _changedBodies.push_back(&body);
}

void Simulation::Queue(Collider& collider) {
    if (collider._isQueued || isDrawing) return;
    // MoveBodies places the colliders of the moving body itself.
    if (moving && collider._placed && collider._placed->body == moving) return;
    collider._isQueued = true;
    _changedColliders.push_back(&collider);
}

void Simulation::Refilter(Collider& collider) {
    collider._isRefiltered = true;
    Queue(collider);
}

void Simulation::SetGravity(Vec3 value) {
    _gravity = value;
    // Bodies asleep are not given to the solver and would not feel the new gravity.
    for (RigidBody* const body : _bodies) body->Rouse();
}

void Simulation::SetLayersCollide(int a, int b, bool collide) {
    // Both rows are written to keep the table symmetric: for layers 3 and 5, row 3 changes its bit
    // for 5 and row 5 its bit for 3.
    for (const auto& [row, layer] : {std::pair(a, b), std::pair(b, a)}) {
        LayerMask& mask = _layers[static_cast<size_t>(row)];
        mask = collide ? mask | LayerMask::Of(layer) : mask & ~LayerMask::Of(layer);
    }
    _areLayersChanged = true;
}

void Simulation::Remove(Collider& collider) {
    std::replace(_changedColliders.begin(), _changedColliders.end(), &collider, static_cast<Collider*>(nullptr));
    collider._isQueued = false;
    if (!collider._placed) return;
    // What rests on this collider has to wake and fall, so this comes while it is still placed.
    // Body and neighbours hold plain pointers to the placed part and must drop them before it is
    // freed.
    Wake(collider);
    if (collider._placed->body) std::erase(collider._placed->body->_colliders, collider._placed.get());
    _neighbours.Remove(*collider._placed);
    collider._placed.reset();
}

// ---- from objects to bodies

// An object that was moved to no real place stays where it was for physics, which puts its body back there.
static bool IsSomewhere(const Component& component) {
    const float turn = glm::length(component.Owner().Rotation());  // 0: no rotation at all
    // A NaN or an infinity in either one spoils the sum. A rotation should have length 1; one
    // close to 0 has no direction that could be used.
    if (std::isfinite(LengthSquared(component.Owner().Position()) + turn) && turn > 0.1f) return true;
    Log::Error("Moved to a place that is no number", &component);
    return false;
}

void Simulation::Sync() {
    if (_areLayersChanged) {
        _areLayersChanged = false;
        const Bounds everywhere{Zero, One * 1e6f};
        for (PlacedCollider* const placed : FindNear(everywhere, LayerMask::All())) Refilter(placed->collider);
    }
    if (_changedColliders.empty() && _changedBodies.empty()) return;
    // Colliders go before bodies, because Place may change the balance of a body and queue it for
    // the loop below.
    for (size_t i = 0; i < _changedColliders.size(); ++i) {
        Collider* const collider = _changedColliders[i];
        // MoveBodies takes back the flag but leaves the entry, so an entry may be stale or there
        // twice. The flag lets only the first valid one through.
        if (!collider || !collider->_isQueued) continue;
        collider->_isQueued = false;
        if (IsSomewhere(*collider)) Place(*collider);
    }
    _changedColliders.clear();
    for (size_t i = 0; i < _changedBodies.size(); ++i) {
        RigidBody* const body = _changedBodies[i];
        if (!body || !body->_isQueued) continue;
        body->_isQueued = false;
        if (!IsSomewhere(*body)) continue;
        body->_position = body->WorldCentreOfMass();
        body->_rotation = body->Owner().Rotation();
        // A jump has no way in between: with both places equal, Draw does not slide the object
        // across. The velocity stays as it was.
        body->_lastPosition = body->_position;
        body->_lastRotation = body->_rotation;
        body->Rouse();
        int depth = 0;
        for (const SceneObject* above = body->Owner().Parent(); above; above = above->Parent()) ++depth;
        if (depth != body->_depth) _isUnsorted = true;
        body->_depth = depth;
    }
    _changedBodies.clear();
    // Bodies higher in the scene come first, so that MoveBodies sets a parent before what hangs
    // below it. Equal depths go by Id, which keeps the order free of chance.
    if (_isUnsorted)
        std::sort(_bodies.begin(), _bodies.end(), [](const RigidBody* a, const RigidBody* b) {
            return a->_depth != b->_depth ? a->_depth < b->_depth : a->Id() < b->Id();
        });
    _isUnsorted = false;
}

void Simulation::Place(Collider& collider) {
    const SceneObject& object = collider.Owner();
    const Vec3 scale = object.LossyScale();
    const bool isNew = !collider._placed;
    if (isNew) collider._placed = std::make_unique<PlacedCollider>(collider);
    PlacedCollider& placed = *collider._placed;
    // Making a shape is saved for when its form or scale differs; a mere move only places it again
    // further down.
    if (isNew || collider._isReshaped || scale != placed.scale) placed.shape = collider.MakeShape(scale);
    placed.scale = scale;
    placed.placedIn = _step;

    RigidBody* body = collider.Body();
    // A body that is switched off counts as none, and its colliders stand alone.
    if (body && !body->IsActiveAndEnabled()) body = nullptr;
    bool isRefiltered = collider._isRefiltered;
    if (body != placed.body) {
        if (placed.body) {
            std::erase(placed.body->_colliders, &placed);
            placed.body->ChangeBalance();
        }
        if (body) {
            body->_colliders.push_back(&placed);
            if (!isNew) body->ChangeBalance();
        }
        placed.body = body;
        isRefiltered = true;
    }
    if (object.Layer() != placed.layer || collider.IsTrigger() != placed.isTrigger) isRefiltered = true;
    placed.layer = object.Layer();
    placed.isTrigger = collider.IsTrigger();
    collider._isReshaped = collider._isRefiltered = false;

    const Quat rotation = object.Rotation();
    placed.shape.Place(object.Position() + rotation * (collider.ShapeCentre() * scale), glm::mat3_cast(rotation));
    if (body) {
        const Quat back = Inverse(body->Owner().Rotation());
        // Kept in the body's own axes, so that MoveBodies can place the shape from the body alone,
        // without asking the collider's object.
        const Vec3 offset = back * (placed.shape.Position() - body->Owner().Position());
        // Moved within its body, not with it: beyond what rounding does.
        if (!isNew && Distance(offset, placed.offset) > 0.0001f) body->ChangeBalance();
        placed.offset = offset;
        placed.turn = glm::mat3_cast(back * rotation);
    }
    if (!isNew) Wake(collider);
    // It was put here, not carried by a velocity, so its box is not stretched along a way.
    Put(placed, Zero);
    if (!isNew && isRefiltered) _neighbours.ForgetPairs(placed);
}

const std::vector<PlacedCollider*>& Simulation::FindNear(const Bounds& box, LayerMask layers) {
    _near.clear();
    _neighbours.Collect(box, layers, _near);
    // Sorted by Id so that results do not depend on how the neighbours are stored. The list is
    // used again by the next call.
    std::sort(_near.begin(), _near.end(),
              [](const PlacedCollider* a, const PlacedCollider* b) { return a->collider.Id() < b->collider.Id(); });
    return _near;
}

void Simulation::Put(PlacedCollider& placed, Vec3 way) {
    const float length = Length(way), most = placed.shape.Thickness();
    if (length > most) way *= most / length;  // beyond that it is looked after as a fast body
    placed.way = way;
    Bounds bounds = placed.shape.GetBounds();
    bounds.extents += One * 0.01f;
    // The box covers start and end of the way: from 1 to 2 along X with a way of 0.5 it reaches
    // from 0.99 to 2.51, margin included.
    placed.box = Box(bounds.Min() + glm::min(way, Zero), bounds.Max() + glm::max(way, Zero));
    _neighbours.Put(placed);
}

// ---- from bodies to objects

// The sine and cosine of half the angle are written out, good for half a turn in a step: the library's are slow, and
// may differ in their last bit from one processor to the next.
static Quat Turned(Quat rotation, Vec3 by) {
    // Half a turn gives (pi / 2) squared, about 2.47, just under the cap; beyond it the series
    // would lose their accuracy. Both series need only the square, so no root is taken and a zero
    // turn divides by nothing.
    const float h = std::min(LengthSquared(by) / 4, 2.5f);                                        // that half, squared
    const float sine = 1 + h * (-1 / 6.0f + h * (1 / 120.0f + h * (-1 / 5040.0f + h / 362880)));  // over the half
    const float cosine = 1 + h * (-1 / 2.0f + h * (1 / 24.0f + h * (-1 / 720.0f + h * (1 / 40320.0f - h / 3628800))));
    const Vec3 v = by * (sine / 2);
    return glm::normalize(QuatXYZW(v.x, v.y, v.z, cosine) * rotation);
}

void Simulation::MoveBodies(float seconds) {
    for (RigidBody* const body : _bodies) {
        if (body->_number == 0) continue;
        Solver::Motion motion = _solver.MotionOf(body->_number), push = _solver.PushOf(body->_number);
        if (!std::isfinite(LengthSquared(motion.velocity + push.velocity) + LengthSquared(motion.spin + push.spin))) {
            Log::Error("A body's velocity was lost", body);
            // Such a body stops where it is, which keeps the bad value out of its place and its
            // object.
            motion = push = {Zero, Zero};
        }
        const float spin = Length(motion.spin);
        if (spin > body->maxAngularVelocity) motion.spin *= body->maxAngularVelocity / spin;
        body->_velocity = motion.velocity;
        body->_angularVelocity = motion.spin;
        body->_lastPosition = body->_position;
        body->_lastRotation = body->_rotation;
        // The push moves the body but is not kept in its velocity, so bodies that are pressed
        // apart do not fly off afterwards.
        body->_position += (motion.velocity + push.velocity) * seconds;
        body->_rotation = Turned(body->_rotation, (motion.spin + push.spin) * seconds);

        // The solver's place is the centre of mass, the object's is its origin; the turned offset
        // leads from one to the other.
        const Vec3 origin = body->_position - body->_rotation * body->_centre;
        const Mat3 axes = glm::mat3_cast(body->_rotation);
        moving = body;
        body->Owner().SetPlace(origin, body->_rotation);
        moving = nullptr;
        body->_isQueued = false;  // moved along by a body above it, but this is where it goes
        for (PlacedCollider* const placed : body->_colliders) {
            // Flags raised when a body above moved them are dropped too, as they are placed right
            // here. Bodies without a number skip this, stay queued and are taken over by the next
            // Sync.
            placed->collider._isQueued = false;
            placed->shape.Place(origin + axes * placed->offset, axes * placed->turn);
            Put(*placed, body->_velocity * seconds);
        }
    }
}

void Simulation::Draw() {
    Sync();
    // With steps of 0.02 s, a picture 0.005 s after the last one gets a share of 0.25: a quarter
    // of the way from the place before that step to the present one. From 1 on, objects are shown
    // where they are.
    const float share = _lastStep > 0 ? static_cast<float>((Time::Now() - _lastStepTime) / _lastStep) : 1;
    if (share >= 1) return;
    isDrawing = true;
    for (const RigidBody* const body : _bodies) {
        if (body->_number == 0 || body->_lastPosition == body->_position) continue;
        SceneObject& object = body->Owner();
        // Local places are noted because they stay true even if an object above has already been
        // shifted for the picture.
        _truePlaces.push_back({&object, object.LocalPosition(), object.LocalRotation()});
        const Quat rotation = Slerp(body->_lastRotation, body->_rotation, share);
        object.SetPlace(Lerp(body->_lastPosition, body->_position, share) - rotation * body->_centre, rotation);
    }
    isDrawing = false;
}

void Simulation::AfterDraw() {
    isDrawing = true;
    // Until this has run, objects stand where the picture wanted them, so it has to come before
    // the next step. If Draw shifted nothing, the list is empty.
    for (const TruePlace& place : _truePlaces) place.object->SetLocal(place.position, place.rotation);
    isDrawing = false;
    _truePlaces.clear();
}

// Props that have come to rest together are left alone until something wakes them. Fighters never rest.
void Simulation::LetSleep(float seconds) {
    static constexpr float patience = 0.5f;
    bool isAnyTired = false;
    for (RigidBody* const body : _bodies) {
        if (body->_number == 0) continue;
        // Squares are compared: still means slower than 0.1 units and 0.2 radians a second.
        const bool isStill = LengthSquared(body->_velocity) < 0.01f && LengthSquared(body->_angularVelocity) < 0.04f;
        body->_restTime = isStill && body->_figure == 0 ? body->_restTime + seconds : 0;
        isAnyTired |= body->_restTime > patience;
    }
    if (!isAnyTired) return;

    // Bodies that the solver grouped together sleep together or not at all. If two crates of a
    // stack have rested for 0.6 s and the third for 0.1 s, all three stay awake.
    _isRestless.assign(static_cast<size_t>(_solver.GroupCount()), false);
    const auto groupOf = [&](const RigidBody& body) { return static_cast<size_t>(_solver.GroupOf(body._number)); };
    for (const RigidBody* const body : _bodies)
        if (body->_number != 0 && body->_restTime <= patience) _isRestless[groupOf(*body)] = true;
    for (RigidBody* const body : _bodies) {
        if (body->_number == 0 || _isRestless[groupOf(*body)]) continue;
        body->_isAsleep = true;
        body->_velocity = body->_angularVelocity = Zero;
    }
}

}  // namespace engine
