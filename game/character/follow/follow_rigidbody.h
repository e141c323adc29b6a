// Keeps its object where a body is, after every frame; may go when the body has gone.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class FollowRigidbody : public Component {
    DESIGNED(FollowRigidbody, _followBody, _destroyIfFollowerDestroyed, delay)
public:
    void SetFollowBody(Ref<RigidBody> body) { _followBody = std::move(body); }
    void OnAfterFrame() override;

private:
    Ref<RigidBody> _followBody;
    bool _destroyIfFollowerDestroyed = false;
    float delay = 2;  // before that
};

}  // namespace game
