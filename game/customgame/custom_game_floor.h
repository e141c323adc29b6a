// Drives one floor of a game that a player made.
#pragma once

#include "game/names.h"

namespace game {

class CustomGameFloor : public Component {
    DESIGNED(CustomGameFloor, hideLadders)
public:
    bool hideLadders = false;
};

}  // namespace game
