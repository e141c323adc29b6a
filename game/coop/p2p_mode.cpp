#include "game/coop/p2p_mode.h"

#include "game/character/unit_manager.h"

namespace game {

Random::State P2PMode::BeginFloorRandom(int floorIndex) {
    const Random::State saved = Random::GetState();
    // Unsigned, since both devices must come to the same number also where it is too large.
    Random::Seed(
        static_cast<int32_t>(static_cast<uint32_t>(Seed) * 397u + static_cast<uint32_t>(floorIndex) * 7919u + 13u));
    return saved;
}

template <class Holds>
static bool AnyHero(Holds&& holds) {
    const UnitManager* const units = UnitManager::Find();
    if (!units) return false;
    const std::vector<Ref<Unit>>& heroes = units->AllHeroes();
    return std::any_of(heroes.begin(), heroes.end(),
                       [&](const Ref<Unit>& hero) { return hero && hero->IsAlive() && holds(*hero); });
}

bool P2PMode::AnyHeroOnFloor(int floor) {
    return AnyHero([&](const Unit& hero) { return hero.Floor() == floor; });
}

bool P2PMode::NearAnyAliveHero(Vec3 position, float range) {
    return AnyHero([&](const Unit& hero) { return std::fabs(hero.Position().y - position.y) < range; });
}

float P2PMode::LowestHeroY(float fallback) {
    float lowest = Infinity;
    if (const UnitManager* const units = UnitManager::Find())
        for (const Ref<Unit>& hero : units->AllHeroes())
            if (hero) lowest = std::min(lowest, hero->Position().y);
    return lowest < Infinity ? lowest : fallback;
}

Unit* P2PMode::PickAnchorHero(Unit* hero) {
    Unit* highest = nullptr;
    if (const UnitManager* const units = UnitManager::Find())
        for (const Ref<Unit>& other : units->AllHeroes())
            if (other && other->IsAlive() && (!highest || other->Position().y > highest->Position().y))
                highest = other.Get();
    return highest ? highest : hero;
}

}  // namespace game
