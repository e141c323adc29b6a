// Constraints as the solver's iterations need them: four side by side, no two of which move the same body. Each
// correction tells how much speed it changed, squared.
#pragma once

#include <algorithm>

#include "engine/physics/solver.h"

namespace engine {

// What all kinds have in common. Lanes that stay empty hold the world against itself, and change nothing.
struct Four {
    static constexpr int size = 4;
    int count;
    int iterations;
    int a[size], b[size];  // bodies
    int places[size];      // in the list that the constraints came from

    struct Masses {  // inverse, as with SolverBody
        Vec3x4 mass;
        SymmetricMatrix4 inertia;
    };
    Masses massesA, massesB;

    // Tells the lane that the rest of the constraint is to be set in.
    size_t Add(int bodyA, int bodyB, const std::vector<SolverBody>& bodies, int place) {
        const size_t lane = static_cast<size_t>(count++);
        places[lane] = place;
        a[lane] = bodyA;
        b[lane] = bodyB;
        for (const auto& [masses, body] : {std::pair(&massesA, bodyA), std::pair(&massesB, bodyB)}) {
            masses->mass.Set(lane, bodies[static_cast<size_t>(body)].inverseMass);
            masses->inertia.Set(lane, bodies[static_cast<size_t>(body)].inverseInertia);
        }
        return lane;
    }
};

// How the bodies of four constraints move: taken out of the list of all, changed, and put back.
struct Motions {
    Vec3x4 velocityA, velocityB, spinA, spinB;

    Motions(const MovingBody* all, const Four& f)
        : velocityA(SideBySide(all[f.a[0]].velocity, all[f.a[1]].velocity, all[f.a[2]].velocity, all[f.a[3]].velocity)),
          velocityB(SideBySide(all[f.b[0]].velocity, all[f.b[1]].velocity, all[f.b[2]].velocity, all[f.b[3]].velocity)),
          spinA(SideBySide(all[f.a[0]].spin, all[f.a[1]].spin, all[f.a[2]].spin, all[f.a[3]].spin)),
          spinB(SideBySide(all[f.b[0]].spin, all[f.b[1]].spin, all[f.b[2]].spin, all[f.b[3]].spin)) {}
    void PutBack(MovingBody* all, const Four& f) const {
        TakeApart(velocityA, all[f.a[0]].velocity, all[f.a[1]].velocity, all[f.a[2]].velocity, all[f.a[3]].velocity);
        TakeApart(velocityB, all[f.b[0]].velocity, all[f.b[1]].velocity, all[f.b[2]].velocity, all[f.b[3]].velocity);
        TakeApart(spinA, all[f.a[0]].spin, all[f.a[1]].spin, all[f.a[2]].spin, all[f.a[3]].spin);
        TakeApart(spinB, all[f.b[0]].spin, all[f.b[1]].spin, all[f.b[2]].spin, all[f.b[3]].spin);
        all[0] = MovingBody{};  // not even a number beyond all bounds moves the world
    }
};

// Of matrices that may be 0 in some directions, as between two bodies frozen along one axis.
inline SymmetricMatrix4 SafeInverse(SymmetricMatrix4 m) {
    const Float4 little = (m.xx + m.yy + m.zz) * 1e-6f;
    m.xx += little;
    m.yy += little;
    m.zz += little;
    const SymmetricMatrix4 minors{m.yy * m.zz - m.yz * m.yz, m.xx * m.zz - m.xz * m.xz, m.xx * m.yy - m.xy * m.xy,
                                  m.xz * m.yz - m.xy * m.zz, m.xy * m.yz - m.xz * m.yy, m.xy * m.xz - m.yz * m.xx};
    const Float4 determinant = m.xx * minors.xx + m.xy * minors.xy + m.xz * minors.xz;
    return minors * (determinant > 0 ? 1 / determinant : Float4{});
}

struct PointFour : Four {
    Float4 isHeld, hasDrive;  // 1 or 0
    Vec3x4 armA, armB, push, impulse;
    SymmetricMatrix4 mass;  // the impulse that a speed takes
    Vec3x4 driveSpin, driveImpulse;
    SymmetricMatrix4 driveMass;
    Float4 driveSoftness, driveLimit;

