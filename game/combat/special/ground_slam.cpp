/*
 * Finds what a slam can throw and sets it moving: living victims through damage with an upward
 * force, loose bodies through a direct change of velocity. Both push sideways in proportion to the
 * distance from the owner, so things at his left fly left and things farther off fly faster aside.
 */
#include "game/combat/special/ground_slam.h"

#include "engine/core/random.h"
#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/combat/damage.h"
#include "game/combat/health.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

// A victim without health is left alone altogether, stun included; one without movement still
// takes the damage. A victim 2 to the right gets 0.4 of force to the right on top of `up`.
void GroundSlam::Knock(Unit& victim, Unit& owner, Vec3 contactPoint, float up, float amount, float stunTime) {
    if (!victim.Health()) return;
    const float aside = victim.Position().x - owner.Position().x;
    Damage damage(owner, amount, DamageType::Force, nullptr, {victim.Position().x, contactPoint.y, contactPoint.z},
                  Up * up + Right * (0.2f * aside), nullptr, 1, nullptr);
    victim.Health()->TakeDamage(damage);
    if (victim.Movement()) victim.Movement()->SetStunTime(stunTime);
}

void GroundSlam::ThrowLooseThings(const Unit& owner, float centreX, float halfWidth, float up) {
    const float floor = FloorHolder::StoreyHeight * static_cast<float>(owner.Floor());
    std::vector<RigidBody*> thrown;
    for (Collider* const collider : Physics::OverlapBox({centreX, floor + 1.5f, 0}, {halfWidth, 2, 6}, Quat(1, 0, 0, 0),
                                                        LayerMasks::Default | LayerMasks::Ground)) {
        RigidBody* const body = collider->GetComponentInParents<RigidBody>();
        // A body with several colliders turns up once for each, and without this list it would be
        // thrown several times over.
        if (!body || std::find(thrown.begin(), thrown.end(), body) != thrown.end()) continue;
        thrown.push_back(body);
        const Vec3 centre = body->WorldCentreOfMass();
        const float aside = centre.x - owner.Position().x;
        // VelocityChange ignores mass, so the factor brings it in: mass 1 gives 0.8, mass 0.1
        // gives 3.5, and very heavy bodies still get about 0.5. Hitting beside the centre of mass
        // makes them spin.
        body->AddForceAt((Up * up + Right * (0.5f * aside)) * (0.3f / body->Mass() + 0.5f),
                         centre + Random::OnUnitSphere() * 0.4f, ForceMode::VelocityChange);
    }
}

}  // namespace game
