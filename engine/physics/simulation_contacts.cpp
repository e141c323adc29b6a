/*
 * Decides which colliders may touch, finds where they do, hands that to the solver as contacts,
 * and afterwards tells the components concerned. FindTouching refreshes the contact points that
 * Bullet's manifolds keep from step to step. AddContacts copies them to the solver,
 * AddContactsOfFastBodies adds what a sweep finds, and both note in _sources which contacts belong
 * to which pair. After solving, NoteTouches reads the impulses back through _sources, and
 * TellTouches compares the new touches with the last ones. AddContacts must run before the sweep,
 * since it empties _sources, and the solver's contacts must stay in place until NoteTouches has
 * read them.
 */
#include <BulletCollision/BroadphaseCollision/btCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>
#include <BulletCollision/CollisionDispatch/btManifoldResult.h>
#include <BulletCollision/CollisionShapes/btConvexShape.h>

#include <algorithm>

#include "engine/physics/joint.h"
#include "engine/physics/rigid_body.h"
#include "engine/physics/simulation.h"

namespace engine {

static constexpr float Near = 0.02f;  // shapes this far apart are already looked after

// ---- who may touch whom

PlacedCollider::PlacedCollider(Collider& c) : collider(c) {
    static int last = 0;
    // Both of Bullet's handles point back here, and Of() casts them without a check. A placed
    // collider therefore has to stay at one address as long as Bullet holds its object or proxy.
    object.setUserPointer(this);
    proxy.m_clientObject = this;
    // Bullet orders the two proxies of a pair by this number, so each placed collider gets a new
    // one, beginning with 1.
    proxy.m_uniqueId = ++last;
}

// A kinematic body answers no, just like a collider without a body.
bool PlacedCollider::CanMove() const {
    return body && !body->isKinematic;
}
bool PlacedCollider::HasMoved(int step) const {
    return placedIn == step || (CanMove() && !body->_isAsleep);
}

// Figure 0 means that a body belongs to none, so two zeros do not count as the same figure. The
// layer table is that of the current simulation, which must exist.
bool Simulation::MayTouch(const PlacedCollider& a, const PlacedCollider& b) {
    if (a.body == b.body) return false;  // also two that stand still
    const bool areBodies = a.body && b.body;
    if (areBodies && a.body->_figure != 0 && a.body->_figure == b.body->_figure) return false;
    if (!Current()->LayersThatCollideWith(a.layer).Has(b.layer)) return false;
    if (Physics::IsCollisionIgnored(a.collider, b.collider)) return false;
    // Bodies that share a joint do not touch. The search goes through a's joints alone, so a joint
    // has to be listed with both of its bodies if the order of a and b is not to matter.
    return !areBodies || std::none_of(a.body->_joints.begin(), a.body->_joints.end(), [&](const Joint* joint) {
        return joint->Body() == b.body || joint->ConnectedBody() == b.body;
    });
}

// ---- what touches

namespace {
// The contacts of a round shape with anything, in place of Bullet's own.
class RoundTest final : public btCollisionAlgorithm {
public:
    // The memory comes from the dispatcher's pool, so it has to go back there after the destructor
    // has run; a plain delete would be wrong.
    static btCollisionAlgorithm* Make(btDispatcher& dispatcher, const PlacedCollider& a, const PlacedCollider& b) {
        return new (dispatcher.allocateCollisionAlgorithm(sizeof(RoundTest))) RoundTest(dispatcher, a, b);
    }
    // This also takes the manifold off the dispatcher's list, so the loops over all manifolds no
    // longer meet this pair.
    ~RoundTest() override { m_dispatcher->releaseManifold(_contacts); }

