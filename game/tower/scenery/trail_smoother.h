// Adds points to a trail while no frame does, so that what flies fast leaves no gaps.
#pragma once

#include "engine/render/trail.h"
#include "game/names.h"

namespace game {

class TrailSmoother : public Component {
    DESIGNED(TrailSmoother)
public:
    void OnStart() override { _trail = GetComponent<Trail>(); }
    void OnPhysicsStep() override;
    void OnAfterFrame() override;

private:
    Ref<Trail> _trail;
    double _lastTrailTime = 0;
};

}  // namespace game
