#include "engine/physics/solver.h"

#include <algorithm>
#include <span>

namespace engine {

static Mat3 CrossMatrix(Vec3 v) {  // CrossMatrix(v) * x is Cross(v, x)
    return Mat3(Vec3(0, v.z, -v.y), Vec3(-v.z, 0, v.x), Vec3(v.y, -v.x, 0));
}

static Mat3 Diagonal(Vec3 v) {
    return Mat3(Vec3(v.x, 0, 0), Vec3(0, v.y, 0), Vec3(0, 0, v.z));
}

// Of a symmetric matrix that may be 0 in some directions, as between two bodies frozen along one axis.
static Mat3 SafeInverse(const Mat3& m) {
    const float trace = m[0][0] + m[1][1] + m[2][2];
    return trace > 0 ? glm::inverse(m + Diagonal(One * (trace * 1e-6f))) : Mat3(0);
}

// ---- constraints as the iterations need them; each correction tells how much speed it changed, squared

struct Solver::Point {
    int a, b, iterations;
    bool isHeld, hasDrive;
    Float4 armA, armB, massA, massB;
    Matrix4 turnA, turnB, mass;  // the spin that an impulse gives, the impulse that a speed takes
    Float4 push, impulse;
    Matrix4 inertiaA, inertiaB, driveMass;
    Float4 driveSpin, driveImpulse;
    float driveSoftness, driveLimit;

    Point(const PointConstraint& p, const SolverBody& bodyA, const SolverBody& bodyB, float warmth)
        : a(p.a), b(p.b), iterations(p.iterations), isHeld(p.isHeld), hasDrive(p.hasDrive) {
        if (isHeld) {
            const Mat3 crossA = CrossMatrix(p.armA), crossB = CrossMatrix(p.armB);
            const Mat3 spinA = bodyA.inverseInertia * crossA, spinB = bodyB.inverseInertia * crossB;
            armA = ToFloat4(p.armA);
            armB = ToFloat4(p.armB);
            massA = ToFloat4(bodyA.inverseMass);
            massB = ToFloat4(bodyB.inverseMass);
            turnA = Matrix4(spinA);
            turnB = Matrix4(spinB);
            mass =
                Matrix4(SafeInverse(Diagonal(bodyA.inverseMass + bodyB.inverseMass) - crossA * spinA - crossB * spinB));
            push = ToFloat4(p.push);
            impulse = ToFloat4(p.impulse) * warmth;
        }
        if (hasDrive) {
            inertiaA = Matrix4(bodyA.inverseInertia);
            inertiaB = Matrix4(bodyB.inverseInertia);
            driveMass =
                Matrix4(SafeInverse(bodyA.inverseInertia + bodyB.inverseInertia + Diagonal(One * p.driveSoftness)));
            driveSpin = ToFloat4(p.driveSpin);
            driveImpulse = ToFloat4(p.driveImpulse) * warmth;
            driveSoftness = p.driveSoftness;
            driveLimit = p.driveLimit;
        }
    }

    Float4 Push(Float4 by, Moving* bodies) const {
        const Float4 changeA = massA * by, changeB = massB * by;
        bodies[a].velocity -= changeA;
        bodies[b].velocity += changeB;
        bodies[a].spin -= turnA * by;
        bodies[b].spin += turnB * by;
        return changeA + changeB;
    }
    Float4 Turn(Float4 by, Moving* bodies) const {
        const Float4 changeA = inertiaA * by, changeB = inertiaB * by;
        bodies[a].spin -= changeA;
        bodies[b].spin += changeB;
        return changeA + changeB;
    }
    Float4 Parting(const Moving* bodies) const {
        return bodies[b].velocity + Cross(bodies[b].spin, armB) - bodies[a].velocity - Cross(bodies[a].spin, armA);
    }
    Float4 Correct(Moving* bodies) {
        Float4 changed = {0, 0, 0, 0};
        if (isHeld) {
            const Float4 needed = mass * -Parting(bodies);
            impulse += needed;
            const Float4 change = Push(needed, bodies);
            changed = change * change;
        }
        if (hasDrive) {
            const Float4 before = driveImpulse;
            const Float4 spin = bodies[b].spin - bodies[a].spin;
            driveImpulse += driveMass * (driveSpin - spin - before * driveSoftness);
            const float strength = Sum(driveImpulse * driveImpulse);
            if (strength > driveLimit * driveLimit) driveImpulse *= driveLimit / std::sqrt(strength);
            const Float4 change = Turn(driveImpulse - before, bodies) * 0.1f;  // at the end of a limb
            changed += change * change;
        }
        return changed;
    }
};

struct Solver::Row {
    Float4 along, leverA, leverB;
    Float4 moveA, moveB, turnA, turnB;  // what an impulse of 1 does
    int a, b;
    float give, mass;  // the speed that an impulse of 1 gives, the impulse that a speed of 1 takes
    float speed, softness, least, most, impulse;
    int iterations;

