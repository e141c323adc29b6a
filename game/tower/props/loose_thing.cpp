/*
 * Lets blows and running fighters send a thing flying, and lets a struck one hurt an enemy of the
 * striker. Feel sorts each touch: harm from a recent blow first, then a limb's blow, then a mere
 * kick. The time of the last launch and the thrower link these cases.
 */
#include "game/tower/props/loose_thing.h"

#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "engine/physics/contact.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/body_forces.h"
#include "game/combat/collision_damager.h"
#include "game/combat/health.h"

namespace game {

void LooseThing::TakeDamage(Damage& hit) {
    if (!_body || Time::Now() - _flewAt < 0.3) return;  // one blow meets it more than once
    _thrower = hit.owner;
    Fly(SideOf(hit.damageVelocity.x), 1);
    const Vec3 place = Owner().Position();
    EffectSoundBankExtenstions::Play(_hitSound, place);
    if (spill) DestroyAfter(&spill->Copy(Placement{.position = place + Up * 0.5f}), 6);
}

void LooseThing::Fly(int side, float share) {
    _flewAt = Time::Now();
    // A kick with a share of 0.45 and a speed of 9 gives 4.05 sideways and about 1.8 upwards.
    const float v = share * speed * static_cast<float>(side);
    _body->SetVelocity({v, 0.45f * std::fabs(v), 0});
    _body->SetAngularVelocity({0, 0, -v});
}

void LooseThing::Feel(const Contact& contact) {
    Unit* const unit = contact.other ? contact.other->GetComponentInParents<Unit>() : nullptr;
    if (!unit || !contact.otherBody || !_body) return;
    const double now = Time::Now();
    if (_thrower && now - _flewAt < 1 && _thrower->IsHostileTo(*unit)) return Hurt(*unit, contact);
    // Just after a launch the thing still touches whoever sent it off, and would be launched
    // again.
    if (now - _flewAt < 0.3) return;
    const Vec3 v = contact.otherBody->Velocity();
    const CollisionDamager* const limb = contact.other->GetComponentInParents<CollisionDamager>();
    if (limb && limb->IsEnabled() && Length(v) > 3) {
        // The damage of 0 does not matter: TakeDamage reads only the owner and the velocity.
        Damage hit(unit, 0, DamageType::Melee);
        hit.damageVelocity = v;
        TakeDamage(hit);
    } else if (std::fabs(v.x) > 3) {
        // Without a thrower a kicked thing hurts nobody.
        _thrower = nullptr;
        Fly(SideOf(v.x), 0.45f);
    }
}

void LooseThing::Hurt(Unit& victim, const Contact& contact) {
    const Vec3 v = _body->Velocity();
    if (!victim.IsAlive() || !victim.Health() || Length(v) < 4) return;
    // With the thrower gone, Feel cannot come here again until another blow. A victim passed over
    // above does not use it up.
    Damage hit(std::exchange(_thrower, nullptr), damage, DamageType::Melee);  // it is spent
    hit.damagePoint = Owner().Position();
    hit.damageVelocity = v * 0.4f + Up;
    hit.damagedRigidbody = contact.otherBody;
    hit.damagingRigidbody = _body;
    _body->SetVelocity(v * -0.3f + Up * 2.0f);
    victim.Health()->TakeDamage(hit);
}

}  // namespace game