    void Set(size_t lane, const PointConstraint& p) {
        isHeld[lane] = p.isHeld;
        hasDrive[lane] = p.hasDrive;
        armA.Set(lane, p.armA);
        armB.Set(lane, p.armB);
        push.Set(lane, p.push);
        impulse.Set(lane, p.impulse);
        driveSpin.Set(lane, p.driveSpin);
        driveImpulse.Set(lane, p.driveImpulse);
        driveSoftness[lane] = p.driveSoftness;
        driveLimit[lane] = p.driveLimit;
    }
    void Prepare(float warmth) {
        const Vec3x4 masses = massesA.mass + massesB.mass;
        SymmetricMatrix4 give{masses.x, masses.y, masses.z, Float4{}, Float4{}, Float4{}};
        AddLever(give, massesA.inertia, armA);
        AddLever(give, massesB.inertia, armB);
        mass = SafeInverse(give) * isHeld;
        impulse = impulse * (isHeld * warmth);
        const SymmetricMatrix4 soft{driveSoftness, driveSoftness, driveSoftness, Float4{}, Float4{}, Float4{}};
        driveMass = SafeInverse(massesA.inertia + massesB.inertia + soft) * hasDrive;
        driveImpulse = driveImpulse * (hasDrive * warmth);
    }
    // What an impulse of length 1 along each axis gives at the end of its arm.
    static void AddLever(SymmetricMatrix4& give, const SymmetricMatrix4& inertia, const Vec3x4& arm) {
        const Vec3x4 x{Float4{}, arm.z, -arm.y}, y{-arm.z, Float4{}, arm.x}, z{arm.y, -arm.x, Float4{}};
        const Vec3x4 turnX = inertia * x, turnY = inertia * y, turnZ = inertia * z;
        give = give + SymmetricMatrix4{Dot(x, turnX), Dot(y, turnY), Dot(z, turnZ),
                                       Dot(x, turnY), Dot(x, turnZ), Dot(y, turnZ)};
    }

    Vec3x4 Parting(const Motions& m) const {
        return (m.velocityB - m.velocityA) + (Cross(m.spinB, armB) - Cross(m.spinA, armA));
    }
    Float4 Push(const Vec3x4& by, Motions& m) const {
        const Vec3x4 changeA = massesA.mass * by, changeB = massesB.mass * by, change = changeA + changeB;
        m.velocityA -= changeA;
        m.velocityB += changeB;
        m.spinA -= massesA.inertia * Cross(armA, by);
        m.spinB += massesB.inertia * Cross(armB, by);
        return Dot(change, change);
    }
    Float4 Turn(const Vec3x4& by, Motions& m) const {
        const Vec3x4 changeA = massesA.inertia * by, changeB = massesB.inertia * by, change = changeA + changeB;
        m.spinA -= changeA;
        m.spinB += changeB;
        return Dot(change, change) * 0.01f;  // at the end of a limb
    }
    void Begin(MovingBody* all) const {
        Motions motions(all, *this);
        Push(impulse, motions);
        Turn(driveImpulse, motions);
        motions.PutBack(all, *this);
    }
    Float4 Correct(MovingBody* all) {
        Motions motions(all, *this);
        const Vec3x4 before = driveImpulse;
        driveImpulse += driveMass * (driveSpin - (motions.spinB - motions.spinA) - before * driveSoftness);
        const Float4 strength = Dot(driveImpulse, driveImpulse);
        if (const Int4 isTooStrong = strength > driveLimit * driveLimit; IsAny(isTooStrong))
            driveImpulse = driveImpulse * (isTooStrong ? driveLimit / SquareRoot(strength) : All(1));
        const Float4 turned = Turn(driveImpulse - before, motions);

        const Vec3x4 needed = mass * (Vec3x4{} - Parting(motions));  // last, since gaps are seen more than bends
        impulse += needed;
        const Float4 pushed = Push(needed, motions);
        motions.PutBack(all, *this);
        return pushed + turned;
    }
    void PushApart(MovingBody* all) const {
        Motions motions(all, *this);
        Push(mass * (push - Parting(motions)), motions);
        motions.PutBack(all, *this);
    }
    void ForgetLost() {
        impulse = Sound(impulse);
        driveImpulse = Sound(driveImpulse);
    }
};

// One direction along which, or axis about which, the motion of bodies is held.
struct DirectionFour {
    Vec3x4 along, leverA, leverB;
    Vec3x4 moveA, moveB, turnA, turnB;  // what an impulse of 1 does
    Float4 give, mass;                  // the speed that an impulse of 1 gives, the impulse that a speed of 1 takes
    Float4 impulse;