    Row(const RowConstraint& r, const SolverBody& bodyA, const SolverBody& bodyB, float warmth)
        : along(ToFloat4(r.along)),
          leverA(ToFloat4(r.leverA)),
          leverB(ToFloat4(r.leverB)),
          moveA(ToFloat4(bodyA.inverseMass * r.along)),
          moveB(ToFloat4(bodyB.inverseMass * r.along)),
          turnA(ToFloat4(bodyA.inverseInertia * r.leverA)),
          turnB(ToFloat4(bodyB.inverseInertia * r.leverB)),
          a(r.a),
          b(r.b),
          speed(r.speed),
          softness(r.softness),
          least(r.least),
          most(r.most),
          impulse(r.impulse * warmth),
          iterations(r.iterations) {
        give = std::max(Sum(along * (moveA + moveB) + leverA * turnA + leverB * turnB) + softness, 1e-9f);
        mass = 1 / give;
    }
    float Speed(const Moving* bodies) const {
        return Sum(along * (bodies[b].velocity - bodies[a].velocity) + leverB * bodies[b].spin -
                   leverA * bodies[a].spin);
    }
    void Push(float by, Moving* bodies) const {
        bodies[a].velocity -= moveA * by;
        bodies[b].velocity += moveB * by;
        bodies[a].spin -= turnA * by;
        bodies[b].spin += turnB * by;
    }
    float Correct(Moving* bodies) {
        const float before = impulse;
        impulse = Clamp(before + mass * (speed - Speed(bodies) - softness * before), least, most);
        Push(impulse - before, bodies);
        const float change = (impulse - before) * give;
        return change * change;
    }
};

struct Solver::Contact {
    Row normal, across, along;
    float friction, push;

