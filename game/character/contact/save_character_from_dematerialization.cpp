/*
 * Works in two states, told apart by the time left to drag. While none is left, it looks for parts
 * in the floor, on different storeys or hanging in a hatch; after a few such steps it switches off
 * the parts that hold him and steers the torso up or down. When he is out, or the time is up, the
 * colliders come on again together.
 */
#include "game/character/contact/save_character_from_dematerialization.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"
#include "game/character/unit.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

static constexpr float WedgedAfter = 1;  // seconds

void SaveCharacterFromDematerialization::OnStart() {
    _character = GetComponent<CharacterMovement>();
}

void SaveCharacterFromDematerialization::OnPhysicsStep() {
    if (!_character) return;
    if (_draggingTime > 0)
        Drag();
    else
        Watch();
}

void SaveCharacterFromDematerialization::Watch() {
    if (_character->IsClimbingLadder() || _character->IsGuaranteeingLadderClimb()) {
        _hangingTime = 0;
        return TurnCollidersOn();
    }
    const bool isElsewhere = _character->SomeBodyPartsAreOnDifferentFloors();
    const bool isInside = _character->SomeBodyPartsAreInsideFloor();
    // Asked before the early returns below, since it also keeps the hanging timer.
    const bool isWedged = IsWedged(isElsewhere);
    if (!isElsewhere && !isInside) return TurnCollidersOn();

    Vec3 at = _character->Position();
    at.z = 0;
    const float storey = FloorHolder::StoreyHeight;
    // Height above the line of his own storey, below zero too, as floor rounds down: were a storey
    // 4 high, y = 9 would give 1 and y = -1 would give 3.
    const float height = at.y - storey * std::floor(at.y / storey);
    if (height >= 1.6f && height <= 2.4f) return;
    const int way = height > 2.4f ? -1 : 1;  // out of the ceiling or out of the floor
    const Vec3 ahead = Up * static_cast<float>(-way);
    // Begins 0.3 behind his middle and ends 0.2 past it, towards the surface he is to be dragged
    // from.
    const bool isNear =
        static_cast<bool>(Physics::SphereCast(at - ahead * 0.3f, 0.1f, ahead, 0.5f, LayerMasks::Ground));
    const bool isIn = !Physics::OverlapSphere(at, 0.1f, LayerMasks::Ground).empty();
    if (!isInside && !isNear && !isIn && !isWedged) return;
    // Three steps only count and the fourth drags, so a brief touch moves nobody.
    if (_brokenCharacterFrames < 3) {
        ++_brokenCharacterFrames;
        return;
    }
    if (way < 0)
        Log::Debug("Downward Turn off colliders " + std::to_string(_recentSaveCount) + ", " + std::to_string(height) +
                   " different floors " + std::to_string(isElsewhere) + " inside floor " + std::to_string(isInside) +
                   " in ground " + std::to_string(isIn) + " ray cast ground  " + std::to_string(isNear));
    StartDragging(way);
}

// In the opening between two storeys there is no ground at his middle, only at his elbows, knees or belly. He neither
// falls nor stands, and nobody on the other floor can fight him. His head may bob about the border between the two.
bool SaveCharacterFromDematerialization::IsWedged(bool isElsewhere) {
    const RigidBody& torso = *_character->Torso();
    const Vec3 middle = torso.WorldCentreOfMass();
    // Parts on different floors start the timer; then it runs on without them while his middle
    // stays within 0.3 of where it began.
    const bool hangs = (isElsewhere || _hangingTime > 0) && _character->Unit()->IsAlive() && torso.UseGravity() &&
                       !torso.IsKinematic() && std::fabs(middle.y - _hangingHeight) < 0.3f &&
                       !Physics::Raycast(middle, -Up, 1.5f, LayerMasks::Ground | LayerMasks::OneWayPlatform);
    // Follows him until he hangs and then stands still, so slow sinking adds up and ends the hang
    // too.
    if (!hangs) _hangingHeight = middle.y;
    _hangingTime = hangs ? _hangingTime + Time::Delta() : 0;
    return isElsewhere && _hangingTime > WedgedAfter;
}

void SaveCharacterFromDematerialization::StartDragging(int direction) {
    std::vector<Collider*> stuck;
    if (_hangingTime > WedgedAfter) {  // any part of him may be what holds him
        stuck = _character->Owner().GetComponentsInChildren<Collider>();
        // Parts that are off already are left out, or TurnCollidersOn would switch on what was not
        // switched off here.
        std::erase_if(stuck, [](const Collider* collider) { return !collider->IsEnabled(); });
    } else {
        _character->FindBodyPartsInsideGroundOrOnOtherFloor(stuck);
    }
    _turnedOffColliders.insert(_turnedOffColliders.end(), stuck.begin(), stuck.end());
    if (_turnedOffColliders.empty()) return;
    for (const Ref<Collider>& collider : _turnedOffColliders)
        if (collider) collider->SetEnabled(false);
    _draggingTime = 0.4f;
    _recentSaveCount = Time::Now() - _lastSaveTime < 0.7 ? _recentSaveCount + 1 : 1;
    // Drags less than 0.7 s after the last one are counted: 1 to 4 go the given way, 5 to 9 the
    // other, 10 to 14 the given way again.
    _draggingDirection = _recentSaveCount % 10 < 5 ? direction : -direction;  // who stays stuck is tried the other way
    _lastSaveTime = Time::Now();
}

void SaveCharacterFromDematerialization::Drag() {
    const float step = Time::Delta();
    _draggingTime -= step;
    RigidBody& torso = *_character->Torso();
    Vec3 v = torso.Velocity();
    // Only the vertical speed is steered, towards 8 up or down; the rest of the velocity stays.
    v.y = Lerp(v.y, static_cast<float>(_draggingDirection) * 8, StepShare(20, step));
    torso.SetVelocity(v);
    if (_draggingTime <= 0 ||
        (!_character->SomeBodyPartsAreInsideFloor() && !_character->SomeBodyPartsAreOnDifferentFloors()))
        TurnCollidersOn();
}

void SaveCharacterFromDematerialization::TurnCollidersOn() {
    for (const Ref<Collider>& collider : _turnedOffColliders)
        if (collider) collider->SetEnabled(true);
    _turnedOffColliders.clear();
    _draggingTime = 0;
    _brokenCharacterFrames = 0;
}

}  // namespace game
