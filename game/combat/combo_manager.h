// The combo counters of all local players.
#pragma once

#include "game/combat/combo_counter.h"
#include "game/foundation/singleton_behaviour.h"

namespace game {

class ComboManager : public SingletonBehaviour<ComboManager> {
    DESIGNED(ComboManager, comboCounters)
public:
    int playerNumber = 1;  // how many players there are
    std::vector<Ref<ComboCounter>> comboCounters;

    ComboCounter* Counter(int player) const {  // none for a player who has none
        const size_t index = static_cast<size_t>(player);
        return player >= 0 && index < comboCounters.size() ? comboCounters[index].Get() : nullptr;
    }
    void OnStart() override;
};

}  // namespace game
