// Makes a joint pull its body towards the pose of a bone of the hidden animated skeleton.
#pragma once

#include "engine/physics/joint.h"
#include "game/names.h"

namespace game {

// The first bone below the root of that name, depth first; none when there is none.
SceneObject* FindBone(const SceneObject& root, const std::string& name);

class FollowAnimation : public Component {
    DESIGNED(FollowAnimation, followDummy)
public:
    void OnCreate() override;
    void OnPhysicsStep() override;

private:
    Quat originalRotation = Quat(1, 0, 0, 0);  // of the bone at rest: no clip may have run yet
    Ref<SceneObject> followDummy;              // the root of the hidden skeleton
    Ref<SceneObject> followJoint;              // the bone called like this object
    Ref<Joint> joint;
};

}  // namespace game
