/*
 * Changes a figure's size for a time and then brings it back. The resize calls set a target and a
 * time, and each physics step moves the current size towards the target, or towards the initial
 * size once little time is left. Apply works out height, strength, scales and mass afresh from the
 * starting values, so repeated resizing does not build up errors there. Joint anchors are instead
 * multiplied by the change since the last time.
 */
#include "game/character/resize_physics_character.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"

namespace game {

static constexpr float ReturnTime = 0.3f;  // it goes back when so much is left

void ResizePhysicsCharacter::OnCreate() {
    _character = GetComponent<CharacterMovement>();
    _characterPhysics = GetComponent<CharacterPhysics>();
    _initialSize = _currentSize = _targetSize = Owner().LocalScale().x;
}

void ResizePhysicsCharacter::OnStart() {
    if (!_character) return;
    massF = _character->Torso()->Mass();
    _designedExtraHeight = _character->ExtraHeight();
}

// ---- what is wanted

void ResizePhysicsCharacter::Resize(float amount, float time) {
    // The way back is part of this time: with 5 seconds, the return begins after 4.7.
    resizeTime = time;
    Count(amount);
    Begin(_currentSize + amount, amount);
    Log::Debug(" joints  " + std::to_string(_joints.size()));
}

void ResizePhysicsCharacter::ResizeHero(float amount, float time) {
    // Time adds up here, so a second call during the first prolongs it, while the size stays
    // capped at 0.25 above the initial one.
    resizeTime += time;
    Count(amount);
    Begin(std::min(_initialSize + 0.25f, _currentSize + amount), amount);
    Log::Debug(" joints  " + std::to_string(_joints.size()));
}

void ResizePhysicsCharacter::ResizeForItem(float amount, float duration) {
    // The return is added on top, so the item works for its whole duration.
    resizeTime = duration + ReturnTime;
    Begin(_initialSize + amount, amount);
}

void ResizePhysicsCharacter::Count(float amount) {
    if (amount != 0) _resizeCount += amount > 0 ? 1 : -1;
}

void ResizePhysicsCharacter::Begin(float target, float amount) {
    _isResized = true;
    if (amount != 0) {
        _isOversized = amount > 0;
        _isDownsized = amount < 0;
    }
    // A figure of initial size 1 that is to shrink by 0.9 stops at 0.2.
    _targetSize = std::max(target, 0.2f * _initialSize);  // physics ends where there is no size left
    RecordParts();
}

// Changes the recorded scale, because Apply sets scales from the record and would otherwise undo
// the part's growth.
void ResizePhysicsCharacter::PartHasGrown(const SceneObject& part, float times) {
    for (size_t i = 0; i < childTransforms.size(); ++i)
        if (childTransforms[i] == &part) _scales[i] *= times;
}

int ResizePhysicsCharacter::GetExtraDamage() const {
    if (!_extraDamageFromSize) return 0;
    // Two growths give 8 more damage, two shrinkings 2 less; one of each cancel out.
    return _resizeCount > 0 ? 4 * _resizeCount : _resizeCount;
}

// ---- how it comes about

void ResizePhysicsCharacter::RecordParts() {
    // Recorded at the first resize only: later the parts may already be scaled, and their scales
    // would be taken for the original ones.
    if (!_joints.empty()) return;
    for (SceneObject* const child : Owner().Children())
        if (Joint* const joint = child->GetComponent<Joint>()) {
            _joints.emplace_back(joint);
            _scales.push_back(child->LocalScale());
            childTransforms.emplace_back(child);
        }
    // A torso without a joint is missed by the loop above and is therefore kept apart.
    if (!_character || _character->Torso()->GetComponent<Joint>()) return;
    _torso = _character->Torso()->Owner();
    _torsoScale = _torso->LocalScale();
}

void ResizePhysicsCharacter::OnPhysicsStep() {
    if (!_isResized) return;
    resizeTime -= Time::Delta();
    if (resizeTime > ReturnTime) {
        MoveTowards(_targetSize);
    } else if (MoveTowards(_initialSize)) {
        _isResized = _isOversized = _isDownsized = false;
        _resizeCount = 0;
        resizeTime = 0;
    }
}

bool ResizePhysicsCharacter::MoveTowards(float size) {
    if (_currentSize == size) return true;
    // At 1.5 initial sizes a second, the 0.3 seconds of ReturnTime cover 0.45 of the initial size.
    const float step = Time::Delta() * _initialSize * 1.5f;
    const float way = size - _currentSize;
    // The last step lands exactly on the size, which the comparisons with == depend on.
    _currentSize = std::fabs(way) <= step ? size : _currentSize + std::copysign(step, way);
    Apply();
    return _currentSize == size;
}

void ResizePhysicsCharacter::Apply() {
    const float extra = _currentSize - _initialSize, share = _currentSize / _initialSize;
    if (_character) _character->SetExtraHeight(_designedExtraHeight + extra);
    if (_characterPhysics) {
        _characterPhysics->SetExtraMaintainHeightHeight(extra);
        // Growing by 0.25 adds 0.5 strength, shrinking by 0.25 takes only 0.25.
        _characterPhysics->SetExtraStrength(extra > 0 ? 2 * extra : extra);
    }
    for (size_t i = 0; i < childTransforms.size(); ++i)
        if (childTransforms[i]) childTransforms[i]->SetLocalScale(_scales[i] * share);
    if (_torso) _torso->SetLocalScale(_torsoScale * share);
    ScaleJoints(share);
    if (_character) _character->Torso()->SetMass(massF * share);
}

// The anchors of joints are in units of the world and do not grow with their bodies.
void ResizePhysicsCharacter::ScaleJoints(float size) {
    if (size <= 0 || std::fabs(size - _appliedJointScale) < 1e-6f * std::max(size, _appliedJointScale)) return;
    // Anchors are scaled from their present values: going from a share of 1 to 1.25 multiplies by
    // 1.25, and from there to 1.5 by 1.2. The applied scale must therefore be stored after every
    // pass.
    const float change = size / _appliedJointScale;
    for (const Ref<Joint>& joint : _joints) {
        const RigidBody* const above = joint ? joint->ConnectedBody() : nullptr;
        if (!above) continue;
        const Ref<SceneObject> other = above->Owner();
        // A joint to a body that is not resized here keeps its anchors.
        if (other != _torso &&
            std::find(childTransforms.begin(), childTransforms.end(), other) == childTransforms.end())
            continue;
        joint->SetConnectedAnchor(joint->ConnectedAnchor() * change);
        joint->SetAnchor(joint->Anchor() * change);
    }
    _appliedJointScale = size;
}

}  // namespace game
