// The experience of a run; when the bar is full, a promotion is due.
#pragma once

#include "game/foundation/scene_reference.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class PromotionDoor;

class Experience : public SingletonBehaviour<Experience> {
    DESIGNED(Experience)
public:
    int numberOfDoubleXPDeaths = 0;  // knock-outs left that count twice

    void AddExperience(int points);
    int Points() const { return _points; }
    int Cap() const;
    int Missing() const { return Cap() - _points; }

    // ---- doors that are open for a promotion
    void RegisterPromotionDoor(PromotionDoor& door);
    bool AnyPromotionDoorsActive() const { return !_activePromotionDoors.empty(); }
    int PromotionDoorFloor() const;  // of the first of them
    void CloseActivePromotionDoors();
    void EnterPromotionDoor(PromotionDoor& door);
    bool IsLevelExitActive() const { return false; }
    const SceneReference& NextScene() const { return _nextScene; }

private:
    int _points = 0;
    SceneReference _nextScene;
    std::vector<Ref<PromotionDoor>> _promotionDoors, _activePromotionDoors;
};

}  // namespace game
