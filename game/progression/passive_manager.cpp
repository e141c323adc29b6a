#include "game/progression/passive_manager.h"

#include "engine/core/random.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/combo_manager.h"
#include "game/combat/health.h"
#include "game/save/data_manager.h"

namespace game {

const PermanentPassives& PassiveManager::Owned() {
    static const PermanentPassives none;
    const DataManager* const profile = DataManager::instance.Get();
    return profile ? *profile : none;
}

static const Unit* HeroOf(int playerNumber) {
    return UnitManager::HasInstance() ? UnitManager::Instance()->GetHero(playerNumber) : nullptr;
}

int PassiveManager::ExtraDamage(DamageSourceType source, int) const {
    switch (source) {
        case DamageSourceType::Arm:
            return Owned().increasePunchDamage;
        case DamageSourceType::Leg:
            return Owned().increaseKickDamage;
        case DamageSourceType::Head:
            return Owned().increaseHeadDamage;
        default:
            return 0;
    }
}

bool PassiveManager::HasCaffeineHigh(const CharacterMovement&, int playerNumber) const {
    const ComboCounter* const counter =
        ComboManager::HasInstance() ? ComboManager::Instance()->Counter(playerNumber) : nullptr;
    return Owned().caffeineHigh && counter && counter->GetDamageMultiplier() > 1;
}

bool PassiveManager::CanIgnoreDamage(int playerNumber) {
    const Unit* const hero = HeroOf(playerNumber);
    if (!hero || hero->Floor() <= _highestIgnoreDamageFloor) return false;
    _highestIgnoreDamageFloor = hero->Floor();
    return Owned().ignoreFirstDamageOnFloor;
}

void PassiveManager::GroinVampirePassive(int playerNumber) {
    const float stolen = Owned().stealHealthGroin;
    const Unit* const hero = HeroOf(playerNumber);
    if (stolen > 0 && hero && hero->Health()) hero->Health()->ReceiveHealing(stolen);
}

// Until presents fly about, the coins go straight into the pocket.
void PassiveManager::ConsiderSpawningCoin(Vec3, bool drop, float chance, int coins, int) {
    if (drop && chance > Random::Unit()) AddCoin(coins);
}

void PassiveManager::AddCoin(int coins) {
    DataManager* const profile = DataManager::instance.Get();
    if (!profile) return;
    profile->SetCoinRun(DataManager::Sum(profile->CoinRun(), coins));
    profile->SetCoin(DataManager::Sum(profile->Coin(), coins));
}

}  // namespace game
