// The promotion screen of the scene.
#pragma once

#include "game/foundation/singleton_behaviour.h"

namespace game {

class PauseMenuContoller : public SingletonBehaviour<PauseMenuContoller> {
    DESIGNED(PauseMenuContoller)
public:
    bool isMenuOpen = false;
};

}  // namespace game
