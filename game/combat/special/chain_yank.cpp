/*
 * Lets the chain move only while it is near the screen. Once seen, Tighten stiffens the second
 * joint over four seconds and then locks it. From then on a force in that joint above the trigger
 * makes the chained character slip, with at least the trigger delay between two slips.
 */
#include "game/combat/special/chain_yank.h"

#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/camera/camera_manager.h"

namespace game {

void ChainYank::OnCreate() {
    const std::vector<Joint*> joints = Owner().GetComponents<Joint>();
    // With fewer than two joints OnFrame does nothing, and the links stay kinematic as set below.
    if (joints.size() > 1) {
        tighteningJoint = joints[1];
        drive = tighteningJoint->XDrive();
    }
    _rigidbody = GetComponent<RigidBody>();
    for (const Ref<RigidBody>& link : chainBodies)
        if (link) link->SetKinematic(true);
}

void ChainYank::SetKinematic(bool kinematic) {
    _rigidbody->SetKinematic(kinematic);
    for (const Ref<RigidBody>& link : chainBodies)
        if (link) link->SetKinematic(kinematic);
}

void ChainYank::OnFrame() {
    if (!_rigidbody || !tighteningJoint) return;
    const CameraManager* const cameras = CameraManager::Find();
    const bool isSeen = cameras && cameras->IsOnScreen(Owner().Position(), 3, 8);
    // The body has to be kinematic exactly when it is not seen, so equal values mean a change is
    // due; otherwise the links are left alone.
    if (_rigidbody->IsKinematic() == isSeen) SetKinematic(!isSeen);
    if (!isSeen) return;
    if (!hasConnected) Tighten();
    if (!hasConnected || Time::Now() - _lastYankTime <= chainTriggerDelay ||
        tighteningJoint->CarriedForce() <= chainTriggerForce)
        return;
    _lastYankTime = Time::Now();
    if (chainedCharacter && slipState) chainedCharacter->PlayMovementState(slipState, /*forceInterrupt*/ true, -1);
}

void ChainYank::Tighten() {
    tighteningTime += Time::Delta();
    const float t = Clamp01(tighteningTime / 4);
    // Squared for a gentle start: after 2 of the 4 seconds t is 0.5 and the drive has 150 of its
    // 600.
    drive.maxForce = drive.spring = 600 * t * t;
    tighteningJoint->SetXDrive(drive);
    tighteningJoint->SetYDrive(drive);
    tighteningJoint->SetZDrive(drive);
    if (t < 1) return;
    hasConnected = true;
    tighteningJoint->SetLinearMotion(JointMotion::Locked);
}

}  // namespace game