    void Prepare(const Four& four, Float4 softness, float warmth) {
        moveA = four.massesA.mass * along;
        moveB = four.massesB.mass * along;
        turnA = four.massesA.inertia * leverA;
        turnB = four.massesB.inertia * leverB;
        give = Dot(along, moveA + moveB) + Dot(leverA, turnA) + Dot(leverB, turnB) + softness;
        // A body that is frozen along one axis can't be pushed along it. Where a little of another one is left in the
        // direction, it would have to go many times as far there, and out of the world.
        constexpr float farthest = 4;
        const Float4 most = give * give * (farthest * farthest);
        const Int4 isFree = (give > 1e-9f) & (Dot(moveA, moveA) <= most) & (Dot(moveB, moveB) <= most);
        mass = isFree ? 1 / give : Float4{};
        impulse = isFree ? impulse * warmth : Float4{};
    }
    Float4 Speed(const Motions& m) const {
        return Dot(along, m.velocityB - m.velocityA) + (Dot(leverB, m.spinB) - Dot(leverA, m.spinA));
    }
    void Push(Float4 by, Motions& m) const {
        m.velocityA -= moveA * by;
        m.velocityB += moveB * by;
        m.spinA -= turnA * by;
        m.spinB += turnB * by;
    }
    Float4 SetImpulse(Float4 value, Motions& m) {
        const Float4 change = value - impulse, speed = change * give;
        impulse = value;
        Push(change, m);
        return speed * speed;
    }
};

struct RowFour : Four {
    DirectionFour direction;
    Float4 speed, push, softness, least, most;

    void Set(size_t lane, const RowConstraint& r) {
        direction.along.Set(lane, r.along);
        direction.leverA.Set(lane, r.leverA);
        direction.leverB.Set(lane, r.leverB);
        direction.impulse[lane] = r.impulse;
        speed[lane] = r.speed;
        push[lane] = r.push;
        softness[lane] = r.softness;
        least[lane] = r.least;
        most[lane] = r.most;
    }
    void Prepare(float warmth) { direction.Prepare(*this, softness, warmth); }
    void Begin(MovingBody* all) const {
        Motions motions(all, *this);
        direction.Push(direction.impulse, motions);
        motions.PutBack(all, *this);
    }
    Float4 Reach(Float4 wanted, Motions& m) {
        const Float4 lacking = wanted - direction.Speed(m) - softness * direction.impulse;
        return direction.SetImpulse(Least(Most(direction.impulse + direction.mass * lacking, least), most), m);
    }
    Float4 Correct(MovingBody* all) {
        Motions motions(all, *this);
        const Float4 changed = Reach(speed, motions);
        motions.PutBack(all, *this);
        return changed;
    }
    void PushApart(MovingBody* all) {
        Motions motions(all, *this);
        Reach(softness > 0 ? direction.Speed(motions) : push, motions);  // a spring lets itself be moved
        motions.PutBack(all, *this);
    }
    void ForgetLost() { direction.impulse = Sound(direction.impulse); }
};

struct ContactFour : Four {
    Vec3x4 armA, armB;
    Float4 speed, push;
    DirectionFour normal;

