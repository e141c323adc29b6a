// Leaves what it was built into, so that it stays when that goes.
#pragma once

#include "game/names.h"

namespace game {

class Deparent : public Component {
    DESIGNED(Deparent, _deparentCompletely, _deparentTimes)
public:
    void OnStart() override {
        if (_deparentCompletely) return Owner().SetParent(nullptr);
        for (int i = 0; i < _deparentTimes && Owner().Parent(); ++i) Owner().SetParent(Owner().Parent()->Parent());
    }

private:
    bool _deparentCompletely = false;  // to the top of the scene
    int _deparentTimes = 1;            // else so many steps up
};

}  // namespace game
