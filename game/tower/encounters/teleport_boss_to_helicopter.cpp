/*
 * Watches for a hero to reach the boss's storey and then asks the helicopter to fetch this
 * character. The look is taken at intervals, and the request is made at most once.
 */
#include "game/tower/encounters/teleport_boss_to_helicopter.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/tower/encounters/boss_helicopter.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

static constexpr float Period = 0.15f;

void TeleportBossToHelicopter::OnStart() {
    _character = GetComponent<CharacterMovement>();
    _health = GetComponent<Health>();
    // The 0.1 keeps a boss placed a hair below the base of his storey from being counted to the
    // one beneath.
    _bossFloor = FloorToInt((Owner().Position().y + 0.1f) / FloorHolder::StoreyHeight);
    _checkCounter = Period * Random::Unit();
}

void TeleportBossToHelicopter::OnFrame() {
    if (_heroHasReachedBoss || (_checkCounter += Time::Delta()) < Period) return;
    // Subtracted, not set to zero, so the excess counts towards the next check: 0.16 leaves 0.01.
    _checkCounter -= Period;
    UnitManager* const units = UnitManager::Find();
    const Unit* const hero = units ? units->GetHighestHero() : nullptr;
    if (!hero || hero->Floor() < _bossFloor) return;
    // Set before the helicopter is looked for: if there is none, or the boss is dead by now, no
    // later check tries again.
    _heroHasReachedBoss = true;
    BossHelicopter* const helicopter = BossHelicopter::Find();
    if (helicopter && _character && _health && _health->IsAlive()) helicopter->TeleportToHelicopter(*_character);
}

}  // namespace game
