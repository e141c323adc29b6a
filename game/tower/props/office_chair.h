// A chair on wheels that a fighter can sit down on. It rolls by itself to its desk when he sits, and back when he gets
// up; pushes of others move it all the same.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class OfficeTable;

class OfficeChair : public Component {
    DESIGNED(OfficeChair, _buttPositionDummy, _table, _slideForce)
public:
    RigidBody* Body() const { return GetComponent<RigidBody>(); }
    const Ref<OfficeTable>& Table() const { return _table; }
    Vec3 ButtPosition() const { return _buttPositionDummy->Position(); }
    Vec3 ButtForward() const { return _buttPositionDummy->ForwardAxis(); }
    Quat ButtRotation() const { return _buttPositionDummy->Rotation(); }

    bool CanSitBeSatOn() const;  // not while it is turned away from its desk
    // Nothing happens far from the desk or turned away from it, unless forced. One ends the other.
    void TryEnterTable(bool forced);
    void TryExitTable(bool forced);
    void Stop();

    void OnPhysicsStep() override;

private:
    bool LooksLikeAtTable() const;
    bool MayRoll(bool forced) const;
    void RollIn(RigidBody& body, float step);
    void RollOut(RigidBody& body, float step) const;

    Ref<SceneObject> _buttPositionDummy;  // on the seat: where the hips go, and which way he looks
    Ref<OfficeTable> _table;
    float _slideForce = 40;

    float _enterTableTime = 0, _exitTableTime = 0;  // left of rolling
};

}  // namespace game
