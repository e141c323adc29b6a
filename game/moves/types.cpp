/*
 * Enters the classes of the moves system in a Types registry that the caller supplies, with one
 * Add call for each class. The entries are of several kinds: movement states, data for animation
 * messages, behaviours of clips, movement triggers, a state manager and the practice room. Nothing
 * is returned or kept here, so the whole effect lies in the registry that was passed in.
 */
#include "game/moves/types.h"

#include "game/audio/effect_sound_bank.h"
#include "game/character/unit.h"
#include "game/combat/damage_data.h"
#include "game/moves/adjust_animation_speed_movement_state.h"
#include "game/moves/alternate_left_right_movement_state.h"
#include "game/moves/alternating_animation_movement_state.h"
#include "game/moves/attacks/ascend_movement_state.h"
#include "game/moves/attacks/charge_forward_movement_movement_state.h"
#include "game/moves/attacks/damage_increase_movement_state.h"
#include "game/moves/attacks/dodging_movement_state.h"
#include "game/moves/attacks/experience_increase_movement_state.h"
#include "game/moves/attacks/fire_gun_movement_state.h"
#include "game/moves/attacks/force_choke_movement_state.h"
#include "game/moves/attacks/human_bullet_movement_state.h"
#include "game/moves/attacks/human_projectile_movement_state.h"
#include "game/moves/attacks/invulnerable_movement_state.h"
#include "game/moves/attacks/punch_movement_state.h"
#include "game/moves/attacks/reload_movement_state.h"
#include "game/moves/attacks/teleport_movement_state.h"
#include "game/moves/clips/alter_animation_speed.h"
#include "game/moves/clips/animation_message_data.h"
#include "game/moves/clips/animation_message_speach_data.h"
#include "game/moves/clips/play_animation.h"
#include "game/moves/clips/send_animation_messages.h"
#include "game/moves/dancing_movement_state.h"
#include "game/moves/enemy_movement_trigger.h"
#include "game/moves/exercise_movement_state.h"
#include "game/moves/getting_about/air_swimming_movement_state.h"
#include "game/moves/getting_about/climbing_movement_state.h"
#include "game/moves/getting_about/falling_movement_state.h"
#include "game/moves/getting_about/ledge_grapple_movement_state.h"
#include "game/moves/getting_about/mobile_movement_state_diagonal.h"
#include "game/moves/getting_about/move_in_xz_movement_state.h"
#include "game/moves/getting_about/move_in_z_movement_state.h"
#include "game/moves/getting_about/rolling_movement_state.h"
#include "game/moves/getting_about/turn_around_movement_state.h"
#include "game/moves/getting_about/wall_climb_movement_state.h"
#include "game/moves/hurt/choking_movement_state.h"
#include "game/moves/hurt/death_movement_state.h"
#include "game/moves/hurt/fake_death_movement_state.h"
#include "game/moves/hurt/get_up_movement_state.h"
#include "game/moves/hurt/slapped_movement_state.h"
#include "game/moves/hurt/staggered_movement_state.h"
#include "game/moves/hurt/struggle_to_balance_movement_state.h"
#include "game/moves/hurt/thrown_movement_state.h"
#include "game/moves/movement_state_manager.h"
#include "game/moves/player_movement_trigger.h"
#include "game/moves/practice_room.h"
#include "game/moves/relay_movement_state.h"
#include "game/moves/sit_on_chair_movement_state.h"
#include "game/tower/props/office_chair.h"

namespace game {

// Runs straight through without a condition, so every call names the same classes in the same
// order. They stand alphabetically, capitals before small letters, and not by folder as the
// includes do: PlayAnimation precedes PlayerMovementTrigger because "A" sorts before "e". Keeping
// to this order makes a missing or doubled entry easy to spot. The compiler does not compare the
// list with the includes: a class whose header is included but which has no line here still
// compiles and is simply not entered.
void ListMovesTypes(Types& types) {
    types.Add<AdjustAnimationSpeedMovementState>();
    types.Add<AirSwimmingMovementState>();
    // Not a second entry for AdjustAnimationSpeedMovementState: this is a class of its own, from
    // the clips folder, and both lines are needed.
    types.Add<AlterAnimationSpeed>();
    types.Add<AlternateLeftRightMovementState>();
    types.Add<AlternatingAnimationMovementState>();
    types.Add<AnimationMessageData>();
    // No header above bears the name of this class, so its declaration arrives through one of the
    // others. The same holds for CharacterMovementState, MobileMovementState,
    // SlowMovementMovementState, StunnedMovementState and TemporaryMovementState. An include that
    // seems to serve a single entry may therefore carry a second one, and dropping it can break a
    // line further down.
    types.Add<AnimationMessageForcesData>();
    types.Add<AnimationMessageSpeachData>();
    types.Add<AscendMovementState>();
    types.Add<CharacterMovementState>();
    types.Add<ChargeForwardMovementMovementState>();
    types.Add<ChokingMovementState>();
    types.Add<ClimbingMovementState>();
    types.Add<DamageIncreaseMovementState>();
    types.Add<DancingMovementState>();
    types.Add<DeathMovementState>();
    types.Add<DodgingMovementState>();
    types.Add<EnemyMovementTrigger>();
    types.Add<ExerciseMovementState>();
    types.Add<ExperienceIncreaseMovementState>();
    types.Add<FakeDeathMovementState>();
    types.Add<FallingMovementState>();
    types.Add<FireGunMovementState>();
    types.Add<ForceChokeMovementState>();
    types.Add<GetUpMovementState>();
    types.Add<HumanBulletMovementState>();
    types.Add<HumanProjectileMovementState>();
    types.Add<InvulnerableMovementState>();
    types.Add<LedgeGrappleMovementState>();
    types.Add<MobileMovementState>();
    // Entered apart from MobileMovementState, since a template argument names exactly one class
    // and brings in no related one.
    types.Add<MobileMovementStateDiagonal>();
    types.Add<MoveInXZMovementState>();
    types.Add<MoveInZMovementState>();
    types.Add<MovementStateManager>();
    types.Add<PlayAnimation>();
    types.Add<PlayerMovementTrigger>();
    types.Add<PracticeRoom>();
    types.Add<PunchMovementState>();
    types.Add<RelayMovementState>();
    types.Add<ReloadMovementState>();
    types.Add<RollingMovementState>();
    types.Add<SendAnimationMessages>();
    types.Add<SitOnChairMovementState>();
    types.Add<SlappedMovementState>();
    types.Add<SlowMovementMovementState>();
    types.Add<StaggeredMovementState>();
    types.Add<StruggleToBalanceMovementState>();
    types.Add<StunnedMovementState>();
    types.Add<TeleportMovementState>();
    types.Add<TemporaryMovementState>();
    types.Add<ThrownMovementState>();
    types.Add<TurnAroundMovementState>();
    types.Add<WallClimbMovementState>();
}

}  // namespace game
