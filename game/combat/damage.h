// One hit on one victim, made anew for each. Whoever takes it may change it on the way.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/names.h"

namespace game {

class DamageData;
class Unit;

enum class DamageType {
    None,  // pushes nobody
    Melee,
    OutOfBounds,  // nothing absorbs it
    Bullet,
    Electric,  // no health is lost until the shocked one lands
    Panic,
    Force,  // always a heavy hit, never a bloody one
    Slap,
    Fire,
    Strangle,
};
ENUM_NAMES(DamageType, None, Melee, OutOfBounds, Bullet, Electric, Panic, Force, Slap, Fire, Strangle)

// What strikes; arms, legs and the head have upgrades of their own.
enum class DamageSourceType { None, Arm, Leg, Projectile, Weapon, Head };
ENUM_NAMES(DamageSourceType, None, Arm, Leg, Projectile, Weapon, Head)

struct Damage {
    Damage(Ref<Unit> from, float amount, DamageType type)
        : owner(std::move(from)), damageAmount(amount), damageType(type) {}
    Damage(Ref<Unit> from, float amount, DamageType type, Ref<RigidBody> damaged, Vec3 point, Vec3 velocity,
           Ref<RigidBody> damaging, float explosion, Ref<DamageData> preset)
        : owner(std::move(from)),
          damageAmount(amount),
          damageType(type),
          damagedRigidbody(std::move(damaged)),
          damagePoint(point),
          damageVelocity(velocity),
          damagingRigidbody(std::move(damaging)),
          explosionForce(explosion),
          data(std::move(preset)) {}

    Ref<Unit> owner;         // none for falls and hazards
    float damageAmount = 0;  // below 0 it heals
    DamageType damageType = DamageType::None;
    Ref<RigidBody> damagedRigidbody;
    Vec3 damagePoint = Zero;  // the push comes from here
    Vec3 damageVelocity = Zero;
    Ref<RigidBody> damagingRigidbody;
    float explosionForce = 0;
    Ref<DamageData> data;
};

}  // namespace game
