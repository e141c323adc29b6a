/*
 * Builds the tower upward from the run's current level, fills its floors with enemies and props,
 * and destroys those far below the heroes. OnStart builds the first stretch; later
 * ConsiderAlteringLevel sets a flag, which OnFrame answers by building more, except on the client,
 * which repeats the host's step in P2PApplyGeneration. New floors go through CreateNormalFloor to
 * BuildFloor, where ChooseRoom picks the room and PeopleFor decides who waits there.
 * _currentBuildingY and _elevatorRequiredFloorNumber carry over from floor to floor, so floors
 * must be made in rising order.
 */
#include "game/tower/floors/level_generator.h"

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/paths/path_grid.h"
#include "game/audio/music_manager.h"
#include "game/character/unit_manager.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/customgame/custom_game_floor.h"
#include "game/customgame/custom_game_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/level_balance_config.h"
#include "game/tower/floors/level_design_data_provider.h"
#include "game/tower/waves/delayed_spawn_enemies.h"

namespace game {

static constexpr int FloorsPerLevel = LevelBalanceConfig::FloorsPerLevel;
static constexpr float LevelHeight = FloorHolder::StoreyHeight * FloorsPerLevel;

static DataManager& Profile() {
    return *DataManager::Instance();
}
static bool IsInRun() {
    return Profile().currentScence == CurrentScence::GamePlay;
}
static size_t Look() {
    return Profile().VisualChap() ? 1 : 0;
}

// ---- which floor

FloorHolder* LevelGenerator::GetFloor(int floorNumber) const {
    // The list rises with height, so the first floor whose top lies above the number is the one. A
    // room of two storeys with its base at storey 6 answers for 6 and 7, as 7 < 6 + 2. A number
    // below all that still stand gives the lowest of them, one above them gives null.
    for (const Ref<FloorHolder>& floor : _floors)
        if (floor && floorNumber < RoundToInt(floor->Base() / FloorHolder::StoreyHeight) + floor->Storeys())
            return floor.Get();
    return nullptr;
}

FloorHolder* LevelGenerator::GetFloor(float y) const {
    // Both bounds are strict, so a height exactly on the line between two floors belongs to
    // neither.
    for (const Ref<FloorHolder>& floor : _floors)
        if (floor && floor->Base() < y && y < floor->Base() + floor->height) return floor.Get();
    return nullptr;
}

FloorHolder* LevelGenerator::GetFloorByIndex(int floorIndex) const {
    const size_t index = static_cast<size_t>(floorIndex);
    return floorIndex >= 0 && index < _floors.size() ? _floors[index].Get() : nullptr;
}

FloorHolder* LevelGenerator::GetHighestFloorBeforeElevator(int heroFloor) const {
    // Floors wholly below the hero are passed over. The 0.05 makes up for rounding: a base at 5.98
    // storeys counts as 6, where plain flooring would give 5.
    for (const Ref<FloorHolder>& floor : _floors)
        if (floor && floor->Elevator() && floor->HasElevatorUp() &&
            heroFloor < FloorToInt(floor->Base() / FloorHolder::StoreyHeight + 0.05f) + floor->Storeys())
            return floor.Get();
    return _floors.empty() ? nullptr : _floors.back().Get();
}

// ---- when

void LevelGenerator::TwoPlayerIntroFloor() {
    if (!_floorInfo.empty()) _floorInfo.front() = _twoPlayerIntroFloor;
}

void LevelGenerator::OnStart() {
    if (_floorInfo.empty()) return TakeFloorsOfScene();
    if (P2PMode::Active) _floorInfo = P2PMode::ResolveFloorInfos(_floorInfo);
    const bool isInRun = IsInRun();
    _startY = isInRun ? static_cast<float>(Profile().CurrentLevel()) * LevelHeight : 0;
    _currentBuildingY = _startY;
    _randomIndex = 0;
    _elevatorRequiredFloorNumber = -1;
    // This room stands one storey below the lowest floor and is not in _floors, so no search finds
    // it and RemoveFloorsBelow does not reach it. DestroyUnder takes it away at the first
    // alteration.
    if (isInRun && Profile().CurrentLevel() > 0 && Look() < FloorUnder.size())
        under = FloorUnder[Look()]->Copy(
            Placement{.parent = &Owner(), .position = {0, _currentBuildingY - FloorHolder::StoreyHeight, 0}});
    if (isInRun)
        GenerateBuildingUntil(_startY + 16);
    else
        GenerateBuildingUntilNew();
    // With three floors a level, level 2 starts at storey 6, so AlterLevel builds nothing until
    // its floor number is above 6.
    _currentGeneratedFromFloor = FloorToInt(_startY / FloorHolder::StoreyHeight);
    ++_generationCount;
    if (!isInRun) return;
    if (const Ref<FloorHolder>& first = _floors.front(); first->Elevator())
        first->Elevator()->StartRoutine(first->Elevator()->ElevatorTransitionRoutineStartGame(0.4f));
    if (Look() < underFloor.size()) underFloor[Look()]->SetActive(true);
}

// A room to try something in has its floors in the scene.
void LevelGenerator::TakeFloorsOfScene() {
    for (FloorHolder* const floor : Scenes::FindAll<FloorHolder>()) _floors.emplace_back(floor);
    // The searches take the first match and so need rising bases. indexFloor is given after the
    // sorting, so that it is the place where GetFloorByIndex looks.
    std::stable_sort(_floors.begin(), _floors.end(),
                     [](const Ref<FloorHolder>& a, const Ref<FloorHolder>& b) { return a->Base() < b->Base(); });
    for (size_t i = 0; i < _floors.size(); ++i) _floors[i]->indexFloor = static_cast<int>(i);
}

void LevelGenerator::OnFrame() {
    // Of two players one may lie dead below while the other rides on.
    if (!_hero || !_hero->IsAlive()) _hero = UnitManager::FindHero();
    // Without a hero the flag stays set, so the alteration is made up for once one is found.
    if (!_hero) return;
    if (_floorInfo.empty()) return;
    PlayMusicOf(_hero->Floor());
    if (!_considerAlteringTheLevel) return;
    if (!P2PMode::IsClient()) AlterLevel();
    _considerAlteringTheLevel = false;
}

void LevelGenerator::PlayMusicOf(int floorNumber) const {
    const FloorHolder* const floor = GetFloor(floorNumber);
    MusicManager* const player = MusicManager::Find();
    if (!player || !floor || !floor->FloorInfo()) return;
    FloorMusic music = floor->FloorInfo()->Music();
    const size_t chapter = static_cast<size_t>(Profile().CurrentChap());
    // The chapter's music replaces the floor's as a whole, sting included, so the next line looks
    // at the sting of whichever was chosen. Music without a sting gets none from the chapter.
    if (!music.musicClip && chapter < chapterMusic.size()) music = chapterMusic[chapter];
    if (music.musicStingClip && chapter < chapterStings.size()) music.musicStingClip = chapterStings[chapter];
    player->CheckForMusicTransition(&music);
}

void LevelGenerator::AlterLevel() {
    const int floor = P2PMode::GenerationFloor(_hero->Floor());
    if (_currentGeneratedFromFloor >= floor) return;
    _currentGeneratedFromFloor = floor;
    const float endY = std::min(_endY, FloorHolder::StoreyHeight * static_cast<float>(floor) + 20);
    GenerateBuildingUntil(endY);
    const float heroY = _hero->Position().y;
    // With two players the lower hero decides, so that no floor goes from under the one who lags
    // behind. A lowest hero at height 40 keeps the floors whose base is at 29 or more.
    const float removeBelowY = (P2PMode::Active ? P2PMode::LowestHeroY(heroY) : heroY) - 11;
    RemoveFloorsBelow(removeBelowY);
    DestroyUnder();
    P2PGame::OnHostGeneratedFloors(_currentGeneratedFromFloor, endY, removeBelowY);
}

void LevelGenerator::DestroyUnder() {
    if (under) Destroy(under.Get());
    under = nullptr;
}

void LevelGenerator::RemoveFloorsBelow(float y) {
    // A floor goes when its base is below y, even if its top reaches above. Its entry stays in the
    // list without a floor, which is why the searches test each entry first.
    for (const Ref<FloorHolder>& floor : _floors)
        if (floor && floor->Base() < y) Destroy(&floor->Owner());
}

void LevelGenerator::P2PApplyGeneration(int generatedFromFloor, float generateUntilY, float removeBelowY,
                                        int hostLevel) {
    // Floors are numbered by the profile's current level, which may differ between the devices.
    // own is initialised before the constructor's body changes the level, and the destructor puts
    // it back even if building throws.
    struct LevelOfHost {
        explicit LevelOfHost(int level) { Profile().SetCurrentLevel(level); }
        ~LevelOfHost() { Profile().SetCurrentLevel(own); }
        const int own = Profile().CurrentLevel();
    } const level(hostLevel);
    _currentGeneratedFromFloor = generatedFromFloor;
    GenerateBuildingUntil(generateUntilY);
    RemoveFloorsBelow(removeBelowY);
    DestroyUnder();
}

// ---- how many

static void RescanPaths() {
    if (PathGrid* const grid = PathGrid::Active()) grid->Scan();
}

// The level's floors and the first of the next, which its elevator leads to. Later the first is there already.
void LevelGenerator::GenerateBuildingUntil(float endY) {
    const int level = Profile().CurrentLevel();
    const bool isLast = level == Profile().CountFloor - 1;
    if (isLast) endY = std::min(endY, static_cast<float>(level + 1) * LevelHeight);  // above is only the roof
    // The first call in a run at level 2 takes descriptions 6, 7, 8 and 9. Number 9 belongs to
    // level 3 already, so a later call at level 3 starts with offset 1 and takes 10, 11 and 12.
    // More follow if the height is still below endY.
    int offset = isFirst ? 1 : 0;
    // The test in the loop comes before ++built, so starting at 0 gives at least four floors and
    // starting at 1 gives three. The last level starts one higher, as no next level follows whose
    // first floor could be added. Outside a run it starts at the limit: one floor is made, and
    // from then on only endY counts.
    int built = IsInRun() ? offset + (isLast ? 1 : 0) : FloorsPerLevel;
    isFirst = true;
    for (;; ++built) {
        const CustomGameManager* const games = CustomGameManager::Find();
        // A player's game stops at one floor more than it lists. The size counts floors taken down
        // as well, so neither this end nor the next number shifts when lower ones go.
        if (games && _floors.size() == games->LoadedGame().floors.size() + 1) break;
        const int next = games ? static_cast<int>(_floors.size()) : offset + FloorsPerLevel * level;
        // Past the end the last description repeats: with 30 of them, 34 becomes 29.
        const int numFloor = std::min(next, static_cast<int>(_floorInfo.size()) - 1);
        FloorInfo& info = *_floorInfo.at(static_cast<size_t>(numFloor));
        CreateNormalFloor(_currentBuildingY, info, info.alwaysUseElevator, _randomIndex,
                          static_cast<int>(_floors.size()), _elevatorRequiredFloorNumber, numFloor);
        ++_randomIndex;
        ++offset;
        if (built >= FloorsPerLevel && _currentBuildingY >= endY) break;
    }
    if (isLast && _elevatorRequiredFloorNumber >= 0) {
        // No floor will be linked to it, but its elevator is the way out of the tower: the ride ends the chapter.
        if (FloorHolder* const top = GetFloorByIndex(_elevatorRequiredFloorNumber)) top->SetElevatorUp();
        _elevatorRequiredFloorNumber = -1;
    }
    RescanPaths();
}

void LevelGenerator::GenerateBuildingUntilNew() {
    CreateNormalFloor(_currentBuildingY, *_floorInfo.at(0), _floorInfo[0]->alwaysUseElevator, _randomIndex,
                      static_cast<int>(_floors.size()), _elevatorRequiredFloorNumber, 0);
    RescanPaths();
}

void LevelGenerator::GenerateBuildingUntil(float endY, int num) {
    FloorInfo& info = *_floorInfo.at(static_cast<size_t>(num));
    // The rooms come from description num, yet numFloor is 0, so the tables are asked about floor
    // 0. If the height is reached already, nothing is built.
    while (_currentBuildingY < endY) {
        CreateNormalFloor(_currentBuildingY, info, info.alwaysUseElevator, _randomIndex,
                          static_cast<int>(_floors.size()), _elevatorRequiredFloorNumber, 0);
        ++_randomIndex;
    }
    RescanPaths();
}

// ---- one floor

void LevelGenerator::CreateNormalFloor(float& y, FloorInfo& info, bool useElevator, int prefabIndex,
                                       int floorIndexNumber, int& elevatorRequiredFloorIndexNumber, int numFloor) {
    const auto build = [&]() -> FloorHolder& {
        return BuildFloor(y, info, useElevator, prefabIndex, floorIndexNumber, elevatorRequiredFloorIndexNumber,
                          numFloor);
    };
    if (!P2PMode::Active) {
        build();
        return;
    }
    struct SharedChance {
        explicit SharedChance(int floor) : saved(P2PMode::BeginFloorRandom(floor)) {}
        ~SharedChance() { P2PMode::EndFloorRandom(saved); }
        const Random::State saved;
    };
    const int index = static_cast<int>(_floors.size());
    const auto buildAlike = [&]() -> FloorHolder& {
        // The chance ends with this lambda, so the device's own random state is back before
        // OnFloorCreated runs. It begins from the floor's place in the list, which is the same on
        // both devices if they built the same floors.
        const SharedChance chance(index);
        return build();
    };
    P2PGame::OnFloorCreated(buildAlike(), index);
}

// Both devices of a common run draw the same numbers here, so each draw happens even where nothing comes of it.
const Template& LevelGenerator::ChooseRoom(const FloorInfo& info, int prefabIndex) {
    const Templates* rooms = &info.floorHolders();
    if (rooms->empty()) {
        Log::Error("The floor " + info.GetName() + " has no rooms in this chapter", &info);
        for (const Ref<FloorInfo>& other : _floorInfo)
            if (other && rooms->empty()) rooms = &other->floorHolders();
        if (rooms->empty()) throw InvalidOperationError("No floor has any room in this chapter");
    }
    const int count = static_cast<int>(rooms->size());
    // n only decides whether one more number is drawn below. The room itself follows from
    // indexTypeFloor, and neither prefabIndex nor _generationCount changes it.
    int n = prefabIndex;
    if (info._selectPrefabAlternately)
        n = _generationCount;
    else if (info._selectPrefabRandomly)
        n = Random::Range(0, 9999);
    if (info._selectPrefabRandomly && info._dontRepeatLastRandom && _lastFloorInfo.Get() == &info &&
        _lastRandomFloorPrefabIndex == n % count && _lastRandomFloorPrefabIndex >= 1)
        Random::Unit();

    int index = static_cast<int>(info.indexTypeFloor) - 1;
    if (info.indexTypeFloor == TypeFloor::Random) {
        // In the first and the last chapter the first four rooms come more often.
        index = Random::Range(0, Look() == 1 ? count : 2 * count - 6);
        if (index >= count) index %= 4;
        if (index < 0 || !IsInRun()) index = 0;
    }
    index = std::min(index, count - 1);
    _lastFloorInfo = const_cast<FloorInfo*>(&info);
    _lastRandomFloorPrefabIndex = index;
    return *(*rooms)[static_cast<size_t>(index)];
}

namespace {

// Who comes onto a floor, from its description, the table of levels and what is said from afar, in this order.
struct People {
    Templates workers, delayed;
    int workerCount = 0, delayedCount = 0;
    float timeDelay = 1, spawnRate = 0.5f;
    bool isDelayed = false;
    EnemyStats stats;

