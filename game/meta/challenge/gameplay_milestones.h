// What the tower tells of a run, and what comes of it: floors and bosses for the daily challenge, levels for the weekly
// board, and a feast for whoever rides up from a floor that he had never reached.
#pragma once

#include "engine/core/per_program.h"
#include "engine/core/scenes.h"
#include "game/names.h"

namespace game {

class GameplayMilestones {
public:
    static void Init();  // a step of the program's start

    static void OnHeroFloor(int floor);  // each frame and hero; floors count from 0
    static void OnElevatorEntered();     // by the heroes, who leave their floor
    static void OnBossKilled();

private:
    static void OnSceneLoaded(Scene* scene);

    inline static PerProgram<int> _bestAtRunStart, _chap;  // floors as players count them, from 1 on
    inline static PerProgram<int> _highestFloorThisScene{-1}, _currentHeroFloor{-1};
};

}  // namespace game
