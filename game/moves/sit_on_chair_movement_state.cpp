/*
 * Takes a character through sitting on an office chair, from the walk up to the rise. RunState
 * picks the phase at each step: _isExiting comes first, then _sittingActionCount tells walking
 * from sitting. PerformAction starts the seated phase and ties torso to chair with a spring joint;
 * GetUp removes the joint and starts a short exit phase, which ends in ExitState. The chair comes
 * from SetChair, or from the character himself when he begins seated; without one the state ends.
 */
#include "game/moves/sit_on_chair_movement_state.h"

#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"
#include "game/character/place/keep_on_z_plane.h"
#include "game/character/unit.h"
#include "game/combat/effects/effects_controller.h"
#include "game/save/data_manager.h"
#include "game/tower/props/office_chair.h"
#include "game/tower/props/office_table.h"

namespace game {

static bool IsHero(const CharacterMovement& character) {
    return character.Unit() && character.Unit()->Faction() == FactionType::Hero;
}

static bool IsHeroInMenu(const CharacterMovement& character) {
    // Find() is tested first, so Instance() is reached only when there is a data manager.
    return IsHero(character) && DataManager::Find() && DataManager::Instance()->currentScence == CurrentScence::Menu;
}

// It would pull him off his chair, or both of them into the fight.
static void KeepOnPlane(const CharacterMovement& character, bool on) {
    if (KeepOnZPlane* const keeper = character.Torso()->GetComponent<KeepOnZPlane>()) keeper->SetEnabled(on);
}

void SitOnChairMovementState::EnterState(CharacterMovement& character, CharacterInput& input,
                                         CharacterPhysics& physics) {
    CharacterMovementState::EnterState(character, input, physics);
    character.SetTorsoConstraints(Freeze::None);
    if (!IsHero(character)) return;
    // Type picks the left hand while its time is not negative, so these values let it begin and
    // the right one wait.
    _leftDownTime = 0.5f;  // he types with the left hand first
    _rightDownTime = -0.15f;
}

void SitOnChairMovementState::SetChair(CharacterMovement&, OfficeChair& chair) {
    _chair = chair;
    _chair->TryExitTable(/*forced*/ false);
}

void SitOnChairMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                       float time) {
    // Must come before the test of _chair, because it is what fills it in. It is tried again at
    // each step until the teleport has happened.
    if (teleportToSitting && !_hasTeleported) SitAtOnce(character, physics);
    if (!_chair) return character.ExitState();  // it has gone, or there never was one
    if (_isExiting) {
        ComeForward(character);
        // The delay leaves time for ComeForward: a press at 10.0 s leads to the exit just after
        // 10.4 s.
        if (Time::Now() > _exitTime + 0.4) ExitState(character, input, physics, time);
        return;
    }
    if (_sittingActionCount == 0) {
        WalkUp(character);
    } else {
        HoldOnSeat(character);
        // Repeated at each step, so the height support stays off even if something else has turned
        // it on meanwhile.
        physics.SetMaintainHeightComponents(false);
        MoveArms(character, input);
        // Returns at once, since the joint is gone after GetUp and neither typing nor sleeping
        // should follow.
        if (input.PressPrimaryFixedUpdate() || input.PressMeleeFixedUpdate()) return GetUp(character, physics);
        Type(character);
    }
    if (isSleeping && time > 0.1f) Sleep(character);
}

// ---- sitting down

void SitOnChairMovementState::SitAtOnce(CharacterMovement& character, CharacterPhysics& physics) {
    _chair = character.SittingOnChair();
    if (!_chair) return;
    character.ForceFacingDirection(SideOf(_chair->ButtForward().x));
    const bool isHeroInMenu = IsHeroInMenu(character);
    if (!physics.SnapFacingDirection() && !isHeroInMenu) return;  // he still turns
    _hasTeleported = true;
    PerformAction(character, physics, 0, nullptr);
    physics.SetMaintainHeightComponents(false);
    // In the menu the hero is shifted by the offset from his torso to the seat; elsewhere the body
    // takes the chair's seat rotation and an absolute position.
    if (isHeroInMenu)
        physics.TeleportPosition(_chair->ButtPosition() - character.Torso()->WorldCentreOfMass());
    else
        physics.TeleportToPosition(_chair->ButtRotation(), _chair->ButtPosition());
}

