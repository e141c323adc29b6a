// The platform at the top of a ladder. It pushes aside whatever lies on it: in a corner nobody else could, and a chest
// there would shut the only way down.
#pragma once

#include "game/names.h"

namespace game {

class Hatch : public Component {
    DESIGNED(Hatch, _pushSpeed)
public:
    void OnContactStay(const Contact& contact) override;

private:
    float _pushSpeed = 1.5f;
};

}  // namespace game
