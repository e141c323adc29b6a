/*
 * Runs a player's game from the opening of its scene to its last floor. OnCreate puts the profile
 * into a sandbox and loads the file, OnStart measures the rooftop and the clouds, and an arrival
 * above the lobby starts the waves of the next floor from loadedGame. When that floor reports that
 * it is done, either victory begins or a routine hands out the promotions that are owed.
 * _currentFloorIndex ties these steps together: floor i of the game is floor i + 1 of the tower.
 */
#include "game/customgame/custom_game_manager.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/combat/presents/bonus_present.h"
#include "game/combat/presents/bonus_present_spawn_point.h"
#include "game/combat/presents/present_spawner.h"
#include "game/customgame/custom_game_floor.h"
#include "game/progression/experience.h"
#include "game/progression/player_promotion.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/promotion_door.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/waves/enemy_type.h"
#include "game/ui/story/victory_screen.h"

namespace game {

// ---- the scene opens, and goes

// From here on the profile is that of somebody new on the ground floor of an office, until the scene goes.
static void BeginOwnRun() {
    // The sandbox has to be open before the profile is reset below, or the reset would reach the
    // player's own progress.
    GamePrefs::BeginSandbox(GamePrefs::Coins::Forgotten);  // he could send in as many chiefs as he likes
    DataManager* const profile = DataManager::Find();
    if (!profile) return;
    profile->SetCurrentChap(0);
    profile->ClearDataNew();
    profile->SetupPassive();
}

void CustomGameManager::OnCreate() {
    SingletonBehaviour::OnCreate();
    // A second instance stops here with _ownsSandbox still false, so its OnDestroy leaves the
    // first one's sandbox open.
    if (Instance() != this) return;
    if (saveToLoad.empty()) return Log::Error("No save name specified. Nothing to load. I have no purpose.");
    // Set before loading: when the file can't be read the scene is left, and OnDestroy must still
    // end the sandbox.
    _ownsSandbox = true;
    BeginOwnRun();
    std::optional<CustomGameData> game = LoadCustomGameData(saveToLoad);
    if (!game) {  // its file was renamed, say, while he played it: back to those that there are
        Log::Error("Custom game " + saveToLoad + " can't be loaded");
        return Scenes::Load("Company Editor");
    }
    loadedGame = *std::move(game);
}

void CustomGameManager::OnStart() {
    _minRooftopHeight = FloorHolder::StoreyHeight * static_cast<float>(loadedGame.floors.size());
    Log::Debug("There are " + std::to_string(loadedGame.floors.size()) +
               " floors, so min roof height = " + std::to_string(_minRooftopHeight));
    if (!_cloudContainer || _cloudContainer->ChildCount() == 0) return;
    float lowest = Infinity, highest = -Infinity;
    for (const SceneObject* const cloud : _cloudContainer->Children()) {
        lowest = std::min(lowest, cloud->Position().y);
        highest = std::max(highest, cloud->Position().y);
    }
    // Clouds at 10, 30 and 50 give 40, so the lowest, once moved up, is level with the highest. A
    // single cloud gives 0 and stays where it is.
    _cloudShiftOffset = highest - lowest;
}

void CustomGameManager::OnDestroy() {
    if (_ownsSandbox) GamePrefs::EndSandbox();
    SingletonBehaviour::OnDestroy();
}

EnemyType* CustomGameManager::GetEnemyTypeByName(const std::string& name) {
    for (const Ref<EnemyType>& type : EnemyType::AllEnemyTypes())
        if (type->Name() == name) return type.Get();
    return nullptr;
}

// ---- up

bool CustomGameManager::IsCurrentFloorComplete() const {
    // In the lobby there is no floor to wait for, so its elevator isn't held back.
    return !_currentFloor || _currentFloor->IsComplete();
}

void CustomGameManager::OnNextFloorEntered() {
    const LevelGenerator* const tower = LevelGenerator::Find();
    const Unit* const hero = UnitManager::FindHero();
    if (!tower || !hero) return;
    PlaceRooftop();
    if (hero->Floor() <= 0) return;  // he arrives in the lobby, where nobody waits for him
    // In the lobby _currentFloorIndex is -1, which gives index 0 of the game and floor 1 of the
    // tower. The cast needs that sum to be no less than 0.
    const size_t index = static_cast<size_t>(_currentFloorIndex + 1);
    const FloorHolder* const floor = tower->GetFloorByIndex(_currentFloorIndex + 2);
    if (index >= loadedGame.floors.size() || !floor) return;
    ++_currentFloorIndex;
    _currentFloor = floor->CustomGameFloor();
    Log::Debug("Player has entered floor " + std::to_string(_currentFloorIndex));
    if (_currentFloor) _currentFloor->SetupWavesAndStartSpawning(loadedGame.floors[index]);
    MoveCloudsUp(hero->Position().y);
}

void CustomGameManager::PlaceRooftop() const {
    const std::vector<Ref<FloorHolder>>& floors = LevelGenerator::Instance()->Floors();
    if (!_rooftopEnvironmentContainer || floors.empty() || !floors.back()) return;
    // For a game of ten floors of height h, with four built and the last based at 3h, the rooftop
    // goes to 10h + 3h - 4h = 9h. One more floor at 4h leaves it there, as both the base and built
    // grow by h.
    const float built = FloorHolder::StoreyHeight * static_cast<float>(floors.size());
    _rooftopEnvironmentContainer->SetPosition({0, _minRooftopHeight + floors.back()->Base() - built, 0});
}

// Those that he has left below appear above the highest.
void CustomGameManager::MoveCloudsUp(float heroHeight) const {
    if (!_cloudContainer) return;
    // For a hero at 35 the limit is 15: with a shift of 40, a cloud at 10 goes to 50. A cloud
    // moves by one shift at most per arrival.
    for (SceneObject* const cloud : _cloudContainer->Children())
        if (cloud->Position().y <= heroHeight - 20) cloud->SetPosition(cloud->Position() + Up * _cloudShiftOffset);
}

static void MakeHeroesInvincible() {
    const UnitManager* const units = UnitManager::Find();
    if (!units) return;
    constexpr float forever = 10000;
    for (const Ref<Unit>& hero : units->AllHeroes()) {
        if (!hero) continue;
        hero->Movement()->SetStunInvulnerabilityTime(forever);
        hero->Health()->SetInvulnerable(forever);
    }
}

void CustomGameManager::OnFloorCompleted() {
    Log::Debug("Floor " + std::to_string(_currentFloorIndex) + " complete!");
    // The tower counts the lobby too: with three floors of the game it has four, and the last has
    // index 2, so 2 + 2 matches. That floor gives no promotions.
    if (std::ssize(LevelGenerator::Instance()->Floors()) == _currentFloorIndex + 2) {
        MakeHeroesInvincible();
        if (VictoryScreen* const victory = VictoryScreen::Find()) victory->StartVictory();
        return;
    }
    if (loadedGame.promotionType != CustomGamePromotionType::Floor) return;
    constexpr float most = 100;  // whoever writes more into the file would never see the next floor
    // Fractions add up over the floors: at 0.5 a floor, the first gives nothing and the second one
    // promotion. A negative number counts as 0.
    _promotionCounter += Clamp(loadedGame.promotionsPerFloor, 0.0f, most);
    if (PlayerPromotion* const promotion = PlayerPromotion::Find())
        promotion->promotionDoorLevel += FloorToInt(_promotionCounter);
    _givePromotionsRoutine = StartRoutine(GivePromotions(_currentFloor->FloorHolder()));
}

// ---- promotions of a completed floor: behind its doors, and in presents. Time may stand still meanwhile, since each
// opens a screen.

template <class T>
static std::vector<Ref<T>> AllOn(const FloorHolder& floor) {
    std::vector<Ref<T>> all;
    for (T* const one : floor.GetComponentsInChildren<T>()) all.emplace_back(one);
    return all;
}

// True while a door stands open or a present lies on this floor. The search finds presents of the
// whole scene, so their height above the floor's base decides.
static bool WaitsForHero(const std::vector<Ref<PromotionDoor>>& doors, const FloorHolder& floor) {
    const std::vector<BonusPresent*> presents = Scenes::FindAll<BonusPresent>();
    return std::any_of(doors.begin(), doors.end(),
                       [](const Ref<PromotionDoor>& door) { return door->IsOpen() || door->IsOpening(); }) ||
           std::any_of(presents.begin(), presents.end(), [&](const BonusPresent* present) {
               const float above = present->Owner().Position().y - floor.Base();
               return above > -1 && above < floor.height;
           });
}

// Hands out one promotion per place and uses the places again after each batch, until less than 1
// is owed; the rest stays in _promotionCounter for a later floor. The floor comes by value, since
// a routine keeps its own copy of such a parameter across its waits.
Routine CustomGameManager::GivePromotions(Ref<FloorHolder> floor) {
    Log::Debug("Giving promotions (routine)... _promotionCounter = " + std::to_string(_promotionCounter));
    const std::vector<Ref<PromotionDoor>> doors = AllOn<PromotionDoor>(*floor);
    const std::vector<Ref<BonusPresentSpawnPoint>> points = AllOn<BonusPresentSpawnPoint>(*floor);
    const auto level = [] { return PlayerPromotion::HasInstance() ? PlayerPromotion::Instance()->promotionLevel : 0; };
    const int startLevel = level(), total = static_cast<int>(doors.size() + points.size());
    int available = total, lastCollected = 0;
    const auto isOwed = [&] { return available >= 1 && _promotionCounter >= 1; };
    const auto take = [&] {
        --_promotionCounter;
        --available;
    };
    PresentSpawner* const presents = PresentSpawner::Find();
    // This present comes in addition: nothing is taken from _promotionCounter for it.
    if (presents && !points.empty()) {
        const int any = Random::Range(0, static_cast<int>(points.size()));
        presents->SpawnPresentAtEndOfFloor(points[static_cast<size_t>(any)].Get(), _currentFloorIndex);
    }
    co_await RealSeconds(0.5f);
    while (_promotionCounter >= 1 && total > 0) {  // a floor without any place for them owes them to the next
        const int collected = level() - startLevel;
        for (const Ref<PromotionDoor>& door : doors) {
            if (!isOwed() || door->IsOpen() || door->IsOpening()) continue;
            if (Experience* const run = Experience::Find()) run->RevealPromotionDoor(door);
            take();
            co_await RealSeconds(0.5f);
        }
        for (const Ref<BonusPresentSpawnPoint>& point : points) {
            if (!isOwed()) continue;
            if (presents) presents->SpawnPromotionPresentForCustomGame(point.Get());
            take();
            co_await RealSeconds(0.5f);
        }
        // All places are free again when he has collected a whole batch, or left some until they were gone.
        const bool isBatchTaken = collected != lastCollected && collected % total == 0;
        // With two doors and one point, total is 3. If 5.5 are owed, the first pass hands out 3
        // and leaves 2.5; once the level has risen by 3 the places are free, 2 more follow, and
        // 0.5 ends the loop. The comparison with lastCollected matters at 0, since 0 % 3 is 0 too
        // and would free the places at once.
        if (available == 0 && (isBatchTaken || !WaitsForHero(doors, *floor))) available = total;
        lastCollected = collected;
        co_await NextFrame();
    }
}

}  // namespace game
