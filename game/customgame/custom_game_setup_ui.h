// The editor of games that players make.
#pragma once

#include <string>

#include "engine/core/per_program.h"
#include "game/names.h"

namespace game {

class CustomGameSetupUI : public Component {
    DESIGNED(CustomGameSetupUI)
public:
    inline static PerProgram<std::string> saveToLoad;  // the game that it opens with; empty: it shows the list of them
};

}  // namespace game
