#include "game/character/types.h"

#include "game/character/add_force_for_time.h"
#include "game/character/add_torque_for_time.h"
#include "game/character/assign_character_layers.h"
#include "game/character/boost_at_low_time_scale.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/control_hero.h"
#include "game/character/enemy_input.h"
#include "game/character/face_target.h"
#include "game/character/follow_animation.h"
#include "game/character/follow_animation_facing.h"
#include "game/character/follow_at_offset.h"
#include "game/character/follow_rigidbody.h"
#include "game/character/follow_rotation.h"
#include "game/character/follow_transform.h"
#include "game/character/hold_upright.h"
#include "game/character/ignore_collider.h"
#include "game/character/ignore_collider_groups.h"
#include "game/character/ignore_ground_overlaps.h"
#include "game/character/ignore_overlapping_colliders.h"
#include "game/character/keep_on_z_plane.h"
#include "game/character/leg_correction.h"
#include "game/character/limit_fall_speed.h"
#include "game/character/lock_torso_height.h"
#include "game/character/maintain_height.h"
#include "game/character/player_input.h"
#include "game/character/slow_for_time.h"
#include "game/character/unit_manager.h"
// What the fields of these refer to:
#include "game/audio/effect_sound_bank.h"
#include "game/combat/body_part_sound.h"
#include "game/combat/collision_damager.h"
#include "game/combat/impact_floor_sounds.h"
#include "game/moves/character_movement_state.h"

namespace game {

void ListCharacterTypes(Types& types) {
    types.Add<AddForceForTime>();
    types.Add<AddTorqueForTime>();
    types.Add<AssignCharacterLayers>();
    types.Add<BoostAtLowTimeScale>();
    types.Add<CharacterMovement>();
    types.Add<CharacterPhysics>();
    types.Add<ControlHero>();
    types.Add<EnemyInput>();
    types.Add<FaceTarget>();
    types.Add<FollowAnimation>();
    types.Add<FollowAnimationFacing>();
    types.Add<FollowAtOffset>();
    types.Add<FollowRigidbody>();
    types.Add<FollowRotation>();
    types.Add<FollowTransform>();
    types.Add<HoldUpright>();
    types.Add<IgnoreCollider>();
    types.Add<IgnoreColliderGroups>();
    types.Add<IgnoreGroundOverlaps>();
    types.Add<IgnoreOverlappingColliders>();
    types.Add<KeepOnZPlane>();
    types.Add<LegCorrection>();
    types.Add<LimitFallSpeed>();
    types.Add<LockTorsoHeight>();
    types.Add<MaintainHeight>();
    types.Add<PlayerInput>();
    types.Add<SlowAngularVelocityForTime>();
    types.Add<SlowXForTime>();
    types.Add<Unit>();
    types.Add<UnitManager>();
}

}  // namespace game
