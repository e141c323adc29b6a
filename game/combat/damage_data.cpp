/*
 * Combines a preset's own values with the combo level of the striking player and the upgrades in
 * the profile, which gives the amount and the push of a hit. Nothing is stored here: each call
 * reads counter and profile afresh, so the result can change between two calls when the combo
 * does. A player without a counter has level 0, and without a profile the upgrade is 0.
 */
#include "game/combat/damage_data.h"

#include "game/combat/combo_manager.h"
#include "game/progression/passive_manager.h"
#include "game/save/data_manager.h"

namespace game {

static int ComboLevel(int playerNumber) {
    const ComboManager* const combos = ComboManager::Find();
    const ComboCounter* const counter = combos ? combos->Counter(playerNumber) : nullptr;
    return counter ? counter->ComboLevel() : 0;
}

int DamageData::GetExtraDamage(int) const {  // all local players share one profile
    const DataManager* const profile = DataManager::Find();
    if (!profile) return 0;
    switch (sourceType) {
        case DamageSourceType::Arm:
            return profile->increasePunchDamage;
        case DamageSourceType::Leg:
            return profile->increaseKickDamage;
        case DamageSourceType::Head:
            return profile->increaseHeadDamage;
        default:
            return 0;
    }
}

int DamageData::GetExtraComboDamage(int playerNumber) const {
    return isHeroDamage ? ComboLevel(playerNumber) : 0;
}

int DamageData::GetHeroDamage(int playerNumber) {
    return ComboLevel(playerNumber) + 1;
}

// Bonuses are added first and multiplied last: base 1, i 0, upgrade 2, level 3 and a multiplier of
// 2 give (2 + 3 + 1) * 2 = 12.
float DamageData::GetDamage(float i, int playerNumber) const {
    const ComboManager* const combos = ComboManager::Find();
    if (BaseDamage(i) == 0 || !combos) return BaseDamage(i);  // harmless stays harmless
    const int upgrade = isHeroDamage && PassiveManager::HasInstance() ? GetExtraDamage() : 0;
    const ComboCounter* const counter = isHeroDamage ? combos->Counter(playerNumber) : nullptr;
    const int multiplier = counter ? counter->GetDamageMultiplier() : 1;
    return (static_cast<float>(upgrade + GetExtraComboDamage(playerNumber)) + BaseDamage(i)) *
           static_cast<float>(multiplier);
}

// With a combo manager a hero's factor starts at 2, not 1. Level 2 makes it 1 + 1 + 0.5 = 2.5, and
// an upgrade of 2 adds 1 more if the preset scales with it.
Vec3 DamageData::GetExtraForce(int facingDirection, int direction, int playerNumber) const {
    float factor = 1;
    if (isHeroDamage) {
        if (ComboManager::HasInstance()) factor += 1 + 0.25f * static_cast<float>(ComboLevel(playerNumber));
        if (PassiveManager::HasInstance() && scaleExtraForceWithExtraDamage)
            factor += static_cast<float>(GetExtraDamage()) / 2;
    }
    const float side = static_cast<float>(alwaysDamageFacingDirection ? facingDirection : direction);
    return {factor * extraForce.x * side, factor * extraForce.y, 0};
}

// Starts at 1 where the other overload starts at 2, so level 2 gives a hero 1.5 here.
Vec3 DamageData::GetExtraForce(int playerNumber) const {
    float factor = isHeroDamage ? 1 + 0.25f * static_cast<float>(ComboLevel(playerNumber)) : 1;
    if (scaleExtraForceWithExtraDamage) factor += 0.33f * static_cast<float>(GetExtraDamage());
    return extraForce * factor;
}

}  // namespace game
