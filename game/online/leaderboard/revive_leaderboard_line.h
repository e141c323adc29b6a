// A line on the revive screen about the weekly race: whoever is close behind somebody may want to go on.
#pragma once

#include "engine/core/scene_object.h"
#include "game/names.h"

namespace game {

class ReviveLeaderboardLine {
public:
    static void Show(SceneObject& gameoverScreen);  // hidden when there is nothing to say, and in a run of two devices

private:
    static constexpr const char* ObjectName = "WeeklyLeaderboardLine";
};

}  // namespace game
