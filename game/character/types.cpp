#include "game/character/types.h"

#include "game/character/add_force_for_time.h"
#include "game/character/add_torque_for_time.h"
#include "game/character/assign_character_layers.h"
#include "game/character/boost_at_low_time_scale.h"
#include "game/character/character_foot.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/consider_sticking_body_part.h"
#include "game/character/control_hero.h"
#include "game/character/destroy_at_edge_of_screen.h"
#include "game/character/disable_renderers_off_screen.h"
#include "game/character/enemy_input.h"
#include "game/character/face_target.h"
#include "game/character/feet_versus_one_way_platforms.h"
#include "game/character/follow_animation.h"
#include "game/character/follow_animation_facing.h"
#include "game/character/follow_at_offset.h"
#include "game/character/follow_rigidbody.h"
#include "game/character/follow_rotation.h"
#include "game/character/follow_transform.h"
#include "game/character/freeze_character_off_screen.h"
#include "game/character/guarantee_climbing_ladder.h"
#include "game/character/hand_grabber.h"
#include "game/character/hold_in_position.h"
#include "game/character/hold_in_x_range.h"
#include "game/character/hold_in_z_position_and_rotation.h"
#include "game/character/hold_upright.h"
#include "game/character/ignore_collider.h"
#include "game/character/ignore_collider_groups.h"
#include "game/character/ignore_ground_overlaps.h"
#include "game/character/ignore_overlapping_colliders.h"
#include "game/character/increase_joint_drive.h"
#include "game/character/keep_on_z_plane.h"
#include "game/character/leg_correction.h"
#include "game/character/lerp_to_z_position.h"
#include "game/character/limit_fall_speed.h"
#include "game/character/lock_torso_height.h"
#include "game/character/maintain_height.h"
#include "game/character/player_input.h"
#include "game/character/reduce_stickiness_over_time.h"
#include "game/character/resize_physics_character.h"
#include "game/character/save_character_from_dematerialization.h"
#include "game/character/seated_facing.h"
#include "game/character/set_center_of_mass.h"
#include "game/character/set_kinematic_off_screen.h"
#include "game/character/shift_joint_pivot.h"
#include "game/character/slow_for_time.h"
#include "game/character/start_seated.h"
#include "game/character/stick_body_part_to_wall.h"
#include "game/character/unit_manager.h"
// What the fields of these refer to:
#include "game/audio/effect_sound_bank.h"
#include "game/combat/body_part_sound.h"
#include "game/combat/collision_damager.h"
#include "game/combat/impact_floor_sounds.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/props/office_chair.h"

namespace game {

void ListCharacterTypes(Types& types) {
    types.Add<AddForceForTime>();
    types.Add<AddTorqueForTime>();
    types.Add<AssignCharacterLayers>();
    types.Add<BoostAtLowTimeScale>();
    types.Add<CharacterFoot>();
    types.Add<CharacterMovement>();
    types.Add<CharacterPhysics>();
    types.Add<ConsiderStickingBodyPart>();
    types.Add<ControlHero>();
    types.Add<DestroyAtEdgeOfScreen>();
    types.Add<DisableRenderersOffScreen>();
    types.Add<EnemyInput>();
    types.Add<FaceTarget>();
    types.Add<FeetVersusOneWayPlatforms>();
    types.Add<FollowAnimation>();
    types.Add<FollowAnimationFacing>();
    types.Add<FollowAtOffset>();
    types.Add<FollowRigidbody>();
    types.Add<FollowRotation>();
    types.Add<FollowTransform>();
    types.Add<FreezeCharacterOffScreen>();
    types.Add<GuaranteeClimbingLadder>();
    types.Add<HandGrabber>();
    types.Add<HoldInPosition>();
    types.Add<HoldInXRange>();
    types.Add<HoldInZPositionAndRotation>();
    types.Add<HoldUpright>();
    types.Add<IgnoreCollider>();
    types.Add<IgnoreColliderGroups>();
    types.Add<IgnoreGroundOverlaps>();
    types.Add<IgnoreOverlappingColliders>();
    types.Add<IncreaseJointDrive>();
    types.Add<KeepOnZPlane>();
    types.Add<LegCorrection>();
    types.Add<LerpToZPosition>();
    types.Add<LimitFallSpeed>();
    types.Add<LockTorsoHeight>();
    types.Add<MaintainHeight>();
    types.Add<PlayerInput>();
    types.Add<ReduceStickinessOverTime>();
    types.Add<ResizePhysicsCharacter>();
    types.Add<SaveCharacterFromDematerialization>();
    types.Add<SeatedFacing>();
    types.Add<SetCenterOfMass>();
    types.Add<SetKinematicOffScreen>();
    types.Add<ShiftJointPivot>();
    types.Add<SlowAngularVelocityForTime>();
    types.Add<SlowXForTime>();
    types.Add<StartSeated>();
    types.Add<StickBodyPartToWall>();
    types.Add<Unit>();
    types.Add<UnitManager>();
}

}  // namespace game
