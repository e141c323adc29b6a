// Moves the point that a joint hangs from to another one and back: on a ladder the body bends elsewhere.
#pragma once

#include "engine/physics/joint.h"
#include "game/names.h"

namespace game {

class ShiftJointPivot : public Component {
    DESIGNED(ShiftJointPivot, _targetConnectedAnchor, _shiftSpeed)
public:
    void ShiftToAlternatePivot() { _shifted = true; }
    void ShiftToOriginalPivot() { _shifted = false; }

    void OnStart() override;
    void OnFrame() override;

private:
    Vec3 _targetConnectedAnchor = Zero;  // for a limb of scale 1: big people's limbs are scaled
    float _shiftSpeed = 1;

    Vec3 _startingConnectedAnchor = Zero;
    float _startingScale = 1;
    Ref<Joint> _joint;
    float _shiftCounter = 0;  // 0 to 1
    bool _shifted = false;
};

}  // namespace game
