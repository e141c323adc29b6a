// Keeps an object at its place under its parent, but at the depth, height or turn that it began with: what hangs on
// somebody who moves and should not turn or come forward with him.
#pragma once

#include "game/names.h"

namespace game {

class HoldInZPositionAndRotation : public Component {
    DESIGNED(HoldInZPositionAndRotation, _localPosition, _holdPositionBetweenFloors, _belowFloorYHeight,
             _assignLocalPositionAtStart, _holdZ, _holdY, _holdRotation)
public:
    void OnCreate() override;
    void OnAfterFrame() override;

private:
    Vec3 _localPosition = Zero;               // under the parent
    bool _holdPositionBetweenFloors = false;  // just under the floor of the storey that the parent is on
    float _belowFloorYHeight = -0.6f;
    bool _assignLocalPositionAtStart = false;  // the place above counts, not the one that it has at creation
    bool _holdZ = true, _holdY = false, _holdRotation = true;

    Vec3 _startPosition = Zero;
    Quat _startRotation = Quat(1, 0, 0, 0);
};

}  // namespace game
