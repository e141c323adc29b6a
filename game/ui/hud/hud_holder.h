// All of the heads-up display, which leaves the picture for good when the run is over.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class HUDHolder : public SingletonBehaviour<HUDHolder> {
    DESIGNED(HUDHolder)
public:
    void Hide() { _hiding = true; }  // slides down
    void QuickHide();

    void OnFrame() override;

private:
    void MoveDown(float pixels);
    bool _hiding = false;
    float _height = Infinity;  // to where it has gone
};

}  // namespace game
