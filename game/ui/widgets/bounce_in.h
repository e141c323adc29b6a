// Falls into its place, or grows into it, along a curve.
#pragma once

#include "engine/core/curve.h"
#include "game/names.h"

namespace game {

class BounceIn : public Component {
    DESIGNED(BounceIn, _bounceCurve, _bounceOffset, _duration, _yMovement, _scale)
public:
    void OnEnable() override;
    void OnFrame() override;

private:
    void SetHeight(float share);

    Curve _bounceCurve{{0, 1}, {0.45f, 0}, {0.65f, 0.12f}, {0.82f, 0}, {0.92f, 0.03f}, {1, 0}};
    float _bounceOffset = 800;  // units of height, in the world, to 1 of the curve
    float _duration = 0.6f;
    bool _yMovement = true;
    bool _scale = false;  // grows instead
    float counter = 0;
};

}  // namespace game
