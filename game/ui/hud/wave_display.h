// The wave of a fight and how many of it still stand.
#pragma once

#include "engine/ui/label.h"
#include "game/names.h"

namespace game {

class WaveDisplay : public Component {
    DESIGNED(WaveDisplay, _wave, _left)
public:
    void OnFrame() override;

private:
    Ref<Label> _wave, _left;
    int _shownWave = -1, _shownLeft = -1;
};

}  // namespace game