    explicit People(const FloorInfo& info)
        : workers(info.workingEnemyPrefabsActive()),
          delayed(info.enemyPrefabsActive()),
          workerCount(info.countEnemyActive()),
          delayedCount(info.countEnemyDelayActive()),
          timeDelay(info.timeDelayActive()),
          spawnRate(info.spawnRateActive()),
          isDelayed(info.delayActive()) {
        stats.overrideStats = info.overrideStatsActive();
        if (!stats.overrideStats) return;
        stats.hpOverride = info.hpOverrideActive();
        stats.damageBonusOverride = info.damageBonusOverrideActive();
    }

    void Take(const TierData& tier) {
        // Names replace the description's only when somebody among them is known, but the counts
        // and times replace them in any case, a count of 0 included.
        const auto resolve = P2PMode::Active ? P2PMode::ResolveEnemyNames : LevelDesignDataProvider::ResolveNames;
        if (Templates known = resolve(tier.delayedEnemyNames); !known.empty()) delayed = std::move(known);
        if (Templates known = resolve(tier.workerEnemyNames); !known.empty()) workers = std::move(known);
        delayedCount = tier.delayedCount;
        timeDelay = tier.timeDelay;
        spawnRate = tier.spawnRate;
        workerCount = tier.workerCount;
        isDelayed = tier.delayedCount > 0;
    }

