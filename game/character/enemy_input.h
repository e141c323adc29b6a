// The buttons that an enemy's brain wants pressed in this frame.
#pragma once

#include "game/character/character_input.h"

namespace game {

class EnemyAI;

class EnemyInput : public CharacterInput {
    DESIGNED(EnemyInput)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    Ref<EnemyAI> _ai;
};

}  // namespace game
