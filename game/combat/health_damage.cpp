// What happens to a hit, in order, and death.
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "game/character/character_movement.h"
#include "game/character/player_input.h"
#include "game/character/unit_manager.h"
#include "game/combat/combo_manager.h"
#include "game/combat/damage_data.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/effects/character_on_fire.h"
#include "game/combat/effects/effects_controller.h"
#include "game/combat/health.h"
#include "game/combat/special/special_abilities.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/progression/experience.h"
#include "game/progression/passive_manager.h"
#include "game/progression/player_promotion.h"
#include "game/save/data_manager.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/player_manager.h"
#include "game/ui/run_end/game_over_ui.h"

namespace game {

// What the steps of TakeDamage tell each other about one hit. It lives on the stack for that call
// alone.
struct Health::Course {
    float before;              // health when the hit came
    bool creditTaken = false;  // it heals
    bool onePunch = false;
};

// Each part reads what the ones before it left of the hit, so their order is a rule of the game.
void Health::TakeDamage(Damage& damage) {
    // A hit that is taken over for the other device ends here, with nothing changed on this one.
    // While a remote hit is being applied it is not offered again, or it could go back and forth.
    if (P2PMode::Active && !P2PMode::ApplyingRemoteDamage && P2PGame::TryForwardDamage(*this, damage)) return;
    Course course{healthNew};
    // Comes before anything lowers the amount, so a hit that is then blocked still names its
    // attacker.
    RememberAttacker(damage);
    if (IsHero()) ApplyHeroPassives(damage, course);
    // Must follow the passives: two of them start _invulnerabilityTime, and that is to work on
    // this very hit.
    ApplyImmunities(damage);
    RollOnePunch(damage, course);
    ShowNumber(damage, course);

    // Measured against the health before the hit: of 10 health, 6 is heavy and 5 is not.
    const bool isHeavy = damage.damageAmount > course.before * 0.5f || damage.damageType == DamageType::Force;
    const bool wasAlive = course.before > 0;
    // No upper bound: a hit that heals may lift health above its maximum. It does not wake the dead.
    float left = course.before - damage.damageAmount;
    // A fragile fighter falls even to a hit of 0, and a healing hit leaves the dead at 0 or below.
    if (_isFragile || !wasAlive) left = std::min(left, 0.0f);
    // Set before the steps below, which ask IsAlive to learn whether this hit killed.
    SetCurrentHealth(left);
    MinusHealth(static_cast<int>(damage.damageAmount));

    // A corpse shows wounds from bullets only.
    if (wasAlive || damage.damageType == DamageType::Bullet) ShowWound(damage);
    if (wasAlive) {
        FillSpecialBar(damage);
        SufferHit(damage, isHeavy);
        CatchFire(damage);
    } else {
        DisturbCorpse(damage);
    }
    ShowHealth();
    if (wasAlive && _colorizer) _colorizer->Flash();
}

void Health::RememberAttacker(const Damage& damage) {
    // Healing hits and hits of 0 don't make anyone the last attacker.
    if (!damage.owner || damage.owner->Faction() != FactionType::Hero || damage.damageAmount <= 0) return;
    LastHeroAttacker = damage.owner;
    LastHeroAttackTime = Time::Now();
}

void Health::ApplyHeroPassives(Damage& damage, Course& course) {
    PassiveManager* const passives = PassiveManager::Find();
    if (!passives) return;
    const int player = Player();
    float& amount = damage.damageAmount;
    const bool isHead = _character && damage.damagedRigidbody && damage.damagedRigidbody == _character->Head();
    if (amount > 0 && isHead && passives->HasBigHead(player)) {
        // A hit of 1 to the head comes to nothing and protects him for another 0.05 seconds.
        amount -= 1;
        if (amount == 0) {
            _character->ProtectCombo();
            _invulnerabilityTime = 0.05f;
        }
    }
    if (const int level = passives->HowMuchCreditIsTaken(player); level >= 1) {
        // Levels 1, 2 and 3 give 10, 15 and 20 percent; higher levels stay at 20. The sign of the
        // amount is turned, so a hit of 4 heals 4.
        const float chance = level == 1 ? 0.1f : level == 2 ? 0.15f : 0.2f;
        if (Random::Unit() < chance) {
            amount = -amount;
            course.creditTaken = true;
        }
    }
    if (_character && passives->HasCaffeineHigh(*_character, player)) {
        // Comes after the credit roll and so wipes out a healing hit too.
        amount = 0;
        _character->ProtectCombo();
        if (const ComboManager* const combos = ComboManager::Find())
            if (ComboCounter* const counter = combos->Counter(player)) counter->ResetDamageMultiplier();
    }
    if (const int reduced = passives->ReduceDamage(player); reduced > 0)  // takes healing hits away as well
        amount = std::max(0.0f, amount - static_cast<float>(reduced));
    // Takes its share of what is left: a hit of 4 reduced by 1 is 3, and a share of 0.5 makes that
    // 1.5.
    if (const float share = passives->ReduceDameWhenSit(); share > 0 && _unit->status == StatusCharacter::Sit)
        amount *= 1 - share;
    if (_invulnerabilityTime <= 0 && passives->CanIgnoreDamage(player)) {
        // The amount is left alone here. ApplyImmunities sees the timer and sets it to 0, as it
        // does for further hits within the 0.1 seconds.
        _invulnerabilityTime = 0.1f;
        if (_character) _character->SetStunInvulnerabilityTime(0.1f);
    }
}

void Health::ApplyImmunities(Damage& damage) {
    // A hit of type OutOfBounds gets through every protection, or a fighter outside the level
    // could live on there.
    if ((_invulnerabilityTime > 0 || IsDamageImmune()) && damage.damageType != DamageType::OutOfBounds) {
        damage.damageAmount = 0;
        // The type goes as well as the amount, so a blocked fire hit sets nobody alight and a
        // blocked Force hit is not heavy. A third of the push remains.
        damage.damageType = DamageType::Melee;
        damage.damageVelocity *= 0.33f;
        Log::Debug("Is invulnerable ");
    }
    // Costs no health, but keeps its type and still reaches Hurt through SufferHit.
    if (damage.damageType == DamageType::Electric) damage.damageAmount = 0;
}

void Health::RollOnePunch(Damage& damage, Course& course) {
    const DataManager* const profile = DataManager::Find();
    // Only for a living enemy who is no boss, struck by a hero with a hit that still harms. A hit
    // that was blocked before this can't become deadly again.
    if (course.before <= 0 || !_unit || _unit->Faction() != FactionType::Enemy || isBoss ||
        damage.damageType == DamageType::OutOfBounds || damage.damageAmount <= 0 || !damage.owner ||
        damage.owner->Faction() != FactionType::Hero || !profile || profile->CurrentHero() != 1 ||
        profile->damageOnePunch < 1)
        return;
    // damageOnePunch is a percentage: at 5, a roll below 5 of 100 succeeds.
    if (Random::Unit() * 100 >= static_cast<float>(profile->damageOnePunch)) return;
    // Raises a hit of 3 against 12 health to 12, which leaves exactly 0. A hit that is stronger
    // already keeps its amount.
    damage.damageAmount = std::max(damage.damageAmount, course.before);
    course.onePunch = true;
}

// ---- what is seen of it

void Health::ShowNumber(const Damage& damage, const Course& course) const {
    EffectsController* const effects = EffectsController::Find();
    if (!_character || !effects) return;
    // Fractions are cut off, so a hit of 0.6 shows no number though it takes health.
    const int shown = static_cast<int>(damage.damageAmount);
    if (course.onePunch) return effects->MakeOnePunchText(_character->Position());
    if (shown == 0) return;  // "0" would read like a heal
    const Colour taken{0.3f, 0.7f, 1, 1};
    effects->MakeDamageNumber(shown, _character->Position(),
                              course.creditTaken ? taken : CharacterColors::NumberColourOf(damage.owner.Get()));
}

void Health::ShowWound(const Damage& damage) const {
    EffectsController* const effects = EffectsController::Find();
    if (damage.damageType == DamageType::OutOfBounds || damage.damageType == DamageType::Force || !effects) return;
    // The same timers that ApplyImmunities reads. A protected fighter throws sparks and does not
    // bleed.
    if (_invulnerabilityTime > 0 || IsDamageImmune()) {
        effects->MakeWhiteparks(damage.damagePoint, 0.1f, damage.damageVelocity * -4.0f,
                                Length(damage.damageVelocity) * 7, 8, 1);
        effects->ShieldDeflectEffects(damage.damagePoint);
    } else if (damage.damageType == DamageType::Bullet && damage.damagedRigidbody) {
        BleedFromBullet(damage);
    } else {
        effects->MakeBlood(damage.damagePoint, damage.damageVelocity, 20, _unit->Faction());
        if (damage.damageType != DamageType::None) ShowImpact(damage);
    }
}

void Health::ShowImpact(const Damage& damage) const {
    // Relies on ShowWound having found the controller, and on TakeDamage having set the health:
    // whoever is not alive now got his last hit, or was dead before.
    EffectsController::Instance()->MakeHitImpact(damage, /*isLast*/ !IsAlive());
}

void Health::BleedFromBullet(const Damage& damage) const {
    const Collider* const part = damage.damagedRigidbody->GetComponentInChildren<Collider>();
    if (!part) return;
    const Vec3 centre = part->Owner().Position();
    // Points from the middle of the body part to the spot on its surface nearest the hit. The far
    // side is taken as its mirror image.
    const Vec3 out = part->ClosestPoint(damage.damagePoint) - centre;
    const float speed = Length(damage.damageVelocity);
    EffectsController& effects = *EffectsController::Instance();
    // Both wounds lie 60 percent of the way out. A bullet of speed 10 throws blood at 15 back out
    // of the entry and at 11 from the other side.
    effects.MakeBlood(centre + out * 0.6f, Normalized(out) * (speed + 5), 15, _unit->Faction());
    effects.MakeBlood(centre - out * 0.6f, Normalized(out) * -(speed + 1), 6, _unit->Faction());  // where it leaves
}

// ---- what it does to the living and the dead

void Health::FillSpecialBar(const Damage& damage) const {
    SpecialAbilities* const abilities = SpecialAbilities::Find();
    if (IsHero() || damage.damageAmount <= 0 || !abilities) return;
    // The same step for every hit that harms someone other than a hero, however strong.
    abilities->UpdateAbilityBar(0.1f);
}

void Health::CatchFire(const Damage& damage) const {
    if (damage.damageType == DamageType::Fire && _characterOnFire)
        _characterOnFire->StartBurning(1.6f + 0.5f * Random::Unit());
}

void Health::SufferHit(Damage& damage, bool isHeavy) {
    if (!IsAlive()) {
        // Takes away the overshoot: 3 health minus a hit of 10 left -7, which would otherwise stay
        // in the health and, for the first hero, in the profile.
        SetCurrentHealth(0);
        Owner().SetTag("Untagged");
        if (IsHero()) EndHero();
        Die(damage);
        return;
    }
    if (!_character) return;
    const PassiveManager* const passives = PassiveManager::Find();
    const bool isRock = _rockHardTime > 0 || _character->CannotBeInterruptedByDamage() ||
                        (IsHero() && passives && passives->IsRockHard(Player()));
    // Vulnerability outweighs all that makes him a rock, so the reaction comes even then.
    if (_vulnerableTime > 0 || !isRock) _character->Hurt(damage, isHeavy);
}

void Health::EndHero() {
    if (P2PMode::Active) {
        // In co-op the run's end is not decided here, and the local lists are not touched.
        P2PGame::OnLocalHeroDied(*this);
    } else if (PlayerManager* const players = PlayerManager::Find(); !players || players->players.size() < 2) {
        if (GameOverUI* const screen = Scenes::Find<GameOverUI>()) screen->StartRoutine(screen->GameOverSetup());
    } else {
        // Off this list he counts as having left the run, which lets RemoveCorpse take his body
        // later.
        players->RemovePlayer(*_unit);
        if (UnitManager* const units = UnitManager::Find()) units->RemoveUnit(*_unit);
    }
}

void Health::Die(Damage& damage) {
    // Set before the check for a character, so a fighter without one is cleared away too.
    _deathTime = Time::Now();
    if (!_character) return;
    _character->Die(damage);
    // The other device hears of every death here, a hero's too.
    const bool hasCredit =
        !P2PMode::Active || P2PGame::OnAuthoritativeDeath(*this, damage) == P2PMode::LocalPlayerIndex();
    // A hero earns nobody a reward, and his bar needs the final 0.
    if (IsHero())
        ShowHealth();
    else
        GiveRewards(damage, hasCredit);
}

void Health::GiveRewards(const Damage& damage, bool hasCredit) {
    UnitManager* const units = UnitManager::Find();
    if (units && _unit) units->RemoveUnit(*_unit);
    Experience* const experience = Experience::Find();
    // Experience, the vampire passive and the lucky bullet need credit for the kill. Coins and the
    // count of bosses do not.
    if (hasCredit && experience) experience->AddExperience(_xpPoints);
    if (isBoss) Log::Info("Bosses defeated: " + std::to_string(++PlayerPromotion::bossesDefeated));
    PassiveManager* const passives = PassiveManager::Find();
    // The passives pay out only when a player dealt the blow, since they are looked up by his
    // number.
    if (damage.owner && damage.owner->PlayerInput() && passives) {
        const int player = damage.owner->PlayerInput()->_playerNumber;
        if (hasCredit) {
            passives->VampirePassive(player);
            passives->ConsiderSpawningLuckyBullet(damage.damagePoint, player, _unit->Faction());
        }
        passives->ConsiderSpawningCoin(damage.damagePoint, dropCoin, percentDropCoin, numCoin, player);
    }
    // Adds to the constraints the torso already has, so none of them is lost.
    _character->SetTorsoConstraints(_character->Torso()->Constraints() | Freeze::Rotation);
}

void Health::DisturbCorpse(const Damage& damage) {
    const PassiveManager* const passives = PassiveManager::Find();
    // Without this passive, or for a body without AI, a hit leaves a corpse as it lies.
    if (!_character || !_character->AI() || !passives || !passives->ScreamingCorpses()) return;
    _character->ResetCorpseFearTime();
    // The dead are thrown with 60 percent of the push and of the blast.
    _character->Knock(damage.damageVelocity * 0.6f, damage.damagePoint, damage.explosionForce * 0.6f, 0);
    _character->SetTorsoConstraints(_character->Torso()->Constraints() | Freeze::Rotation);
    _character->AI()->DeathSound();
    const ComboManager* const combos = ComboManager::Find();
    if (damage.owner && damage.owner->PlayerInput() && combos)
        if (ComboCounter* const counter = combos->Counter(damage.owner->PlayerInput()->_playerNumber))
            counter->SetDoubleDamageFor(0);
    const game::Unit* const hero = UnitManager::FindHero();
    // The hero flashes here, not the corpse that was hit.
    if (hero && hero->Movement() && hero->Movement()->CharacterColors()) hero->Movement()->CharacterColors()->Flash();
}

}  // namespace game
