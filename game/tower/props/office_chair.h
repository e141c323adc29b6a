// A chair on wheels that a fighter can sit down on.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class OfficeChair : public Component {
    DESIGNED(OfficeChair, seat)
public:
    RigidBody* Body() const { return GetComponent<RigidBody>(); }
    bool CanSitBeSatOn() const { return seat && Owner().UpAxis().y > 0.8f; }  // not one that lies about
    Vec3 ButtPosition() const { return seat->Position(); }
    Vec3 ButtForward() const { return seat->ForwardAxis(); }
    Quat ButtRotation() const { return seat->Rotation(); }

private:
    Ref<SceneObject> seat;
};

}  // namespace game
