// Keeps somebody who was placed on a floor asleep until a hero comes to it.
#pragma once

#include "game/names.h"

namespace game {

class EnemyAI;
class Unit;

class WaitUntilPlayerArrives : public Component {
    DESIGNED(WaitUntilPlayerArrives, offsetFloor)
public:
    int offsetFloor = 0;  // 1: when the hero is on the floor above

    bool WaitIsOver() const;

    void OnStart() override;
    void OnFrame() override;

private:
    void SetAwake(bool awake) const;
    bool HasHeroArrived() const;

    Ref<EnemyAI> _ai;
    Ref<Unit> _unit;
    bool _hasDisbled = false;
};

}  // namespace game
