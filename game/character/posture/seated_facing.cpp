/*
 * Setup starts the animated model at the torso's yaw, and after each frame the model is turned a
 * bit further while he still sits on that same chair. The step comes from what the torso still
 * lacks, not the model, so the model keeps turning until the body has followed.
 */
#include "game/character/posture/seated_facing.h"

#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/tower/props/office_chair.h"

namespace game {

SceneObject* SeatedFacing::Model() const {
    return _physics && _physics->animator ? &_physics->animator->Owner() : nullptr;
}

float SeatedFacing::TorsoYaw() const {
    return EulerAngles(_movement->Torso()->Owner().Rotation()).y;
}

void SeatedFacing::Setup(OfficeChair& chair, float targetYaw) {
    _chair = chair;
    _targetYaw = targetYaw;
    _seatedTime = 0;
    _movement = GetComponent<CharacterMovement>();
    _physics = GetComponent<CharacterPhysics>();
    SceneObject* const model = Model();
    _initialized = _movement && model;
    if (!_initialized) return;
    // The model is a mirror image for those who look to the right.
    _dummyYaw = chair.Owner().ForwardAxis().x >= 0 ? -TorsoYaw() : TorsoYaw();
    model->SetRotation(Euler(0, _dummyYaw, 0));
}

static float SmallestAngle(float degrees) {  // -180 to 180
    // The upper end belongs to the range, the lower does not: 270 becomes -90, and -180 becomes
    // 180.
    return degrees - 360 * std::ceil((degrees - 180) / 360);
}

void SeatedFacing::OnAfterFrame() {
    SceneObject* const model = Model();
    if (!_movement || !model || !_chair || _movement->SittingOnChair() != _chair) return;
    _seatedTime += Time::Delta();
    if (_seatedTime >= StartDelay) {
        // If Setup found no model, the turn begins from the yaw the model has once the delay is
        // over.
        if (!_initialized) _dummyYaw = EulerAngles(model->Rotation()).y;
        _initialized = true;
        // A torso 8 degrees off gives a step of 2; one 20 degrees off would give 5 and is held to
        // 3.
        const float step = Clamp(SmallestAngle(_targetYaw - TorsoYaw()) * Gain, -MaxStep, MaxStep);
        _dummyYaw += _movement->FacingDirection() >= 0 ? -step : step;
    }
    if (_initialized) model->SetRotation(Euler(0, _dummyYaw, 0));
}

}  // namespace game
