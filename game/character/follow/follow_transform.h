// Keeps its object where another one is, after every frame.
#pragma once

#include "game/names.h"

namespace game {

class FollowTransform : public Component {
    DESIGNED(FollowTransform, _followTransform, _followRotation)
public:
    void SetupFollowTransform(Ref<SceneObject> transform) { _followTransform = std::move(transform); }
    void OnAfterFrame() override;

private:
    Ref<SceneObject> _followTransform;
    bool _followRotation = false;
};

}  // namespace game
