#pragma once

namespace game {

// Counts of the run, for everybody who asks.
struct PlayerPromotion {
    inline static int promotionDoorLevel = 0;  // doors revealed
    inline static int bossesDefeated = 0;
    inline static int difficultyLevel = 0;  // 0 to 2
};

}  // namespace game
