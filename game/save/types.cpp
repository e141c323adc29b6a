/*
 * Adds DataManager, EffectReward and PassiveCards to the list that it is given.
 */
#include "game/save/types.h"

#include "game/save/data_manager.h"
#include "game/save/effect_reward.h"

namespace game {

void ListSaveTypes(Types& types) {
    types.Add<DataManager>();
    types.Add<EffectReward>();
    types.Add<PassiveCards>();
}

}  // namespace game
