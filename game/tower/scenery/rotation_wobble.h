// Sways to and fro, also while the game stands still.
#pragma once

#include "engine/core/time.h"
#include "game/names.h"

namespace game {

class RotationWobble : public Component {
    DESIGNED(RotationWobble, _wobbleOffset, _wobbleAmount, _wobbleSpeed, _wobbleSpeedDecrease)
public:
    void OnStart() override { _startingRotation = Owner().LocalEulerAngles(); }
    void OnFrame() override {
        _wobbleSpeed = Lerp(_wobbleSpeed, 0, _wobbleSpeedDecrease * std::min(Time::Delta(), 0.033f));
        const double angle = Time::RealNow() * _wobbleSpeed + _wobbleOffset;
        const float turn = _wobbleAmount * static_cast<float>(std::sin(angle));
        Owner().SetLocalRotation(Euler(_startingRotation + turn * Forward));
    }

private:
    float _wobbleOffset = 0;         // radians
    float _wobbleAmount = 4;         // degrees
    float _wobbleSpeed = 2;          // radians a second
    float _wobbleSpeedDecrease = 0;  // the share of it that is lost in a second
    Vec3 _startingRotation = Zero;
};

}  // namespace game
