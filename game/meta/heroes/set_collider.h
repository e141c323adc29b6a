// A part of a body that looks otherwise in the two chapters in the middle.
#pragma once

#include "game/names.h"

namespace game {

class SetCollider : public Component {
    DESIGNED(SetCollider, tie, tieNew)
public:
    void OnCreate() override;

private:
    bool tie = false;     // seen in the other chapters only
    bool tieNew = false;  // seen in these only
};

}  // namespace game
