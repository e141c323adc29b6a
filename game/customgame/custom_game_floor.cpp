/*
 * Runs the waves of one floor in a game that a player made. OnCreate replaces the designed
 * spawners with its own, for the elevator and the windows. SetupWavesAndStartSpawning turns the
 * floor's data into a list of waves with delays, and OnFrame counts these down and sends each wave
 * through a spawner that is free. A wave whose way is busy stays in the list and is tried again.
 * Once the list is empty and the floor is clear, the manager hears of it.
 */
#include "game/customgame/custom_game_floor.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/character/unit_manager.h"
#include "game/customgame/custom_game_manager.h"
#include "game/customgame/lunch_break_timer.h"
#include "game/foundation/extensions/enum_utils.h"
#include "game/foundation/extensions/text_of.h"
#include "game/moves/character_movement_state.h"
#include "game/progression/upgrade_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/waves/delayed_spawn_enemies.h"
#include "game/tower/waves/enemy_spawn_point.h"
#include "game/ui/run_end/game_over_ui.h"

namespace game {

// ---- the floor is built

void CustomGameFloor::OnCreate() {
    if (!CustomGameManager::HasInstance()) return Destroy(this);
    // Otherwise their people would come in addition to the waves that the player chose.
    for (DelayedSpawnEnemies* const designed : GetComponentsInChildren<DelayedSpawnEnemies>()) Destroy(designed);
    _floorHolder = GetComponent<game::FloorHolder>();
    // Not on the floor itself: the tower fills the spawner that it finds there with people of its own.
    _spawnerHolder = SceneObject::Create("Waves", &Owner());
    BuildSpawners();
}

DelayedSpawnEnemies& CustomGameFloor::AddSpawner(const std::vector<Ref<SceneObject>>& places, Elevator* elevator) {
    DelayedSpawnEnemies& spawner = _spawnerHolder->AddComponent<DelayedSpawnEnemies>();
    if (elevator)
        spawner.SetupForCustomGame(places, elevator, _elevatorSpawnStartState.Get(), _elevatorSpawnVelocity);
    else
        spawner.SetupForCustomGame(places, nullptr, _windowSpawnStartState.Get(), _windowSpawnVelocity);
    // Every spawner is listed here, whichever way it serves, because IsClear has to ask them all.
    _allSpawners.emplace_back(&spawner);
    return spawner;
}

void CustomGameFloor::BuildSpawners() {
    Elevator* const elevator = _floorHolder ? _floorHolder->Elevator() : nullptr;
    // An elevator without a spawn point gets no spawner, since its people would have no place to
    // appear.
    const EnemySpawnPoint* const wayOut = elevator ? elevator->GetComponentInChildren<EnemySpawnPoint>() : nullptr;
    if (_includeElevatorSpawner && wayOut) _elevatorSpawner = AddSpawner({&wayOut->Owner()}, elevator);
    if (_windowSpawnPositions.empty()) return;
    // Each window is served twice: by this spawner, which covers all of them together, and by one
    // of its own on the left or right. A window at x = 0 counts as right.
    _allWindowsSpawner = AddSpawner(_windowSpawnPositions, nullptr);
    for (const Ref<SceneObject>& window : _windowSpawnPositions) {
        Spawners& side = window->Position().x < 0 ? _leftWindowSpawners : _rightWindowSpawners;
        side.emplace_back(&AddSpawner({window}, nullptr));
    }
}

// ---- the hero has come

static SpawnLocationType Known(SpawnLocationType location) {
    // A file may hold a number outside the enum. Left as it is, it would reach the default case of
    // FindSpawnerForEnemyWave, which finds no spawner, and the wave would be put off for ever.
    const int number = static_cast<int>(location);
    return number >= 0 && number < EnumUtils::GetCount<SpawnLocationType>() ? location : SpawnLocationType::Random;
}

void CustomGameFloor::SetupWavesAndStartSpawning(const CustomFloorData& floorData) {
    Log::Debug(Owner().GetName() + " floor is starting spawning waves");
    _waves.clear();
    Templates waiting;
    // Seconds from the start of the floor, not from the wave before. For the entries A, a pause of
    // 10, B and C, A is due at 3 and both B and C at 13.
    float due = 3;
    const CustomWaveData* before = nullptr;
    for (const CustomWaveData& wave : floorData.waves) {
        // Remembers this entry and hands out the one before it in a single step. It has to come
        // before the continue, or a pause would be forgotten before the next entry could add it.
        const CustomWaveData* const last = std::exchange(before, &wave);
        EnemyType* const type = CustomGameManager::Instance()->GetEnemyTypeByName(wave.enemyType);
        if (type == &EnemyType::Wait()) continue;
        // Of two pauses in a row only the second counts.
        if (last && last->enemyType == EnemyType::Wait().Name()) due += static_cast<float>(last->enemyCount);
        // A pause in front of such an entry has been added to the delay by now, and still holds
        // for the waves after it.
        if (!type || !type->prefab || wave.enemyCount < 1) {  // somebody wrote the file by hand
            Log::Warning("Nobody comes for " + std::to_string(wave.enemyCount) + " of " + wave.enemyType);
        } else if (wave.spawnLocationType == SpawnLocationType::WaitingOnFloor) {
            constexpr int fullHouse = 50;  // all of them come at once, however many a file asks for
            waiting.insert(waiting.end(), static_cast<size_t>(std::min(wave.enemyCount, fullHouse)), type->prefab);
        } else {
            _waves.push_back({due, type, wave.enemyCount, Known(wave.spawnLocationType)});
        }
    }
    // Who waits on the floor is there before the doors open, at a desk if one is free.
    if (_floorHolder && !waiting.empty())
        _floorHolder->SpawnWorkers(0, waiting, _floorHolder->Base(), static_cast<int>(waiting.size()), EnemyStats());
    // Set even if no wave is in the list: OnFrame then goes straight on to ask whether the floor
    // is clear, so a floor without waves can be completed too.
    _isSpawningWaves = true;
}

// He may have fallen together with the last of them, or be choosing a card: the victory would lie over that.
static bool IsHeroAsked() {
    const GameOverUI* const runEnd = GameOverUI::Find();
    return (runEnd && runEnd->IsOpen()) || UpgradeManager::IsChoosing();
}

void CustomGameFloor::OnFrame() {
    if (!_isSpawningWaves) return;
    if (!_waves.empty()) return CountDownWaves();
    if (!IsClear() || IsHeroAsked()) return;
    // Goes off before the report, so that later frames return early and the floor is reported
    // once.
    _isSpawningWaves = false;
    _isComplete = true;
    CustomGameManager::Instance()->OnFloorCompleted();
}

// One wave a frame. Those behind it in the list don't count down in that frame.
void CustomGameFloor::CountDownWaves() {
    LunchBreakTimer* const timer = LunchBreakTimer::Find();
    for (size_t i = 0; i < _waves.size(); ++i) {
        EnemyWave& wave = _waves[i];
        wave.delay -= Time::Delta();
        // Only the first wave in the list is shown, and nothing before one has been sent, so the
        // opening 3 seconds pass without a countdown.
        if (i == 0 && _numWavesSpawned > 0 && timer) timer->ShowTime(wave.delay);
        if (wave.delay > 0) continue;
        if (Release(wave)) {
            // The reference to the wave no longer means this wave after the erase, so the loop
            // must not go on from here.
            _waves.erase(_waves.begin() + static_cast<std::ptrdiff_t>(i));
            ++_numWavesSpawned;
            return;
        }
        // Only this wave is put off by a second; those behind it go on counting and may overtake
        // it.
        wave.delay = 1;  // then it is tried again
    }
}

bool CustomGameFloor::Release(const EnemyWave& wave) const {
    DelayedSpawnEnemies* const spawner = FindSpawnerForEnemyWave(wave);
    // The spawner found has finished its last wave. That matters, as the next call changes its
    // properties and would disturb one that is still sending people.
    if (!spawner) return false;
    spawner->ChangePropertiesAndRespawn(0.01f, wave.enemyCount, *wave.enemyType->prefab);
    Log::Debug("Spawned enemy wave!");
    return true;
}

bool CustomGameFloor::IsClear() const {
    const UnitManager* const units = UnitManager::Find();
    // As long as the units or the floor can't be asked, or workers are still to come, the floor
    // counts as not clear.
    if (!units || !_floorHolder || !_floorHolder->HaveAllWorkersCome()) return false;
    const auto hasFinished = [](const Ref<DelayedSpawnEnemies>& spawner) { return spawner->HasFinished(); };
    // Counting enemies alone isn't enough: between two people of one wave the floor may be empty
    // while its spawner has more to send.
    return std::all_of(_allSpawners.begin(), _allSpawners.end(), hasFinished) &&
           units->NumberOfEnemiesOnFloor(_floorHolder->FloorNumber(), _floorHolder->Storeys(), FactionType::Hero) == 0;
}

// ---- which way a wave comes

static DelayedSpawnEnemies* AnyOf(const std::vector<Ref<DelayedSpawnEnemies>>& spawners) {
    if (spawners.empty()) return nullptr;
    // Relies on Range leaving out its upper end: of three spawners it has to give 0, 1 or 2.
    return spawners[static_cast<size_t>(Random::Range(0, static_cast<int>(spawners.size())))].Get();
}

DelayedSpawnEnemies* CustomGameFloor::FindSpawnerForEnemyWave(const EnemyWave& wave) const {
    Log::Debug("Finding spawner for wave with spawn location type: " + TextOf(wave.spawnLocationType));
    const auto ifFree = [](DelayedSpawnEnemies* spawner) {
        return spawner && spawner->HasFinished() ? spawner : nullptr;
    };
    switch (wave.spawnLocationType) {
        case SpawnLocationType::Elevator:
            return ifFree(_elevatorSpawner.Get());
        case SpawnLocationType::AllWindows:
            return ifFree(_allWindowsSpawner.Get());
        case SpawnLocationType::LeftWindow:
            // The window is drawn first and asked afterwards. If it is busy the answer is null,
            // even if another on that side is free, and CountDownWaves tries again a second later.
            return ifFree(AnyOf(_leftWindowSpawners));
        case SpawnLocationType::RightWindow:
            return ifFree(AnyOf(_rightWindowSpawners));
        case SpawnLocationType::Random:
            break;
        default:
            return nullptr;
    }
    // Random gathers the free spawners on all ways that the enemy type allows, then draws one.
    // Each window counts by itself: with two free left windows and a free elevator, the left side
    // has two chances in three. If none is free, the result is null.
    Spawners free;
    const auto consider = [&](SpawnLocationType location, const Spawners& spawners) {
        const std::vector<SpawnLocationType>& allowed = wave.enemyType->allowedSpawnLocationTypes;
        if (std::find(allowed.begin(), allowed.end(), location) == allowed.end()) return;
        for (const Ref<DelayedSpawnEnemies>& spawner : spawners)
            if (ifFree(spawner.Get())) free.push_back(spawner);
    };
    consider(SpawnLocationType::LeftWindow, _leftWindowSpawners);
    consider(SpawnLocationType::RightWindow, _rightWindowSpawners);
    // This Ref is empty on a floor without an elevator spawner; ifFree drops it, so the list of
    // free ones holds no null.
    consider(SpawnLocationType::Elevator, {_elevatorSpawner});
    consider(SpawnLocationType::AllWindows, {_allWindowsSpawner});
    return AnyOf(free);
}

}  // namespace game
