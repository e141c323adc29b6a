// A thing put into the scene ignores, at first, whatever it was put into.
#pragma once

#include "engine/physics/collider.h"
#include "game/names.h"

namespace game {

class IgnoreOverlappingColliders : public Component {
    DESIGNED(IgnoreOverlappingColliders, ignoreTime, ignoreSize)
public:
    float ignoreTime = 0.25f;
    float ignoreSize = 1.08f;  // a little more than itself

    void OnCreate() override;
    void OnPhysicsStep() override;

private:
    void IgnoreWhatOverlaps();

    Ref<Collider> thisCollider;
    Ref<BoxCollider> thisBoxCollider;
};

}  // namespace game
