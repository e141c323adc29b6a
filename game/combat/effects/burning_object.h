// A flame that throws a spark now and then.
#pragma once

#include "game/names.h"

namespace game {

class BurningObject : public Component {
    DESIGNED(BurningObject, _rate, _yOffset)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    float _rate = 0.33f;
    float _yOffset = 0.2f;
    float _counter = 0;
};

}  // namespace game
