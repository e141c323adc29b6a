/*
 * Runs the common input's frame first, then lets the enemy's brain, if there is one, set the
 * buttons.
 */
#include "game/character/enemy_input.h"

#include "game/tower/enemies/enemy_ai.h"

namespace game {

void EnemyInput::OnCreate() {
    _ai = GetComponent<EnemyAI>();
}

void EnemyInput::OnFrame() {
    CharacterInput::OnFrame();
    if (_ai) _ai->GetInput(up, down, left, right, primary, melee, jump, facingUp, facingDown);
}

}  // namespace game
