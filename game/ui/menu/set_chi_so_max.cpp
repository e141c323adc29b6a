/*
 * Calls SetIndexMax first and then writes the record floors, kills and bosses from the profile on
 * three texts.
 */
#include "game/ui/menu/set_chi_so_max.h"

#include "game/save/data_manager.h"

namespace game {

void SetChiSoMax::SetMaxIndex() {
    DataManager& profile = *DataManager::Instance();
    profile.SetIndexMax();
    // A HighLestFloor of 4 reads "12 FLOOR".
    const int floors = profile.HighLestFloor() * 3;  // three to a level
    textLevelMax->SetText(std::to_string(floors) + " FLOOR");
    textEnemiesMax->SetText(std::to_string(profile.EnemiesKillMax()) + " ENEMIES");
    textBossMax->SetText(std::to_string(profile.BossKillMax()) + " BOSS");
}

}  // namespace game
