// The body of a fighter: a figure of loose limbs whose joints pull them towards a hidden animated skeleton. How hard
// they pull is the fighter's strength, and that is kept here, with everything that moves, freezes or supports the whole
// body.
#pragma once

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/physics/collider.h"
#include "game/character/character_joint.h"

namespace game {

class FaceTarget;
class FollowAnimationFacing;
class HoldUpright;
class LegCorrection;
class MaintainHeight;
class ShiftJointPivot;

class CharacterPhysics : public Component {
    DESIGNED(CharacterPhysics, animator, strengthM, _lowFrictionMaterial)
public:
    Ref<Animator> animator;  // of the hidden skeleton; moves play their clips on it

    // Strength by limb; moves and clips change it, and it counts from the next physics step on.
    float strengthM = 1;
    float armsStrengthM = 1, legsStrengthM = 1, spineStrengthM = 1, headStrengthM = 1;
    float drunkStrengthM = 1;  // spine, head and arms

    void SetArmsJointForces(float m) { armsStrengthM = m; }
    void SetLegJointForces(float m) { legsStrengthM = m; }
    void SetSpineJointForces(float m) { spineStrengthM = m; }
    void SetHeadJointForces(float m) { headStrengthM = m; }
    void SetExtraStrength(float extra) { extraStrengthM = extra; }
    void ReduceHeadJointForcesPermanently(float m);

    // ---- what holds the body up
    void SetMaintainHeightOffset(float offset);
    void SetMaintainHeightOffset() { SetMaintainHeightOffset(_currentMaintainHeightOffset); }
    void SetExtraMaintainHeightHeight(float extra);  // a share of the standing height
    void SetMaintainHeightComponents(bool on);
    void SetFacingSimpleFlip(bool on);
    bool SnapFacingDirection();
    void SetLegCorrection(bool on);
    void SetLegCorrection(bool on, float xPos);
    void SetLegCorrectionUpward(bool on);
    void SetLegCorrectionShift(float shift);
    void SetSpineDrag(float drag);
    void ShiftJointPivots(bool shiftToAlternatePose);
    // Shares of the designed forces that keep the torso upright and facing. 0 lets it go limp.
    void SetHoldUprightForce(float m);
    void SetFacingForceM(float m);

    // ---- colliders by limb
    void SetJointColliders(bool on) { Switch(_allJointColliders, on); }
    void SetArmColliders(bool on) { Switch(_armColliders, on); }
    void SetLeftArmColliders(bool on) { Switch(_leftArmColliders, on); }
    void SetRightArmColliders(bool on) { Switch(_rightArmColliders, on); }
    void SetFeetToLowFriction(float time);

    // ---- the whole body
    void AddForce(Vec3 force, ForceMode mode);
    void ResetForce();
    void SlowMovement(float m);
    Vec3 BodyPosition() const;  // the point of reference: the hips

    // ---- places; the body moves at once and is stiff for the next 0.05 s
    void TeleportPosition(Vec3 teleportDiff, bool stopMotion = true);
    void TeleportToWorldPosition(Vec3 worldPos, bool stopMotion = true);
    void TeleportToPosition(Quat rotation, Vec3 pos, bool stopMotion = true);
    void UnfreezeRigidbodiesAfterTeleport();
    void SnapBodyToZ(float targetZ);
    void SnapBodyToZImmediate(float targetZ);  // stays loose

    void FreezeBodies();
    void UnfreezeJoints();
    bool IsFrozen() const { return _isFrozen; }
    bool HasStuckKinematicBodies() const;  // after a teleport that something interrupted

    const std::vector<CharacterJoint>& Joints() const { return _characterJoints; }

    void OnCreate() override;
    void OnPhysicsStep() override;

private:
    using Colliders = std::vector<Ref<Collider>>;

    void CollectJoints();
    void CollectColliders();
    void FindSupports();
    void HideModel();
    void DriveJoints();
    float StrengthOf(const CharacterJoint& joint) const;
    void SetAllKinematic(bool on);
    Routine LowFriction(float time);
    static void Switch(const Colliders& colliders, bool on);

    std::vector<CharacterJoint> _characterJoints;
    Colliders _armColliders, _leftArmColliders, _rightArmColliders, _legColliders, _allJointColliders;
    std::vector<Ref<RigidBody>> _rigidbodies;
    std::vector<Ref<RigidBody>> _canFreezeRigidbodies;  // that were loose at first

    float extraStrengthM = 0;
    bool _isFrozen = false;
    float _teleportUnfreezeTimer = -1;

    Ref<HoldUpright> _holdUpright;
    Ref<FaceTarget> _faceTarget;
    Ref<FollowAnimationFacing> _facingAnimation;
    Ref<MaintainHeight> _maintainHeight;
    Ref<LegCorrection> _legCorrection;
    std::vector<Ref<ShiftJointPivot>> _shiftPivots;
    float _holdUprightForce = 10, _faceTargetForce = 10, _faceAnimationForce = 10;  // as designed
    float _extraMaintainHeightHeight = 0;
    float _currentMaintainHeightOffset = 0;

    Ref<FrictionMaterial> _lowFrictionMaterial;
    Ref<FrictionMaterial> _regularFrictionMaterial;  // of the feet as designed
};

}  // namespace game
