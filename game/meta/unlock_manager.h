// What a player has unlocked for good: workers to begin a run as, whose moves his promotions offer.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/meta/office_architype.h"

namespace game {

class UnlockManager : public SingletonBehaviour<UnlockManager> {
    DESIGNED(UnlockManager, unlocked, _archetypes, _alwaysUnlockedMoves)
public:
    std::vector<int> unlocked;  // 1 for each archetype that is
    std::vector<Ref<CharacterMovementState>> _alwaysUnlockedMoves;

    const std::vector<Ref<OfficeArchitype>>& archetypes() const { return _archetypes; }  // in the order of their cards

    void OnCreate() override {
        SingletonBehaviour::OnCreate();
        for (size_t i = 0; i < unlocked.size() && i < _archetypes.size(); ++i)
            if (_archetypes[i]->IsUnlocked()) unlocked[i] = 1;
    }

private:
    std::vector<Ref<OfficeArchitype>> _archetypes;
};

}  // namespace game
