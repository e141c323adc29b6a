// Shows one of three things by the difficulty of the run. Now and then an easier one: the chance adds up over all of
// them for as long as the program runs.
#pragma once

#include "engine/core/per_program.h"
#include "game/names.h"

namespace game {

class ActivateBasedOnDifficulty : public Component {
    DESIGNED(ActivateBasedOnDifficulty, _chanceToLowerDifficulty, _difficulty0, _difficulty1, _difficulty2)
public:
    void OnStart() override;

private:
    float _chanceToLowerDifficulty = 0.334f;
    Ref<SceneObject> _difficulty0, _difficulty1, _difficulty2;  // may be missing, or the same

    inline static PerProgram<float> _accumulatedChance;
};

}  // namespace game
