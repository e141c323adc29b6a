/*
 * Lets the body come to rest, freezes it, and wakes it when the character's own AI has a target.
 * The _frozen flag ties RunState and ExitState together: what was frozen here is released on
 * leaving.
 */
#include "game/moves/hurt/fake_death_movement_state.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/character_input.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/forces/body_forces.h"
#include "game/tower/enemies/enemy_ai.h"

namespace game {

void FakeDeathMovementState::EnterState(CharacterMovement& character, CharacterInput& input,
                                        CharacterPhysics& physics) {
    CharacterMovementState::EnterState(character, input, physics);
    if (slowForTime > 0) BrakeTrunk(character, 0.7f, 0.7f);
}

void FakeDeathMovementState::RunState(CharacterMovement& character, CharacterInput&, CharacterPhysics& physics,
                                      float time) {
    // The wait of 0.3 seconds lets him go down first, even if a target is there from the start.
    if (time > 0.3f && character.AI() && character.AI()->IsEnabled() && character.AI()->TargetUnit()) {
        Log::Info("Get up automatically ");
        // Dropped before the change of state, so that from here on damage may interrupt him.
        cannotBeInterruptedByDamage = false;
        character.PlayMovementState(getUpState, /*forceInterrupt*/ true);
        return;  // freezing now would leave a statue
    }
    // Head and trunk must both be almost still, so a trunk at rest under a swinging head does not
    // count. The first 0.2 seconds are left out because he may start from rest.
    if (!_frozen && time > 0.2f && Length(character.Torso()->Velocity()) < 0.07f &&
        Length(character.Head()->Velocity()) < 0.07f) {
        _frozen = true;
        physics.FreezeBodies();
    }
    // The second value brakes at half the strength of the first.
    if (time < slowForTime) BrakeTrunk(character, Braked(slowM, Time::Delta()), Braked(0.5f * slowM, Time::Delta()));
}

void FakeDeathMovementState::ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                       float time) {
    // Released before the base exit, so that the next state finds bodies that can move.
    if (_frozen) physics.UnfreezeJoints();
    CharacterMovementState::ExitState(character, input, physics, time);
}

}  // namespace game
