// Knows where the game begins.
#pragma once

#include "game/foundation/scene_reference.h"
#include "game/names.h"

namespace game {

class TitleScreen : public Component {
    DESIGNED(TitleScreen, startScene)
public:
    SceneReference startScene;
};

}  // namespace game
