// Whoever was knocked out of the tower comes in again by the elevator of his floor. Who is below the tower is gone, and
// so are things. Nobody reaches them out there, and the way up waits for all who live.
#pragma once

#include "engine/core/routine.h"
#include "game/names.h"

namespace game {

class CharacterMovementState;
class Elevator;
class Unit;

class FetchStrays : public Component {
    DESIGNED(FetchStrays, _exitElevatorState)
public:
    void OnFrame() override;

private:
    void Fetch(Unit& stray);
    Routine ComeIn(Ref<Unit> stray, Ref<Elevator> elevator);

    Ref<CharacterMovementState> _exitElevatorState;
    std::vector<Ref<Unit>> _strays;  // who was outside when it last looked
    float _counter = 0;
};

}  // namespace game
