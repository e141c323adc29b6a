// Watches the scenes come: a run of two devices is over when the menu is there, by whatever road.
#pragma once

namespace game {

struct P2PBootstrap {
    static void Init();  // a step of the program's start
};

}  // namespace game