    void Take(const LevelBalanceFloor& balance) {
        workerCount = balance.ResolveCount(workerCount, balance.workerCount);
        delayedCount = balance.ResolveCount(delayedCount, balance.delayedCount);
        // The switch is set anew only if the balance touched the number. With a delayedCount of -1
        // and a multiplier of 1 it stays as the description or the table left it.
        if (balance.delayedCount >= 0 || !Approximately(balance.countMultiplier, 1)) isDelayed = delayedCount > 0;
        stats.hpMultiplier = balance.hpMultiplier;
        stats.bossHpMultiplier = balance.bossHpMultiplier;
        if (balance.timeDelay >= 0) timeDelay = balance.timeDelay;
        if (balance.spawnRate > 0) spawnRate = balance.spawnRate;
        if (!balance.ChangesStats()) return;
        stats.overrideStats = true;
        stats.damageBonusOverride += balance.damageBonus;
    }
};

}  // namespace

static People PeopleFor(const FloorHolder& floor, const FloorInfo& info, int numFloor,
                        const std::vector<Ref<FloorInfo>>& floorInfo) {
    const int chapter = Profile().CurrentChap();
    People people(info);
    const TierData* const tier = P2PMode::Active ? LevelDesignDataProvider::GetTierData(chapter, numFloor)
                                                 : LevelDesignDataProvider::GetTier(chapter, numFloor, floorInfo);
    if (tier) people.Take(*tier);
    // An error may come when people is half changed, so the whole copy is put back.
    const People asDesigned = people;
    try {
        const LevelBalanceFloor balance = LevelBalanceConfig::Get(chapter, numFloor);
        if (balance.hasOverride) {
            people.Take(balance);
            LevelBalanceConfig::ApplyToEmbeddedBosses(floor, balance);
        }
    } catch (const std::exception& error) {
        LevelBalanceConfig::Disable(error);
        people = asDesigned;
    }
    // This comes last, so that neither the table nor the balance can bring anybody back.
    if (!IsInRun() || CustomGameManager::HasInstance()) {  // nobody disturbs the menu, or a player's own game
        people.workerCount = people.delayedCount = 0;
        people.isDelayed = false;
    }
    return people;
}

FloorHolder& LevelGenerator::BuildFloor(float& y, FloorInfo& info, bool useElevator, int prefabIndex,
                                        int floorIndexNumber, int& elevatorRequiredFloorIndexNumber, int numFloor) {
    SceneObject& room = ChooseRoom(info, prefabIndex).Copy(Placement{.parent = &Owner(), .position = {0, y, 0}});
    FloorHolder* const floor = room.GetComponent<FloorHolder>();
    if (!floor) throw InvalidOperationError("The room " + room.GetName() + " has no FloorHolder");

    const People people = PeopleFor(*floor, info, numFloor, _floorInfo);
    if (DelayedSpawnEnemies* const spawner = room.GetComponent<DelayedSpawnEnemies>()) {
        spawner->Setup(people.timeDelay, people.delayedCount, people.delayed, people.spawnRate, people.stats);
        spawner->SetEnabled(people.isDelayed);
    }
    floor->SetFloorInfo(&info);
    // Above a lobby, a player's game counts its floors from the first on which somebody waits.
    floor->SetTextFloor(CustomGameManager::HasInstance() ? floorIndexNumber : numFloor + 1);
    floor->SpawnWorkers(prefabIndex, people.workers, y, people.workerCount, people.stats);
    // From here on y is the base of the next floor; the room and its workers were placed with the
    // old value.
    y += floor->height;

    // An elevator leads to a floor that is built one call later, so its index waits in this
    // variable. Floor 3 is linked while floor 4 is built, and only then may floor 4 leave its own
    // index below, or floor 3's would be overwritten. The index is cleared even when the lower
    // floor is gone.
    if (elevatorRequiredFloorIndexNumber >= 0) {
        if (FloorHolder* const below = GetFloorByIndex(elevatorRequiredFloorIndexNumber)) {
            if (below->Elevator()) below->Elevator()->SetFloorUpElevator(floor->Elevator());
            below->SetElevatorUp();
        }
        elevatorRequiredFloorIndexNumber = -1;
    }
    if (info.hideLadders || (floor->CustomGameFloor() && floor->CustomGameFloor()->HideLadders())) floor->HideLadders();
    if (useElevator) elevatorRequiredFloorIndexNumber = floorIndexNumber;
    floor->SpawnProps(prefabIndex, info.leftEdgePropsPrefabs, info.rightEdgePropsPrefabs, info.standalonePrefabs);
    // GetFloorByIndex finds the floor by floorIndexNumber only because the callers pass the size
    // the list had before this line.
    _floors.emplace_back(floor);
    return *floor;
}

}  // namespace game
