// Ends the program after a moment in which its last words can be read.
#pragma once

#include "engine/core/time.h"
#include "engine/core/world.h"
#include "game/names.h"

namespace game {

class QuitScreen : public Component {
    DESIGNED(QuitScreen, _delay)
public:
    void OnFrame() override {
        if (_delay <= 0) World::Quit();
        _delay -= Clamp(Time::Delta(), 0.0f, 0.0334f);  // a frame that hangs takes no time for reading
    }

private:
    float _delay = 2;
};

}  // namespace game
