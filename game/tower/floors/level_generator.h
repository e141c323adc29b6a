// The floors of the tower, from the lowest up.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

class LevelGenerator : public SingletonBehaviour<LevelGenerator> {
    DESIGNED(LevelGenerator)
public:
    std::vector<Ref<FloorHolder>> floors;

    Ref<FloorHolder> GetFloor(float y) const;          // whose height holds y; none when there is none
    Ref<FloorHolder> GetFloor(int floorNumber) const;  // that holds the storey, or the first above it

    void OnStart() override;  // takes the floors that stand in the scene
};

}  // namespace game
