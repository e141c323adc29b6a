// A bang: hurts the other side near it, throws over those a little farther off, pushes what is loose, breaks glass.
// What stands behind a wall or a floor is safe.
#pragma once

#include <span>

#include "engine/core/routine.h"
#include "engine/physics/rigid_body.h"
#include "engine/render/light.h"
#include "game/character/faction_type.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class DamageData;
class EffectSoundBank;
class GlassShatter;
class Health;
class Unit;

class Explosion : public Component {
    DESIGNED(Explosion, _damage, _range, _knockDamage, _knockRange, _explosionSound, _bodyImpactSound, _explosionLight,
             _particles, _totalTime)
public:
    // By whoever made it, at once: all harm is done here. Without, it is only to be seen.
    void Setup(CharacterMovement& character);
    void Die();

    void OnCreate() override;
    void OnStart() override;

private:
    void DealDamageToAll(std::span<Collider* const> colliders, const Ref<DamageData>& preset);
    void Reach(Health& victim, const Ref<DamageData>& preset);
    void TryDealDamage(Health& health, const Ref<DamageData>& preset);
    void TryDealDamage(RigidBody& body, const Ref<DamageData>& preset);
    void Shatter(GlassShatter& pane, const Ref<DamageData>& preset);
    bool IsShielded(Vec3 target) const;
    int SideOfBlast(float x) const;
    float OwnerBonus() const;
    Routine DisableLights();

    Ref<DamageData> _damage;  // within _range
    float _range = 3;
    Ref<DamageData> _knockDamage;  // of the others within _knockRange
    float _knockRange = 5;
    Ref<EffectSoundBank> _explosionSound, _bodyImpactSound;
    Ref<Light> _explosionLight;
    Ref<SceneObject> _particles;  // stay when the rest is gone
    float _totalTime = 1;

    Ref<Unit> _unit;
    FactionType _faction = FactionType::Neutral;
    std::vector<Ref<Health>> _alreadyHitHealths;
    std::vector<Ref<RigidBody>> _alreadyHitBodies;
};

}  // namespace game
