// Pushes a body back between two limits. Gives up when it was thrown far out, or when its fighter has died.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class Health;

class HoldInXRange : public Component {
    DESIGNED(HoldInXRange, _minX, _maxX, _force, _breakMinX, _breakMaxX)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    void Push(float side);

    float _minX = -6.5f, _maxX = 6.5f;
    float _force = 70;
    float _breakMinX = -10, _breakMaxX = 10;  // gives up from here on

    Ref<RigidBody> _rigidbody;
    Ref<Health> _health;
};

}  // namespace game
