// Gives an enemy more health on the harder levels.
#pragma once

#include "game/names.h"

namespace game {

class AdjustHealthBasedOnDifficulty : public Component {
    DESIGNED(AdjustHealthBasedOnDifficulty, healthMultiplerAtDifficultyOne, healthMultiplerAtDifficultyTwo)
public:
    static constexpr int CallOrder = 5;  // after Health has filled itself up

    float healthMultiplerAtDifficultyOne = 1.3f;
    float healthMultiplerAtDifficultyTwo = 1.6f;

    void OnStart() override;
};

}  // namespace game
