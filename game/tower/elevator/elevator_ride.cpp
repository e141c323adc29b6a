#include "engine/core/log.h"
#include "game/character/character_movement.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

void Elevator::TeleportToHighestElevator(CharacterMovement*) {}

void Elevator::TriggerElevatorTranstion(const Riders& characters, float delay) {
    if (std::exchange(_hasRidden, true))
        return Log::Warning("Elevator transition already running - ignoring the second call.");
    StartRoutine(ElevatorTransitionRoutine(characters, delay));
}

Routine Elevator::ElevatorTransitionRoutine(Riders, float delay) {
    co_await Seconds(delay / 2);
}

Routine Elevator::ElevatorTransitionRoutineStartGame(float delay) {
    co_await Seconds(delay / 2);
}

Vec3 Elevator::GetTransitionOffset() const {
    constexpr float deeper = 2;
    if (!_otherElevator) return {0, _floorHolder ? _floorHolder->height : 4, deeper};
    const Vec3 way = _otherElevator->Owner().Position() - Owner().Position();
    return {way.x, way.y, deeper};
}

int Elevator::P2PMirrorPeerRide() {
    return -1;
}
void Elevator::OpenOtherElevatorForPeer() {}

}  // namespace game
