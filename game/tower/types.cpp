#include "game/tower/types.h"

#include "game/audio/effect_sound_bank.h"
#include "game/tower/camera_floor_movement.h"
#include "game/tower/camera_manager.h"
#include "game/tower/elevator.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/fight_waves.h"
#include "game/tower/floor_holder.h"
#include "game/tower/ladder.h"
#include "game/tower/level_generator.h"
#include "game/tower/office_chair.h"
#include "game/tower/player_manager.h"
#include "game/tower/unit_manager.h"

namespace game {

void ListTowerTypes(Types& types) {
    types.Add<CameraFloorMovement>();
    types.Add<CameraManager>();
    types.Add<Elevator>();
    types.Add<EnemyAI>();
    types.Add<FightWaves>();
    types.Add<FloorHolder>();
    types.Add<Ladder>();
    types.Add<LevelGenerator>();
    types.Add<OfficeChair>();
    types.Add<PlayerManager>();
    types.Add<Unit>();
    types.Add<UnitManager>();
}

}  // namespace game
