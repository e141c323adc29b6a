/*
 * Keeps a fighter's health and what hangs on it: the save, the bars, the protective timers, the
 * corpse and the return to life. Most changes of health go through SetCurrentHealth, which also
 * writes the first hero's value to the profile. Puppets are the exception: ApplyPuppetState sets
 * their health directly, and they skip the setup in OnStart. _deathTime ties death to cleanup,
 * because OnFrame removes a body only once that time is set, and a revival puts it back to -10.
 */
#include "game/combat/health.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/player_input.h"
#include "game/character/unit_manager.h"
#include "game/combat/control_health_enemy.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/effects/character_on_fire.h"
#include "game/coop/game/p2p_net_unit.h"
#include "game/coop/p2p_mode.h"
#include "game/progression/passive_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/save/data_manager.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/player_manager.h"
#include "game/ui/hud/health_bar.h"

namespace game {

void Health::OnCreate() {
    _character = GetComponent<CharacterMovement>();
    _colorizer = GetComponent<CharacterColors>();
    _characterOnFire = GetComponent<game::CharacterOnFire>();
    _unit = GetComponent<game::Unit>();
    // Death changes the tag to "Untagged", so the first one is kept for a revival to restore.
    _originalTag = Owner().Tag();
    if (!IsHero()) healthNew = maxHealth;  // he can be struck in the frame he appears in
}

// Two share the health that one has. Whoever goes on alone is as well as before, not half dead.
static float HowManyShare() {
    return static_cast<float>(PauseMenuContoller::NumberOfPlayers());
}

void Health::OnStart() {
    if (IsPuppetUnit()) return CreatHealthBar();  // the other device says how he is
    P2PMode::ApplyFallbackEnemyHp(*this);
    DataManager* const profile = DataManager::Find();
    if (!IsHero()) {
        // One who was killed between OnCreate and here stays dead. The others are filled again, as
        // the maximum may have changed since.
        if (IsAlive()) healthNew = maxHealth;
        // Difficulty 1 adds 2, and from 3 upwards the bonus stays at 6.
        if (profile) damageBonus += static_cast<float>(std::min(2 * profile->Difficult(), 6));
        CreatHealthBar();
        return;
    }
    _playerInput = GetComponent<PlayerInput>();
    // Only the first player's health is the run's: of two, the last hit would decide both.
    const bool isFirst = !_playerInput || (_playerInput->_playerNumber == 0 && !_playerInput->isDummy);
    // With two players and 60 saved, the first starts with 30. SetCurrentHealth multiplies by the
    // same number, so 60 goes back into the profile.
    const float carried = profile && isFirst ? profile->CurrentHP() / HowManyShare() : 0;
    // Nothing carried over means a full start, also for the second player.
    SetCurrentHealth(carried > 0 ? carried : maxHealth);
    if (profile) damageBonus += static_cast<float>(profile->BonusDamageRevival());
    ShowHealth();
    CreatHealthBar();
}

bool Health::IsHero() const {
    return _unit && _unit->Faction() == FactionType::Hero;
}
int Health::Player() const {
    return _character ? _character->PlayerNumber() : 0;
}

bool Health::IsPuppetUnit() const {
    if (!P2PMode::Active) return false;
    const P2PNetUnit* const mark = GetComponent<P2PNetUnit>();
    return mark && mark->IsPuppet;
}

// The time of death counts only for the dead; a living fighter passes whatever timeAgo is.
bool Health::WasRecentlyAlive(float timeAgo) const {
    return IsAlive() || Time::Now() - _deathTime < timeAgo;
}

// Does not clamp: callers must keep to the maximum themselves where it matters, and TakeDamage may
// pass more than it or less than 0.
void Health::SetCurrentHealth(float health) {
    healthNew = health;
    DataManager* const profile = DataManager::Find();
    if (IsHero() && Player() == 0 && profile && profile->currentScence == CurrentScence::GamePlay && !IsPuppetUnit())
        profile->SetCurrentHP(health * HowManyShare());
}

void Health::SetMaxHealth(float newMaxHealth) {
    maxHealth = newMaxHealth;
    // A higher maximum does not heal: 10 of 20 becomes 10 of 30, while a new maximum of 8 cuts the
    // 10 to 8.
    if (healthNew > maxHealth) SetCurrentHealth(maxHealth);
    if (IsAlive()) ShowHealth();
}

void Health::ShowHealth() const {
    HealthBar* const bar = HealthBar::Find();
    if (IsHero() && bar) bar->UpdateHealthBar(healthNew, maxHealth, Player());
}

void Health::CreatHealthBar() {
    if (controlHealth) controlHealth->CreatHealthBar(static_cast<int>(maxHealth));
}

// Only tells the bar. The new health must be set before this, since the bar also gets the share
// that is left.
void Health::MinusHealth(int count) {
    if (!controlHealth) return;
    controlHealth->MinusHealth(count);
    controlHealth->MinusHealthNew(NormalizedHealth());
}

// ---- healing

void Health::ReceiveHealing(float healing) {
    if (!IsAlive()) return;
    // What is taken from a pacifist on his way back never kills him: nobody would end his run.
    const float least = healing < 0 ? std::min(healthNew, 1.0f) : 0;
    // At 3 health, a healing of -5 leaves 1. Whoever has only 0.5 keeps it, as the floor is never
    // above his present health.
    SetCurrentHealth(std::max(std::min(maxHealth, healthNew + healing), least));
    ShowHealth();
}

void Health::ReceiveHealing1(float) {
    if (!IsAlive()) return;
    SetCurrentHealth(maxHealth);
    ShowHealth();
}

void Health::Reset() {
    // Fills up the dead as well, but unlike RevivalHero leaves tag, body and time of death alone.
    SetCurrentHealth(maxHealth);
    if (!IsHero()) return;
    ShowHealth();
    Log::Info(std::to_string(NormalizedHealth()));
}

// ---- timers

void Health::SetVulnerable(float duration) {
    // Ignored during revival protection or while unstoppable, but not under the plain
    // invulnerability timer.
    if (!IsDamageImmune()) _vulnerableTime = duration;
}

void Health::SetRevivalInvulnerability(float duration) {
    _revivalInvulnerabilityTime = duration;
    if (_character) _character->SetStunInvulnerabilityTime(duration);
    if (_colorizer) _colorizer->StartInvulnerableBlink(duration);
}

void Health::SetUnstoppable(float duration) {
    _unstoppableTime = duration;
    // Ends a stun that is already under way. A duration of 0 just switches the state off.
    if (duration > 0 && _character) _character->CancelStun();
}

void Health::OnFrame() {
    for (float* const timer :
         {&_invulnerabilityTime, &_rockHardTime, &_vulnerableTime, &_revivalInvulnerabilityTime, &_unstoppableTime})
        if (*timer > 0) *timer -= Time::Delta();
    // A _deathTime of -10 means that no death was recorded, so a fighter who merely has no health
    // yet is not cleared away.
    if (!IsAlive() && _deathTime > 0) RemoveCorpse();
}

static bool HasLeftRun(const Unit& hero) {
    // EndHero takes a fallen hero off this list when others still play. Without a manager nobody
    // counts as gone, so the body stays.
    const PlayerManager* const manager = PlayerManager::Find();
    if (!manager) return false;
    const std::vector<Ref<Unit>>& players = manager->players;
    return std::find(players.begin(), players.end(), &hero) == players.end();
}

void Health::RemoveCorpse() {
    // Only a hero who has left the run goes, while another fights on. The last one may still be revived.
    if (IsHero() && (P2PMode::Active || !HasLeftRun(*_unit))) return;
    const double dead = Time::Now() - _deathTime;
    const bool isStill =
        _character && Length(_character->Torso()->Velocity()) < 0.33f && _character->Torso()->UseGravity();
    // A body at rest under gravity goes after 4 seconds, one that still moves or has no
    // CharacterMovement after 5.
    if (dead > 5 || (dead > 4 && isStill)) Destroy(&Owner());
}

void Health::RemoveEmbeddedObjects() {
    // The list is emptied before anything is destroyed, so a second call finds nothing to destroy
    // twice.
    for (const Ref<SceneObject>& object : std::exchange(_embeddedObjects, {})) Destroy(object);
}

// ---- revival

void Health::RevivalHero() {
    SetCurrentHealth(maxHealth);
    if (!IsHero()) return;
    _deathTime = -10;
    Owner().SetTag(_originalTag);
    if (_character) _character->Revive();
    ShowHealth();
    if (PlayerManager* const players = PlayerManager::Find()) players->SetUpRevivedPlayerContinue(*_unit);
    if (UnitManager* const units = UnitManager::Find()) {
        // EndHero unregisters a hero who falls beside others, but not one who falls alone in a
        // local run. Removing before registering suits both.
        units->RemoveUnit(*_unit);
        units->RegisterUnit(*_unit);
    }
    if (DataManager* const profile = DataManager::Find()) {  // 2 from the first revival on, and never more
        // OnStart added the old share, so it comes off before the new one goes on: 5 becomes 5 - 0
        // + 2 = 7, and at the next revival 7 - 2 + 2 = 7.
        damageBonus -= static_cast<float>(profile->BonusDamageRevival());
        profile->SetBonusDamageRevival(2);
        damageBonus += 2;
    }
    SetRevivalInvulnerability(RevivalInvulnerabilityDuration);
}

// ---- puppets of the other device

void Health::ApplyPuppetState(bool alive, float health, float max) {
    const float before = healthNew;
    if (max > 0) maxHealth = max;
    if (alive) {
        // IsAlive asks for more than 0, so a report of "alive" with health 0 must not leave him
        // dead here.
        healthNew = std::max(health, 0.01f);
        // _puppetAlive remembers the last state, so reviving and dying run on a change and not on
        // every report.
        if (!_puppetAlive) PuppetRevive();
    } else {
        healthNew = 0;
        if (_puppetAlive) PuppetDie();
    }
    if (!IsHero() && controlHealth && healthNew < before && healthNew > 0)
        controlHealth->MinusHealthNew(NormalizedHealth());
}

void Health::PuppetRevive() {
    _puppetAlive = true;
    _deathTime = -10;
    Owner().SetTag(_originalTag);
    if (_colorizer) _colorizer->StopFading();
}

void Health::PuppetDie() {
    _puppetAlive = false;
    healthNew = 0;
    // Starts the clock by which RemoveCorpse clears the body away.
    _deathTime = Time::Now();
    Owner().SetTag("Untagged");
    if (_colorizer) _colorizer->Fade();
    if (IsHero()) return;
    if (_unit && _unit->AI()) _unit->AI()->DeathSound();
    if (UnitManager* const units = UnitManager::Find()) units->RemoveUnit(*_unit);
    PassiveManager* const passives = PassiveManager::Find();
    // Gives coins only. Experience and the other rewards for a kill are dealt out in GiveRewards,
    // which a puppet's death does not pass through.
    if (_character && passives)
        passives->ConsiderSpawningCoin(_character->Position(), dropCoin, percentDropCoin, numCoin, 0);
    dropCoin = false;  // the other device may say that he falls again and again
}

}  // namespace game
