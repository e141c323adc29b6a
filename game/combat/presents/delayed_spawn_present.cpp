/*
 * Asks PresentSpawner for a single present once a living hero has spent _delay seconds on this
 * storey.
 */
#include "game/combat/presents/delayed_spawn_present.h"

#include "engine/core/time.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/combat/presents/present_spawner.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

void DelayedSpawnPresent::OnStart() {
    _floor = FloorToInt(Owner().Position().y / FloorHolder::StoreyHeight);
}

void DelayedSpawnPresent::OnFrame() {
    const Unit* const hero = UnitManager::FindHero();
    // Time away or dead is not counted, but what was counted is kept: with a delay of 14, ten
    // seconds now and four after coming back are enough.
    if (_spawnedPresent || !hero || hero->Floor() != _floor || !hero->IsAlive()) return;
    if (_onlySpawnIfSeriouslyHurt && !hero->Health()->IsSeriouslyHurt()) SetEnabled(false);
    _delay -= Time::Delta();
    if (_delay > 0) return;
    _spawnedPresent = true;
    if (PresentSpawner* const presents = PresentSpawner::Find())
        presents->SpawnPresent(GetComponent<FloorHolder>(), _forceSpawnHealth);
}

}  // namespace game
