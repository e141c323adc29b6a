/*
 * Setup adds the component to the body's object, and Hold enters it in the fighter's list and
 * joins the body to what it touched. From then on a timer weakens the joint, and timeout, a broken
 * joint or a call from outside all end in UnStick.
 */
#include "game/character/contact/stick_body_part_to_wall.h"

#include "engine/core/time.h"
#include "engine/physics/contact.h"
#include "game/character/character_movement.h"
#include "game/combat/health.h"

namespace game {

StickBodyPartToWall* StickBodyPartToWall::Setup(CharacterMovement& character, RigidBody& body, const Contact& contact) {
    if (character.StickingBodyPartCount() > 1 || body.GetComponent<StickBodyPartToWall>() || contact.points.empty())
        return nullptr;
    StickBodyPartToWall& sticky = body.Owner().AddComponent<StickBodyPartToWall>();
    sticky._movement = character;
    sticky.Hold(body, contact);
    return &sticky;
}

void StickBodyPartToWall::Hold(RigidBody& body, const Contact& contact) {
    _rigidbody = body;
    _movement->AddStickyBodyPart(this);
    Joint& joint = Owner().AddComponent<Joint>();
    joint.SetConnectedBody(contact.otherBody);
    // Both anchors lie on the first contact point, so the part is held where it touched.
    joint.SetAnchorAt(contact.points[0].point);
    joint.SetConnectedAnchorAt(contact.points[0].point);
    joint.SetBreakForce(5000);
    _joint = joint;
}

void StickBodyPartToWall::OnFrame() {
    if (!_joint) return UnStick();  // what it stuck to has gone
    const bool isDead = _movement && _movement->Health() && !_movement->Health()->IsAlive();
    stickTime -= Time::Delta() * (isDead ? 3.0f : 1.0f);
    // Drops from 5000 to 4000 at most, then evenly to nothing: 2 seconds left give 2000.
    if (stickTime < 4) _joint->SetBreakForce(std::max(0.0f, stickTime) * 1000);
    if (stickTime <= 0) UnStick();
}

void StickBodyPartToWall::UnStick() {
    // Several ways lead here, so the flag lets only the first one clean up.
    if (std::exchange(_destroyed, true)) return;
    if (_movement) _movement->RemoveStickyBodyPart(this);
    Destroy(_joint);
    Destroy(this);
}

void StickBodyPartToWall::OnJointBreak(float /*force*/) {
    UnStick();
}

}  // namespace game
