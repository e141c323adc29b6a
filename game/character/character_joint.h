// One joint of a figure, and which limb it belongs to by the name of its object.
#pragma once

#include "engine/physics/joint.h"
#include "game/names.h"

namespace game {

struct CharacterJoint {
    Ref<RigidBody> rigidbody;
    Ref<Joint> joint;
    JointDrive drive;  // as designed: what every change of strength starts from
    bool isArm = false, isLeg = false, isLeft = false, isRight = false, isSpine = false, isHead = false;
    Ref<Joint> previousJoint;  // on the body it hangs from
    Ref<Joint> nextJoint;      // the last of those that hang from it
    bool isDamaged = false;
};

}  // namespace game
