// What follows when the hero has fallen: the slowed end of the fight, then the screen from which the next run begins.
#pragma once

#include "engine/core/routine.h"
#include "game/names.h"

namespace game {

class GameOverUI : public Component {
    DESIGNED(GameOverUI, _screen)
    OPERATIONS(GameOverUI, PlayAgain)
public:
    Routine GameOverSetup();
    void PlayAgain();

private:
    Ref<SceneObject> _screen;  // hidden until then
    bool _isOver = false;
};

}  // namespace game
