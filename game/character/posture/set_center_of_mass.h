// Sets where a body balances, once.
#pragma once

#include "game/names.h"

namespace game {

class SetCenterOfMass : public Component {
    DESIGNED(SetCenterOfMass, _localCenterOfMass, _centerOfMassTransform)
public:
    void OnFrame() override;

private:
    Vec3 _localCenterOfMass = Zero;
    Ref<SceneObject> _centerOfMassTransform;  // in place of the point above
};

}  // namespace game
