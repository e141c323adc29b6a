#include "game/progression/passive_manager.h"

#include "engine/core/random.h"
#include "game/character/character_movement.h"
#include "game/combat/combo_manager.h"
#include "game/combat/health.h"
#include "game/save/data_manager.h"
#include "game/tower/unit_manager.h"

namespace game {

template <class T>
static T Owned(T PermanentPassives::*passive) {
    const DataManager* const profile = DataManager::instance.Get();
    return profile ? profile->*passive : T{};
}

bool PassiveManager::HasBigHead(int) const {
    return Owned(&PermanentPassives::bigHead);
}
bool PassiveManager::AreOdoursToxic(int) const {
    return Owned(&PermanentPassives::toxicOdours);
}
bool PassiveManager::DoesHeroSmellBad(int) const {
    return Owned(&PermanentPassives::bodyOdour);
}
bool PassiveManager::HasLoudMouth(int) const {
    return Owned(&PermanentPassives::loudMouth);
}
bool PassiveManager::IgnoreDamageWhenIdle(int) const {
    return Owned(&PermanentPassives::ignoreAllDamageWhenIdle);
}
bool PassiveManager::HasNinjaRun(int) const {
    return Owned(&PermanentPassives::runLikeNinja);
}
bool PassiveManager::IsPacifist(int) const {
    return Owned(&PermanentPassives::pacifist);
}
bool PassiveManager::CanCorpsesFart(int) const {
    return Owned(&PermanentPassives::corpsesCanFart);
}
bool PassiveManager::HasGroinVampirePassive(int) const {
    return Owned(&PermanentPassives::stealHealthGroin) > 0;
}
float PassiveManager::ExtraGroinPain(int) const {
    return Owned(&PermanentPassives::groinPainTime);
}
bool PassiveManager::EnemiesAreClumsy() const {
    return Owned(&PermanentPassives::clumsyEnemies);
}
bool PassiveManager::ScreamingCorpses() const {
    return Owned(&PermanentPassives::screamingCorpses);
}
bool PassiveManager::EnemiesStickToWalls() const {
    return Owned(&PermanentPassives::enemiesStickToWalls);
}
bool PassiveManager::IsAScrounger() const {
    return Owned(&PermanentPassives::scrounger);
}
bool PassiveManager::IsRockHard(int) const {
    return Owned(&PermanentPassives::rockHard);
}
bool PassiveManager::HasDrunkenMaster(int) const {
    return Owned(&PermanentPassives::drunkenMaster);
}
int PassiveManager::HowMuchCreditIsTaken(int) const {
    return Owned(&PermanentPassives::creditTaker);
}
int PassiveManager::ReduceDamage(int) const {
    return Owned(&PermanentPassives::reduceDamage);
}
float PassiveManager::ReduceDameWhenSit() const {
    return Owned(&PermanentPassives::patience);
}

int PassiveManager::ExtraDamage(DamageSourceType source, int) const {
    switch (source) {
        case DamageSourceType::Arm:
            return Owned(&PermanentPassives::increasePunchDamage);
        case DamageSourceType::Leg:
            return Owned(&PermanentPassives::increaseKickDamage);
        case DamageSourceType::Head:
            return Owned(&PermanentPassives::increaseHeadDamage);
        default:
            return 0;
    }
}

bool PassiveManager::HasCaffeineHigh(const CharacterMovement&, int playerNumber) const {
    const ComboCounter* const counter =
        ComboManager::HasInstance() ? ComboManager::Instance()->Counter(playerNumber) : nullptr;
    return Owned(&PermanentPassives::caffeineHigh) && counter && counter->GetDamageMultiplier() > 1;
}

bool PassiveManager::CanIgnoreDamage(int playerNumber) {
    const Unit* const hero = UnitManager::HasInstance() ? UnitManager::Instance()->GetHero(playerNumber) : nullptr;
    if (!hero || hero->Floor() <= _highestIgnoreDamageFloor) return false;
    _highestIgnoreDamageFloor = hero->Floor();
    return Owned(&PermanentPassives::ignoreFirstDamageOnFloor);
}

void PassiveManager::GroinVampirePassive(int playerNumber) {
    const float stolen = Owned(&PermanentPassives::stealHealthGroin);
    const Unit* const hero = UnitManager::HasInstance() ? UnitManager::Instance()->GetHero(playerNumber) : nullptr;
    if (stolen > 0 && hero && hero->Health()) hero->Health()->ReceiveHealing(stolen);
}

// Until presents fly about, the coins go straight into the pocket.
void PassiveManager::ConsiderSpawningCoin(Vec3, bool drop, float chance, int coins, int) {
    if (drop && chance > Random::Unit()) AddCoin(coins);
}

void PassiveManager::AddCoin(int coins) {
    DataManager* const profile = DataManager::instance.Get();
    if (!profile) return;
    profile->SetCoinRun(profile->CoinRun() + coins);
    profile->SetCoin(profile->Coin() + coins);
}

}  // namespace game
