// For who builds levels: Control with Backspace begins the scene anew, with Delete it goes on with what the run has.
#pragma once

#include "game/names.h"

namespace game {

class RestartScene : public Component {
    DESIGNED(RestartScene, _isNarrativeScene)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    bool _isNarrativeScene = false;  // shows nothing of the fight
};

}  // namespace game
