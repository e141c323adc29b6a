/*
 * Gives the body its centre of mass in its first frame, converting a given object's position to
 * local space, then switches itself off.
 */
#include "game/character/posture/set_center_of_mass.h"

#include "engine/physics/rigid_body.h"

namespace game {

void SetCenterOfMass::OnFrame() {
    if (RigidBody* const body = GetComponent<RigidBody>())
        body->SetCentreOfMass(_centerOfMassTransform ? Owner().ToLocal(_centerOfMassTransform->Position())
                                                     : _localCenterOfMass);
    SetEnabled(false);
}

}  // namespace game
