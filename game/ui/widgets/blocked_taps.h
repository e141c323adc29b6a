// The menu lies over the lobby. Where nothing of it is to be seen, a tap goes through to what hangs on the wall.
#pragma once

#include "engine/core/scene_object.h"
#include "game/names.h"

namespace game {

class BlockedTaps {
public:
    void Forward(const SceneObject& thing);  // every frame

private:
    static constexpr float TapSlop = 20;  // pixels that a finger may move and still have tapped

    static bool IsPassiveBlocker(const SceneObject& object);

    Vec2 _downPos{0, 0};
};

}  // namespace game
