// The hit points of a fighter, and the one door through which every hit comes.
//
//   health.cpp         values, timers, healing, revival
//   health_damage.cpp  what happens to a hit, in order, and death
#pragma once

#include "game/combat/damage.h"

namespace game {

class CharacterColors;
class CharacterMovement;
class CharacterOnFire;
class ControlHealthEnemy;
class PlayerInput;
class Unit;

class Health : public Component {
    DESIGNED(Health, maxHealth, extraHealth, damageBonus, _isFragile, _xpPoints, isBoss, dropCoin, percentDropCoin,
             numCoin, controlHealth)
public:
    float maxHealth = 1;
    int extraHealth = 0;    // from cards
    float damageBonus = 0;  // added to the base damage of all that this fighter deals
    bool isBoss = false;    // never falls to one punch
    bool dropCoin = true;
    float percentDropCoin = 1;  // chance
    int numCoin = 1;

    Ref<game::Unit> LastHeroAttacker;
    double LastHeroAttackTime = -100;

    void TakeDamage(Damage& damage);

    float CurrentHealth() const { return healthNew; }
    void SetCurrentHealth(float health);
    void SetMaxHealth(float newMaxHealth);
    bool IsAlive() const { return healthNew > 0; }
    bool WasRecentlyAlive(float timeAgo) const;
    float NormalizedHealth() const { return maxHealth > 0 ? Clamp01(healthNew / maxHealth) : 0; }
    bool IsHurt() const { return NormalizedHealth() <= 0.75f; }
    bool IsSeriouslyHurt() const { return NormalizedHealth() <= 0.334f; }
    bool IsRevivalInvulnerable() const { return _revivalInvulnerabilityTime > 0; }
    bool IsUnstoppable() const { return _unstoppableTime > 0; }
    bool IsDamageImmune() const { return IsRevivalInvulnerable() || IsUnstoppable(); }
    bool IsFragile() const { return _isFragile; }
    bool IsBoss() const { return isBoss; }
    int XPPoints() const { return _xpPoints; }
    const Ref<game::Unit>& Unit() const { return _unit; }
    const Ref<CharacterColors>& Colorizer() const { return _colorizer; }
    const Ref<game::CharacterOnFire>& CharacterOnFire() const { return _characterOnFire; }
    bool IsPuppetUnit() const;  // the other device of a co-op run owns it

    // The dead are not healed: only a revival brings them back.
    void ReceiveHealing(float healing);
    void ReceiveHealing1(float healing);  // all of it, whatever the amount
    void Reset();

    void CreatHealthBar();  // over his head, for who has one
    void MinusHealth(int count);

    void SetInvulnerable(float duration) { _invulnerabilityTime = duration; }
    void SetRockHard(float duration) { _rockHardTime = duration; }
    void SetVulnerable(float duration);
    void SetRevivalInvulnerability(float duration);
    void SetUnstoppable(float duration);

    void AddEmbeddedObject(Ref<SceneObject> object) { _embeddedObjects.push_back(std::move(object)); }
    void RemoveEmbeddedObjects();

    void RevivalHero();
    void ApplyPuppetState(bool alive, float health, float max);
    void PuppetRevive();
    void PuppetDie();

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    static constexpr float RevivalInvulnerabilityDuration = 3;

    struct Course;  // of one hit
    bool IsHero() const;
    int Player() const;
    void RememberAttacker(const Damage& damage);
    void ApplyHeroPassives(Damage& damage, Course& course);
    void ApplyImmunities(Damage& damage);
    void RollOnePunch(Damage& damage, Course& course);
    void ShowNumber(const Damage& damage, const Course& course) const;
    void ShowWound(const Damage& damage) const;
    void BleedFromBullet(const Damage& damage) const;
    void ShowImpact(const Damage& damage) const;
    void SufferHit(Damage& damage, bool isHeavy);
    void DisturbCorpse(const Damage& damage);
    void FillSpecialBar(const Damage& damage) const;
    void CatchFire(const Damage& damage) const;
    void Die(Damage& damage);
    void EndHero();
    void GiveRewards(const Damage& damage, bool hasCredit);  // without credit the kill was the other device's
    void ShowHealth() const;
    void RemoveCorpse();

    float healthNew = 0;
    bool _isFragile = false;  // any hit is the last
    int _xpPoints = 10;

    bool _puppetAlive = true;
    double _deathTime = -10;
    float _invulnerabilityTime = 0;
    float _rockHardTime = 0;    // no hurt reactions
    float _vulnerableTime = 0;  // every hit interrupts
    float _revivalInvulnerabilityTime = 0;
    float _unstoppableTime = 0;
    std::string _originalTag;
    Ref<CharacterMovement> _character;
    Ref<PlayerInput> _playerInput;
    Ref<CharacterColors> _colorizer;
    Ref<game::CharacterOnFire> _characterOnFire;
    Ref<ControlHealthEnemy> controlHealth;
    Ref<game::Unit> _unit;
    std::vector<Ref<SceneObject>> _embeddedObjects;
};

}  // namespace game
