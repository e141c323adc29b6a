#pragma once

#include "tests/game/app/played.h"

namespace tests {

// A run whose screens and heroes are there.
struct InTower : Played {
    InTower() : Played("BuildingScene") { Run(0.3f); }
};

}  // namespace tests
