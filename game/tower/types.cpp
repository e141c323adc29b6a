#include "game/tower/types.h"

#include "engine/text/font.h"
#include "engine/ui/text_in_world.h"
#include "game/audio/effect_sound_bank.h"
#include "game/character/character_movement.h"
#include "game/combat/damage_data.h"
#include "game/combat/health.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/camera/camera_xz_follow.h"
#include "game/tower/camera/scale_camera_new.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/elevator/elevator_controller.h"
#include "game/tower/elevator/elevator_enter_button_ui.h"
#include "game/tower/elevator/elevator_enter_key_hint.h"
#include "game/tower/elevator/elevator_enter_trigger.h"
#include "game/tower/elevator/elevator_open_trigger.h"
#include "game/tower/elevator/promotion_door.h"
#include "game/tower/elevator/reset_to_elevator.h"
#include "game/tower/elevator/teleport_player_to_highest_elevator.h"
#include "game/tower/elevator/trigger_door.h"
#include "game/tower/encounters/boss_helicopter.h"
#include "game/tower/encounters/teleport_boss_to_helicopter.h"
#include "game/tower/encounters/window_washing_platform.h"
#include "game/tower/encounters/zombie_pile.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/enemies/path_finding_rescan.h"
#include "game/tower/enemies/wait_until_player_arrives.h"
#include "game/tower/floors/activate_based_on_difficulty.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/floors/floor_info.h"
#include "game/tower/floors/hide_for_chapter.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/player_manager.h"
#include "game/tower/props/chair_manager.h"
#include "game/tower/props/glass_shatter.h"
#include "game/tower/props/ladder.h"
#include "game/tower/props/office_chair.h"
#include "game/tower/props/office_table.h"
#include "game/tower/scenery/auto_rotate.h"
#include "game/tower/scenery/destroy_after_time.h"
#include "game/tower/scenery/destroy_with_other_object.h"
#include "game/tower/scenery/sky_by_height.h"
#include "game/tower/waves/delayed_spawn_enemies.h"
#include "game/tower/waves/enemy_spawn_point.h"
#include "game/tower/waves/enemy_spawner.h"
#include "game/tower/waves/enemy_type.h"
#include "game/tower/waves/spawn_waves_of_enemies.h"
#include "game/tower/waves/thing_spawner.h"

namespace game {

void ListTowerTypes(Types& types) {
    types.Add<ActivateBasedOnDifficulty>();
    types.Add<AutoRotate>();
    types.Add<BossHelicopter>();
    types.Add<CameraFloorMovement>();
    types.Add<CameraManager>();
    types.Add<ChairManager>();
    types.Add<CameraXZFollow>();
    types.Add<DelayedSpawnEnemies>();
    types.Add<DestroyAfterTime>();
    types.Add<DestroyWithOtherObject>();
    types.Add<Elevator>();
    types.Add<ElevatorController>();
    types.Add<ElevatorEnterButtonUI>();
    types.Add<ElevatorEnterKeyHint>();
    types.Add<ElevatorEnterTrigger>();
    types.Add<ElevatorOpenTrigger>();
    types.Add<EnemyAI>();
    types.Add<EnemySpawnPoint>();
    types.Add<EnemySpawner>();
    types.Add<EnemyType>();
    types.Add<FloorHolder>();
    types.Add<FloorInfo>();
    types.Add<GlassShatter>();
    types.Add<HideForChapter>();
    types.Add<Ladder>();
    types.Add<LevelGenerator>();
    types.Add<OfficeChair>();
    types.Add<OfficeTable>();
    types.Add<PathFindingRescan>();
    types.Add<PlayerManager>();
    types.Add<PromotionDoor>();
    types.Add<ResetToElevator>();
    types.Add<ScaleCameraNew>();
    types.Add<SkyByHeight>();
    types.Add<SpawnWavesOfEnemies>();
    types.Add<TeleportBossToHelicopter>();
    types.Add<TeleportPlayerToHighestElevator>();
    types.Add<ThingSpawner>();
    types.Add<TriggerDoor>();
    types.Add<WaitUntilPlayerArrives>();
    types.Add<WindowWashingPlatform>();
    types.Add<ZombiePile>();
}

}  // namespace game
