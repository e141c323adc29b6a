/*
 * Collects a fighter's colliders once, in OnStart, and then moves them between layers as one set.
 * Dodging, dying and fading each overwrite the layers, and RestoreLayers brings back the side's
 * layer and the feet's own. The other calls walk the lists OnStart fills, so they move nothing
 * before it has run.
 */
#include "game/character/contact/assign_character_layers.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/unit.h"

namespace game {

void AssignCharacterLayers::OnStart() {
    if (const Unit* const unit = GetComponent<Unit>()) {
        // Any other faction, or no Unit at all, leaves the default, Layers::Enemy.
        if (unit->Faction() == FactionType::Neutral) _unitLayer = Layers::Neutral;
        if (unit->Faction() == FactionType::Hero) _unitLayer = Layers::Player;
    }
    for (Collider* const collider : GetComponentsInChildren<Collider>(/*includeInactive*/ true)) {
        SceneObject& object = collider->Owner();
        if (object.Tag() == "Ignore") continue;
        _allColliders.emplace_back(collider);
        // Feet are known only by the layer they already have at start. They go into both lists,
        // and their layer is left as it is.
        if (object.Layer() == Layers::CollideWithOneWayPlatform)
            _footColliders.emplace_back(collider);
        else
            object.SetLayer(_unitLayer);
    }
}

void AssignCharacterLayers::OnFrame() {
    if (dodgeTime <= 0) return;
    // An infinite time stays infinite here, so such a dodge ends only through RestoreLayers.
    dodgeTime -= Time::Delta();
    if (dodgeTime <= 0) RestoreLayers();
}

void AssignCharacterLayers::Put(const Colliders& colliders, int layer) {
    for (const Ref<Collider>& collider : colliders)
        if (collider) collider->Owner().SetLayer(layer);
}

// Platforms are there for the feet, but all of who dodges would touch them, and he would hang on them by his limbs.
static void KeepOffPlatforms(Vec3 place, Collider& limb) {
    constexpr float reach = 6;
    for (Collider* const platform : Physics::OverlapSphere(place, reach, LayerMasks::OneWayPlatform))
        Physics::IgnoreCollision(limb, *platform, true);
}

void AssignCharacterLayers::StartDodging(float time) {
    dodgeTime = time;
    Put(_allColliders, Layers::Dodging);
    for (const Ref<Collider>& limb : _allColliders)
        if (limb && std::find(_footColliders.begin(), _footColliders.end(), limb) == _footColliders.end())
            KeepOffPlatforms(limb->Owner().Position(), *limb);
}

void AssignCharacterLayers::RestoreLayers() {
    Put(_allColliders, _unitLayer);
    // Must come second: the feet are in _allColliders too, and the line before has just put them
    // on the unit's layer.
    Put(_footColliders, Layers::CollideWithOneWayPlatform);
    // Both lists stay empty until MoveToCorpseLayer fills them in step, so after a mere dodge this
    // loop does nothing.
    for (size_t i = 0; i < _allRigidbodies.size() && i < _originalSolverIterations.size(); ++i)
        if (_allRigidbodies[i]) _allRigidbodies[i]->SetSolverIterations(_originalSolverIterations[i]);
    dodgeTime = 0;
}

void AssignCharacterLayers::MoveToCorpseLayer() {
    // Recorded once only. A second call would otherwise store the corpse's 6 iterations as the
    // original value.
    if (_allRigidbodies.empty())
        for (RigidBody* const body : GetComponentsInChildren<RigidBody>(/*includeInactive*/ true)) {
            _allRigidbodies.emplace_back(body);
            _originalSolverIterations.push_back(body->SolverIterations());
        }
    Put(_allColliders, CorpseLayer);
    Put(_footColliders, Layers::CollideWithOneWayPlatform);
    for (const Ref<RigidBody>& body : _allRigidbodies)
        if (body) body->SetSolverIterations(6);  // a corpse may be sloppy
}

void AssignCharacterLayers::FadeOutOfExistence() {
    Put(_allColliders, Layers::Ground);
}

}  // namespace game
