// Keeps the map of ways around the heroes while they climb.
#pragma once

#include "game/names.h"

namespace game {

class PathFindingRescan : public Component {
    DESIGNED(PathFindingRescan)
public:
    void OnStart() override;
    void OnFrame() override;
};

}  // namespace game
