/*
 * On start a spawn point finds the floor among its parents and registers itself with
 * PresentSpawner, which chooses between such points.
 */
#include "game/combat/presents/bonus_present_spawn_point.h"

#include "game/combat/presents/present_spawner.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

void BonusPresentSpawnPoint::OnStart() {
    _floorHolder = GetComponentInParents<game::FloorHolder>();
    if (PresentSpawner* const presents = PresentSpawner::Find()) presents->RegisterPresentSpawnPoint(*this);
}

}  // namespace game
