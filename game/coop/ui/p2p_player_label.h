// A player's name and health above his hero, in a run of two devices.
#pragma once

#include "engine/core/component.h"
#include "game/names.h"

namespace game {

class Unit;

class P2PPlayerLabel : public Component {
    DESIGNED(P2PPlayerLabel)
public:
    static P2PPlayerLabel* Create(Unit* unit, int playerIndex);  // none for nobody
};

}  // namespace game
