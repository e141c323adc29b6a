// Hammers for whoever signs in for the first time: once on each device.
#pragma once

#include "game/names.h"

namespace engine {
class Picture;
}

namespace game {

class PlayerSignInReward {
public:
    static constexpr int HammerReward = 2;

    static bool Claimed();
    static bool TryGrant();  // true when it paid just now
    static const Picture* HammerIcon();
};

}  // namespace game
