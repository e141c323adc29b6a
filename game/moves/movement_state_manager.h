// What people in the scene do when they have nothing to do.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/moves/character_movement_state.h"

namespace game {

class MovementStateManager : public SingletonBehaviour<MovementStateManager> {
    DESIGNED(MovementStateManager, listMovement)
public:
    static constexpr int CallOrder = -60;  // people sit down as they are created

    std::vector<Ref<CharacterMovementState>> listMovement;  // sit, sleep, stand, dance, then whatever else

    Ref<CharacterMovementState> At(size_t index) const {  // none when the list is too short
        return index < listMovement.size() ? listMovement[index] : nullptr;
    }
};

}  // namespace game
