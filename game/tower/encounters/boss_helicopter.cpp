/*
 * Flies a helicopter in from above the view with a character on its railing, has him let go, and
 * flies it off again. TeleportToHelicopter places both and starts the routine, which ties his hand
 * to the railing, counts down, frees him and switches from sinking to rising. The flight itself
 * happens in OnFrame, steered by the two flags and _targetHeight.
 */
#include "game/tower/encounters/boss_helicopter.h"

#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/unit_manager.h"
#include "game/combat/time_manager.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/camera/camera_manager.h"

namespace game {

void BossHelicopter::OnCreate() {
    SingletonBehaviour::OnCreate();
    if (_helicopterHolder) _helicopterHolder->SetActive(false);
    _targetHeight = Owner().Position().y;
    Owner().SetPosition({0, _targetHeight + 5, 0});
}

void BossHelicopter::OnFrame() {
    if (!_descending && !_asscending) return;
    Vec3 place = Owner().Position();
    // The height for rising is merely out of reach, so the clamp gives full steps: 0.04 in a frame
    // of 0.02 s. On the way down it makes the last step end on _targetHeight instead of past it.
    const float way = (_descending ? _targetHeight : 1000000) - place.y;
    const float step = 2 * Time::Delta();
    place.y += std::clamp(way, -step, step);
    Owner().SetPosition(place);
}

void BossHelicopter::TeleportToHelicopter(CharacterMovement& transportingCharacter) {
    const CameraManager* const cameras = CameraManager::Find();
    if (!cameras || !_railing || !_railingGripRight) return;
    const float top = cameras->MaxY();
    if (_helicopterHolder) _helicopterHolder->SetActive(true);
    // It starts at top + 1, so it sinks 3.6 in all, which takes about 1.8 s at 2 a second.
    _targetHeight = top - 2.6f;
    const Unit* const hero = UnitManager::FindHero();
    // With _aside at 6, a hero at x = 3 sends it to -6. A hero at 0 or left of it, or none at all,
    // sends it to 6.
    Owner().SetPosition({hero && hero->X() > 0 ? -_aside : _aside, top + 1, Owner().Position().z});
    _descending = true;
    _asscending = false;

    // He stays disabled while he hangs; the routine enables him again after the joint is gone.
    transportingCharacter.SetEnabled(false);
    Vec3 grip = _railing->Position();
    grip.y -= 0.4f;
    grip.z = 0;
    transportingCharacter.CharacterPhysics()->TeleportToPosition(_railing->Rotation(), grip);
    transportingCharacter.PlayMovementState(_clingToState, /*forceInterrupt*/ true);
    // A second call may come while the first still runs. A stopped routine no longer reaches its
    // own clean-up, so its joint is removed here.
    _dropOffRoutine.Stop();
    if (_rightArmJoint) Destroy(_rightArmJoint.Get());
    _dropOffRoutine = StartRoutine(HelpCharacterDropOffHelicopter(&transportingCharacter));
}

Routine BossHelicopter::HelpCharacterDropOffHelicopter(Ref<CharacterMovement> character) {
    co_await Seconds(Time::Step());
    if (!character) co_return;
    character->StopMovement();
    _rightArmJoint = &CreateJoint(*character->RightHand(), *_railingGripRight);
    const auto holdsOn = [&] { return character && character->Unit() && character->Unit()->IsAlive(); };
    // The 1.5 runs down only once the helicopter has arrived, so the descent is not taken from it.
    // If he dies or vanishes, the loop ends without waiting for the rest.
    for (float hold = 1.5f; hold > 0 && holdsOn();) {
        co_await NextPhysicsStep();
        const float step = TimeManager::StepOfTimedMoves();
        if (Owner().Position().y < _targetHeight + 0.01f) hold -= step;  // all of it is to be seen before he lets go
        if (character) character->SlowMovement(step * 5);
    }
    // Before he gets control back, or the railing would still pull at his hand.
    if (_rightArmJoint) Destroy(_rightArmJoint.Get());
    if (character) {
        character->ExitState();
        character->SetEnabled(true);
    }
    co_await Seconds(0.25f);
    _descending = false;
    _asscending = true;
    // At 2 a second this is a climb of 7, from top - 2.6 to about top + 4.4, before the visible
    // part is hidden.
    co_await Seconds(3.5f);
    if (_helicopterHolder) _helicopterHolder->SetActive(false);
}

// The joint is a component of the railing's object, with the arm as the connected body, so
// destroying it leaves both bodies in place. The arm has play up to the limit of 1.4, while the
// three drives draw it towards the railing.
Joint& BossHelicopter::CreateJoint(RigidBody& armBody, RigidBody& railingBody) {
    Joint& joint = railingBody.Owner().AddComponent<Joint>();
    joint.SetConnectedBody(&armBody);
    joint.SetAnchor(Zero);
    joint.SetConnectedAnchor({0, 0.3f, 0});
    joint.SetLinearMotion(JointMotion::Limited);
    joint.SetLinearLimit(1.4f);
    const JointDrive drive{.spring = 1200, .damper = 7, .maxForce = 1200};
    joint.SetXDrive(drive);
    joint.SetYDrive(drive);
    joint.SetZDrive(drive);
    return joint;
}

}  // namespace game
