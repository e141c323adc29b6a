#include "game/tower/waves/enemy_spawn_point.h"

#include "game/tower/elevator/elevator.h"
#include "game/tower/waves/enemy_spawner.h"

namespace game {

void EnemySpawnPoint::OnStart() {
    if (EnemySpawner::HasInstance()) EnemySpawner::Instance()->RegisterSpawnPoint(*this);
}

}  // namespace game
