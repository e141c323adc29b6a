#include "game/progression/experience.h"

#include "engine/core/maths.h"
#include "game/save/data_manager.h"

namespace game {

int Experience::Cap() const {
    const DataManager* const profile = DataManager::instance.Get();
    return profile ? profile->MaxXpPoint() : 20;
}

void Experience::AddExperience(int points) {
    if (points > 0 && numberOfDoubleXPDeaths > 0) {
        --numberOfDoubleXPDeaths;
        points *= 2;
    }
    _points = Clamp(_points + points, 0, Cap());
}

}  // namespace game
