// Lifts the hips to standing height above the ground, like a spring. Its object is the figure's point of reference.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class MaintainHeight : public Component {
    DESIGNED(MaintainHeight, height, force1)
public:
    float height = 1;
    float force1 = 800;
    float groundHeight = 0;  // of the last ground that was found; over a gap it stays

    float OriginalHeight() const { return originalMaintainHeight; }
    void SetHeightOffset(float offset) { height = originalMaintainHeight + offset; }

    void OnCreate() override;
    void OnStart() override;
    void OnPhysicsStep() override;

private:
    void FindGround();

    Ref<RigidBody> rigidbody;
    LayerMask _layerMask;
    float originalMaintainHeight = 1;
};

}  // namespace game
