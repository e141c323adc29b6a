// From the editor into the game that was made there.
#pragma once

#include "game/ui/story/game_mode_screen_transition.h"

namespace game {

class CustomGameSceneTransition final : public GameModeScreenTransition {
    DESIGNED(CustomGameSceneTransition)
};

}  // namespace game
