#pragma once

#include "game/names.h"

namespace game {

// Counts of the run, for everybody who asks.
struct PlayerPromotion {
    inline static PerProgram<int> promotionDoorLevel;  // doors revealed
    inline static PerProgram<int> bossesDefeated;
    inline static PerProgram<int> difficultyLevel;  // 0 to 2
};

}  // namespace game
