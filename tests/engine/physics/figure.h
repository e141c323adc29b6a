// A fighter's body with the least that keeps it on its feet, to try physics on: the tuned sizes, masses and drives of
// the game's fighters, without the game.
#pragma once

#include "engine/core/asset.h"
#include "engine/core/random.h"
#include "engine/physics/contact.h"
#include "engine/physics/joint.h"
#include "engine/physics/physics.h"
#include "tests/headless.h"

namespace tests {

// Balance looks for Ground alone, so crates and other fighters do not count as something to stand
// on.
inline constexpr int Ground = 8, Fighters = 10, Feet = 16;  // layers

// Where from and to are the same, it is a ball.
struct Capsule {
    float radius = 0;
    engine::Vec3 from, to;  // in the part's own axes, along one of them
};
struct Part {
    const char* name;
    // An index into the same list; a parent has to come before its children, since MakeFigure
    // joins each part to a body it has already made.
    int parent;                  // -1: none
    // Both are measured in the standing figure, not from the parent.
    engine::Vec3 joint, origin;  // standing at 0, facing +z; an arm's origin is its fist
    bool hangs;                  // its +y points down
    float mass;
    engine::JointDrive drive;
    std::vector<Capsule> shapes;
};

inline const std::vector<Part>& Parts() {
    const engine::JointDrive spine{800, 40, 800}, neck{200, 10, 400}, arm{240, 10, 400}, leg{600, 24, 800};
    const Capsule upperArm{0.05f, {0, 0, 0}, {0, 0.3f, 0}}, thigh{0.07f, {0, 0.02f, 0}, {0, 0.34f, 0}};
    // Measured from the fist at 0.77: the arm goes 0.3 back up to 1.07, just below the elbow at
    // 1.09.
    const Capsule lowerArm{0.05f, {0, -0.3f, 0}, {0, 0, 0}}, fist{0.08f, {0, 0, 0}, {0, 0, 0}};
    // The foot is the only shape that runs along z, and MakeFigure knows it by that. Its middle is
    // 0.35 below the knee at 0.4, and its radius of 0.05 brings the sole to 0.
    const Capsule shin{0.06f, {0, 0, 0}, {0, 0.32f, 0}}, foot{0.05f, {0, 0.35f, -0.03f}, {0, 0.35f, 0.09f}};
    // The torso has to stay first, since the tests take a figure's first body for it.
    static const std::vector<Part> parts = {
        {"Torso", -1, {0, 0.82f, 0}, {0, 0.82f, 0}, false, 4.4f, {}, {{0.13f, {0, -0.04f, 0}, {0, 0.04f, 0}}}},
        {"Spine 1", 0, {0, 0.95f, 0}, {0, 0.95f, 0}, false, 1.2f, spine, {{0.11f, {0, 0.05f, 0}, {0, 0.18f, 0}}}},
        {"Spine 2", 1, {0, 1.17f, 0}, {0, 1.17f, 0}, false, 1.8f, spine, {{0.14f, {0, 0.06f, 0}, {0, 0.2f, 0}}}},
        {"Head", 2, {0, 1.47f, 0}, {0, 1.47f, 0}, false, 1.2f, neck, {{0.2f, {0, 0.23f, 0}, {0, 0.23f, 0}}}},
        {"Left Shoulder", 2, {-0.18f, 1.41f, 0}, {-0.18f, 1.41f, 0}, true, 0.45f, arm, {upperArm}},
        {"Right Shoulder", 2, {0.18f, 1.41f, 0}, {0.18f, 1.41f, 0}, true, 0.45f, arm, {upperArm}},
        {"Left Arm", 4, {-0.18f, 1.09f, 0}, {-0.18f, 0.77f, 0}, true, 0.45f, arm, {lowerArm, fist}},
        {"Right Arm", 5, {0.18f, 1.09f, 0}, {0.18f, 0.77f, 0}, true, 0.45f, arm, {lowerArm, fist}},
        {"Left Thigh", 0, {-0.09f, 0.76f, 0}, {-0.09f, 0.76f, 0}, true, 0.7f, leg, {thigh}},
        {"Right Thigh", 0, {0.09f, 0.76f, 0}, {0.09f, 0.76f, 0}, true, 0.7f, leg, {thigh}},
        {"Left Leg", 8, {-0.09f, 0.4f, 0}, {-0.09f, 0.4f, 0}, true, 0.6f, leg, {shin, foot}},
        {"Right Leg", 9, {0.09f, 0.4f, 0}, {0.09f, 0.4f, 0}, true, 0.6f, leg, {shin, foot}},
    };
    return parts;
}

// Holds the hips at their height, upright, facing +z and at their depth.
class Balance : public engine::Component {
    DESIGNED(Balance, isOn)
public:
    bool isOn = true;
    float depth = 0;

