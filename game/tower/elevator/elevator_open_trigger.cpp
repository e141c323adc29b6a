/*
 * Touching this has one elevator open up towards the other, then switches the object it sits on
 * off.
 */
#include "game/tower/elevator/elevator_open_trigger.h"

#include "engine/core/log.h"
#include "game/tower/elevator/elevator.h"

namespace game {

void ElevatorOpenTrigger::Collect(CharacterMovement&) {
    _elevator->OpenElevatorUp(_otherElevator);
    Owner().SetActive(false);
    Log::Error("78");
}

}  // namespace game
