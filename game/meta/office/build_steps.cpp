#include "game/meta/office/build_steps.h"

#include "game/save/data_manager.h"

namespace game {

void TakeBuildSteps(int group, int steps) {
    constexpr size_t thingsBuilt = 8;  // the mission that counts them
    DataManager& profile = *DataManager::instance;
    const BuildingData& room = profile.listBuildingData.at(static_cast<size_t>(group));
    room.SetValue(room.Value() + steps);
    if (room.Value() >= room.max && room.ShowRoom()) {
        if (thingsBuilt < profile.listMissionData.size()) {
            const MissionData& mission = profile.listMissionData[thingsBuilt];
            mission.SetValue(mission.Value() + 1);
        }
        // Nobody is told yet: the menu counts them when they fly in.
        GamePrefs::SetInt(SavedKeys::coin, DataManager::Sum(profile.Coin(), room.rewardCoin));
    }
    profile.SetNumHammer(profile.NumHammer() - steps);
}

}  // namespace game
