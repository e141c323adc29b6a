/*
 * Turns joints into constraints for the solver and reads back what they had to carry. AddJoints
 * runs before solving: a joint held in all three directions, or driven in its turning, becomes a
 * point constraint, and other locks, limits and springs become single rows. Each joint remembers
 * where its constraints lie, so TellBrokenJoints, after solving and before the solver's lists
 * change, can keep the impulses for the next step and destroy what was overloaded.
 */
#include <algorithm>

#include "engine/core/world.h"
#include "engine/physics/joint.h"
#include "engine/physics/rigid_body.h"
#include "engine/physics/simulation.h"

namespace engine {

static constexpr float Correction = 0.4f;  // the share of a joint's gap that is closed in one step

void Simulation::AddJoints(float seconds) {
    for (Joint* const joint : _joints) Add(*joint, seconds);
}

namespace {
// Asks for the speed that the spring will have given by the end of the step, so that none is too strong for it: a load
// bends it by load over spring, and it never throws anything about.
struct Spring {
    // With spring 1000, damper 20 and a step of 0.02 s, strength is 40, so share is 25 and
    // softness 1.25: a gap of 0.1 asks for 2.5 units a second. Without a damper, share is one over
    // the step, which is the whole way at once.
    Spring(const JointDrive& drive, float seconds) {
        // An infinite spring would make share infinity divided by infinity.
        const float stiffness = std::min(drive.spring, 1e9f);  // endless ones too
        const float strength = seconds * stiffness + drive.damper;
        // Without spring and damper everything stays 0, and a limit of 0 means that no row is
        // made.
        if (!(strength > 0)) return;
        share = stiffness / strength;
        softness = 1 / (seconds * strength);
        limit = drive.maxForce * seconds;
    }
    float share = 0;  // of the way, as a speed
    float softness = 0;
    float limit = 0;
};
}  // namespace

// No blow keeps the joints of a figure open for long: then a wall or a floor stands between the two bodies, because one
// of them was put or pressed into it. The limb may go back through it (see Add for contacts).
void Simulation::NoteStraying(Joint& joint, float gap, float seconds) {
    static constexpr float open = 0.05f, patience = 0.1f;
    RigidBody& limb = *joint._body;
    // Time adds up while the gap is wide. It starts again from 0 when the joint has closed, unless
    // a wall was still between the bodies: then it is kept, so the limb can finish its way back.
    if (gap > open)
        joint._openTime += seconds;
    else if (!limb._isWalledOff)
        joint._openTime = 0;
    // In steps of 0.03 s the fourth open one exceeds the patience. From then on WallsOff may turn
    // contacts round for this limb.
    limb._strayedFrom = joint._openTime > patience ? joint.connectedBody.Get() : nullptr;
    // A contact has to set this anew before the next call.
    limb._isWalledOff = false;
}

void Simulation::Add(Joint& joint, float seconds) {
    if (!joint._body) joint._body = joint.GetComponent<RigidBody>();
    const RigidBody *const b = joint._body.Get(), *const a = joint.connectedBody.Get();
    // Reset before any return, so TellBrokenJoints does not read constraints of an earlier step.
    joint._number = -1;
    joint._firstRow = static_cast<int>(_solver.rows.size());
    joint._rowCount = 0;
    const int numberA = a ? a->_number : 0, numberB = b ? b->_number : 0;
    if (numberA == 0 && numberB == 0) return;
    // Without a connected body, just a joint meant for the world goes on; one whose other body is
    // gone does nothing.
    if (!b || !b->IsActiveAndEnabled() || (a ? !a->IsActiveAndEnabled() : !joint._isToWorld)) return;
    if (!joint._isSettled && joint._isToWorld) joint.Join();  // it was placed after its creation
    joint.Settle();

    // Bodies are placed by their centre, so it is taken off the anchor first. An anchor 1 up at
    // scale 2, with the centre 0.5 up, lies 1.5 above the body's position.
    const Vec3 anchorB = b->_position + b->_rotation * (joint.anchor * joint._scale - b->_centre);
    const Vec3 anchorA = a ? a->_position + a->_rotation * (joint.connectedAnchor * joint._connectedScale - a->_centre)
                           : joint.connectedAnchor;
    const Vec3 gap = anchorB - anchorA;
    const Quat turnA = a ? a->_rotation : Quat(1, 0, 0, 0);
    const int iterations = std::max(a ? a->SolverIterations() : 0, b->SolverIterations());

    const JointMotion linear[] = {joint.xMotion, joint.yMotion, joint.zMotion};
    const JointMotion angular[] = {joint.angularXMotion, joint.angularYMotion, joint.angularZMotion};
    const bool isHeld = std::all_of(linear, linear + 3, [](JointMotion m) { return m == JointMotion::Locked; });
    const bool isTurned = joint.angularDrive.spring > 0 || joint.angularDrive.damper > 0;

    // A joint that is turned but not held gets a point constraint too, for its drive alone; its
    // directions are then left to the rows.
    if (isHeld || isTurned) {
        PointConstraint point{.a = numberA, .b = numberB, .iterations = iterations, .isHeld = isHeld};
        if (isHeld) {
            point.armA = a ? anchorA - a->_position : Zero;
            point.armB = anchorB - b->_position;
            // Moves b back towards a: a gap of 0.05 in a step of 0.02 s gives 0.05 * 0.4 / 0.02 =
            // 1 unit a second.
            point.push = gap * (-Correction / seconds);
            if (joint._isOfFigure) NoteStraying(joint, Length(gap), seconds);
            point.impulse = joint._impulse;
        }
        if (isTurned) {
            const Spring spring(joint.angularDrive, seconds);
            const Quat wanted = turnA * joint._reference * Inverse(joint.targetRotation);
            point.hasDrive = true;
            // The turn that b still lacks, as axis times angle, becomes a spin by the spring's
            // share.
            point.driveSpin = RotationVector(wanted * Inverse(b->_rotation)) * spring.share;
            point.driveSoftness = spring.softness;
            point.driveLimit = spring.limit;
            point.driveImpulse = joint._driveImpulse;
        }
        joint._number = static_cast<int>(_solver.points.size());
        _solver.points.push_back(point);
    }
    const auto isFree = [](JointMotion m) { return m == JointMotion::Free; };
    if (isHeld && std::all_of(angular, angular + 3, isFree)) return;

    // The axes are this body's own when it was joined, and go with the connected one.
    const Quat straight = turnA * joint._reference;
    const Mat3 axes = glm::mat3_cast(straight);
    // Rows of one joint follow each other without a break, so the first index and the count are
    // enough to find them again.
    const auto add = [&](RowConstraint row) {
        row.a = numberA;
        row.b = numberB;
        row.iterations = iterations;
        _solver.rows.push_back(row);
        ++joint._rowCount;
    };
    const auto addLinear = [&](Vec3 along, RowConstraint row) {
        row.along = along;
        row.leverA = a ? Cross(anchorA - a->_position, along) : Zero;
        row.leverB = Cross(anchorB - b->_position, along);
        add(row);
    };
    const JointDrive* const drives[] = {&joint.xDrive, &joint.yDrive, &joint.zDrive};
    Vec3 limited = Zero;
    for (int i = 0; i < 3 && !isHeld; ++i) {
        const float offset = Dot(gap, axes[i]);
        if (linear[i] == JointMotion::Locked) {
            addLinear(axes[i], {.push = offset * -Correction / seconds});
            continue;
        }
        // Limited axes are gathered into one offset, so the limit is a distance and not a box.
        // Their springs work all the same.
        if (linear[i] == JointMotion::Limited) limited += axes[i] * offset;
        const Spring spring(*drives[i], seconds);
        if (spring.limit > 0)
            addLinear(axes[i], {.speed = -offset * spring.share,
                                .softness = spring.softness,
                                .least = -spring.limit,
                                .most = spring.limit});
    }
    // Begins at half the limit, to brake b before it gets there. With limit 1 and steps of 0.02 s,
    // a distance of 0.9 still allows 5 units a second outwards, while 1.2 pulls back at 0.2 * 0.4
    // / 0.02 = 4. The test for 0 guards the division.
    if (const float distance = Length(limited); distance > joint.linearLimit / 2 && distance > 0) {
        const float room = joint.linearLimit - distance;
        addLinear(limited / distance, {.speed = std::max(room, 0.0f) / seconds,
                                       .push = room > 0 ? room / seconds : room * Correction / seconds,
                                       .most = 0});
    }
    // The turn from b's present rotation back to the joined one. Locked axes take their part of
    // it: 0.1 radians in 0.02 s gives a spin of 2.
    const Vec3 turnBack = RotationVector(straight * Inverse(b->_rotation));
    for (int i = 0; i < 3; ++i)
        if (angular[i] == JointMotion::Locked)
            add({.leverA = axes[i], .leverB = axes[i], .push = Dot(turnBack, axes[i]) * Correction / seconds});
}

void Simulation::TellBrokenJoints(float seconds) {
    static std::vector<Ref<Joint>> broken;
    for (Joint* const joint : _joints) {
        // A joint that was left out gets an empty constraint, which also clears the impulses it
        // would have started from.
        const PointConstraint point = joint->_number >= 0 ? _solver.points[joint->_number] : PointConstraint();
        joint->_impulse = point.impulse;
        joint->_driveImpulse = point.driveImpulse;
        Vec3 impulse = point.impulse;
        for (int i = 0; i < joint->_rowCount; ++i) {
            const RowConstraint& row = _solver.rows[joint->_firstRow + i];
            impulse += row.along * row.impulse;
        }
        // An impulse of 12 over 0.02 s is a force of 600. The drive's impulse is not counted.
        joint->_carriedForce = Length(impulse) / seconds;
        if (joint->_carriedForce > joint->breakForce) broken.push_back(joint);
    }
    // Done after the walk through _joints, which destroying and callbacks may change. An earlier
    // callback may also have destroyed a joint further on.
    for (const Ref<Joint>& joint : broken) {
        if (!joint || joint->IsDying()) continue;
        // Force and owner are fetched while the joint is still there.
        const float force = joint->_carriedForce;
        SceneObject& object = joint->Owner();
        Destroy(joint);
        EachListener(object, ComponentCall::JointBreak, [&](Component& component) { component.OnJointBreak(force); });
    }
    broken.clear();
}

}  // namespace engine
