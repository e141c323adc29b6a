// A page of the story: its buttons turn to the next one, or end the game.
#pragma once

#include "game/names.h"

namespace game {

class StoryContinue : public Component {
    DESIGNED(StoryContinue, nextStory, _isYes)
    OPERATIONS(StoryContinue, ContinueStory, EndGame)
public:
    Ref<SceneObject> nextStory;

    void ContinueStory();
    void EndGame();  // by the QuitScreen beside it

private:
    bool _isYes = false;  // the next page asks for something to be written
};

}  // namespace game