    // Replaces all points at each call. The place number of a spot, not its index, says which old
    // point it continues.
    void processCollision(const btCollisionObjectWrapper* wrappedA, const btCollisionObjectWrapper* wrappedB,
                          const btDispatcherInfo&, btManifoldResult*) override {
        const PlacedCollider &a = PlacedCollider::Of(wrappedA->getCollisionObject()),
                             &b = PlacedCollider::Of(wrappedB->getCollisionObject());
        // Shapes count as near if they could meet within this step. With ways of 0.3 to the right
        // and 0.1 to the left, the reach is 0.02 + 0.4 = 0.42.
        const float reach = Near + Distance(a.way, b.way);
        Spot spots[3];
        const int count = FindSpots(a.shape, b.shape, reach, spots);
        // The last step's impulses stay with the places where they were needed.
        Vec3 impulses[3] = {Zero, Zero, Zero};
        // Old points are read before new ones are written, because both use the same array in the
        // manifold. If places 0 and 2 carried 5 and 3, and now just place 2 is found, its 3 moves
        // to index 0. A place that was not there before starts from zero.
        for (int i = 0; i < _contacts->getNumContacts(); ++i) {
            const btManifoldPoint& old = _contacts->getContactPoint(i);
            impulses[old.m_index0] = {old.m_appliedImpulse, old.m_appliedImpulseLateral1, old.m_appliedImpulseLateral2};
        }
        _contacts->setNumContacts(count);
        for (int i = 0; i < count; ++i) {
            btManifoldPoint& contact = _contacts->getContactPoint(i);
            contact.m_positionWorldOnB = ToBullet(spots[i].point);
            contact.m_normalWorldOnB = ToBullet(spots[i].normal);
            contact.m_distance1 = spots[i].separation;
            // Kept for the next call, which looks up the impulse by it.
            contact.m_index0 = spots[i].place;
            contact.m_appliedImpulse = impulses[spots[i].place].x;
            contact.m_appliedImpulseLateral1 = impulses[spots[i].place].y;
            contact.m_appliedImpulseLateral2 = impulses[spots[i].place].z;
        }
    }
    void getAllContactManifolds(btManifoldArray& all) override { all.push_back(_contacts); }
    btScalar calculateTimeOfImpact(btCollisionObject*, btCollisionObject*, const btDispatcherInfo&,
                                   btManifoldResult*) override {
        // One means that the whole step passes without a hit. Fast bodies are caught by
        // AddContactsOfFastBodies instead.
        return 1;
    }

private:
    RoundTest(btDispatcher& dispatcher, const PlacedCollider& a, const PlacedCollider& b) {
        // The base class's default constructor leaves this unset, and the destructor needs it.
        m_dispatcher = &dispatcher;
        // The first collider becomes body 0 and the second body 1. The direction of the normals in
        // AddContacts depends on this order.
        _contacts = dispatcher.getNewManifold(&a.object, &b.object);
    }
    btPersistentManifold* _contacts;
};
}  // namespace

// Works in a fixed order: bodies first get room for their present way, then pairs are formed from
// the boxes, then each pair is tested. A pair formed from outdated boxes could miss something that
// is reached within this step.
void Simulation::FindTouching(float seconds) {
    for (const RigidBody* const body : _bodies) {
        if (body->isKinematic || body->_isAsleep) continue;
        const Vec3 way = body->_velocity * seconds;
        // In a step of 0.02 s, a velocity that differs by more than 0.5 from the one the room was
        // made for is enough to put the collider anew.
        for (PlacedCollider* const placed : body->_colliders)
            if (Distance(way, placed->way) > 0.01f) Put(*placed, way);  // somebody pushed it
    }

    const btDispatcherInfo info;
    btBroadphasePairArray& pairs = _neighbours.FindPairs(_step);
    for (int i = 0; i < pairs.size(); ++i) {
        btBroadphasePair& pair = pairs[i];
        PlacedCollider *a = &PlacedCollider::Of(pair.m_pProxy0), *b = &PlacedCollider::Of(pair.m_pProxy1);
        // Two solid colliders that cannot move need no contacts, for instance a kinematic body at
        // a wall. The pair may have had some while one of them could still move, so its algorithm
        // is dropped together with the old points, which AddContacts and NoteTouches would
        // otherwise go on using.
        if (!a->isTrigger && !b->isTrigger && !a->CanMove() && !b->CanMove()) {
            if (pair.m_algorithm) _neighbours.Clean(pair);
            continue;
        }
        if (!a->HasMoved(_step) && !b->HasMoved(_step)) continue;  // what was found before still holds

        // RoundTest takes the round shape first. Two round ones are swapped in every step alike,
        // so they keep their sides.
        if (b->shape.GetKind() == ColliderShape::Kind::Round) std::swap(a, b);
        const bool isRound = a->shape.GetKind() == ColliderShape::Kind::Round;
        for (PlacedCollider* const placed : {a, b})
            if (!isRound) placed->object.setWorldTransform(PlaceOf(placed->shape));
        // RoundTest reads the shapes from the placed colliders, so it gets neither a Bullet form
        // nor a fresh transform. Bullet's own tests need both.
        const auto wrap = [&](const PlacedCollider& p) {
            return btCollisionObjectWrapper(nullptr, isRound ? nullptr : &p.shape.Form(), &p.object,
                                            p.object.getWorldTransform(), -1, -1);
        };
        const btCollisionObjectWrapper wrappedA = wrap(*a), wrappedB = wrap(*b);
        // Made once and kept with the pair, because it holds the manifold whose impulses the next
        // step starts from.
        if (!pair.m_algorithm)
            pair.m_algorithm =
                isRound ? RoundTest::Make(_dispatcher, *a, *b)
                        : _dispatcher.findAlgorithm(&wrappedA, &wrappedB, nullptr, BT_CONTACT_POINT_ALGORITHMS);
        // Bullet's own tests deliver their points through this; RoundTest leaves it alone and
        // writes to its manifold.
        btManifoldResult result(&wrappedA, &wrappedB);
        pair.m_algorithm->processCollision(&wrappedA, &wrappedB, info, &result);
    }
    WakeTouched();
}

// A sleeping body wakes when something comes to it, and wakes its neighbours one by one.
void Simulation::WakeTouched() {
    // What cannot move counts as awake just in the step before which it was put in its place. So a
    // shifted wall rouses what rests on it, while a standing one lets it sleep.
    const auto isAwake = [this](const PlacedCollider& p) {
        return p.CanMove() ? !p.body->_isAsleep : p.placedIn == _step;
    };
    for (int i = 0; i < _dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& contacts = *_dispatcher.getManifoldByIndexInternal(i);
        if (contacts.getNumContacts() == 0) continue;
        const PlacedCollider &a = PlacedCollider::Of(contacts.getBody0()), &b = PlacedCollider::Of(contacts.getBody1());
        // Equal answers leave nothing to pass on. An awake body at a standing wall gets past this
        // test, but the loop below then finds no sleeper.
        if (a.isTrigger || b.isTrigger || isAwake(a) == isAwake(b)) continue;
        for (const PlacedCollider* const placed : {&a, &b})
            if (placed->CanMove() && placed->body->_isAsleep) placed->body->Rouse();
    }
    // Jointed bodies may not touch each other, so wakefulness also goes along the joints. Rousing
    // both saves asking which one sleeps. Joints to the world or to kinematic bodies pass nothing
    // on.
    for (const Joint* const joint : _joints) {
        RigidBody *const a = joint->Body(), *const b = joint->ConnectedBody();
        if (a && b && a->_isAsleep != b->_isAsleep && !a->isKinematic && !b->isKinematic) {
            a->Rouse();
            b->Rouse();
        }
    }
}

// Rouses the bodies on both sides of the touches noted last, the collider's own body included. A
// side is null after Forget, and a collider outside the world has no _placed.
void Simulation::Wake(const Collider& touching) {
    for (const Touch& touch : _touches) {
        if (touch.a != &touching && touch.b != &touching) continue;
        for (const Collider* const collider : {touch.a, touch.b})
            if (collider && collider->_placed && collider->_placed->body) collider->_placed->body->Rouse();
    }
}

// ---- what touching does

static constexpr float PlainFriction = 0.6f;
static constexpr float Slop = 0.005f;       // shapes may overlap this much, so that resting ones keep touching
static constexpr float Parting = 0.2f;      // the share of a deeper overlap that goes in one step
static constexpr float FastestParting = 4;  // units a second: whatever appears in the middle of others pushes gently
static constexpr float SlowestBounce = 1;   // units a second

void Simulation::AddContacts(float seconds) {
    _sources.clear();
    for (int i = 0; i < _dispatcher.getNumManifolds(); ++i) {
        btPersistentManifold& contacts = *_dispatcher.getManifoldByIndexInternal(i);
        if (contacts.getNumContacts() == 0) continue;
        // The sides are exchanged because Bullet's normal points from body 1 to body 0, while the
        // solver's contacts have it pointing from a to b.
        const PlacedCollider &a = PlacedCollider::Of(contacts.getBody1()), &b = PlacedCollider::Of(contacts.getBody0());
        // An index and not a pointer, since the solver's list grows with each Add. It is taken
        // before the first contact of this pair goes in.
        Source source{&contacts, &a, &b, static_cast<int>(_solver.contacts.size()), 0};
        const int numberA = a.body ? a.body->_number : 0, numberB = b.body ? b.body->_number : 0;
        // Number 0 stands for whatever the solver does not move, so two zeros would give it
        // nothing to do. Such pairs and triggers are still noted, with a count of 0, because
        // NoteTouches has to report them.
        if (!a.isTrigger && !b.isTrigger && (numberA != 0 || numberB != 0)) {
            source.count = contacts.getNumContacts();
            for (int k = 0; k < source.count; ++k) {
                const btManifoldPoint& point = contacts.getContactPoint(k);
                Add(a, b, FromBullet(point.m_positionWorldOnB), FromBullet(point.m_normalWorldOnB), point.m_distance1,
                    seconds);
                // Add has just appended one contact, so this is the one for point k. It starts
                // from the impulse that NoteTouches left in the manifold after the last step, so
                // the solver need not build it up from nothing.
                _solver.contacts.back().impulse = {point.m_appliedImpulse, point.m_appliedImpulseLateral1,
                                                   point.m_appliedImpulseLateral2};
            }
        }
        _sources.push_back(source);
    }
}

// Whether this wall stands between a limb and the rest of its figure.
bool Simulation::WallsOff(const PlacedCollider& wall, const PlacedCollider& limb, Vec3 point, Vec3 normal) {
    if (wall.CanMove() || !limb.body || !limb.body->_strayedFrom) return false;
    // The normal points from the wall to the limb. If the body it strayed from lies on that side
    // too, the wall is not between them. With normal (1, 0, 0), the point at x = 2 and that body
    // at x = 1, the product is -1: it is.
    if (Dot(normal, limb.body->_strayedFrom->_position - point) >= 0) return false;
    // Tells NoteStraying not to forget the open joint while the wall still has a part in it.
    limb.body->_isWalledOff = true;
    return true;
}

// Somebody stands in a thing, and both are held in their depth. Pressed that way he would only be spun, and torn apart:
// he comes out at the nearer side.
static bool CannotPartInDepth(const PlacedCollider& a, const PlacedCollider& b) {
    const auto isHeld = [](const PlacedCollider& p, int axis) { return (p.body->Constraints() & axis) != 0; };
    // Both bodies must exist before isHeld may look at them, so these tests come first.
    return a.body && b.body && isHeld(a, Freeze::PositionZ) && isHeld(b, Freeze::PositionZ) &&
           isHeld(a, Freeze::RotationX) != isHeld(b, Freeze::RotationX);  // things don't turn towards us, people do
}

// Appends exactly one contact, with the normal from a to b; callers rely on this for the indices
// they keep. A negative separation is an overlap.
void Simulation::Add(const PlacedCollider& a, const PlacedCollider& b, Vec3 point, Vec3 normal, float separation,
                     float seconds) {
    // The second call takes b for the wall, and therefore gets the normal turned round.
    const bool isBetween = WallsOff(a, b, point, normal) || WallsOff(b, a, point, -normal);
    if (isBetween) {  // out on the other side
        normal = -normal;
        // Stands for a deep overlap whatever the real one is. In a step of 0.02 s it gives (1 -
        // 0.005) * 0.2 / 0.02 = 9.95, cut to 4, so the limb is moved through at FastestParting.
        separation = -1;
    }
    // Above 0.7 the normal lies within about 45 degrees of the depth axis. The new one still
    // points from a to b, and the overlap found in depth stays the measure of how hard they part.
    if (separation < 0 && std::fabs(normal.z) > 0.7f && CannotPartInDepth(a, b))
        normal = a.body->_position.x < b.body->_position.x ? Right : -Right;
    const FrictionMaterial *const gripA = a.collider.Material().Get(), *const gripB = b.collider.Material().Get();
    ContactConstraint contact;
    contact.a = a.body ? a.body->_number : 0;
    contact.b = b.body ? b.body->_number : 0;
    contact.normal = normal;
    // It is corrected no longer than the joints of its bodies: that would only pull these open again.
    for (const PlacedCollider* const placed : {&a, &b})
        if (placed->CanMove()) contact.iterations = std::max(contact.iterations, placed->body->SolverIterations());
    if (a.body) contact.armA = point - a.body->_position;
    if (b.body) contact.armB = point - b.body->_position;
    // The two sides are multiplied: without materials this is 0.6 * 0.6 = 0.36, and one side with
    // 0 makes the contact slippery.
    contact.friction = (gripA ? gripA->friction : PlainFriction) * (gripB ? gripB->friction : PlainFriction);
    // Fighters find no hold on one another: whoever comes down on somebody's head slides off it.
    const bool areFighters = a.body && b.body && a.body->_figure != 0 && b.body->_figure != 0;
    if (isBetween || areFighters) contact.friction = 0;
    if (separation > 0) {
        // Negative, so they may still approach, but just as fast as closes the gap within this
        // step: 0.01 in 0.02 s allows 0.5 units a second.
        contact.speed = contact.push = -separation / seconds;
    } else {
        // An overlap of 0.105 in a step of 0.02 s gives 0.1 * 0.2 / 0.02 = 1 unit a second. Up to
        // Slop nothing is pushed.
        contact.push = std::min(std::max(-separation - Slop, 0.0f) * Parting / seconds, FastestParting);
        const float bounciness = std::max(gripA ? gripA->bounciness : 0, gripB ? gripB->bounciness : 0);
        if (bounciness > 0) {
            const SolverBody &bodyA = _solver.bodies[contact.a], &bodyB = _solver.bodies[contact.b];
            // How fast the two surfaces part at this point, spin included; negative while they
            // approach. It is read before the solver changes the velocities.
            const float parting = Dot(normal, bodyB.velocity + Cross(bodyB.spin, contact.armB) - bodyA.velocity -
                                                  Cross(bodyA.spin, contact.armA));
            // Meeting at 5 with a bounciness of 0.4 asks for 2 units a second apart. At 0.8
            // nothing bounces, so resting things do not tremble.
            if (parting < -SlowestBounce) contact.speed = -parting * bounciness;
        }
    }
    _solver.contacts.push_back(contact);
}

// What flies farther in a step than it is thick would pass through thin things: it gets a contact with the first one on
// its way, at the distance it still has.
void Simulation::AddContactsOfFastBodies(float seconds) {
    for (const RigidBody* const body : _bodies) {
        if (body->_number == 0) continue;
        const Vec3 way = _solver.bodies[body->_number].velocity * seconds;
        const float distance = Length(way);
        if (distance < 0.05f) continue;
        const PlacedCollider* largest = nullptr;
        // One sphere stands for the whole body, sized after its thickest solid collider. A body
        // made of triggers alone is left out.
        for (const PlacedCollider* const placed : body->_colliders)
            if (!placed->isTrigger && (!largest || placed->shape.Thickness() > largest->shape.Thickness()))
                largest = placed;
        // At 50 units a second and 0.02 s the way is 1, so a thickness of 0.3 is swept and one of
        // 1.2 is not.
        if (!largest || distance < largest->shape.Thickness()) continue;

        const float radius = largest->shape.Thickness() / 2;
        const Vec3 from = largest->shape.Position(), direction = way / distance;
        Bounds box{from, One * radius};
        // Encloses the sphere at both ends of the way, and so everything it passes in between.
        box.Encapsulate(Bounds{from + way, One * radius});
        const PlacedCollider* first = nullptr;
        Spot spot;
        // Shrinks with each hit, so later casts need to look no farther. Of two at the same
        // distance, the one met first in the list stays.
        float nearest = distance;
        for (const PlacedCollider* const other : FindNear(box, LayersThatCollideWith(largest->layer))) {
            Spot found;
            float travelled;
            if (other->isTrigger || !MayTouch(*other, *largest) ||
                !CastSphere(from, radius, direction, nearest, other->shape, found, travelled) || travelled >= nearest)
                continue;
            first = other;
            spot = found;
            nearest = travelled;
        }
        if (!first) continue;
        // The sleeper has to be let into this step before Add reads its number, or it would be hit
        // like a wall.
        if (first->CanMove() && first->body->_isAsleep) {
            first->body->Rouse();
            LetMove(*first->body, seconds);
        }
        _sources.push_back({nullptr, first, largest, static_cast<int>(_solver.contacts.size()), 1});
        // The way left is measured along the normal, as Add expects. With 0.6 to go, a head-on hit
        // has a separation of 0.6, and one at 60 degrees from the normal has 0.3.
        Add(*first, *largest, spot.point, spot.normal, std::max(-Dot(spot.normal, direction) * nearest, 0.0f), seconds);
    }
}

// ---- who is told

void Simulation::NoteTouches() {
    // The touches of the step before become the old ones, and their former list is reused.
    std::swap(_touches, _lastTouches);
    _touches.clear();
    // Put in order first: touches are several times as large.
    for (Source& source : _sources) source.ids = std::minmax({source.a->collider.Id(), source.b->collider.Id()});
    std::sort(_sources.begin(), _sources.end(),
              [](const Source& x, const Source& y) { return std::pair(x.ids, x.first) < std::pair(y.ids, y.first); });
    // Both lists are sorted by ids, so one walk through the old touches serves for all sources.
    auto last = _lastTouches.begin();
    for (const Source& source : _sources) {
        // Compared with what was really noted: if the first source of a pair did not count as a
        // touch, the second still gets its chance.
        if (!_touches.empty() && _touches.back().Ids() == source.ids) continue;  // a fast body may be there twice
        while (last != _lastTouches.end() && last->Ids() < source.ids) ++last;
        const bool wasTouching = last != _lastTouches.end() && last->Ids() == source.ids;
        const PlacedCollider &a = *source.a, &b = *source.b;
        Touch touch{&a.collider, &b.collider, a.collider.Id(), b.collider.Id(), a.isTrigger || b.isTrigger};
        // Bodies still have the velocities from before.
        touch.velocity = (b.body ? b.body->_velocity : Zero) - (a.body ? a.body->_velocity : Zero);
        // Stays infinite for a fast body's contact, which thus counts just when it pressed. For
        // the others, a gap of 0.01 without pressure continues a touch but does not begin one, and
        // at 0.03 it ends.
        float nearest = Infinity;
        bool isPressed = false;
        if (source.manifold) {
            touch.count = source.manifold->getNumContacts();
            for (int i = 0; i < touch.count; ++i) {
                btManifoldPoint& point = source.manifold->getContactPoint(i);
                // The solver's results go back into the manifold, where the next step finds them.
                // Triggers have a count of 0 and skip this.
                if (i < source.count) {
                    const Vec3 impulse = _solver.contacts[static_cast<size_t>(source.first + i)].impulse;
                    point.m_appliedImpulse = impulse.x;
                    point.m_appliedImpulseLateral1 = impulse.y;
                    point.m_appliedImpulseLateral2 = impulse.z;
                }
                nearest = std::min(nearest, point.m_distance1);
                isPressed |= point.m_appliedImpulse > 0;
                touch.points[static_cast<size_t>(i)] = {FromBullet(point.m_positionWorldOnB),
                                                        -FromBullet(point.m_normalWorldOnB), point.m_distance1};
            }
        } else {
            const ContactConstraint& contact = _solver.contacts[static_cast<size_t>(source.first)];
            isPressed = contact.impulse.x > 0;
            touch.count = 1;
            touch.points[0] = {b.body->_position + contact.armB, -contact.normal, 0};
        }
        // Older collider first, as in the source's ids; the comparisons here and in TellTouches
        // need that order.
        if (touch.idA > touch.idB) touch.Reverse();
        // A foot that barely stands does not begin to touch the floor again and again.
        if (isPressed || nearest <= 0 || (nearest < Near && wasTouching)) _touches.push_back(touch);
    }
}

// Doing it twice restores the touch, which Tell makes use of.
void Simulation::Touch::Reverse() {
    std::swap(a, b);
    std::swap(idA, idB);
    velocity = -velocity;
    for (int i = 0; i < count; ++i) points[i].normal = -points[i].normal;
}

// Walks both lists side by side. With (1,2) and (1,5) before, and (1,5) and (3,4) now, the first
// ends, the second stays and the third begins. Callbacks may destroy colliders meanwhile: Forget
// empties pointers but leaves the entries and their ids, so places and order hold.
void Simulation::TellTouches() {
    const auto begin = [](Touch& touch) {
        Tell(touch, touch.isTrigger ? ComponentCall::TriggerEnter : ComponentCall::ContactBegin);
    };
    const auto stay = [](Touch& touch) {
        Tell(touch, touch.isTrigger ? ComponentCall::TriggerStay : ComponentCall::ContactStay);
    };
    const auto end = [](Touch& touch) {
        touch.count = 0;
        Tell(touch, touch.isTrigger ? ComponentCall::TriggerExit : ComponentCall::ContactEnd);
    };
    size_t last = 0;  // both lists are in the same order
    for (Touch& touch : _touches) {
        while (last < _lastTouches.size() && _lastTouches[last].Ids() < touch.Ids()) end(_lastTouches[last++]);
        if (last == _lastTouches.size() || _lastTouches[last].Ids() != touch.Ids()) {
            begin(touch);
        } else {
            stay(touch);
            ++last;
        }
    }
    while (last < _lastTouches.size()) end(_lastTouches[last++]);
}

void Simulation::Tell(Touch& touch, ComponentCall what) {
    static constexpr std::pair<ComponentCall, void (Component::*)(const Contact&)> calls[] = {
        {ComponentCall::ContactBegin, &Component::OnContactBegin},
        {ComponentCall::ContactStay, &Component::OnContactStay},
        {ComponentCall::ContactEnd, &Component::OnContactEnd},
        {ComponentCall::TriggerEnter, &Component::OnTriggerEnter},
        {ComponentCall::TriggerStay, &Component::OnTriggerStay},
        {ComponentCall::TriggerExit, &Component::OnTriggerExit},
    };
    const auto call = std::find_if(std::begin(calls), std::end(calls), [&](const auto& c) { return c.first == what; });
    // A collider that has left the world has no placed body any more, so it is asked itself.
    const auto bodyOf = [](const Collider* collider) -> RigidBody* {
        return !collider ? nullptr : collider->_placed ? collider->_placed->body : collider->Body();
    };
    // Each side hears of the touch as if it were a. The turn is part of the loop's step, so it
    // also happens after a continue, and the touch ends up as it was.
    for (int side = 0; side < 2; ++side, touch.Reverse()) {
        // Looked at anew for each side, since callbacks of the first may have destroyed the other
        // collider.
        if (!touch.a) continue;
        RigidBody *const own = bodyOf(touch.a), *const other = bodyOf(touch.b);
        const Contact contact{.collider = touch.a,
                              .other = touch.b,
                              .otherBody = other,
                              .otherObject = other     ? &other->Owner()
                                             : touch.b ? &touch.b->Owner()
                                                       : nullptr,
                              .relativeVelocity = touch.velocity,
                              .points = std::span(touch.points.data(), touch.isTrigger ? 0 : touch.count)};
        EachListener(own ? own->Owner() : touch.a->Owner(), what,
                     [&](Component& component) { (component.*call->second)(contact); });
    }
}

// Entries are not erased, because TellTouches may be walking through these very lists.
void Simulation::Forget(const Collider& collider) {
    for (std::vector<Touch>* const list : {&_touches, &_lastTouches})
        for (Touch& touch : *list) {
            if (touch.a == &collider) touch.a = nullptr;
            if (touch.b == &collider) touch.b = nullptr;
        }
}

}  // namespace engine
