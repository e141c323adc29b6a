// Removes what has left the play area to the left or to the front.
#pragma once

#include "game/names.h"

namespace game {

class DestroyAtEdgeOfScreen : public Component {
    DESIGNED(DestroyAtEdgeOfScreen, _xEdge, _zEdge)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    float _xEdge = -6, _zEdge = -6;

    float _checkCounter = 0;
};

}  // namespace game
