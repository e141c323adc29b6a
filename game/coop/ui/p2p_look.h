// On the windows, buttons and headings of a run of two: they look as P2PConfig says, and stay plain where it says
// nothing.
#pragma once

#include "game/names.h"

namespace game {

class P2PLook : public Component {
    DESIGNED(P2PLook, isPrimary)
public:
    bool isPrimary = false;  // of a button

    void OnCreate() override;
};

}  // namespace game