    void Set(size_t lane, const ContactConstraint& c) {
        armA.Set(lane, c.armA);
        armB.Set(lane, c.armB);
        speed[lane] = c.speed;
        push[lane] = c.push;
        normal.along.Set(lane, c.normal);
        normal.impulse[lane] = c.impulse.x;
    }
    void Prepare(float warmth) { Prepare(normal, warmth); }
    void Prepare(DirectionFour& direction, float warmth) const {
        direction.leverA = Cross(armA, direction.along);
        direction.leverB = Cross(armB, direction.along);
        direction.Prepare(*this, Float4{}, warmth);
    }
    void Begin(MovingBody* all) const {
        Motions motions(all, *this);
        normal.Push(normal.impulse, motions);
        motions.PutBack(all, *this);
    }
    Float4 Reach(Float4 wanted, Motions& m) {
        return normal.SetImpulse(Most(normal.impulse + normal.mass * (wanted - normal.Speed(m)), Float4{}), m);
    }
    Float4 Correct(MovingBody* all) {
        Motions motions(all, *this);
        const Float4 changed = Reach(speed, motions);
        motions.PutBack(all, *this);
        return changed;
    }
    void PushApart(MovingBody* all) {
        Motions motions(all, *this);
        Reach(push, motions);
        motions.PutBack(all, *this);
    }
    void ForgetLost() { normal.impulse = Sound(normal.impulse); }
    Vec3 Impulse(size_t lane) const { return {normal.impulse[lane], 0, 0}; }
};

// With friction, which has one strength for all directions.
struct RoughContactFour : ContactFour {
    Float4 friction;
    DirectionFour across, along;

    void Set(size_t lane, const ContactConstraint& c) {
        ContactFour::Set(lane, c);
        friction[lane] = c.friction;
        // Always the same directions across a normal, so that the last step's friction fits this one's.
        const Vec3 sideways = Normalized(Cross(c.normal, std::fabs(c.normal.z) < 0.9f ? Forward : Right));
        across.along.Set(lane, sideways);
        along.along.Set(lane, Cross(c.normal, sideways));
        across.impulse[lane] = c.impulse.y;
        along.impulse[lane] = c.impulse.z;
    }
    void Prepare(float warmth) {
        for (DirectionFour* const direction : {&normal, &across, &along}) ContactFour::Prepare(*direction, warmth);
    }
    void Begin(MovingBody* all) const {
        Motions motions(all, *this);
        for (const DirectionFour* const direction : {&normal, &across, &along})
            direction->Push(direction->impulse, motions);
        motions.PutBack(all, *this);
    }
    Float4 Correct(MovingBody* all) {
        Motions motions(all, *this);
        Float4 changed = Reach(speed, motions);
        Float4 x = across.impulse - across.mass * across.Speed(motions);
        Float4 y = along.impulse - along.mass * along.Speed(motions);
        const Float4 most = friction * normal.impulse, strength = x * x + y * y;
        if (const Int4 isSliding = strength > most * most; IsAny(isSliding)) {
            const Float4 share = isSliding ? most / SquareRoot(strength) : All(1);
            x *= share;
            y *= share;
        }
        changed += across.SetImpulse(x, motions) + along.SetImpulse(y, motions);
        motions.PutBack(all, *this);
        return changed;
    }
    void ForgetLost() {
        for (DirectionFour* const direction : {&normal, &across, &along})
            direction->impulse = Sound(direction->impulse);
    }
    Vec3 Impulse(size_t lane) const { return {normal.impulse[lane], across.impulse[lane], along.impulse[lane]}; }
};

}  // namespace engine
