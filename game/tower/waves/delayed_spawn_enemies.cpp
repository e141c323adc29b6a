/*
 * Sends a floor's enemies in three phases: Wait until a hero is on the floor, CountDown the delay
 * and open the doors, then Send one after another. OnFrame picks the phase from _isSpawning,
 * _delay and _spawnCount; _spawnCounter is the clock of both Wait and Send. A guest goes through
 * the first two phases but sends nobody: NoteSent counts for him what the host has sent.
 * SetupForCustomGame must come before OnStart, since that is where the elevator is chosen.
 */
#include "game/tower/waves/delayed_spawn_enemies.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/progression/player_promotion.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/waves/spawn_in_random_size.h"
#include "game/tower/waves/step_in.h"

namespace game {

void DelayedSpawnEnemies::Setup(float delay, int enemyCount, Templates characterMovements, float spawnRate,
                                const EnemyStats& stats) {
    _delay = delay;
    _enemyCount = enemyCount;
    enemyPrefabs = std::move(characterMovements);
    _spawnRate = spawnRate;
    _stats = stats;
}

// Leaves nothing to send yet: with delay and count at 0, HasFinished holds until a later call sets
// a count.
void DelayedSpawnEnemies::SetupForCustomGame(const std::vector<Ref<SceneObject>>& spawnPositions,
                                             Elevator* spawnOutElevator, CharacterMovementState* playStartState,
                                             Vec3 startVelocity) {
    _delay = 0;
    _enemyCount = 0;
    _spawnPositions = spawnPositions;
    _spawnOutElevator = spawnOutElevator;
    _playStartState = playStartState;
    _startVelocity = startVelocity;
}

// Starts over from Wait, even after the last one sent has switched this off. Elevator, positions
// and spawn rate are kept.
void DelayedSpawnEnemies::ChangePropertiesAndRespawn(float delay, int enemyCount, const Template& enemyPrefab) {
    _delay = delay;
    _enemyCount = enemyCount;
    _spawnCount = 0;
    _spawnCounter = 0;
    _isSpawning = false;
    // The list wants non-const entries, but SendOne only reads them.
    enemyPrefabs = {const_cast<Template*>(&enemyPrefab)};
    SetEnabled(true);
}

void DelayedSpawnEnemies::OnStart() {
    _floor = FloorToInt(Owner().Position().y / FloorHolder::StoreyHeight);
    _elevator = _spawnOutElevator ? _spawnOutElevator : Ref<Elevator>(GetComponentInChildren<Elevator>());
    if (PlayerPromotion::difficultyLevel >= _requireDifficulty) return;
    // Delay and count are set as if everybody had come, so HasFinished holds even if this is
    // switched on again.
    _isSpawning = false;
    _delay = 0;
    _spawnCount = _enemyCount;
    SetEnabled(false);
}

void DelayedSpawnEnemies::OnFrame() {
    const bool isGuest = P2PMode::IsClient();  // he opens the doors in time; whoever comes out, the host sends
    if (!isGuest && !P2PMode::CanSpawnEnemies()) return;
    if (!_isSpawning)
        Wait();
    else if (_delay > 0)
        CountDown();
    else if (!isGuest && _spawnCount < _enemyCount)
        Send();
}

void DelayedSpawnEnemies::HoldElevator() const {
    if (_elevator) _elevator->DelayElevator();
}

void DelayedSpawnEnemies::Wait() {
    constexpr float Period = 0.2f;
    HoldElevator();
    _spawnCounter += Time::Delta();
    if (_spawnCounter < Period) return;
    _spawnCounter -= Period;
    _isSpawning = MayBegin();
}

bool DelayedSpawnEnemies::MayBegin() const {
    return !_onlySpawnOnHeroFloor || P2PMode::AnyHeroOnFloor(_floor);
}

static constexpr float DoorsOpen = 0.5f;  // so long they take

void DelayedSpawnEnemies::CountDown() {
    HoldElevator();
    _delay -= Time::Delta();
    if (_delay > 0) return;
    // With a rate of 2 the counter then starts at 1.5, and the first one is due 0.5 seconds later.
    if (_elevator) _elevator->HoldDoorsOpen(/*isPlayer*/ false);
    // The first comes out as soon as they are open, however long the next one takes.
    _spawnCounter = std::max(0.0f, _spawnRate - DoorsOpen);
}

// Those who fill the tower may all stand above, where no way leads before this floor is clear: one comes all the same.
bool DelayedSpawnEnemies::HasRoom() const {
    const UnitManager* const units = UnitManager::Find();
    // Without a manager nobody can be counted, so nobody comes.
    if (!units) return false;
    return units->HasRoomForMoreEnemies() || units->NumberOfOthersOnFloor(_floor, 1, FactionType::Hero) == 0;
}

// A bonus wave may have shut them, and he would walk through the steel.
bool DelayedSpawnEnemies::OpensDoorsAgain() const {
    const auto areShut = [this] { return _elevator && (_elevator->IsClosed() || _elevator->IsClosing()); };
    if (!areShut()) return false;
    _elevator->HoldDoorsOpen(/*isPlayer*/ false);
    // Were this true while they stay shut, Send would set its counter back each time and nobody
    // would ever come.
    return !areShut();  // one that is switched off stays shut
}

void DelayedSpawnEnemies::Send() {
    // The counter stands still while there is no room, so no backlog builds up that would come out
    // all at once.
    if (!HasRoom()) return HoldElevator();
    _spawnCounter += Time::Delta();
    if (_spawnCounter < _spawnRate) return;
    // Also opens them the first time when the delay was 0 from the start, since OnFrame then
    // passes CountDown by.
    if (OpensDoorsAgain()) {
        // May go below zero: with a rate of 0.2 it becomes -0.3, so half a second passes before
        // the next try.
        _spawnCounter = _spawnRate - DoorsOpen;
        return;
    }
    _spawnCounter -= _spawnRate;
    SendOne();
}

// The doors stand open until the last one is out, as they do on the host.
bool DelayedSpawnEnemies::NoteSent(const Elevator& elevator) {
    // Past this line _elevator is the one passed in, so it needs no test for null.
    if (!IsEnabled() || _spawnCount >= _enemyCount || _elevator != &elevator) return false;
    if (_elevator->IsClosed() || _elevator->IsClosing()) _elevator->HoldDoorsOpen(/*isPlayer*/ false);
    // Nothing is switched off here; HasFinished goes by the count, once the guest's own delay has
    // run out too.
    if (++_spawnCount == _enemyCount) _elevator->CloseDoors(1.5f);
    return true;
}

void DelayedSpawnEnemies::SendOne() {
    if (enemyPrefabs.empty()) {
        Log::Warning("DelayedSpawnEnemies has no enemy prefabs assigned, disabling: " + Owner().GetName(), this);
        SetEnabled(false);
        return;
    }
    // Three kinds and a count of 4 give kinds 0, 1, 2 and 0 again; the places go round by the same
    // number.
    const Template& kind = *enemyPrefabs[static_cast<size_t>(_spawnCount) % enemyPrefabs.size()];
    const Vec3 place = _spawnPositions.empty()
                           ? Owner().Position()
                           : _spawnPositions[static_cast<size_t>(_spawnCount) % _spawnPositions.size()]->Position();
    SceneObject& enemy = SpawnInRandomSize(kind, place, Owner().Parent());
    EnemyStatOverride::Apply(enemy, _stats);
    P2PGame::OnEnemySpawned(enemy, kind);
    CharacterMovement* const fighter = enemy.GetComponentInChildren<CharacterMovement>();
    if (!fighter) {
        Log::Error("Enemy prefab has no CharacterMovement: " + kind.GetName(), this);
        // Gives up instead of trying the next template; being switched off counts as finished.
        SetEnabled(false);
        return;
    }
    StepIn(*fighter, _playStartState.Get(), _startVelocity);
    if (++_spawnCount < _enemyCount) return;
    SetEnabled(false);
    if (_elevator) _elevator->CloseDoors(0.5f);
}

}  // namespace game
