/*
 * Keeps a ground flag that contacts set and each physics step clears. The value from before the
 * clearing stays in _wasOnGround for one more step, so IsOnGround does not drop out while new
 * contacts are still to come. Other figures count as ground too.
 */
#include "game/character/posture/character_foot.h"

#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "engine/physics/contact.h"
#include "game/character/character_movement.h"
#include "game/character/forces/add_force_for_time.h"
#include "game/character/layer_masks.h"

namespace game {

void CharacterFoot::OnStart() {
    _rigidbody = GetComponent<RigidBody>();
    _characterMovement = GetComponentInParents<CharacterMovement>();
}

bool CharacterFoot::RecentlyTouchedGround() const {
    return Time::Now() - lastOnGroundTime < 0.1;
}

void CharacterFoot::OnPhysicsStep() {
    if (_rigidbody) _lastVelocity = _rigidbody->Velocity();
    // The time has to be noted before the flag is cleared below, or it would never be renewed.
    if (_isOnGround) lastOnGroundTime = Time::Now();
    _wasOnGround = std::exchange(_isOnGround, false);
}

void CharacterFoot::Feel(const Contact& contact) {
    if (!contact.other) return;
    const int layer = contact.other->Owner().Layer();
    for (const int ground : {Layers::Ground, Layers::OneWayPlatform, Layers::Player, Layers::Enemy})
        if (layer == ground) _isOnGround = true;
}

void CharacterFoot::OnContactBegin(const Contact& contact) {
    Feel(contact);
    if (!contact.other || contact.other->Owner().Layer() != Layers::Ground) return;
    // Only a body of the ground layer lighter than 0.2 is kicked, with three times the foot's last
    // velocity.
    if (contact.otherBody && contact.otherBody->Mass() < 0.2f)
        AddForceForTime::AddForce(contact.otherBody->Owner(), _lastVelocity * 3.0f, 0.2f, /*useVelocityChange*/ true);
}

void CharacterFoot::OnContactStay(const Contact& contact) {
    Feel(contact);
}

}  // namespace game
