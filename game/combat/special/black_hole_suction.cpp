/*
 * Each physics step pulls the captured fighters toward one point, then looks for new ones in a
 * sphere around it. Capture takes a fighter's gravity away and gives a first knock; Pull moves him
 * from the next step on; OnDestroy returns the gravity and makes his head fragile. The list of
 * captured healths ties these together: nobody is captured twice, and nobody gets free by leaving
 * the sphere.
 */
#include "game/combat/special/black_hole_suction.h"

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/character/unit_manager.h"
#include "game/combat/damage.h"
#include "game/combat/health.h"

namespace game {

void BlackHoleSuction::OnStart() {
    // Read once, so the storey stays the same when the hero later changes his; without a hero it
    // remains 0.
    if (const Unit* const hero = UnitManager::FindHero()) floor = hero->Floor();
}

void BlackHoleSuction::OnPhysicsStep() {
    const Unit* const hero = UnitManager::FindHero();
    if (!hero || !hero->Movement()) return;
    const Vec3 here = Owner().Position();
    SuckEnemies(*hero->Movement(), {here.x, here.y, 0}, 4, -5);
}

void BlackHoleSuction::OnDestroy() {
    for (const Ref<Health>& captured : alreadyHitHealths) {
        // A health may have gone since the last step's clearing, so each link is tested again.
        CharacterMovement* const movement = captured && captured->Unit() ? captured->Unit()->Movement() : nullptr;
        if (!movement) continue;
        movement->ApplyGravityToAllBodies(true);
        movement->HeadBecomeFragile();
    }
}

void BlackHoleSuction::SuckEnemies(CharacterMovement& character, Vec3 worldPoint, float range, float force) {
    // Has to come before the pull, which dereferences each entry.
    std::erase_if(alreadyHitHealths, [](const Ref<Health>& captured) { return !captured; });
    for (const Ref<Health>& captured : alreadyHitHealths) Pull(*captured, worldPoint);
    for (Collider* const collider : Physics::OverlapSphere(worldPoint, range, LayerMasks::Enemy)) {
        Health* const victim = collider->GetComponentInParents<Health>();
        // A fighter with several colliders in the sphere turns up once for each; the search of the
        // list lets only the first through.
        if (!victim || !victim->Unit() || !victim->Unit()->Movement() || victim->Unit()->Movement() == &character ||
            victim->Unit()->Floor() != floor ||
            std::find(alreadyHitHealths.begin(), alreadyHitHealths.end(), victim) != alreadyHitHealths.end())
            continue;
        Capture(*victim, character, worldPoint, range, force);
    }
}

// The pushes do not know how long a step is: their measure belongs to steps of 0.01 s.
void BlackHoleSuction::Pull(Health& captured, Vec3 worldPoint) const {
    CharacterMovement* const body = captured.Unit() ? captured.Unit()->Movement() : nullptr;
    if (!body) return;
    Vec3 away = body->Torso()->WorldCentreOfMass() - worldPoint;
    away.z = 0;
    // Only the direction counts, so the pull is as strong far away as close by, and it never has a
    // part in depth.
    const Vec3 d = -Normalized(away);
    const auto push = [&](const Ref<RigidBody>& part, Vec3 localPoint, float strength) {
        if (part) part->AddForceAtLocal(d * strength, localPoint, ForceMode::VelocityChange);
    };
    body->AddVelocityToAllBodies(d * 0.1f);
    push(body->Torso(), Forward * 2.0f, 1.2f);
    push(body->LeftHand(), Up, 1.2f);
    push(body->RightHand(), Up, 1.2f);
    push(body->LeftLeg(), Up, 1);
    push(body->RightLeg(), Up, 1);
    // The negative strength pushes a living captive's head away from the point while the torso and
    // limbs are drawn to it.
    if (captured.IsAlive()) push(body->Head(), Up, -0.5f);
    body->SlowMovement(4 * Time::Delta());
    // Only the sideways distance matters here: a captive high above the point panics too.
    if (captured.IsAlive() && !body->IsStunned() && std::fabs(away.x) < 1.3f) body->StartPanicking(/*forced*/ true, 1);
}

void BlackHoleSuction::Capture(Health& victim, CharacterMovement& character, Vec3 worldPoint, float range,
                               float force) {
    alreadyHitHealths.emplace_back(victim);
    CharacterMovement& body = *victim.Unit()->Movement();
    body.ApplyGravityToAllBodies(false);
    const Vec3 away = body.Torso()->WorldCentreOfMass() - worldPoint;
    // With a range of 4 the knock is doubled within 2.4 to either side. For a victim 1 to the
    // right and a force of -5, the sideways part is 2 * 1 * -1 = -2, toward the point.
    const float near = std::fabs(away.x) < 0.6f * range ? 2 : 1;
    const float side = away.x < 0 ? -1 : 1;
    const float way = force < 0 ? -1 : 1;
    Damage damage(character.Unit(), 0, DamageType::Force, nullptr, worldPoint, {near * side * way, away.y + 2, 0},
                  nullptr, force, nullptr);
    victim.TakeDamage(damage);
}

}  // namespace game
