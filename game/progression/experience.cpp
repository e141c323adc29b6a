#include "game/progression/experience.h"

#include "engine/core/maths.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "game/tower/elevator/promotion_door.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

int Experience::Cap() const {
    const DataManager* const profile = DataManager::instance.Get();
    return profile ? profile->MaxXpPoint() : 20;
}

void Experience::AddExperience(int points) {
    if (points > 0 && numberOfDoubleXPDeaths > 0) {
        --numberOfDoubleXPDeaths;
        points *= 2;
    }
    _points = Clamp(_points + points, 0, Cap());
}

void Experience::RegisterPromotionDoor(PromotionDoor& door) {
    _promotionDoors.emplace_back(door);
}

int Experience::PromotionDoorFloor() const {
    const FloorHolder* const floor = _activePromotionDoors.front()->FloorHolder();
    return floor ? floor->FloorNumber() : -1;
}

void Experience::CloseActivePromotionDoors() {
    for (const Ref<PromotionDoor>& door : std::exchange(_activePromotionDoors, {}))
        if (door) door->CloseDoor();
}

void Experience::EnterPromotionDoor(PromotionDoor& door) {
    std::erase(_activePromotionDoors, &door);
    _points = 0;
    if (_activePromotionDoors.empty() && CameraFloorMovement::HasInstance())
        CameraFloorMovement::Instance()->GoUpOneFloor();
}

}  // namespace game
