/*
 * Hands the component classes of a fighter and his surroundings to the type registry that the
 * caller passes in. The work is one run of Add calls, one class to each, with no condition and no
 * state kept between calls. The classes come in by their headers above, some through another
 * class's header, and a second group of headers supplies what their fields point to. A new
 * component of this kind therefore needs two changes: its header among the includes and its own
 * line in the list.
 */
#include "game/character/types.h"

#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/contact/assign_character_layers.h"
#include "game/character/contact/consider_sticking_body_part.h"
#include "game/character/contact/feet_versus_one_way_platforms.h"
#include "game/character/contact/guarantee_climbing_ladder.h"
#include "game/character/contact/hand_grabber.h"
#include "game/character/contact/ignore_collider.h"
#include "game/character/contact/ignore_collider_groups.h"
#include "game/character/contact/ignore_ground_overlaps.h"
#include "game/character/contact/ignore_overlapping_colliders.h"
#include "game/character/contact/reduce_stickiness_over_time.h"
#include "game/character/contact/save_character_from_dematerialization.h"
#include "game/character/contact/stick_body_part_to_wall.h"
#include "game/character/control_hero.h"
#include "game/character/enemy_input.h"
#include "game/character/follow/face_target.h"
#include "game/character/follow/follow_animation.h"
#include "game/character/follow/follow_animation_facing.h"
#include "game/character/follow/follow_at_offset.h"
#include "game/character/follow/follow_rigidbody.h"
#include "game/character/follow/follow_rotation.h"
#include "game/character/follow/follow_transform.h"
#include "game/character/forces/add_force_for_time.h"
#include "game/character/forces/add_torque_for_time.h"
#include "game/character/forces/boost_at_low_time_scale.h"
#include "game/character/forces/limit_fall_speed.h"
#include "game/character/forces/slow_for_time.h"
#include "game/character/off_screen/destroy_at_edge_of_screen.h"
#include "game/character/off_screen/disable_renderers_off_screen.h"
#include "game/character/off_screen/freeze_character_off_screen.h"
#include "game/character/off_screen/set_kinematic_off_screen.h"
#include "game/character/place/hold_in_position.h"
#include "game/character/place/hold_in_x_range.h"
#include "game/character/place/hold_in_z_position_and_rotation.h"
#include "game/character/place/keep_on_z_plane.h"
#include "game/character/place/lerp_to_z_position.h"
#include "game/character/player_input.h"
#include "game/character/posture/character_foot.h"
#include "game/character/posture/hold_upright.h"
#include "game/character/posture/increase_joint_drive.h"
#include "game/character/posture/leg_correction.h"
#include "game/character/posture/lock_torso_height.h"
#include "game/character/posture/maintain_height.h"
#include "game/character/posture/seated_facing.h"
#include "game/character/posture/set_center_of_mass.h"
#include "game/character/posture/shift_joint_pivot.h"
#include "game/character/posture/start_seated.h"
#include "game/character/resize_physics_character.h"
#include "game/character/unit_manager.h"
// What the fields of these refer to:
#include "game/audio/effect_sound_bank.h"
#include "game/combat/collision_damager.h"
#include "game/combat/sounds/body_part_sound.h"
#include "game/combat/sounds/impact_floor_sounds.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/props/office_chair.h"

namespace game {

// The registry belongs to the caller and is only added to, so nothing has to be released or undone
// here. The lines stand in alphabetical order of the class names, which makes a missing or doubled
// entry easy to spot; keep to it when adding one.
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
    // Of its fields DESIGNED names only _extraDamageFromSize. The sizes, the time left and the
    // recorded scales are working state that starts from the defaults in the class.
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
    // Unit has no include of its own above: it comes in through unit_manager.h, which includes
    // unit.h. DESIGNED names its faction, isBoss and numLadder, and Unit::OnCreate may still
    // replace the last of them.
    types.Add<Unit>();
    // Listed after Unit, though its class has the lower CallOrder, -50 against -5. That constant,
    // not the place in this list, states that the manager comes before the units that register
    // with it.
    types.Add<UnitManager>();
}

}  // namespace game