    void OnCreate() override {
        // Each copy keeps to the depth at which it was created.
        depth = Owner().Position().z;
        _hips = GetComponent<engine::RigidBody>();
    }
    void OnPhysicsStep() override {
        using namespace engine;
        if (!isOn || !_hips) return;
        const float step = Time::Step();
        const Vec3 place = Owner().Position();
        const RayHit below = Physics::SphereCast(place, 0.2f, -Up, 5, LayerMask::Of(Ground));
        // With no ground within reach the height is infinite, and the lift below is left out.
        const float height = below ? place.y - below.point.y : Infinity;
        // A spring towards 0.98 that sags under the weight: at 0.82 it gives 0.16 x 2000 = 320,
        // about what a mass of 13 weighs at a gravity of 25. Between 0.98 and 1.18 it pulls down,
        // and above that it lets go. Multiplied by the step, the impulse adds up to the same force
        // however long the steps are.
        if (height < 1.18f) _hips->AddForce(Up * ((0.98f - height) * 2000 * step), ForceMode::Impulse);
        for (const float side : {1.0f, -1.0f}) {
            // Two equal and opposite pushes, above and below the middle, move the hips nowhere but
            // turn them upright as soon as they lean. The next pair turns them to face +z in the
            // same way.
            _hips->AddForceAtLocal(Up * (side * 100 * step), Up * side, ForceMode::Impulse);
            _hips->AddForceAtLocal(Forward * (side * 200 * step), Forward * side, ForceMode::Impulse);
        }
        _hips->AddForce(Forward * ((depth - place.z) * 100 * step), ForceMode::Impulse);
    }

private:
    engine::Ref<engine::RigidBody> _hips;
};

inline void AddCapsule(engine::SceneObject& object, const Capsule& capsule) {
    using namespace engine;
    const Vec3 along = capsule.to - capsule.from;
    CapsuleCollider& collider = object.AddComponent<CapsuleCollider>();
    collider.SetCentre((capsule.from + capsule.to) * 0.5f);
    collider.SetRadius(capsule.radius);
    // The height includes both round ends: the thigh is 0.32 + 2 x 0.07 = 0.46.
    collider.SetHeight(Length(along) + 2 * capsule.radius);
    // Shapes run along y or z; a ball has no direction and gets y, which makes no difference to
    // it.
    collider.SetAxis(along.z != 0 ? 2 : 1);
}

inline engine::SceneObject& MakeFigure() {
    using namespace engine;
    SceneObject& root = SceneObject::CreateTemplate("Figure");
    // Only the torso goes in here, so it is not a direct child of the root and has to be looked
    // for with FindBelow.
    SceneObject& holder = SceneObject::Create("Hips Holder", &root);
    // In the order of Parts, so a part's parent number finds its body.
    std::vector<RigidBody*> bodies;
    for (const Part& part : Parts()) {
        SceneObject& object = SceneObject::Create(part.name, part.parent < 0 ? &holder : &root);
        // A half turn about z points +y down and leaves z alone, so the toes still point forward.
        object.SetPlace(part.origin, part.hangs ? AngleAxis(180, Forward) : Quat(1, 0, 0, 0));
        object.SetLayer(Fighters);
        RigidBody& body = object.AddComponent<RigidBody>();
        body.SetMass(part.mass);
        if (part.parent < 0) {
            body.SetMaxAngularVelocity(100);
            object.AddComponent<Balance>();
        } else {
            Joint& joint = object.AddComponent<Joint>();
            joint.SetConnectedBody(bodies[static_cast<size_t>(part.parent)]);
            // Given as a place in the standing figure, so the part must already have been put in
            // its own place.
            joint.SetAnchorAt(part.joint);
            joint.SetAngularDrive(part.drive);
        }
        for (const Capsule& shape : part.shapes) {
            const bool isFoot = shape.from.z != shape.to.z;
            // An object has one layer, so the foot needs its own to differ from the shin. It gets
            // no body and moves with the leg.
            SceneObject& place = isFoot ? SceneObject::Create("Foot", &object) : object;
            if (isFoot) place.SetLayer(Feet);
            AddCapsule(place, shape);
        }
        bodies.push_back(&body);
    }
    return root;
}

inline engine::Program WithPhysics() {
    engine::Program program;
    program.types.push_back(engine::ListPhysicsTypes);
    program.types.push_back([](engine::Types& types) { types.Add<Balance>(); });
    program.systems.push_back(engine::MakePhysics);
    return program;
}

// Without a body it stays where it is; callers add one to make it move.
inline engine::BoxCollider& AddBox(engine::Vec3 centre, engine::Vec3 size, int layer = Ground) {
    engine::BoxCollider& box = Add<engine::BoxCollider>("Box");
    box.SetSize(size);
    box.Owner().SetPosition(centre);
    box.Owner().SetLayer(layer);
    return box;
}

inline engine::RigidBody& AddCrate(engine::Vec3 centre, float size = 0.6f, float mass = 2) {
    // On layer 0, which keeps crates from being taken for ground.
    engine::RigidBody& body = AddBox(centre, engine::One * size, 0).Owner().AddComponent<engine::RigidBody>();
    body.SetMass(mass);
    return body;
}

// Many figures in a closed room with loose crates, who get knocked about by chance.
class Brawl {
public:
    struct Setup {
        int figures = 30;
        int crates = 20;
        float width = 40;
        float height = 8;
        bool isHeap = false;  // all limp, dropped on one another
        int seed = 1;
    };
    explicit Brawl(const Setup& setup) : _world(WithPhysics()), _figure(MakeFigure()) {
        using namespace engine;
        // The generator is shared, so seeding it here makes the knocks that follow the same for
        // every Brawl with this seed.
        Random::Seed(setup.seed);
        const float width = setup.width, height = setup.height;
        // Slabs of 20 from the left wall on: a width of 40 takes two, while a width of 12 takes
        // one that goes on past the right wall.
        for (float x = -width / 2; x < width / 2; x += 20) AddBox({x + 10, -0.5f, 0}, {20, 1, 8});
        AddBox({0, height + 0.5f, 0}, {width, 1, 8});
        for (const float side : {-1.0f, 1.0f}) {
            AddBox({side * (width / 2 + 0.5f), height / 2, 0}, {1, height, 8});
            AddBox({0, height / 2, side * 2.5f}, {width, height, 1});
        }
        for (int i = 0; i < setup.crates; ++i) {
            // Crates stand in stacks of two, spread evenly: with 20 in a width of 40, the first
            // stack is at (0.05 - 0.5) x 38 = -17.1.
            const float x = (static_cast<float>(i / 2) + 0.5f) / static_cast<float>(setup.crates / 2) - 0.5f;
            AddCrate({x * (width - 2), 0.3f + 0.6f * static_cast<float>(i % 2), 1.4f});
        }
        for (int i = 0; i < setup.figures; ++i) {
            const float x = (static_cast<float>(i) + 0.5f) / static_cast<float>(setup.figures) - 0.5f;
            // A heap has three columns 0.5 apart and rises by 0.6 after every third figure, so its
            // figures start inside one another.
            const Vec3 place = setup.isHeap
                                   ? Vec3(static_cast<float>(i % 3) * 0.5f, static_cast<float>(i / 3) * 0.6f, 0)
                                   : Vec3(x * (width - 2), 0, 0);
            SceneObject& copy = _figure.Copy({.position = place});
            if (setup.isHeap) copy.FindBelow("Torso")->GetComponent<Balance>()->isOn = false;
            _figures.push_back(copy.GetComponentsInChildren<RigidBody>());
            copy.CollectInChildren(_joints);
        }
    }

