/*
 * Runs as its base state does and adds a vault in the direction faced on entry. After the base
 * step the input decides between leaving, jumping, attacking, dropping and pulling up, and the
 * order of the tests settles which wins when several apply. PullUp reports whether a wall is still
 * ahead; once it is gone, the state ends.
 */
#include "game/moves/getting_about/ledge_grapple_movement_state.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"

namespace game {

void LedgeGrappleMovementState::EnterState(CharacterMovement& character, CharacterInput& input,
                                           CharacterPhysics& physics) {
    MobileMovementState::EnterState(character, input, physics);
    climbingDirection = character.FacingDirection();
}

void LedgeGrappleMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                         float time) {
    MobileMovementState::RunState(character, input, physics, time);
    if (character.CurrentMovementState() != this) return;  // an attack began in that step
    const bool wantsOver = !input.HoldingDown() && (input.HoldingLeft() || input.HoldingRight());
    // The base step has just updated his facing from the input, so turning round ends the vault.
    if (character.FacingDirection() != climbingDirection) {
        character.ExitState();
    } else if (input.PressJump() && time > 0.1f) {  // not the press that brought him here
        ReleaseControl();
        character.TryJump();
    } else if (wantsOver && input.PressPrimary()) {
        Log::Debug("Try attack while ledge grappling");
        character.TryAttack(/*forcedInterrupt*/ true);
    } else if (!wantsOver || input.PressSecondary()) {
        if (input.PressSecondary()) input.ClearAttackInput();
        ReleaseControl();
    } else if (!PullUp(character, time)) {
        ReleaseControl();
        character.ExitState();
    }
}

bool LedgeGrappleMovementState::PullUp(CharacterMovement& character, float time) const {
    RigidBody& torso = *character.Torso();
    const Vec3 v = torso.Velocity();
    // After the first 0.15 seconds a fall is stopped on each step, so he keeps his height even
    // while the hands find nothing to push on.
    if (time > 0.15f && v.y < 0) torso.SetVelocity({v.x, 0, v.z});
    const Vec3 ahead(static_cast<float>(climbingDirection), 0, 0);
    if (character.HasHandNearGround() || character.AreHandsTouchingGround())
        torso.AddForce((Up * 380.0f + ahead * 200.0f) * Time::Delta(), ForceMode::Impulse);
    return character.IsNearWall(ahead, -0.3f, 0.6f);
}

}  // namespace game
