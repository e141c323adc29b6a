// On the pause screen: takes the first player's hero back to the last elevator, and goes on.
#pragma once

#include "game/names.h"

namespace game {

class ResetToElevator : public Component {
    DESIGNED(ResetToElevator)
    OPERATIONS(ResetToElevator, ResetPlayer)
public:
    void ResetPlayer();
};

}  // namespace game
