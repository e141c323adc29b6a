// A ladder: the parent of colliders on the ladder layer. Ways lead along it.
#pragma once

#include "engine/paths/path_grid.h"
#include "game/names.h"

namespace game {

class Ladder : public Component, public Climbable {
    DESIGNED(Ladder, height, platform, sides, rungs, _wayUp)
public:
    float height = 0;           // of one section
    Ref<SceneObject> platform;  // at the top
    std::vector<Ref<SceneObject>> sides;
    std::vector<Ref<SceneObject>> rungs;  // from the bottom up

    int MaxRungs() const { return static_cast<int>(rungs.size()) - 1; }  // the topmost one's index
    // The next rung for who climbs from there: above him, or with a direction of 0 or less below him.
    int GetRungIndex(Vec3 position, int yDirection) const;
    SceneObject* GetNextRungTransform(Vec3 position, int yDirection) const {
        return GetRung(GetRungIndex(position, yDirection));
    }
    SceneObject* GetRung(int index) const;  // the nearest there is; none without rungs

    PathLadder GetPathLadder() const override;

    void DuplicateUpwards(int numTimes);  // so many sections more

    void OnFrame() override;

private:
    bool IsNextGoal() const;  // the hero stands at its foot, and nothing else is left to do there

    Ref<SceneObject> _wayUp;  // an arrow, shown while this is where to go
};

}  // namespace game
