/*
 * Adds itself to the EnemySpawner's list of spawn points at the start, if there is a spawner.
 */
#include "game/tower/waves/enemy_spawn_point.h"

#include "game/tower/elevator/elevator.h"
#include "game/tower/waves/enemy_spawner.h"

namespace game {

void EnemySpawnPoint::OnStart() {
    if (EnemySpawner* const enemies = EnemySpawner::Find()) enemies->RegisterSpawnPoint(*this);
}

}  // namespace game
