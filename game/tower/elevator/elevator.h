// The way from one floor up to the next.
#pragma once

#include "game/names.h"

namespace game {

class FloorHolder;

class Elevator : public Component {
    DESIGNED(Elevator, _floorHolder)
public:
    inline static Ref<Elevator> HighestElevator;  // that was reached in this run
    Ref<FloorHolder> _floorHolder;
};

}  // namespace game
