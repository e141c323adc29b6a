// Turns its object as another one is turned, after every frame.
#pragma once

#include "game/names.h"

namespace game {

class FollowRotation : public Component {
    DESIGNED(FollowRotation, _followTransform)
public:
    const Ref<SceneObject>& GetFollowTransform() const { return _followTransform; }
    void OnAfterFrame() override;

private:
    Ref<SceneObject> _followTransform;
};

}  // namespace game
