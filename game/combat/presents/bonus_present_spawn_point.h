// Marks a place on a floor where a present may appear.
#pragma once

#include "game/names.h"

namespace game {

class FloorHolder;

class BonusPresentSpawnPoint : public Component {
    DESIGNED(BonusPresentSpawnPoint)
public:
    game::FloorHolder* FloorHolder() const { return _floorHolder.Get(); }

    void OnStart() override;

private:
    Ref<game::FloorHolder> _floorHolder;
};

}  // namespace game
