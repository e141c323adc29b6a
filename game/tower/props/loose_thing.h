// A thing on the floor that stops nobody: who runs through it kicks it aside, a blow sends it flying, and it hurts the
// enemies of whoever struck it. Its trigger feels the fighters, its solid collider only the room.
#pragma once

#include "engine/core/asset.h"
#include "engine/physics/rigid_body.h"
#include "game/character/unit.h"
#include "game/names.h"
#include "game/tower/props/i_damageable_prop.h"

namespace game {

class EffectSoundBank;

class LooseThing : public Component, public IDamageableProp {
    DESIGNED(LooseThing, speed, damage, spill, _hitSound)
public:
    void TakeDamage(Damage& hit) override;

    void OnStart() override { _body = GetComponent<RigidBody>(); }
    void OnTriggerEnter(const Contact& contact) override { Feel(contact); }
    void OnTriggerStay(const Contact& contact) override { Feel(contact); }

private:
    void Feel(const Contact& contact);
    void Fly(int side, float share);
    void Hurt(Unit& victim, const Contact& contact);

    float speed = 9;      // that a blow gives it
    float damage = 1;     // to whom it flies against
    Ref<Template> spill;  // what comes out of it
    Ref<EffectSoundBank> _hitSound;

    Ref<RigidBody> _body;
    Ref<Unit> _thrower;
    double _flewAt = -10;
};

}  // namespace game
