#include "game/moves/types.h"

#include "game/audio/effect_sound_bank.h"
#include "game/combat/damage_data.h"
#include "game/moves/air_swimming_movement_state.h"
#include "game/moves/animation_message_data.h"
#include "game/moves/charge_forward_movement_movement_state.h"
#include "game/moves/choking_movement_state.h"
#include "game/moves/climbing_movement_state.h"
#include "game/moves/death_movement_state.h"
#include "game/moves/dodging_movement_state.h"
#include "game/moves/fake_death_movement_state.h"
#include "game/moves/falling_movement_state.h"
#include "game/moves/get_up_movement_state.h"
#include "game/moves/ledge_grapple_movement_state.h"
#include "game/moves/mobile_movement_state_diagonal.h"
#include "game/moves/move_in_xz_movement_state.h"
#include "game/moves/move_in_z_movement_state.h"
#include "game/moves/punch_movement_state.h"
#include "game/moves/relay_movement_state.h"
#include "game/moves/rolling_movement_state.h"
#include "game/moves/send_animation_messages.h"
#include "game/moves/sit_on_chair_movement_state.h"
#include "game/moves/slapped_movement_state.h"
#include "game/moves/staggered_movement_state.h"
#include "game/moves/struggle_to_balance_movement_state.h"
#include "game/moves/thrown_movement_state.h"
#include "game/moves/turn_around_movement_state.h"
#include "game/moves/wall_climb_movement_state.h"

namespace game {

void ListMovesTypes(Types& types) {
    types.Add<AirSwimmingMovementState>();
    types.Add<AnimationMessageData>();
    types.Add<AnimationMessageForcesData>();
    types.Add<CharacterMovementState>();
    types.Add<ChargeForwardMovementMovementState>();
    types.Add<ChokingMovementState>();
    types.Add<ClimbingMovementState>();
    types.Add<DeathMovementState>();
    types.Add<DodgingMovementState>();
    types.Add<FakeDeathMovementState>();
    types.Add<FallingMovementState>();
    types.Add<GetUpMovementState>();
    types.Add<LedgeGrappleMovementState>();
    types.Add<MobileMovementState>();
    types.Add<MobileMovementStateDiagonal>();
    types.Add<MoveInXZMovementState>();
    types.Add<MoveInZMovementState>();
    types.Add<PunchMovementState>();
    types.Add<RelayMovementState>();
    types.Add<RollingMovementState>();
    types.Add<SendAnimationMessages>();
    types.Add<SitOnChairMovementState>();
    types.Add<SlappedMovementState>();
    types.Add<SlowMovementMovementState>();
    types.Add<StaggeredMovementState>();
    types.Add<StruggleToBalanceMovementState>();
    types.Add<StunnedMovementState>();
    types.Add<TemporaryMovementState>();
    types.Add<ThrownMovementState>();
    types.Add<TurnAroundMovementState>();
    types.Add<WallClimbMovementState>();
}

}  // namespace game
