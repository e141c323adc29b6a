/*
 * Deals one blast in two passes, started by Setup: a sphere for fighters with _damage, then one
 * with _knockDamage that also takes in the default and ground layers. DealDamageToAll sorts the
 * colliders into fighters, glass and loose bodies. Both passes share the lists of healths and
 * bodies already hit, so one reached by the first is passed over by the second. Apart from this
 * harm, OnStart sets off the dimming of the light and the end of the object.
 */
#include "game/combat/special/explosion.h"

#include "engine/core/log.h"
#include "engine/physics/physics.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/character_movement.h"
#include "game/character/forces/body_forces.h"
#include "game/character/layer_masks.h"
#include "game/character/player_input.h"
#include "game/character/unit.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects/camera_shake.h"
#include "game/combat/health.h"
#include "game/combat/time_manager.h"
#include "game/foundation/extensions/text_of.h"
#include "game/tower/props/glass_shatter.h"

namespace game {

void Explosion::OnCreate() {
    if (!_particles) return;
    // Taken off the object, which would otherwise carry the particles away with it when it dies;
    // they get an end of their own instead.
    _particles->SetParent(nullptr);
    DestroyAfter(_particles, 2);
}

void Explosion::OnStart() {
    StartRoutine(DisableLights());
    CallAfter(_totalTime, [this] { Die(); });
}

void Explosion::Die() {
    Destroy(&Owner());
}

Routine Explosion::DisableLights() {
    // Waits in real time: the light drops to 1 after 0.1 s and goes out at 0.35 s. It is tested
    // after each wait because it may be gone by then.
    co_await RealSeconds(0.1f);
    if (_explosionLight) _explosionLight->intensity = 1;
    co_await RealSeconds(0.25f);
    if (_explosionLight) _explosionLight->SetEnabled(false);
}

// ---- harm

void Explosion::Setup(CharacterMovement& character) {
    _unit = character.Unit();
    // Without a unit the blast is neutral, and fighters of both sides count as its enemies.
    _faction = _unit ? _unit->Faction() : FactionType::Neutral;
    const Vec3 here = Owner().Position();
    EffectSoundBankExtenstions::Play(_explosionSound, here);
    const LayerMask fighters = LayerMasks::Player | LayerMasks::Enemy;
    const auto blast = [&](float range, LayerMask layers, const Ref<DamageData>& preset) {
        const Found<Collider*> near = Physics::OverlapSphere(here, range, layers);
        // The loop walks a list of its own while its hits change the scene.
        const std::vector<Collider*> colliders(near.begin(), near.end());
        if (preset) DealDamageToAll(colliders, preset);
    };
    // Goes first, so a fighter inside both spheres gets _damage and not _knockDamage.
    blast(_range, fighters, _damage);
    blast(_knockRange, fighters | LayerMasks::Default | LayerMasks::Ground, _knockDamage);
}

void Explosion::DealDamageToAll(std::span<Collider* const> colliders, const Ref<DamageData>& preset) {
    for (Collider* const collider : colliders) {
        // Asked again for each collider, so a hit that disables this component ends the rest of
        // the pass.
        if (!IsEnabled()) return;
        // Health is looked for first: a limb with a rigid body has to count as part of its
        // fighter, not as a loose thing.
        if (Health* const health = collider->GetComponentInParents<Health>()) {
            Reach(*health, preset);
        } else if (GlassShatter* const pane = collider->GetComponent<GlassShatter>()) {
            Shatter(*pane, preset);
        } else if (RigidBody* const body = collider->GetComponentInParents<RigidBody>()) {
            if (std::find(_alreadyHitBodies.begin(), _alreadyHitBodies.end(), body) != _alreadyHitBodies.end())
                continue;
            // Listed before the shield is tested, so a body behind ground is not tried again for
            // its other colliders.
            _alreadyHitBodies.emplace_back(body);
            if (!IsShielded(body->WorldCentreOfMass())) TryDealDamage(*body, preset);
        }
    }
}

void Explosion::Reach(Health& victim, const Ref<DamageData>& preset) {
    if (!victim.Unit() || victim.Unit()->Faction() == _faction ||
        std::find(_alreadyHitHealths.begin(), _alreadyHitHealths.end(), &victim) != _alreadyHitHealths.end())
        return;
    // Comes before the shield test: a living victim behind ground still shakes the camera and may
    // stutter the clock. A dead one does neither, but can still be thrown.
    if (victim.IsAlive()) {
        if (CameraShake* const shake = CameraShake::Find()) shake->ShakeRumble(0.26f, 0.5f, 1, 1.0f);
        TimeManager* const clock = TimeManager::Find();
        if (preset->causeStutter && clock) clock->Stutter();
    }
    EffectSoundBankExtenstions::Play(preset->dealDamageToBodySound, Owner().Position());
    Log::Debug("Deal damage " + victim.Owner().GetName() + "  " + TextOf(preset->damageType));
    _alreadyHitHealths.emplace_back(victim);  // also who is shielded: the outer blast does not reach him either
    if (!IsShielded(victim.Unit()->Position())) TryDealDamage(victim, preset);
}

bool Explosion::IsShielded(Vec3 target) const {
    Vec3 here = Owner().Position();
    // Both ends are moved to depth 0, so the ray stays in one plane: from (0, 0, 1) to (3, 4, -1)
    // it is 5 long. Ground anywhere along it shields the target.
    here.z = target.z = 0;
    return static_cast<bool>(Physics::Raycast(here, target - here, Distance(here, target), LayerMasks::Ground));
}

int Explosion::SideOfBlast(float x) const {
    return SideOf(x - Owner().Position().x);
}

float Explosion::OwnerBonus() const {
    return _unit && _unit->Movement() ? _unit->Movement()->DamageBonus() : 0;
}

void Explosion::TryDealDamage(Health& health, const Ref<DamageData>& preset) {
    const int side = SideOfBlast(health.Unit()->Position().x);
    // The player's number is used only when the preset is hero damage and the unit has a player's
    // input; otherwise it is 0.
    const int player = preset->isHeroDamage && _unit && _unit->PlayerInput() ? _unit->PlayerInput()->_playerNumber : 0;
    Damage damage(_unit, preset->GetDamage(OwnerBonus(), player), preset->damageType, nullptr, Owner().Position(),
                  preset->GetExtraForce(side, side, player), nullptr, preset->explosionForce, preset);
    health.TakeDamage(damage);
    if (_unit && _unit->Movement()) _unit->Movement()->HasDealtDamageTo(&health);
    EffectSoundBankExtenstions::Play(_bodyImpactSound, Owner().Position());
}

// Unlike fighters and loose bodies, a pane is not tested for a shield. Its push also has a part
// along the explosion's forward axis, scaled by the preset's speed.
void Explosion::Shatter(GlassShatter& pane, const Ref<DamageData>& preset) {
    const int side = SideOfBlast(pane.Owner().Position().x);
    Damage damage(_unit, preset->GetDamage(OwnerBonus(), 0), preset->damageType, nullptr, Owner().Position(),
                  Owner().ForwardAxis() * preset->velocitySpeedM + preset->GetExtraForce(side, side, 0), nullptr,
                  preset->explosionForce, nullptr);
    pane.TakeDamage(damage);
}

void Explosion::TryDealDamage(RigidBody& body, const Ref<DamageData>& preset) {
    // A body is found by the edge of its collider, so its centre may lie outside _knockRange; the
    // extra 1 lets the push reach it there.
    body.AddExplosionForce(preset->explosionForce * 3, Owner().Position(), _knockRange + 1, 0.6f, ForceMode::Impulse);
}

}  // namespace game
