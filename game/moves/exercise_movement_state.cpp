/*
 * Picks the middle of the nearest mat on entry and then steers the torso towards it at each step,
 * before the base state runs.
 */
#include "game/moves/exercise_movement_state.h"

#include "game/character/character_movement.h"
#include "game/moves/player_movement_trigger.h"

namespace game {

void ExerciseMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    TemporaryMovementState::EnterState(character, input, physics);
    const float x = character.Position().x;
    // Mats 2 or more away along x are ignored; with none closer, his own starting place is the
    // middle.
    float nearest = 2;
    _middle = x;
    for (const PlayerMovementTrigger* const mat : Scenes::FindAll<PlayerMovementTrigger>()) {
        const float way = mat->Owner().Position().x - x;
        if (std::fabs(way) >= nearest) continue;
        nearest = std::fabs(way);
        _middle = x + way;
    }
}

void ExerciseMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                     float time) {
    constexpr float pull = 6, fastest = 2;
    RigidBody& torso = *character.Torso();
    const Vec3 speed = torso.Velocity();
    const float way = _middle - character.Position().x;
    // The pull weakens near the middle: 0.1 away gives 0.6, while 1 away would give 6 and is held
    // to 2. Vertical and depth speed stay untouched.
    torso.SetVelocity({Clamp(way * pull, -fastest, fastest), speed.y, speed.z});
    TemporaryMovementState::RunState(character, input, physics, time);
}

}  // namespace game
