// The physical world at work: keeps bodies and shapes where their objects are, finds what touches, has the solver find
// the new velocities, moves everything, and tells who touched whom.
#pragma once

#include <BulletCollision/CollisionDispatch/btCollisionDispatcher.h>
#include <BulletCollision/CollisionDispatch/btDefaultCollisionConfiguration.h>

#include <array>

#include "engine/core/system.h"
#include "engine/core/world.h"
#include "engine/physics/bullet.h"
#include "engine/physics/contact.h"
#include "engine/physics/neighbours.h"
#include "engine/physics/physics.h"

namespace engine {

class Joint;
class RigidBody;

// A collider while it is in the world.
struct PlacedCollider {
    explicit PlacedCollider(Collider& c);
    static PlacedCollider& Of(const btBroadphaseProxy* proxy) {
        return *static_cast<PlacedCollider*>(proxy->m_clientObject);
    }
    static PlacedCollider& Of(const btCollisionObject* o) { return *static_cast<PlacedCollider*>(o->getUserPointer()); }
    bool CanMove() const;
    bool HasMoved(int step) const;  // since the step before, or may in this one

    Collider& collider;
    RigidBody* body = nullptr;
    Bunch* bunch = nullptr;
    Box box;  // around it and where it may get in this step
    ColliderShape shape;
    Vec3 scale = One;    // that the shape was made for
    Vec3 offset = Zero;  // of its centre from the body's object, in the body's axes
    Mat3 turn{1};        // its axes in the body's
    int layer = 0;
    bool isTrigger = false;
    int placedIn = 0;  // the number of the step before which it was put here, not moved by us
    Vec3 way = Zero;   // that it is going to go in this step, at most its own thickness
    btBroadphaseProxy proxy;
    btCollisionObject object;  // for Bullet's own tests
};

// Calls those components of an object that override the callback, disabled ones too. What a call does to the object
// counts at once.
template <class Call>
void EachListener(const SceneObject& object, ComponentCall callback, Call&& call) {
    static std::vector<Component*> listeners;  // a call may add or remove components
    listeners.clear();
    for (Component* const component : object.Components())
        if (component->GetType().Overrides(callback)) listeners.push_back(component);
    for (Component* const component : listeners)
        if (!component->IsDying() && object.IsActiveInHierarchy()) Guarded(component, [&] { call(*component); });
}

class Simulation final : public System {
public:
    Simulation();
    ~Simulation() override;
    static Simulation* Current();  // none in a program without physics

    void Step(float seconds) override;
    // Steps and frames seldom meet: for the picture, bodies go evenly from their last place to the present one.
    void Draw() override;
    void AfterDraw() override;
    void Sync();  // what was changed since the last step or question takes effect

    void Add(RigidBody& body);
    void Remove(RigidBody& body);
    void Queue(RigidBody& body);  // it was moved or changed
    void Add(Joint& joint) { _joints.push_back(&joint); }
    void Remove(Joint& joint) { std::erase(_joints, &joint); }
    void Queue(Collider& collider);
    void Refilter(Collider& collider);  // whom it may touch has changed
    void Remove(Collider& collider);
    void Forget(const Collider& collider);  // it is destroyed

    // Every collider on these layers that may overlap the box, by creation. Valid until the next call.
    const std::vector<PlacedCollider*>& FindNear(const Bounds& box, LayerMask layers);
    static bool MayTouch(const PlacedCollider& a, const PlacedCollider& b);

    Vec3 Gravity() const { return _gravity; }
    void SetGravity(Vec3 value);
    LayerMask LayersThatCollideWith(int layer) const { return _layers[static_cast<size_t>(layer)]; }
    void SetLayersCollide(int a, int b, bool collide);
    int iterations = 30;

private:
    // Two colliders that touch, the older one first.
    struct Touch {
        Collider *a, *b;
        int64_t idA, idB;
        bool isTrigger;
        Vec3 velocity;                       // of b against a
        std::array<ContactPoint, 4> points;  // normals towards a
        int count;

        std::pair<int64_t, int64_t> Ids() const { return {idA, idB}; }
        void Reverse();  // the same from the other side
    };
    // Where the solver's contacts come from.
    struct Source {
        btPersistentManifold* manifold;  // none for what a fast body will run into
        const PlacedCollider *a, *b;
        int first, count;
        std::pair<int64_t, int64_t> ids{};  // of the colliders, the older one first
    };

    // simulation.cpp: objects to bodies and back
    void LetMove(RigidBody& body, float seconds);  // in this step
    void Place(Collider& collider);
    void Put(PlacedCollider& placed, Vec3 way);  // with room for the way it is going to go
    void MoveBodies(float seconds);
    void LetSleep(float seconds);

    // simulation_contacts.cpp
    void FindTouching(float seconds);
    void WakeTouched();
    void Wake(const Collider& touching);
    void AddContacts(float seconds);
    void AddContactsOfFastBodies(float seconds);
    static bool WallsOff(const PlacedCollider& wall, const PlacedCollider& limb, Vec3 point, Vec3 normal);
    void Add(const PlacedCollider& a, const PlacedCollider& b, Vec3 point, Vec3 normal, float separation,
             float seconds);
    void NoteTouches();
    void TellTouches();
    static void Tell(Touch& touch, ComponentCall what);

    // simulation_joints.cpp
    void AddJoints(float seconds);
    void Add(Joint& joint, float seconds);
    static void NoteStraying(Joint& joint, float gap, float seconds);
    void TellBrokenJoints(float seconds);

    btDefaultCollisionConfiguration _configuration;
    btCollisionDispatcher _dispatcher;
    Neighbours _neighbours{_dispatcher};
    Solver _solver;

    Vec3 _gravity{0, -25, 0};
    std::array<LayerMask, 32> _layers;
    bool _areLayersChanged = false;
    int _step = 0;  // its number
    float _lastStep = 0;
    double _lastStepTime = 0;
    std::vector<RigidBody*> _bodies;  // those of objects further up first, since they carry the others along
    bool _isUnsorted = false;
    std::vector<Joint*> _joints;
    std::vector<RigidBody*> _changedBodies;
    std::vector<Collider*> _changedColliders;
    std::vector<Source> _sources;
    std::vector<Touch> _touches, _lastTouches;
    std::vector<PlacedCollider*> _near;
    std::vector<bool> _isRestless;  // by the solver's groups
    struct TruePlace {
        SceneObject* object;
        Vec3 position;
        Quat rotation;
    };
    std::vector<TruePlace> _truePlaces;  // while the picture is drawn
};

}  // namespace engine
