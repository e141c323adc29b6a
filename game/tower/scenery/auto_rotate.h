// Turns its object about one of its own axes.
#pragma once

#include "engine/core/time.h"
#include "game/character/place/snap_axis.h"
#include "game/names.h"

namespace game {

class AutoRotate : public Component {
    DESIGNED(AutoRotate, _rotationSpeed, _axis, _clockWise)
public:
    void OnFrame() override {
        const Vec3 axis = _axis == SnapAxis::Y ? Up : _axis == SnapAxis::X ? Right : Forward;
        const float turn = (_clockWise ? _rotationSpeed : -_rotationSpeed) * Time::Delta();
        Owner().SetLocalRotation(Owner().LocalRotation() * AngleAxis(turn, axis));
    }

private:
    float _rotationSpeed = 0;  // degrees a second
    SnapAxis _axis = SnapAxis::X;
    bool _clockWise = false;
};

}  // namespace game
