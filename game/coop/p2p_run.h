// How a run of two devices begins and ends. While it lasts, everything but coins is saved in memory only, so it leaves
// the player's own career as it was.
#pragma once

#include "engine/core/per_program.h"
#include "game/names.h"

namespace game {

struct P2PRun {
    static constexpr const char* GameplaySceneName = "BuildingScene";
    static constexpr const char* MenuSceneName = "MenuSceneQuillmoor";
    inline static PerProgram<int> LocalSkin;  // what the player wore when it began

    static int BuildIndexOfGameplayScene();  // -1: there is none
    static void BeginRun(bool isHost, int seed);
    static void EndRun();                   // nothing when there is none
    static void ResetRunData(int chapter);  // for the start of a chapter
};

}  // namespace game
