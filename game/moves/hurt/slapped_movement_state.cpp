/*
 * Weakens the force that turns the character to his facing side, then lets it grow back while the
 * stun of the base state runs on.
 */
#include "game/moves/hurt/slapped_movement_state.h"

#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"
#include "game/combat/health.h"

namespace game {

void SlappedMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    StunnedMovementState::EnterState(character, input, physics);
    // After the base entry, so that this value is the one that stands.
    physics.SetFacingForceM(minFacingDirection);
}

void SlappedMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                    float time) {
    if (time > 0.34f) {
        // Looked at once, in the first step after 0.34 seconds.
        if (!std::exchange(_checkedCharacter, true) && character.Health() && character.Health()->maxHealth > 3 &&
            character.Health()->IsAlive())
            physics.SetLegCorrection(true);
        // Towards the asset's own value: the copy's may be sinking at the same time.
        const float full = prefab ? prefab->facingDirectionM : facingDirectionM;
        // Back at full after about 0.67 seconds. From 0 to 1, it stands at 0.48 after half a
        // second.
        physics.SetFacingForceM(minFacingDirection + Clamp01((time - 0.34f) * 3) * (full - minFacingDirection));
    }
    // Last, because the base may end the state, and because its own sinking facing force is meant
    // to win.
    StunnedMovementState::RunState(character, input, physics, time);
}

}  // namespace game
