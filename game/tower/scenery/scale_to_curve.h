// Swells and shrinks as its curve says, and is gone at its end.
#pragma once

#include "engine/core/curve.h"
#include "engine/core/time.h"
#include "game/names.h"

namespace game {

class ScaleToCurve : public Component {
    DESIGNED(ScaleToCurve, _curve, _time)
public:
    void OnFrame() override {
        _counter += Time::Delta();
        const float share = Clamp01(_counter / _time);
        if (share < 1)
            Owner().SetLocalScale(Vec3(_curve.Evaluate(share)));
        else
            Destroy(&Owner());
    }

private:
    Curve _curve;
    float _time = 2;
    float _counter = 0;
};

}  // namespace game
