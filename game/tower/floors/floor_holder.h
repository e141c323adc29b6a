// One generated floor of the tower.
#pragma once

#include "game/names.h"

namespace game {

class Elevator;

class FloorHolder : public Component {
    DESIGNED(FloorHolder, height, alwaysUseElevator)
public:
    static constexpr float StoreyHeight = 4;

    float height = StoreyHeight;   // of all its storeys
    int indexFloor = 0;            // in the tower
    Ref<game::Elevator> Elevator;  // the way up; none on floors without one

    float Base() const { return Owner().Position().y; }
    int FloorNumber() const { return FloorToInt(Base() / StoreyHeight + 0.01f); }
    int Storeys() const { return RoundToInt(height / StoreyHeight); }
    bool CanRevealPromotionDoor() const { return true; }
    bool AlwaysUsesElevator() const { return alwaysUseElevator; }

private:
    bool alwaysUseElevator = false;
};

}  // namespace game
