// A newly won move, while its player looks for its place in the bar.
#pragma once

#include "game/moves/character_movement_state.h"
#include "game/names.h"

namespace game {

class MoveUIPlacement : public Component {
    DESIGNED(MoveUIPlacement)
public:
    void SetUpUI(int /*index*/, const Ref<CharacterMovementState>&, int /*playerNum*/, bool /*isOnePlayer*/) {}
    void DecreaseIndex() {}
    void IncreaseIndex() {}
    void PlaceMove() {}
};

}  // namespace game
