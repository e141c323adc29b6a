// For developers: F5 begins and ends the recording of every second frame, as it is on the screen. Not for shipped
// scenes.
#pragma once

#include "engine/core/component.h"

namespace game {

class Screenshotter : public engine::Component {
public:
    void OnFrame() override;

private:
    bool _record = false;
    int _count = 0;
};

}  // namespace game
