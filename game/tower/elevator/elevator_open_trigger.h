// Where it is touched, a certain elevator opens and leads to a certain other one.
#pragma once

#include "game/names.h"
#include "game/tower/props/i_collectible.h"

namespace game {

class Elevator;

class ElevatorOpenTrigger : public Component, public ICollectible {
    DESIGNED(ElevatorOpenTrigger, _elevator, _otherElevator)
public:
    void Collect(CharacterMovement& character) override;
    float CollectRange() const override { return 2; }

private:
    Ref<Elevator> _elevator, _otherElevator;
};

}  // namespace game
