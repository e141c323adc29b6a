/*
 * Collects a fighter's bodies, joints, colliders and supports once at creation; the other methods
 * work on these lists. In each physics step the designed drive of every joint is scaled by the
 * current limb factors, so a change of strength needs no further call. Forces of the supports are
 * likewise set as shares of stored designed values, and a missing support is skipped. Teleports
 * and freezing both make bodies kinematic: a timer ends the first, while the frozen flag keeps
 * that timer from loosening a body that should stay stiff.
 */
#include "game/character/character_physics.h"

#include "engine/core/time.h"
#include "game/character/follow/face_target.h"
#include "game/character/follow/follow_animation_facing.h"
#include "game/character/posture/hold_upright.h"
#include "game/character/posture/leg_correction.h"
#include "game/character/posture/maintain_height.h"
#include "game/character/posture/shift_joint_pivot.h"

namespace game {

// The detour through unsigned char is needed because std::tolower is undefined for negative
// values, which a plain char may hold.
static std::string LowerCase(std::string text) {
    for (char& c : text) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return text;
}

// The order matters: CollectColliders walks the joint records that CollectJoints makes.
void CharacterPhysics::OnCreate() {
    for (RigidBody* const body : GetComponentsInChildren<RigidBody>(/*includeInactive*/ true)) {
        _rigidbodies.emplace_back(body);
        // Bodies that are kinematic by design stay out of this list, so UnfreezeJoints does not
        // set them loose and HasStuckKinematicBodies does not report them.
        if (!body->IsKinematic()) _canFreezeRigidbodies.emplace_back(body);
    }
    CollectJoints();
    CollectColliders();
    FindSupports();
    HideModel();
}

void CharacterPhysics::CollectJoints() {
    for (Joint* const joint : GetComponentsInChildren<Joint>(/*includeInactive*/ true)) {
        if (joint->Owner().Tag() == "Ignore") continue;
        // Limbs are recognised by parts of their names, so renaming a joint can change its
        // strength and colliders. "Left_UpperArm" becomes "left_upperarm" and counts as arm and
        // left; a name with none of these words follows the general strength alone.
        const std::string name = LowerCase(joint->Name());
        const auto has = [&](const char* word) { return name.find(word) != std::string::npos; };
        CharacterJoint record;
        record.joint = joint;
        record.rigidbody = joint->GetComponent<RigidBody>();
        // This copy is the base for all later scaling. DriveJoints starts from it each time and
        // not from the joint, or the factors would pile up step by step.
        record.drive = joint->AngularDrive();
        record.isArm = has("arm") || has("shoulder");
        record.isLeg = has("leg") || has("foot") || has("thigh");
        record.isLeft = has("left");
        record.isRight = has("right");
        record.isSpine = has("spine");
        record.isHead = has("head");
        if (const RigidBody* const above = joint->ConnectedBody()) record.previousJoint = above->GetComponent<Joint>();
        _characterJoints.push_back(std::move(record));
    }
    // A second pass, since the joint above may be recorded after the one that hangs from it. Where
    // several hang from the same joint, the last in the list becomes its nextJoint.
    for (const CharacterJoint& hanging : _characterJoints)
        for (CharacterJoint& above : _characterJoints)
            if (hanging.previousJoint && above.joint == hanging.previousJoint) above.nextJoint = hanging.joint;
}

void CharacterPhysics::CollectColliders() {
    for (const CharacterJoint& record : _characterJoints)
        for (Collider* const collider : record.joint->GetComponentsInChildren<Collider>(/*includeInactive*/ true)) {
            _allJointColliders.emplace_back(collider);
            if (record.isLeg) _legColliders.emplace_back(collider);
            if (!record.isArm) continue;
            _armColliders.emplace_back(collider);
            if (record.isLeft) _leftArmColliders.emplace_back(collider);
            if (record.isRight) _rightArmColliders.emplace_back(collider);
        }
    // The first material found on a leg is kept, and LowFriction later gives this one to all leg
    // colliders.
    for (const Ref<Collider>& collider : _legColliders)  // often only the soles have one
        if (!_regularFrictionMaterial) _regularFrictionMaterial = collider->Material();
}

void CharacterPhysics::FindSupports() {
    _holdUpright = GetComponentInChildren<HoldUpright>(true);
    _faceTarget = GetComponentInChildren<FaceTarget>(true);
    _facingAnimation = GetComponentInChildren<FollowAnimationFacing>(true);
    _maintainHeight = GetComponentInChildren<MaintainHeight>(true);
    _legCorrection = GetComponentInChildren<LegCorrection>(true);
    for (ShiftJointPivot* const pivot : GetComponentsInChildren<ShiftJointPivot>(true))
        _shiftPivots.emplace_back(pivot);
    // Remembered so that later factors apply to the designed force and not to one already changed.
    if (_holdUpright) _holdUprightForce = _holdUpright->force5;
    if (_faceTarget) _faceTargetForce = _faceTarget->force;
    if (_facingAnimation) _faceAnimationForce = _facingAnimation->force1;
}

// Only the rotations of its bones matter; where it stands, nobody sees it.
void CharacterPhysics::HideModel() {
    if (animator) animator->Owner().SetPosition({Owner().Position().x, -10, -100});
}

// ---- strength

void CharacterPhysics::OnPhysicsStep() {
    if (_teleportUnfreezeTimer > 0) {
        // With steps of 0.02 s, 0.05 goes to 0.03, 0.01 and -0.01, so the third step loosens the
        // body. If it was frozen meanwhile, it stays stiff until UnfreezeJoints.
        _teleportUnfreezeTimer -= Time::Delta();
        if (_teleportUnfreezeTimer <= 0) {
            _teleportUnfreezeTimer = -1;
            if (!_isFrozen) SetAllKinematic(false);
        }
    }
    DriveJoints();
}

void CharacterPhysics::DriveJoints() {
    for (const CharacterJoint& record : _characterJoints) {
        if (!record.joint) continue;
        const float strength = StrengthOf(record);
        JointDrive drive = record.drive;
        drive.spring *= strength;
        drive.damper *= strength;
        drive.maxForce *= strength;
        record.joint->SetAngularDrive(drive);
    }
}

// The extra strength is added first and then scaled like the rest. With strengthM 1, extra 0.5,
// arms 0.5 and drunk 0.8, an arm gets 1.5 * 0.5 * 0.8 = 0.6, while a leg with factor 1 keeps 1.5.
float CharacterPhysics::StrengthOf(const CharacterJoint& joint) const {
    float strength = strengthM + extraStrengthM;
    if (joint.isArm) strength *= armsStrengthM;
    if (joint.isLeg) strength *= legsStrengthM;
    if (joint.isSpine) strength *= spineStrengthM;
    if (joint.isHead) strength *= headStrengthM;
    if (joint.isSpine || joint.isHead || joint.isArm) strength *= drunkStrengthM;
    return strength;
}

// Changes the stored design itself, so no later factor brings it back, and calls add up: 0.5 twice
// leaves a quarter of the spring. Damper and maximum force stay as they are.
void CharacterPhysics::ReduceHeadJointForcesPermanently(float m) {
    for (CharacterJoint& record : _characterJoints)
        if (record.isHead) record.drive.spring *= m;
}

// ---- supports

void CharacterPhysics::SetMaintainHeightOffset(float offset) {
    // Kept even without the component, because SetExtraMaintainHeightHeight applies it again. An
    // original height of 1 with extra 0.1 and an offset of 0.2 gives 0.3 in total.
    _currentMaintainHeightOffset = offset;
    if (_maintainHeight) _maintainHeight->SetHeightOffset(_extraMaintainHeightHeight + offset);
}

void CharacterPhysics::SetExtraMaintainHeightHeight(float extra) {
    _extraMaintainHeightHeight = _maintainHeight ? _maintainHeight->OriginalHeight() * extra : 0;
    SetMaintainHeightOffset();
}

void CharacterPhysics::SetMaintainHeightComponents(bool on) {
    if (_maintainHeight) _maintainHeight->SetEnabled(on);
}

void CharacterPhysics::SetFacingSimpleFlip(bool on) {
    if (_facingAnimation) _facingAnimation->simpleFlip = on;
}

bool CharacterPhysics::SnapFacingDirection() {
    return _facingAnimation && _facingAnimation->SnapFacing();
}

void CharacterPhysics::SetLegCorrection(bool on) {
    if (_legCorrection) _legCorrection->SetEnabled(on);
}

void CharacterPhysics::SetLegCorrection(bool on, float xPos) {
    SetLegCorrection(on);
    if (_legCorrection) _legCorrection->SetTargetPos(xPos);
}

void CharacterPhysics::SetLegCorrectionUpward(bool on) {
    if (_legCorrection) _legCorrection->straightenUpward = on;
}

void CharacterPhysics::SetLegCorrectionShift(float shift) {
    if (_legCorrection) _legCorrection->Shift(shift);
}

void CharacterPhysics::SetSpineDrag(float drag) {
    for (const CharacterJoint& record : _characterJoints)
        if (record.isSpine && record.rigidbody) record.rigidbody->SetLinearDamping(drag);
}

void CharacterPhysics::ShiftJointPivots(bool shiftToAlternatePose) {
    for (const Ref<ShiftJointPivot>& pivot : _shiftPivots) {
        if (!pivot) continue;
        if (shiftToAlternatePose)
            pivot->ShiftToAlternatePivot();
        else
            pivot->ShiftToOriginalPivot();
    }
}

// Calls do not add up: 0.5 twice is still half the designed force, and 1 restores it.
void CharacterPhysics::SetHoldUprightForce(float m) {
    if (_holdUpright) _holdUpright->force5 = _holdUprightForce * m;
}

void CharacterPhysics::SetFacingForceM(float m) {
    if (_faceTarget) _faceTarget->force = _faceTargetForce * m;
    if (_facingAnimation) _facingAnimation->force1 = _faceAnimationForce * m;
}

// ---- colliders

void CharacterPhysics::Switch(const Colliders& colliders, bool on) {
    for (const Ref<Collider>& collider : colliders)
        if (collider) collider->SetEnabled(on);
}

void CharacterPhysics::SetFeetToLowFriction(float time) {
    StartRoutine(LowFriction(time));
}

Routine CharacterPhysics::LowFriction(float time) {
    const auto give = [this](const Ref<FrictionMaterial>& material) {
        for (const Ref<Collider>& collider : _legColliders)
            if (collider) collider->SetMaterial(material);
    };
    // The lambda lives in the routine's own frame, so it is still there after the wait.
    give(_lowFrictionMaterial);
    co_await Seconds(time);
    give(_regularFrictionMaterial);  // also when another one still runs: the first to end ends both
}

// ---- the whole body

void CharacterPhysics::AddForce(Vec3 force, ForceMode mode) {
    for (const Ref<RigidBody>& body : _rigidbodies)
        if (body) body->AddForce(force, mode);
}

void CharacterPhysics::ResetForce() {
    for (const Ref<RigidBody>& body : _rigidbodies)
        if (body) body->SetVelocity(Zero);
}

// Works on the present velocity, so calls do add up: 0.5 twice leaves a quarter.
void CharacterPhysics::SlowMovement(float m) {
    for (const Ref<RigidBody>& body : _canFreezeRigidbodies)
        if (body) body->SetVelocity(body->Velocity() * m);
}

Vec3 CharacterPhysics::BodyPosition() const {
    return _maintainHeight ? _maintainHeight->Owner().Position() : Owner().Position();
}

void CharacterPhysics::SetAllKinematic(bool on) {
    for (const Ref<RigidBody>& body : _rigidbodies)
        if (body) body->SetKinematic(on);
}

// The bodies are made kinematic before the move, so that the joints and their speed do not pull
// them about during the jump. The timer set at the end loosens them again.
void CharacterPhysics::TeleportPosition(Vec3 teleportDiff, bool /*stopMotion*/) {
    SetAllKinematic(true);  // which stops all motion anyway
    Owner().SetPosition(Owner().Position() + teleportDiff);
    // Read after the move, so the feet aim at the new place. A shift in y or z alone keeps the old
    // target.
    if (_legCorrection && teleportDiff.x != 0)  // or his feet would take him back
        _legCorrection->SetTargetPos(BodyPosition().x);
    UnfreezeRigidbodiesAfterTeleport();
}

void CharacterPhysics::TeleportToWorldPosition(Vec3 worldPos, bool stopMotion) {
    // Measured from the hips and not from the owner, as the two can drift apart. With the owner at
    // x 0, hips at 0.3 and a target of 5, everything moves by 4.7 and the hips arrive at 5.
    TeleportPosition(worldPos - BodyPosition(), stopMotion);
}

void CharacterPhysics::TeleportToPosition(Quat /*rotation*/, Vec3 pos, bool stopMotion) {
    TeleportToWorldPosition(pos, stopMotion);
}

void CharacterPhysics::UnfreezeRigidbodiesAfterTeleport() {
    // Starts afresh with each teleport, so after several in a row the body loosens 0.05 s after
    // the last.
    _teleportUnfreezeTimer = 0.05f;
}

void CharacterPhysics::SnapBodyToZ(float targetZ) {
    TeleportPosition({0, 0, targetZ - BodyPosition().z});
}

// Moves the body without making it kinematic, so motion in x and y goes on. Speed along z is
// removed, or it would carry the limbs off the new depth again.
void CharacterPhysics::SnapBodyToZImmediate(float targetZ) {
    Owner().SetPosition(Owner().Position() + Vec3(0, 0, targetZ - BodyPosition().z));
    for (const Ref<RigidBody>& body : _rigidbodies) {
        if (!body || body->IsKinematic()) continue;
        const Vec3 v = body->Velocity();
        body->SetVelocity({v.x, v.y, 0});
    }
}

void CharacterPhysics::FreezeBodies() {
    _isFrozen = true;
    for (const Ref<RigidBody>& body : _canFreezeRigidbodies)
        if (body) body->SetKinematic(true);
}

// Loosens the bodies at once, even if a teleport is still counting down. The flag must be cleared
// as well, or HasStuckKinematicBodies would stay silent.
void CharacterPhysics::UnfreezeJoints() {
    _isFrozen = false;
    for (const Ref<RigidBody>& body : _canFreezeRigidbodies)
        if (body) body->SetKinematic(false);
}

bool CharacterPhysics::HasStuckKinematicBodies() const {
    // While frozen or just teleported, kinematic bodies are expected and do not count as stuck.
    if (_isFrozen || _teleportUnfreezeTimer > 0) return false;
    return std::any_of(_canFreezeRigidbodies.begin(), _canFreezeRigidbodies.end(),
                       [](const Ref<RigidBody>& body) { return body && body->IsKinematic(); });
}

}  // namespace game
