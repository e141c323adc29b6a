#include "game/meta/office/build_steps.h"

#include "game/save/data_manager.h"

namespace game {

void TakeBuildSteps(int group, int steps) {
    DataManager& profile = *DataManager::Instance();
    const BuildingData& room = profile.listBuildingData.at(static_cast<size_t>(group));
    room.SetValue(room.Value() + steps);
    if (room.Value() >= room.max && room.ShowRoom()) {
        profile.CountMission(Mission::ThingsBuilt);
        // Nobody is told yet: the menu counts them when they fly in.
        GamePrefs::SetInt(SavedKeys::coin, DataManager::Sum(profile.Coin(), room.rewardCoin));
    }
    profile.SetNumHammer(profile.NumHammer() - steps);
}

}  // namespace game
