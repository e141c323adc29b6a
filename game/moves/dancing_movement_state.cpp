/*
 * Runs a dance that varies from one dancer to the next and ends when a fight comes near. Entering
 * loosens or stiffens the spine at random and gives a first twirl; each run step adds up time for
 * the next one. During play the step also looks for an enemy on the floor, and once one is close a
 * short turn is started whose completion leaves the state.
 */
#include "game/moves/dancing_movement_state.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/follow/follow_animation_facing.h"
#include "game/character/forces/add_torque_for_time.h"
#include "game/character/unit_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/enemies/enemy_ai.h"

namespace game {

static bool IsIn(CurrentScence scene) {
    return DataManager::Find() && DataManager::Instance()->currentScence == scene;
}

void DancingMovementState::Twirl(const CharacterMovement& character) {
    // The torque lies between -3 and 3, so its sign picks the direction and a value near 0 hardly
    // turns him.
    const float torque = 6 * Random::Unit() - 3;
    AddTorqueForTime::AddTorque(character.Torso()->Owner(), SnapAxis::Y, torque, 3, /*delay*/ 0);
}

void DancingMovementState::EnterState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics) {
    TemporaryMovementState::EnterState(character, input, physics);
    physics.SetSpineJointForces(spineJointFollowForceM * fullBodyJointFollowForceM * (Random::Unit() + 0.5f));
    Twirl(character);
    const bool isHero = character.Unit() && character.Unit()->Faction() == FactionType::Hero;
    if (isHero && IsIn(CurrentScence::Menu))
        if (auto* const facing = character.Torso()->GetComponent<FollowAnimationFacing>())
            facing->forwardOffset = Forward;
}

void DancingMovementState::RunState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                    float time) {
    TemporaryMovementState::RunState(character, input, physics, time);
    // The base step may have ended the dance, and then nothing more may be done to the character
    // here.
    if (character.CurrentMovementState() != this) return;
    rotateCounter += Time::Delta();
    if (rotateCounter > 3) {
        // Taking off 3 to 5 makes the pauses uneven: 3.02 less 4 leaves -0.98, and the next twirl
        // comes about 4 seconds later.
        rotateCounter -= 3 + 2 * Random::Unit();
        Twirl(character);
    }
    if (!_hasNoticed && IsIn(CurrentScence::GamePlay)) NoticeEnemies(character);
}

void DancingMovementState::NoticeEnemies(CharacterMovement& character) {
    const UnitManager* const units = UnitManager::Find();
    if (!character.AI() || !character.Unit() || !units) return;
    if (!units->FindNearestEnemyUnit(*character.Unit(), 0, character.Floor())) return;
    if (character.AI()->GetTargetDistance() >= 250) return;
    // Set before the tween starts, so that later steps don't start another.
    _hasNoticed = true;
    Tween::Scale(character.Owner(), Axis::Z, 1, 0.6f)
        .OnComplete([dancer = Ref<CharacterMovement>(character), dance = Ref<CharacterMovementState>(*this)] {
            // Whoever was hit meanwhile does something else by now.
            if (dancer && dance && dancer->CurrentMovementState() == dance) dancer->ExitState();
        });
}

void DancingMovementState::ExitState(CharacterMovement& character, CharacterInput& input, CharacterPhysics& physics,
                                     float time) {
    // Normal animation speed is restored, so the next state doesn't inherit the dance's pace.
    if (physics.animator) physics.animator->speed = 1;
    TemporaryMovementState::ExitState(character, input, physics, time);
}

}  // namespace game
