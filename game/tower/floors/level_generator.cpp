#include "game/tower/floors/level_generator.h"

namespace game {

void LevelGenerator::OnStart() {
    for (FloorHolder* const floor : Scenes::FindAll<FloorHolder>()) floors.emplace_back(floor);
    std::stable_sort(floors.begin(), floors.end(),
                     [](const Ref<FloorHolder>& a, const Ref<FloorHolder>& b) { return a->Base() < b->Base(); });
    for (size_t i = 0; i < floors.size(); ++i) floors[i]->indexFloor = static_cast<int>(i);
}

Ref<FloorHolder> LevelGenerator::GetFloor(float y) const {
    for (const Ref<FloorHolder>& floor : floors)
        if (floor && y >= floor->Base() && y <= floor->Base() + floor->height) return floor;
    return nullptr;
}

Ref<FloorHolder> LevelGenerator::GetFloor(int floorNumber) const {
    for (const Ref<FloorHolder>& floor : floors)
        if (floor && floorNumber < RoundToInt(floor->Base() / FloorHolder::StoreyHeight) + floor->Storeys())
            return floor;
    return nullptr;
}

}  // namespace game
