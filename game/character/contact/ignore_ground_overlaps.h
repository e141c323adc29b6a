// A thing that stands in the floor or a wall stops colliding with it, for good.
#pragma once

#include "engine/physics/collider.h"
#include "game/names.h"

namespace game {

class IgnoreGroundOverlaps : public Component {
    DESIGNED(IgnoreGroundOverlaps)
public:
    void OnCreate() override { _collider = GetComponent<Collider>(); }
    void OnFrame() override;

private:
    std::vector<Ref<Collider>> _groundCollidersIgnored;
    Ref<Collider> _collider;
};

}  // namespace game
