// Writes how long a picture takes, for who looks for what slows the game down.
#pragma once

#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class FPSDisplay : public Component {
    DESIGNED(FPSDisplay)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    float deltaTime = 0;  // seconds, evened out
    Ref<Label> _text;
};

}  // namespace game
