#include "game/tower/elevator/elevator_controller.h"

#include "game/character/unit.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/level_generator.h"

namespace game {

void ElevatorController::OnFrame() {}

}  // namespace game
