// Sends more people out of a floor's elevator on request.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

class EnemySpawner : public SingletonBehaviour<EnemySpawner> {
    DESIGNED(EnemySpawner)
public:
    void SpawnBonusWave(FloorHolder& /*floor*/, int /*count*/) {}
    void SpawnNeutralWave(FloorHolder& /*floor*/, int /*count*/) {}
};

}  // namespace game
