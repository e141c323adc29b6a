// Props that nobody sees stand still and cost nothing.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class SetKinematicOffScreen : public Component {
    DESIGNED(SetKinematicOffScreen, delay, _freezeWhenPaused, check)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    void SetKinematic(bool on);

    float delay = 0.33f;  // that they stand still at first
    bool _freezeWhenPaused = false;
    bool check = false;  // leaves the bodies as they are

    std::vector<Ref<RigidBody>> _rigidbodies;
    float counter = 0;
};

}  // namespace game
