/*
 * Hands the tower's component and asset types to a Types collection, one Add call for each.
 * ListTowerTypes gets the collection to fill from its caller and keeps nothing itself. A new type
 * needs two edits here: its header among the includes and its line in the list. Some includes have
 * no line below, such as the one for EffectSoundBank: enemy_type.h only declares that class
 * although one of its designed fields refers to it, and the full header stands here beside it.
 */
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
#include "game/tower/enemies/fetch_strays.h"
#include "game/tower/enemies/path_finding_rescan.h"
#include "game/tower/enemies/wait_until_player_arrives.h"
#include "game/tower/floors/activate_based_on_difficulty.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/floors/floor_info.h"
#include "game/tower/floors/hide_for_chapter.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/player_manager.h"
#include "game/tower/props/bonus_chest.h"
#include "game/tower/props/breakable_prop.h"
#include "game/tower/props/chair_manager.h"
#include "game/tower/props/glass_shatter.h"
#include "game/tower/props/hatch.h"
#include "game/tower/props/ladder.h"
#include "game/tower/props/office_chair.h"
#include "game/tower/props/office_table.h"
#include "game/tower/scenery/auto_rotate.h"
#include "game/tower/scenery/billboard.h"
#include "game/tower/scenery/cloud.h"
#include "game/tower/scenery/cloud_controller.h"
#include "game/tower/scenery/colors_controller.h"
#include "game/tower/scenery/deparent.h"
#include "game/tower/scenery/destroy_after_time.h"
#include "game/tower/scenery/destroy_object_new.h"
#include "game/tower/scenery/destroy_on_animation_complete.h"
#include "game/tower/scenery/destroy_with_other_object.h"
#include "game/tower/scenery/grow_to_scale.h"
#include "game/tower/scenery/hanging_lamp.h"
#include "game/tower/scenery/hide_renderer.h"
#include "game/tower/scenery/light_color_switcher.h"
#include "game/tower/scenery/light_flicker.h"
#include "game/tower/scenery/looping_car.h"
#include "game/tower/scenery/poster.h"
#include "game/tower/scenery/random_rotation.h"
#include "game/tower/scenery/rotation_wobble.h"
#include "game/tower/scenery/scale_to_curve.h"
#include "game/tower/scenery/set_new_parent.h"
#include "game/tower/scenery/shrink_after_time.h"
#include "game/tower/scenery/sky_by_height.h"
#include "game/tower/scenery/sound_to_curve.h"
#include "game/tower/scenery/speaker.h"
#include "game/tower/scenery/storm_system.h"
#include "game/tower/scenery/trail_smoother.h"
#include "game/tower/waves/delayed_spawn_enemies.h"
#include "game/tower/waves/enemy_spawn_point.h"
#include "game/tower/waves/enemy_spawner.h"
#include "game/tower/waves/enemy_type.h"
#include "game/tower/waves/spawn_waves_of_enemies.h"
#include "game/tower/waves/thing_spawner.h"

namespace game {

// The lines run by alphabet without regard to case, which is why EnemySpawner stands before
// EnemySpawnPoint. Each type has one line; keeping the order makes a missing or doubled one easy
// to see.
void ListTowerTypes(Types& types) {
    types.Add<ActivateBasedOnDifficulty>();
    types.Add<AutoRotate>();
    types.Add<Billboard>();
    types.Add<BonusChest>();
    types.Add<BossHelicopter>();
    types.Add<BreakableProp>();
    types.Add<CameraFloorMovement>();
    types.Add<CameraManager>();
    types.Add<CameraXZFollow>();
    types.Add<ChairManager>();
    types.Add<Cloud>();
    types.Add<CloudController>();
    types.Add<ColorsController>();
    // No header included above is named after this type; its declaration comes in with one of the
    // others.
    types.Add<ColorsProfile>();
    // DESIGNED leaves out its counters and its EnemyStats: they start from the values in the
    // header, and the stats are replaced by a call to Setup.
    types.Add<DelayedSpawnEnemies>();
    types.Add<Deparent>();
    types.Add<DestroyAfterTime>();
    types.Add<DestroyObjectNew>();
    types.Add<DestroyOnAnimationComplete>();
    types.Add<DestroyWithOtherObject>();
    types.Add<Elevator>();
    types.Add<ElevatorController>();
    types.Add<ElevatorEnterButtonUI>();
    types.Add<ElevatorEnterKeyHint>();
    types.Add<ElevatorEnterTrigger>();
    types.Add<ElevatorOpenTrigger>();
    types.Add<EnemyAI>();
    // A SingletonBehaviour: the spawn points look it up with Find() and do without it when there
    // is none.
    types.Add<EnemySpawner>();
    // Its elevator is a designed field, while its place in the spawner's list is taken at run
    // time, in OnStart.
    types.Add<EnemySpawnPoint>();
    // A ScriptableEnum and not a Component, so the list isn't for components alone. EnemyWaveData
    // and SpawnLocationTypeSpritePair from the same header have DESIGNED lines too, but they are
    // plain structs and are not added here.
    types.Add<EnemyType>();
    types.Add<FetchStrays>();
    types.Add<FloorHolder>();
    types.Add<FloorInfo>();
    types.Add<GlassShatter>();
    types.Add<GrowToScale>();
    types.Add<HangingLamp>();
    types.Add<Hatch>();
    types.Add<HideForChapter>();
    types.Add<HideRenderer>();
    types.Add<Ladder>();
    types.Add<LevelGenerator>();
    types.Add<LightColorSwitcher>();
    types.Add<LightFlicker>();
    types.Add<LoopingCar>();
    types.Add<OfficeChair>();
    types.Add<OfficeTable>();
    types.Add<PathFindingRescan>();
    types.Add<PlayerManager>();
    types.Add<Poster>();
    types.Add<PromotionDoor>();
    types.Add<RandomRotation>();
    types.Add<ResetToElevator>();
    types.Add<RotationWobble>();
    types.Add<ScaleCameraNew>();
    types.Add<ScaleToCurve>();
    types.Add<SetNewParent>();
    types.Add<ShrinkAfterTime>();
    types.Add<SkyByHeight>();
    types.Add<SoundToCurve>();
    types.Add<SpawnWavesOfEnemies>();
    types.Add<Speaker>();
    // The strikes, the lighting and the frequency are designed; the counters are not, and one of
    // them gets a random start in OnStart.
    types.Add<StormSystem>();
    types.Add<TeleportBossToHelicopter>();
    types.Add<TeleportPlayerToHighestElevator>();
    types.Add<ThingSpawner>();
    // Has no designed fields: it gets its Trail from GetComponent in OnStart, so it belongs on the
    // object that bears the trail.
    types.Add<TrailSmoother>();
    types.Add<TriggerDoor>();
    types.Add<WaitUntilPlayerArrives>();
    types.Add<WindowWashingPlatform>();
    types.Add<ZombiePile>();
}

}  // namespace game
