// Keeps its object beside another one, after every frame: a limb of a figure that a skeleton leads.
#pragma once

#include "game/names.h"

namespace game {

class FollowAtOffset : public Component {
    DESIGNED(FollowAtOffset, offset, sameOffsetAs, followDummy, followTransform)
public:
    Vec3 Offset() const { return offset; }
    void OnCreate() override;
    void OnAfterFrame() override;

private:
    Vec3 offset = Right;  // world axes
    Ref<FollowAtOffset> sameOffsetAs;
    Ref<SceneObject> followDummy;      // where a bone of this object's name is looked for
    Ref<SceneObject> followTransform;  // when it is not set
};

}  // namespace game
