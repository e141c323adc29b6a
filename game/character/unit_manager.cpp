/*
 * Keeps the lists of fighters and answers questions about them, such as which hero is meant or
 * whether the tower has room for another enemy. Units enter and leave through RegisterUnit and
 * RemoveUnit, which sort them by the side they have at that moment and keep noOfEnemies in step.
 * The lists hold Refs that can become empty, so the searches test each entry before use. Skipped
 * enemies are handled as a pair of calls, in which the second takes back what the first gave. The
 * headache wave is a routine spread over many frames.
 */
#include "game/character/unit_manager.h"

#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/player_input.h"
#include "game/character/skipped_enemy.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/progression/experience.h"
#include "game/progression/passive_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/level_generator.h"

namespace game {

// Removing him first means that registering twice leaves one entry, now at the end. A unit that is
// neither enemy nor hero goes into allUnits alone.
void UnitManager::RegisterUnit(Unit& unit) {
    RemoveUnit(unit);
    allUnits.emplace_back(unit);
    if (unit.Faction() == FactionType::Enemy) {
        _allEnemies.emplace_back(unit);
        CalculateNumberOfEnemies();
    } else if (unit.Faction() == FactionType::Hero) {
        _allHeroes.emplace_back(unit);
        _highestHero = _allHeroes.front();
    }
}

// Also sweeps out entries whose unit is gone, so the count of enemies is right again after each
// call.
void UnitManager::RemoveUnit(const Unit& unit) {
    for (std::vector<Ref<Unit>>* const list : {&allUnits, &_allEnemies, &_allHeroes})
        std::erase_if(*list, [&](const Ref<Unit>& known) { return !known || known == &unit; });
    CalculateNumberOfEnemies();
}

// Not who hangs outside the tower, who was left behind below, or who waits above the next elevator: while they filled
// the tower, nobody came to the floor where the hero stood.
bool UnitManager::CanBeReached(const Unit& enemy) const {
    if (!FloorHolder::IsBetweenWalls(enemy.Position()) || enemy.Floor() < Elevator::HighestFloor()) return false;
    const LevelGenerator* const tower = LevelGenerator::Find();
    const Unit* const hero = GetHero();
    // Without a tower, a hero or such a floor there is no upper limit, and the first test alone
    // decides. Otherwise the limit is the top of that floor: base 20 and height 4 admit an enemy
    // at 23.9 but not at 24.
    const FloorHolder* const wayUp = tower && hero ? tower->GetHighestFloorBeforeElevator(hero->Floor()) : nullptr;
    return !wayUp || enemy.Position().y < wayUp->Base() + wayUp->height;
}

bool UnitManager::HasRoomForMoreEnemies() const {
    // The plain count is tried first because those who can be reached are never more than all.
    // With 9 registered, a maximum of 7 and 3 out of reach, 6 remain and there is room.
    return noOfEnemies < _maxConcurrentEnemies ||
           std::count_if(_allEnemies.begin(), _allEnemies.end(), [this](const Ref<Unit>& enemy) {
               return enemy && CanBeReached(*enemy);
           }) < _maxConcurrentEnemies;
}

// ---- heroes

// Asked many times a frame, so not by looking through all that he is made of.
bool UnitManager::IsPuppetInP2P(const Unit* hero) {
    const P2PGame* const game = P2PMode::Active ? P2PGame::Find() : nullptr;
    return hero && game && game->PeerHero() && game->PeerHero()->Unit() == hero;
}

Unit* UnitManager::FindHero() {
    return HasInstance() ? Instance()->GetHero() : nullptr;
}

Unit* UnitManager::FindHero(int playerNumber) {
    return HasInstance() ? Instance()->GetHero(playerNumber) : nullptr;
}

// In a shared game the first hero with health who is no puppet is taken. If none fits, the first
// in the list is returned, as in a local game.
Unit* UnitManager::GetHero() const {
    if (_allHeroes.empty()) return nullptr;
    if (P2PMode::Active)
        for (const Ref<Unit>& hero : _allHeroes)
            if (hero && hero->Health() && !IsPuppetInP2P(hero.Get())) return hero.Get();
    return _allHeroes.front().Get();
}

// Matches the player's number, not the place in the list, and passes over puppets.
Unit* UnitManager::GetHero(int playerNumber) const {
    for (const Ref<Unit>& hero : _allHeroes)
        if (hero && !IsPuppetInP2P(hero.Get()) && hero->PlayerInput() && hero->Movement() &&
            hero->Movement()->PlayerNumber() == playerNumber)
            return hero.Get();
    return nullptr;
}

// Unlike GetHero, this does not pass over puppets, so in a shared game it can return the partner's
// figure.
Unit* UnitManager::GetOtherHero(int thisPlayerNum) const {
    for (const Ref<Unit>& hero : _allHeroes)
        if (hero && hero->Movement() && hero->Movement()->PlayerNumber() != thisPlayerNum) return hero.Get();
    return nullptr;
}

// Starts from the last answer and changes only for a hero who stands strictly higher, so two at
// the same height do not take turns. A lone hero is always the answer.
Unit* UnitManager::GetHighestHero() {
    for (const Ref<Unit>& hero : _allHeroes) {
        if (_allHeroes.size() < 2 || !_highestHero)
            _highestHero = _allHeroes.front();
        else if (hero && hero->Position().y > _highestHero->Position().y)
            _highestHero = hero;
    }
    return _highestHero.Get();
}

Vec3 UnitManager::GetHeroCenter() const {
    Vec3 sum = Zero;
    float count = 0;
    for (const Ref<Unit>& hero : _allHeroes)
        if (hero && hero->Movement() && hero->Health() && hero->Health()->WasRecentlyAlive(1)) {
            sum += hero->Movement()->GetFollowPosition();
            ++count;
        }
    return count > 0 ? sum / count : Zero;
}

// A number that no hero has falls back to GetHero, and 0 is returned when there is no hero or he
// has no controller.
int UnitManager::GetMoveIndex(int heroIndex) const {
    const Unit* hero = GetHero(heroIndex);
    if (!hero) hero = GetHero();
    return hero && hero->Movement() ? hero->Movement()->MoveIndex() : 0;
}
int UnitManager::GetCurrentlyPerformingMoveOrMoveIndex(int heroIndex) const {
    const Unit* hero = GetHero(heroIndex);
    if (!hero) hero = GetHero();
    return hero && hero->Movement() ? hero->Movement()->CurrentlyPerformingMoveOrMoveIndex() : 0;
}

bool UnitManager::IsHeroHurt() const {
    return std::any_of(_allHeroes.begin(), _allHeroes.end(),
                       [](const Ref<Unit>& hero) { return hero && hero->Health() && hero->Health()->IsHurt(); });
}
bool UnitManager::IsHeroSeriouslyHurt() const {
    return std::any_of(_allHeroes.begin(), _allHeroes.end(), [](const Ref<Unit>& hero) {
        return hero && hero->Health() && hero->Health()->IsSeriouslyHurt();
    });
}

// Compares x and y only, so depth does not matter; a hero at exactly the given distance is not
// near.
bool UnitManager::IsHeroNearby(Vec3 worldCenterOfMass, float distance) const {
    return std::any_of(_allHeroes.begin(), _allHeroes.end(), [&](const Ref<Unit>& hero) {
        return hero && hero->IsAlive() && Distance(Vec2(hero->Position()), Vec2(worldCenterOfMass)) < distance;
    });
}

// ---- left behind

void UnitManager::TriggerSkippedEnemies(Unit& heroUnit, int oldFloor, int healAmount) {
    Health* const hero = heroUnit.Health();
    if (!hero) return;
    for (Unit* const enemy : GetAllEnemiesOnFloor(oldFloor, heroUnit.Faction(), /*includeDead*/ false)) {
        // Whoever bears the mark already has paid once and is passed over.
        if (!enemy->Movement() || enemy->Movement()->SkippedEnemy()) continue;
        // Capped at what the hero lacks: with 95 of 100 health and a heal of 10, the first enemy
        // gives 5 and the next gives 0. Both are marked all the same, each with his own share.
        const float healthGained = std::min(static_cast<float>(healAmount), hero->maxHealth - hero->CurrentHealth());
        Experience* const experience = Experience::Find();
        const int points = experience ? std::min(enemy->Health()->XPPoints(), experience->Missing()) : 0;
        if (healthGained != 0 && hero->CurrentHealth() < hero->maxHealth) hero->ReceiveHealing(healthGained);
        // What the bar gains may be more, and that is what he gives back: else he would earn by going up and down.
        const int before = experience ? experience->XPPoints() : 0;
        if (points != 0) experience->AddExperience(points);
        enemy->Movement()->TriggerBeenSkipped(healthGained, experience ? experience->XPPoints() - before : 0);
    }
}

// The reverse of TriggerSkippedEnemies: each marked enemy takes back exactly the amounts stored on
// his marker, health as a negative healing. The amounts are read before the mark is undone, and
// that order must stay. A hero without health still loses the experience.
void UnitManager::CheckForAlreadySkippedEnemiesOnOldFloor(Unit& heroUnit, int returnedToFloor) {
    Health* const hero = heroUnit.Health();
    for (Unit* const enemy : GetAllEnemiesOnFloor(returnedToFloor, heroUnit.Faction(), /*includeDead*/ false)) {
        if (!enemy->Movement() || !enemy->Movement()->SkippedEnemy()) continue;
        const Ref<SkippedEnemy> marker = enemy->Movement()->SkippedEnemy();
        if (hero && marker->healthGained != 0) hero->ReceiveHealing(-marker->healthGained);
        Experience* const experience = Experience::Find();
        if (marker->xpGained != 0 && experience) experience->TakeBack(marker->xpGained);
        enemy->Movement()->UndoSkippedEnemy();
    }
}

// ---- a headache for everybody

Routine UnitManager::HeadacheWave(Ref<Unit> source) {
    // The front moves 18 units a second and is checked every 0.2 seconds, so it gains 3.6 units
    // from one pulse to the next. From 1 to the limit of 40 takes about 2.2 seconds.
    constexpr float Speed = 18, Pulse = 0.2f;
    // Read once, so the wave spreads from where he shouted even if he walks on or is gone before
    // it ends. The same holds for bigHead.
    const float sourceX = source->X();
    const PassiveManager* const passives = PassiveManager::Find();
    const bool bigHead =
        source->Faction() == FactionType::Hero && passives && passives->HasBigHead(source->Movement()->PlayerNumber());
    // Raw pointers are turned into Refs because the list outlives the frame, and a unit may vanish
    // between two pulses.
    const auto onFloor = [&] {
        const Units units = GetAllEnemiesOnFloor(source.Get(), /*includeDead*/ false);
        return std::vector<Ref<Unit>>(units.begin(), units.end());
    };
    const auto isIn = [](const std::vector<Ref<Unit>>& list, const Ref<Unit>& unit) {
        return std::find(list.begin(), list.end(), unit) != list.end();
    };
    std::vector<Ref<Unit>> targets = onFloor(), affected;
    // The counter starts above Pulse, so the first pulse falls in the first pass and reaches those
    // right beside him.
    float distance = 1, time = 0, counter = 0.3f;
    int attempts = 20;
    while (!targets.empty() && attempts > 0 && distance < 40) {
        if (time < 1.1f) {
            time += Time::Delta();
        } else if (source) {  // once: those who have come since
            // Pushes the clock so far back that this branch cannot come again while the wave runs.
            // It is reached only if some target is still waiting after 1.1 seconds; otherwise the
            // loop has ended before.
            time -= 1000;
            for (const Ref<Unit>& late : onFloor())
                if (!isIn(targets, late) && !isIn(affected, late)) targets.push_back(late);
        }
        distance += Time::Delta() * Speed;
        counter += Time::Delta();
        if (counter >= Pulse) {
            --attempts;
            counter -= Pulse;
            // Runs backwards so that erasing an entry does not shift those still to be looked at.
            for (size_t i = targets.size(); i-- > 0;) {
                // A copy, not a reference, since the entry is erased below while the target is
                // still needed.
                const Ref<Unit> target = targets[i];
                // Who is not reached yet stays for a later pulse. An enemy 8 units away is passed
                // over at 0.3 seconds, when the front is at 6.4, and struck at 0.5 seconds, when
                // it is at 10. Vanished ones fall through and are erased, or they would keep the
                // loop going.
                if (target && std::fabs(target->X() - sourceX) > distance) continue;
                targets.erase(targets.begin() + static_cast<std::ptrdiff_t>(i));
                if (!target || !target->Movement()) continue;
                affected.push_back(target);
                if (bigHead) {
                    target->Movement()->CausePainfulHeadache(source.Get());
                } else {
                    const float first = Random::Unit();
                    const float second = Random::Unit();
                    // The product of two random numbers favours short delays: with both at 0.5 it
                    // is 0.1 + 0.3 * 0.25 = 0.175 seconds. So those struck by one pulse do not all
                    // react at once. The Ref is tested again because he may be gone by then.
                    target->Movement()->CallAfter(0.1f + 0.3f * first * second, [movement = Ref(target->Movement())] {
                        if (movement) movement->CauseHeadache();
                    });
                }
            }
        }
        // Gives the frame back; without it the whole wave would run out within a single frame.
        co_await NextFrame();
    }
}

}  // namespace game
