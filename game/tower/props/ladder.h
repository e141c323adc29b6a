// A ladder: the parent of colliders on the ladder layer.
#pragma once

#include "game/names.h"

namespace game {

class Ladder : public Component {
    DESIGNED(Ladder, rungs, height)
public:
    std::vector<Ref<SceneObject>> rungs;  // from the bottom up
    float height = 0;

    int MaxRungs() const { return static_cast<int>(rungs.size()) - 1; }  // the topmost one's index
    // The next rung for who climbs from there: above him, or with a direction of 0 or less below him.
    int GetRungIndex(Vec3 position, int yDirection) const;
    SceneObject* GetRung(int index) const;  // the nearest there is; none without rungs
};

}  // namespace game
