#include "game/tower/types.h"

#include "game/audio/effect_sound_bank.h"
#include "game/combat/damage_data.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/camera/fight_framing.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/enemies/bowls_over.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/player_manager.h"
#include "game/tower/props/chair_manager.h"
#include "game/tower/props/ladder.h"
#include "game/tower/props/loose_thing.h"
#include "game/tower/props/office_chair.h"
#include "game/tower/props/office_table.h"
#include "game/tower/scenery/destroy_after_time.h"
#include "game/tower/waves/entrance.h"
#include "game/tower/waves/fight_waves.h"
#include "game/tower/waves/walk_out_movement_state.h"

namespace game {

void ListTowerTypes(Types& types) {
    types.Add<BowlsOver>();
    types.Add<CameraFloorMovement>();
    types.Add<CameraManager>();
    types.Add<ChairManager>();
    types.Add<DestroyAfterTime>();
    types.Add<Elevator>();
    types.Add<EnemyAI>();
    types.Add<Entrance>();
    types.Add<FightFraming>();
    types.Add<FightWaves>();
    types.Add<FloorHolder>();
    types.Add<Ladder>();
    types.Add<LevelGenerator>();
    types.Add<LooseThing>();
    types.Add<OfficeChair>();
    types.Add<OfficeTable>();
    types.Add<PlayerManager>();
    types.Add<WalkOutMovementState>();
}

}  // namespace game
