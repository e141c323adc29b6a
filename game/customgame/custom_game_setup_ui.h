// The editor of games that players make.
#pragma once

#include <string>

#include "game/names.h"

namespace game {

class CustomGameSetupUI : public Component {
    DESIGNED(CustomGameSetupUI)
public:
    inline static std::string saveToLoad;  // the game that it opens with; empty: it shows the list of them
};

}  // namespace game
