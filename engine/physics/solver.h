// Finds the velocities that joints and contacts allow: every constraint in turn corrects its two bodies, many times
// over. Those that share no body take their turn together, four at a time. Knows numbers only, so that it can be
// replaced or made faster without touching anything else.
#pragma once

#include <vector>

#include "engine/physics/lanes.h"

namespace engine {

using Mat3 = glm::mat3;

struct SolverBody {
    Vec3 velocity = Zero, spin = Zero;
    Vec3 inverseMass = Zero;  // by world axis: 0 where the body is frozen
    Mat3 inverseInertia = Mat3(0);
};

// Constraints name their bodies by number; 0 is everything that nothing moves. The impulses of the last step are the
// best first guess; in their place comes what was needed this time.

// Two anchors held together, and the rotation of b against a pulled towards a target.
struct PointConstraint {
    int a = 0, b = 0;
    int iterations = 0;

    bool isHeld = false;
    Vec3 armA = Zero, armB = Zero;  // from the centres of mass to the anchors
    Vec3 push = Zero;               // how b's anchor shall move against a's in this step, without keeping the speed
    Vec3 impulse = Zero;

    bool hasDrive = false;
    Vec3 driveSpin = Zero;  // how b shall turn against a
    float driveSoftness = 0;
    float driveLimit = 0;  // no stronger impulse
    Vec3 driveImpulse = Zero;
};

// One direction along which, or axis about which, the motion of b against a is held.
struct RowConstraint {
    int a = 0, b = 0;
    int iterations = 0;
    Vec3 along = Zero;                  // zero for an axis
    Vec3 leverA = Zero, leverB = Zero;  // arm x along, or the axis itself
    float speed = 0;                    // of b against a, to be reached
    float push = 0;                     // the same for this step only, without keeping the speed
    float softness = 0;
    float least = -Infinity, most = Infinity;  // impulse
    float impulse = 0;
};

struct ContactConstraint {
    int a = 0, b = 0;
    int iterations = 0;
    Vec3 normal = Up;  // from a to b
    Vec3 armA = Zero, armB = Zero;
    float friction = 0;
    float speed = 0;      // b has to leave a this fast at least: below 0 across a gap, above 0 to bounce
    float push = 0;       // the same for this step only, without keeping the speed: parts what overlaps
    Vec3 impulse = Zero;  // along the normal and in the two directions across it
};

// How a body moves while the iterations change it.
struct MovingBody {
    Float4 velocity, spin;
};

class Solver {
public:
    Solver();
    ~Solver();

    void Clear();
    int Add(const SolverBody& body);
    // Fewer iterations where nothing changes any more. The last step's impulses are taken times `warmth`: impulses grow
    // with the length of a step.
    void Solve(float warmth);

    struct Motion {
        Vec3 velocity, spin;
    };
    Motion MotionOf(int body) const { return ToMotion(_moving[static_cast<size_t>(body)]); }
    // To be added for its place in this step, and then forgotten.
    Motion PushOf(int body) const { return ToMotion(_pushed[static_cast<size_t>(body)]); }
    // The same number for all that constraints connect, one way or another.
    int GroupOf(int body) const { return _groups[static_cast<size_t>(body)]; }
    int GroupCount() const { return _groupCount; }

    std::vector<SolverBody> bodies;
    std::vector<PointConstraint> points;
    std::vector<RowConstraint> rows;
    std::vector<ContactConstraint> contacts;

private:
    struct Crowd;
    struct GroupInfo {
        int size = 0;       // in constraints
        float fastest = 0;  // of its bodies, squared
        size_t crowd = 0;
    };
    static Motion ToMotion(const MovingBody& m) { return {ToVec3(m.velocity), ToVec3(m.spin)}; }
    GroupInfo& InfoOf(int body) { return _groupInfos[static_cast<size_t>(GroupOf(body))]; }

    void FindGroups();
    void FindCrowds();
    template <class Constraint, class Kind, class IsOfKind>
    void Arrange(const std::vector<Constraint>& constraints, std::vector<Kind> Crowd::*kind, IsOfKind&& isOfKind);
    void Iterate(Crowd& crowd);
    void TakeImpulses(const Crowd& crowd);
    void PushApart(Crowd& crowd);

    std::vector<MovingBody> _moving, _pushed;
    std::vector<int> _groups;
    int _groupCount = 0;
    std::vector<GroupInfo> _groupInfos;
    std::vector<Crowd> _crowds;
    size_t _crowdCount = 0;
    std::vector<size_t> _order, _openFours;
    std::vector<size_t> _nextTurns;           // by body
    std::vector<std::vector<size_t>> _turns;  // the constraints that have each
};

}  // namespace engine