    void Step() { _world.Frame(engine::Time::Step()); }
    // As hits do: the same impulse on every body, at one point.
    void Knock(float speed) {
        using namespace engine;
        for (const std::vector<RigidBody*>& bodies : _figures) {
            const Vec3 push = Random::InsideUnitBall() * speed;
            const Vec3 point = bodies.front()->WorldCentreOfMass() + Random::InsideUnitBall() * 0.5f;
            // One impulse for all, whatever they weigh: a push of 9 gives the torso of 4.4 a speed
            // of about 2 and an arm of 0.45 a speed of 20.
            for (RigidBody* const body : bodies) body->AddForceAt(push, point, ForceMode::Impulse);
        }
    }

    const std::vector<std::vector<engine::RigidBody*>>& Figures() const { return _figures; }
    const std::vector<engine::Joint*>& Joints() const { return _joints; }
    // A gap that is no number is passed over by the comparison, so Lost has to be asked about
    // those.
    float LargestGap() const {
        float gap = 0;
        for (const engine::Joint* const joint : _joints)
            gap = std::max(gap, engine::Distance(joint->WorldAnchor(), joint->WorldConnectedAnchor()));
        return gap;
    }
    int Lost() const {  // bodies whose place is no number
        int count = 0;
        for (const std::vector<engine::RigidBody*>& bodies : _figures)
            for (const engine::RigidBody* const body : bodies)
                if (!std::isfinite(engine::LengthSquared(body->Owner().Position()))) ++count;
        return count;
    }

private:
    // Comes first, because the figure and its copies are made in this world.
    Headless _world;
    engine::Template _figure;
    std::vector<std::vector<engine::RigidBody*>> _figures;
    std::vector<engine::Joint*> _joints;
};

}  // namespace tests
