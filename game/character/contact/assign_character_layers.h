// Puts every collider of a fighter on the layer of its side, and for a while on others: while it dodges, when it is a
// corpse, when it fades away.
#pragma once

#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "game/character/layer_masks.h"
#include "game/names.h"

namespace game {

class AssignCharacterLayers : public Component {
    DESIGNED(AssignCharacterLayers)
public:
    static constexpr int CorpseLayer = Layers::Corpse;

    void StartDodging(float time);  // may be infinite
    void StopDodging() { RestoreLayers(); }
    void RestoreLayers();
    void MoveToCorpseLayer();
    void FadeOutOfExistence();

    void OnStart() override;
    void OnFrame() override;

private:
    using Colliders = std::vector<Ref<Collider>>;
    static void Put(const Colliders& colliders, int layer);

    int _unitLayer = Layers::Enemy;
    Colliders _allColliders;   // but those tagged "Ignore"
    Colliders _footColliders;  // on a layer of their own, for platforms that can be passed from below
    std::vector<Ref<RigidBody>> _allRigidbodies;
    std::vector<int> _originalSolverIterations;
    float dodgeTime = 0;
};

}  // namespace game
