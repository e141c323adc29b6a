/*
 * Each frame moves a small sequence on: wait for a hero on this floor, let _delay run out, choose
 * a wave, send its enemies one by one, then wait again. _currentWave is set while a wave is being
 * sent, and a positive _delay means a pause. The health of the boss decides which waves are
 * eligible, and his death ends it all by disabling the component. Where P2PMode doesn't allow
 * spawning, none of the counters move.
 */
#include "game/tower/waves/spawn_waves_of_enemies.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/waves/step_in.h"

namespace game {

void SpawnWavesOfEnemies::OnStart() {
    // The 0.1 keeps a position that lies a hair below its storey from being rounded down to the
    // one underneath.
    _floor = FloorToInt((Owner().Position().y + 0.1f) / FloorHolder::StoreyHeight);
}

void SpawnWavesOfEnemies::OnFrame() {
    if (!P2PMode::CanSpawnEnemies()) return;
    if (!_isSpawning) return WaitForHero();
    if (_delay > 0) {
        _delay -= Time::Delta();
        if (_delay <= 0) BeginWave();
    } else if (_currentWave && _spawnCount < _currentWave->count) {
        _spawnCounter += Time::Delta();
        if (_spawnCounter < _spawnRate) return;
        // Subtracted, not set to zero, so the rest isn't lost: at a rate of 0.5 a counter of 0.52
        // leaves 0.02 for the next one.
        _spawnCounter -= _spawnRate;
        SendOne();
    } else if (IsWatchedAlive()) {
        // Comes here with no pause and nobody left to send, as after a wave whose own delay is 0.
        // While the boss lives, the next one is half a second away.
        _delay = 0.5f;
    }
}

void SpawnWavesOfEnemies::WaitForHero() {
    constexpr float Period = 0.2f;
    _spawnCounter += Time::Delta();
    if (_spawnCounter < Period) return;
    _spawnCounter -= Period;
    // Asked five times a second until it is true, and not again after that: the waves go on even
    // if the hero leaves the floor.
    _isSpawning = P2PMode::AnyHeroOnFloor(_floor);
}

bool SpawnWavesOfEnemies::IsWatchedAlive() const {
    return _untilDead && _untilDead->IsAlive();
}

// A boss who comes with the floor's people is in no designer's hand: the first one on the floor is it.
static Health* FindBoss(int floor) {
    const UnitManager* const units = UnitManager::Find();
    if (!units) return nullptr;
    for (const Ref<Unit>& unit : units->allUnits)
        if (unit && unit->IsBoss() && unit->IsAlive() && unit->Floor() == floor) return unit->Health();
    return nullptr;
}

void SpawnWavesOfEnemies::CalculateNextWave() {
    _currentWave = nullptr;
    // A boss who was found is kept in _untilDead, so the search runs only while that is empty.
    const bool hasCome = _untilDead || (_untilDead = FindBoss(_floor));
    std::vector<const EnemyWaveData*> eligible;
    if (IsWatchedAlive())
        for (const EnemyWaveData& wave : _enemyWaves) {
            const float health = _untilDead->NormalizedHealth();
            // Both limits belong to the range, so at a shared border two waves are eligible.
            if (wave.whileNormalizedHealthAbove <= health && health <= wave.whileNormalizedHealthBelow)
                eligible.push_back(&wave);
        }
    // Three ways out: a wave in turn among the eligible, an end when the boss has come and died,
    // or another look in a second. _waveCount runs on over changing lists: a count of 4 with three
    // eligible takes the second.
    if (!eligible.empty())
        _currentWave = eligible[static_cast<size_t>(_waveCount) % eligible.size()];
    else if (hasCome && !IsWatchedAlive())
        SetEnabled(false);
    else
        _delay = 1;
}

void SpawnWavesOfEnemies::BeginWave() {
    CalculateNextWave();
    if (!_currentWave) return;
    _spawnCount = 0;
    // From zero, so the first enemy comes one _spawnRate after the doors are held open.
    _spawnCounter = 0;
    ++_waveCount;
    if (_spawnOutElevator) _spawnOutElevator->HoldDoorsOpen(/*isPlayer*/ false);
}

void SpawnWavesOfEnemies::SendOne() {
    const EnemyWaveData& wave = *_currentWave;
    if (wave.enemyPrefabs.empty()) {
        Log::Warning("A wave without enemies: " + wave.name, this);
        return SetEnabled(false);
    }
    // Places and kinds take turns independently: with two places and three kinds, the fourth enemy
    // is the first kind at the second place.
    const size_t turn = static_cast<size_t>(_spawnCount);
    const Vec3 place =
        _spawnPositions.empty() ? Owner().Position() : _spawnPositions[turn % _spawnPositions.size()]->Position();
    const Template& kind = *wave.enemyPrefabs[turn % wave.enemyPrefabs.size()];
    SceneObject& enemy = kind.Copy(Placement{.parent = Owner().Parent(), .position = place});
    P2PGame::OnEnemySpawned(enemy, kind);
    if (CharacterMovement* const fighter = enemy.GetComponentInChildren<CharacterMovement>())
        StepIn(*fighter, _playStartState.Get(), _startVelocity);
    if (++_spawnCount < wave.count) return;
    // The pause begins when the last one has been sent, not when he has fallen.
    _delay = wave.delay;
    _currentWave = nullptr;
    if (_spawnOutElevator) _spawnOutElevator->CloseDoors(1);
}

}  // namespace game