    float Correct(Moving* bodies) {
        const float changed = normal.Correct(bodies);
        // Friction has one strength for all directions.
        const Vec2 before(across.impulse, along.impulse);
        Vec2 grip = before - Vec2(across.mass * across.Speed(bodies), along.mass * along.Speed(bodies));
        const float most = friction * normal.impulse;
        const float strength = LengthSquared(grip);
        if (strength > most * most) grip *= most / std::sqrt(strength);
        const Vec2 change = grip - before;
        across.Push(change.x, bodies);
        along.Push(change.y, bodies);
        across.impulse = grip.x;
        along.impulse = grip.y;
        return changed + LengthSquared(change) * across.give * along.give;
    }
};

// ---- solving

Solver::Solver() = default;
Solver::~Solver() = default;

void Solver::Clear() {
    bodies.assign(1, SolverBody());
    points.clear();
    rows.clear();
    contacts.clear();
}

int Solver::Add(const SolverBody& body) {
    bodies.push_back(body);
    return static_cast<int>(bodies.size()) - 1;
}

void Solver::Solve(int iterations, float warmth) {
    _moving.clear();
    for (const SolverBody& body : bodies) _moving.push_back({ToFloat4(body.velocity), ToFloat4(body.spin)});
    FindGroups();
    Prepare(warmth);
    for (int group = 0; group < _groupCount; ++group) SolveGroup(static_cast<size_t>(group), iterations);
    for (size_t i = 0; i < _points.size(); ++i) {
        PointConstraint& point = points[static_cast<size_t>(_pointOrder[i])];
        point.impulse = ToVec3(_points[i].impulse);
        point.driveImpulse = ToVec3(_points[i].driveImpulse);
    }
    for (size_t i = 0; i < _rows.size(); ++i) rows[static_cast<size_t>(_rowOrder[i])].impulse = _rows[i].impulse;
    for (size_t i = 0; i < _contacts.size(); ++i) {
        const Contact& contact = _contacts[i];
        contacts[static_cast<size_t>(_contactOrder[i])].impulse = {contact.normal.impulse, contact.across.impulse,
                                                                   contact.along.impulse};
    }
    PushApart();
}

template <class Constraint>
static std::span<Constraint> PartOf(std::vector<Constraint>& constraints, const std::vector<int>& ends, size_t group) {
    Constraint* const all = constraints.data();
    return {all + (group == 0 ? 0 : ends[group - 1]), all + ends[group]};
}

void Solver::SolveGroup(size_t group, int iterations) {
    static constexpr float settled = 1e-8f;
    static constexpr int enough = 250;  // a misprint in the data must not stop the game
    const std::span<Point> held = PartOf(_points, _pointEnds, group);
    const std::span<Row> along = PartOf(_rows, _rowEnds, group);
    const std::span<Contact> touching = PartOf(_contacts, _contactEnds, group);
    int most = iterations;
    for (const Point& point : held) most = std::max(most, point.iterations);
    Moving* const all = _moving.data();
    float change = 0;
    for (int i = 0; i < std::min(most, enough); ++i) {
        Float4 changed = {0, 0, 0, 0};
        for (Point& point : held)
            if (i < point.iterations) changed += point.Correct(all);
        float others = 0;
        for (Row& row : along)
            if (i < row.iterations) others += row.Correct(all);
        for (Contact& contact : touching) others += contact.Correct(all);
        change = Sum(changed) + others;
        if (change < settled) break;
    }
    if (std::isfinite(change)) return;
    // Lost in numbers too large: the next step starts afresh.
    for (Point& point : held) point.impulse = point.driveImpulse = Float4{0, 0, 0, 0};
    for (Row& row : along) row.impulse = 0;
    for (Contact& contact : touching) contact.normal.impulse = contact.across.impulse = contact.along.impulse = 0;
}

void Solver::FindGroups() {
    _groups.resize(bodies.size());
    for (size_t i = 0; i < _groups.size(); ++i) _groups[i] = static_cast<int>(i);
    // Each points to an older one of its group, the oldest to itself.
    const auto oldest = [&](int body) {
        int* const groups = _groups.data();
        while (groups[body] != body) body = groups[body] = groups[groups[body]];
        return body;
    };
    const auto unite = [&](const auto& constraints) {
        for (const auto& constraint : constraints) {
            if (constraint.a == 0 || constraint.b == 0) continue;
            const int a = oldest(constraint.a), b = oldest(constraint.b);
            _groups[static_cast<size_t>(std::max(a, b))] = std::min(a, b);
        }
    };
    unite(points);
    unite(rows);
    unite(contacts);
    _groupCount = 0;
    for (size_t i = 0; i < _groups.size(); ++i)  // the older one has its number already
        _groups[i] = _groups[i] == static_cast<int>(i) ? _groupCount++ : _groups[static_cast<size_t>(_groups[i])];
}

// Group after group, and within each as they came.
template <class Constraint>
void Solver::Sort(const std::vector<Constraint>& constraints, std::vector<int>& order, std::vector<int>& ends) {
    const auto groupOf = [&](const Constraint& c) { return static_cast<size_t>(GroupOf(std::max(c.a, c.b))); };
    ends.assign(static_cast<size_t>(_groupCount), 0);
    for (const Constraint& constraint : constraints) ++ends[groupOf(constraint)];
    int begin = 0;
    for (int& end : ends) begin += std::exchange(end, begin);
    order.resize(constraints.size());
    for (size_t i = 0; i < constraints.size(); ++i)
        order[static_cast<size_t>(ends[groupOf(constraints[i])]++)] = static_cast<int>(i);
}

void Solver::Prepare(float warmth) {
    Moving* const all = _moving.data();
    const auto body = [&](int number) -> const SolverBody& { return bodies[static_cast<size_t>(number)]; };
    Sort(points, _pointOrder, _pointEnds);
    _points.clear();
    for (const int i : _pointOrder) {
        const PointConstraint& p = points[static_cast<size_t>(i)];
        const Point& point = _points.emplace_back(p, body(p.a), body(p.b), warmth);
        if (p.isHeld) point.Push(point.impulse, all);
        if (p.hasDrive) point.Turn(point.driveImpulse, all);
    }
    Sort(rows, _rowOrder, _rowEnds);
    _rows.clear();
    for (const int i : _rowOrder) {
        const RowConstraint& r = rows[static_cast<size_t>(i)];
        const Row& row = _rows.emplace_back(r, body(r.a), body(r.b), warmth);
        row.Push(row.impulse, all);
    }
    Sort(contacts, _contactOrder, _contactEnds);
    _contacts.clear();
    for (const int i : _contactOrder) {
        const ContactConstraint& c = contacts[static_cast<size_t>(i)];
        const auto direction = [&](Vec3 along, float impulse) {
            const RowConstraint r{.a = c.a,
                                  .b = c.b,
                                  .along = along,
                                  .leverA = Cross(c.armA, along),
                                  .leverB = Cross(c.armB, along),
                                  .speed = c.speed,
                                  .least = 0,
                                  .impulse = impulse};
            const Row row(r, body(c.a), body(c.b), warmth);
            row.Push(row.impulse, all);
            return row;
        };
        // Always the same directions across a normal, so that the last step's friction fits this one's.
        const Vec3 across = Normalized(Cross(c.normal, std::fabs(c.normal.z) < 0.9f ? Forward : Right));
        _contacts.push_back({direction(c.normal, c.impulse.x), direction(across, c.impulse.y),
                             direction(Cross(c.normal, across), c.impulse.z), c.friction, c.push});
    }
}

// Parts what overlaps by moving it, without giving it any speed: nobody is thrown by what appears beside him.
void Solver::PushApart() {
    static constexpr int iterations = 8;
    _pushed.assign(bodies.size(), Moving{});
    Moving* const all = _pushed.data();
    for (size_t group = 0; group < static_cast<size_t>(_groupCount); ++group) {
        const std::span<Point> held = PartOf(_points, _pointEnds, group);
        const std::span<Contact> touching = PartOf(_contacts, _contactEnds, group);
        if (std::none_of(touching.begin(), touching.end(), [](const Contact& c) { return c.push > 0; }) &&
            std::none_of(held.begin(), held.end(), [](const Point& p) { return Sum(p.push * p.push) > 0.0004f; }))
            continue;
        for (Contact& contact : touching) {
            contact.normal.impulse = 0;
            contact.normal.speed = contact.push;
        }
        for (int i = 0; i < iterations; ++i) {
            for (const Point& point : held)
                if (point.isHeld) point.Push(point.mass * (point.push - point.Parting(all)), all);
            for (Contact& contact : touching) contact.normal.Correct(all);
        }
    }
}

}  // namespace engine