void SitOnChairMovementState::WalkUp(const CharacterMovement& character) const {
    RigidBody& torso = *character.Torso();
    const float step = Time::Delta();
    const Vec3 way = _chair->Owner().Position() - torso.WorldCentreOfMass();
    // The wanted speed is 14 times the distance, so he slows as he nears: 0.5 away asks for 7, 0.1
    // away for 1.4.
    ChaseVelocityX(torso, 14 * way.x, StepShare(25, step));
    // Depth is corrected only within 0.4 sideways, so he walks along the chair's line first and
    // steps in towards it last.
    if (std::fabs(way.x) < 0.4f) ChaseVelocityZ(torso, 24 * way.z, StepShare(25, step));
}

Vec3 SitOnChairMovementState::SeatOnChair() const {
    const SceneObject& chair = _chair->Owner();
    // Undoing the chair's position and rotation gives a point that stays valid while the chair
    // rolls and turns. Scale is not taken out.
    return Inverse(chair.Rotation()) * (_chair->ButtPosition() - chair.Position());
}

void SitOnChairMovementState::PerformAction(CharacterMovement& character, CharacterPhysics& physics, int,
                                            const AnimationMessageData*) {
    // A second call while he sits or gets up would add another joint, so only the first one
    // counts.
    if (_sittingActionCount != 0 || _isExiting || !_chair || !_chair->Body()) return;
    _sittingActionCount = 3;
    const Vec3 ahead = _chair->ButtForward();
    const bool hasTable = static_cast<bool>(_chair->Table());
    character.ForceFacingDirection(SideOf(ahead.x));
    character.SetTorsoConstraints(Freeze::None);
    // Stays off until GetUp or ExitState turns it on again.
    KeepOnPlane(character, false);

    RigidBody& torso = *character.Torso();
    Joint& joint = torso.Owner().AddComponent<Joint>();
    joint.SetConnectedBody(_chair->Body());
    // The hold begins 0.3 in front of the seat, and HoldOnSeat draws it back at 0.4 a second, so
    // he slides in over about 0.75 s.
    _heldAt = SeatOnChair() + Inverse(_chair->Owner().Rotation()) * ahead * 0.3f;
    joint.SetConnectedAnchor(_heldAt);
    // With free motion the drives alone pull him: he is drawn to the anchor by springs and not
    // locked to it.
    joint.SetLinearMotion(JointMotion::Free);
    const JointDrive pull{.spring = 500, .damper = 2};
    joint.SetXDrive(pull);
    joint.SetYDrive(pull);
    joint.SetZDrive(pull);
    joint.SetAngularDrive({.spring = 10, .damper = 2});
    _chairJoint = joint;

    physics.SetLegJointForces(0.6f);
    // hasTable was read before TryEnterTable below, so it tells of the table the chair had when he
    // sat down.
    physics.SetArmsJointForces(hasTable ? 0.3f : 16.0f);
    const Vec3 v = torso.Velocity();
    // Lifts him at 4 while his sideways speed is kept.
    torso.SetVelocity({v.x, 4, v.z});
    _chair->Stop();
    _chair->TryEnterTable(/*forced*/ false);
    physics.SetMaintainHeightComponents(false);
    if (hasTable) physics.SetFacingForceM(0.8f);
}

// ---- on the seat

void SitOnChairMovementState::HoldOnSeat(const CharacterMovement&) {
    if (!_chairJoint) return;
    const Vec3 way = SeatOnChair() - _heldAt;
    const float distance = Length(way), step = 0.4f * Time::Delta();
    // Within one step of the goal the whole rest is taken. That lands exactly on the seat and
    // avoids a division by zero once distance is 0.
    _heldAt += distance > step ? way * (step / distance) : way;
    _chairJoint->SetConnectedAnchor(_heldAt);
}

static void PushArm(const CharacterMovement& character, bool isLeft, Vec3 local, float strength) {
    const Ref<RigidBody>& arm = isLeft ? character.LeftHand() : character.RightHand();
    const Ref<SceneObject>& fist = isLeft ? character.LeftHandEnd() : character.RightHandEnd();
    if (!arm || !fist) return;
    // The direction is given in the torso's space, so the push follows the body as it leans or
    // turns.
    const Vec3 way = character.Torso()->Owner().DirectionToWorld(local);
    arm->AddForceAt(way * (strength * Time::Delta()), fist->Position(), ForceMode::VelocityChange);
}

