/*
 * Looks up the bone named like this object once, remembers its rest rotation, and in every physics
 * step gives the joint the bone's turn away from that rest.
 */
#include "game/character/follow/follow_animation.h"

#include "engine/core/log.h"

namespace game {

SceneObject* FindBone(const SceneObject& root, const std::string& name) {
    for (SceneObject* const child : root.Children())
        if (SceneObject* const found = child->FindBelow(name)) return found;
    return nullptr;
}

void FollowAnimation::OnCreate() {
    joint = GetComponent<Joint>();
    if (followDummy) followJoint = FindBone(*followDummy, Name());
    if (followJoint)
        originalRotation = followJoint->LocalRotation();
    else
        Log::Error("No bone is called like this body: it keeps its rest pose", this);
}

void FollowAnimation::OnPhysicsStep() {
    // At rest the product is no rotation at all; a bone turned 30 degrees from rest gives 30
    // degrees the other way.
    if (followJoint && joint) joint->SetTargetRotation(Inverse(followJoint->LocalRotation()) * originalRotation);
}

}  // namespace game
