// The way from one floor up to the next.
#pragma once

#include "engine/core/routine.h"
#include "game/names.h"

namespace game {

class FloorHolder;

class Elevator : public Component {
    DESIGNED(Elevator, _floorHolder)
public:
    inline static Ref<Elevator> HighestElevator;  // that was reached in this run
    Ref<game::FloorHolder> _floorHolder;

    game::FloorHolder* FloorHolder() const { return _floorHolder.Get(); }
    void AssignFloorHolder(Ref<game::FloorHolder> holder) { _floorHolder = std::move(holder); }
    void SetFloorUpElevator(Ref<Elevator>) {}
    void DelayElevator() {}
    void HoldDoorsOpen(bool /*isPlayer*/) {}
    void CloseDoors(float /*delay*/) {}
    Routine ElevatorTransitionRoutineStartGame(float /*delay*/) { co_return; }
};

}  // namespace game