static bool IsAtWork(const CharacterMovement& character) {
    const DataManager* const profile = DataManager::Find();
    if (!IsHero(character) || !profile) return false;
    const float hours = profile->TimeWorking() / 3600;
    // An infinite working time has to be let through by itself, as it would fail the comparison.
    // Otherwise 28800 s, which is 8 hours, ends the work.
    return profile->MissionValue(Mission::ThingsBuilt) > 1 && (std::isinf(hours) || hours < 8);
}

void SitOnChairMovementState::MoveArms(const CharacterMovement& character, const CharacterInput& input) {
    const bool types = IsAtWork(character);  // then the times are his own
    const auto move = [&](bool isLeft, bool isHeld, float& downTime) {
        if (isHeld) {
            PushArm(character, isLeft, {isLeft ? -0.6f : 0.6f, 1.2f, 0.2f}, 130);
            // Set anew while the key is held, so after release the arm is pushed down for another
            // 0.15 s.
            downTime = 0.15f;
        } else if (downTime > 0 && !types) {
            // Skipped at work, where Type counts the same times down; both together would make
            // each turn too short.
            downTime -= Time::Delta();
            PushArm(character, isLeft, {0, -1.2f, 0.4f}, 130);
        }
    };
    move(true, input.HoldingLeft(), _leftDownTime);
    move(false, input.HoldingRight(), _rightDownTime);
}

// The hands take turns of half a second.
void SitOnChairMovementState::Type(const CharacterMovement& character) {
    if (!IsAtWork(character)) return;
    if (_leftDownTime < 0 && _rightDownTime < 0) _leftDownTime = 0.5f;  // back from a break
    const bool isLeft = _leftDownTime >= 0;
    float& upTime = isLeft ? _leftDownTime : _rightDownTime;
    upTime -= Time::Delta();
    const float side = isLeft ? -0.2f : 0.2f;
    PushArm(character, isLeft, {side, 2, 0.2f}, 100);
    PushArm(character, !isLeft, {-side, -1.2f, 0.2f}, 25);
    // The spent time is now below zero and the other is 0.5, so the next step picks the other
    // hand.
    if (upTime < 0) (isLeft ? _rightDownTime : _leftDownTime) = 0.5f;
}

void SitOnChairMovementState::Sleep(const CharacterMovement& character) {
    _sleepingCounter += Time::Delta();
    if (_sleepingCounter < 0.1f) return;
    // Taking off 0.5 instead of setting zero keeps the remainder: the first one comes at 0.1,
    // leaves about -0.4, and the next follows half a second later.
    _sleepingCounter -= 0.5f;
    if (EffectsController* const effects = EffectsController::Find())
        effects->CreateSleepZ(character.Head()->Owner().ToWorld(Up * 0.4f) + Up * 0.3f);
}

// ---- getting up

void SitOnChairMovementState::GetUp(CharacterMovement& character, CharacterPhysics& physics) {
    character.CalculateFacingDirection();
    _chair->TryExitTable(/*forced*/ false);
    _exitTime = Time::Now();
    _isExiting = true;
    if (physics.animator && !exitStateName.empty()) physics.animator->Play(exitStateName);
    // The member is emptied as the joint goes, so HoldOnSeat and the later ExitState cannot reach
    // a destroyed joint.
    Destroy(std::exchange(_chairJoint, nullptr));
    KeepOnPlane(character, true);
}

void SitOnChairMovementState::ComeForward(const CharacterMovement& character) const {
    RigidBody& torso = *character.Torso();
    const float step = Time::Delta(), depth = torso.WorldCentreOfMass().z;
    // Pulls towards depth 0 like a spring: at 0.1 the push is -20 a second, at -0.1 it is +20. The
    // braking below damps the swing.
    torso.AddForce(Forward * (-200 * depth * step), ForceMode::VelocityChange);
    torso.SetVelocity(torso.Velocity() * Braked(5, step));
}

void SitOnChairMovementState::ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                        float time) {
    CharacterMovementState::ExitState(character, input, physics, time);
    // The state can also end while he still sits, without GetUp, so joint and plane keeper are put
    // right here too.
    Destroy(std::exchange(_chairJoint, nullptr));
    KeepOnPlane(character, true);
    physics.SnapBodyToZImmediate(0);  // all of him: the torso alone would tear its joints
    // Frozen only after the snap, so that the depth it holds is 0.
    character.SetTorsoConstraints(Freeze::PositionZ);
}

}  // namespace game
