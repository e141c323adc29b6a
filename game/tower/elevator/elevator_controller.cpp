/*
 * Decides each frame whether the way up may open for the hero, and opens it. FindFloors comes
 * first, as all the later steps rely on the hero, his floor and the floor with the way up. Then
 * promotion doors out of his reach are closed, a bonus wave is sent if one is due, and an elevator
 * that no longer fits is let go. A new one opens only while none is held, no promotion stands in
 * the way and nobody but heroes is left near it.
 */
#include "game/tower/elevator/elevator_controller.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/character/player_input.h"
#include "game/character/unit_manager.h"
#include "game/combat/time_manager.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/customgame/custom_game_manager.h"
#include "game/progression/experience.h"
#include "game/progression/passive_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/waves/delayed_spawn_enemies.h"
#include "game/tower/waves/enemy_spawner.h"

namespace game {

static int StoreyOf(const FloorHolder& floor) {
    // The 0.1 makes up for a base that lies a little too low: 2.99 storeys become 3.09 and give 3,
    // not 2.
    return FloorToInt(floor.Base() / FloorHolder::StoreyHeight + 0.1f);
}

static int OthersOn(int storey, int storeys) {
    return UnitManager::Instance()->NumberOfOthersOnFloor(storey, storeys, FactionType::Hero);
}

// Everybody but heroes on the way up's floor and the two below it.
static int OthersBelow(const FloorHolder& wayUp) {
    const int storey = StoreyOf(wayUp);
    int others = OthersOn(storey, wayUp.Storeys());
    // For a way up on storey 5 these are 4 and 3. A storey without a floor adds nobody. The caller
    // only asks whether the sum is 0, so counting somebody twice would do no harm.
    for (const int below : {storey - 1, storey - 2})
        if (const FloorHolder* const floor = LevelGenerator::Instance()->GetFloor(below))
            others += OthersOn(below, floor->Storeys());
    return others;
}

static bool ArePromotionsOpen() {
    const Experience* const experience = Experience::Find();
    return experience && experience->AnyPromotionDoorsActive();
}

void ElevatorController::OnFrame() {
    if (!UnitManager::HasInstance() || !LevelGenerator::HasInstance()) return;
    FindFloors();
    // FindFloors may spend one frame on finding the hero and look for his floors in the next, so
    // these can still be null.
    if (!_hero || !_hero->IsAlive() || !_currentFloor || !_highestFloorBeforeElevator) return;
    const TimeManager* const clock = TimeManager::Find();
    if (Time::SinceSceneLoad() <= 1.5 || (clock && clock->IsPaused())) return;
    CloseDoorsOutOfReach();
    // Open promotion doors hold the elevator back, except in a game on two devices when the hero
    // of this one is dead.
    const bool mayOpen = !ArePromotionsOpen() || (P2PMode::Active && P2PGame::IsLocalHeroDead());
    ConsiderBonusWave();
    // Comes before the opening, so that the next elevator can open in the same frame in which the
    // old one is let go.
    ForgetOpenElevator(mayOpen);
    if (!_currentlyOpenElevator && mayOpen && IsWayUpFree()) OpenWayUp();
}

void ElevatorController::FindFloors() {
    if (P2PMode::Active) _hero = P2PMode::PickAnchorHero(_hero.Get());
    if (!_hero) {
        _hero = UnitManager::Instance()->GetHero();
        return;
    }
    const LevelGenerator& tower = *LevelGenerator::Instance();
    _currentFloor = tower.GetFloor(_hero->Position().y);
    if (!_currentFloor) return;
    // A hero who is below the highest elevator reached is treated as if he stood on its floor.
    // Before any is reached the limit is -1000 and changes nothing.
    if (_currentFloor->FloorNumber() < Elevator::HighestFloor())
        _currentFloor = Elevator::HighestElevator()->FloorHolder();
    _highestFloorBeforeElevator = tower.GetHighestFloorBeforeElevator(_hero->Floor());
}

void ElevatorController::CloseDoorsOutOfReach() {
    if (!ArePromotionsOpen() || !DataManager::Find() ||
        DataManager::Instance()->currentScence != CurrentScence::GamePlay)
        return;
    const int floor = Experience::Instance()->PromotionDoorFloor();
    // The same way up for both floors means that no elevator lies between the hero and the doors.
    // Otherwise the doors would go on holding back the way up while he can't get to them.
    if (LevelGenerator::Instance()->GetHighestFloorBeforeElevator(floor) == _highestFloorBeforeElevator.Get()) return;
    Log::Error("Promotion door inaccessible from player position... down an elevator");
    Experience::Instance()->CloseActivePromotionDoors();
}

void ElevatorController::ConsiderBonusWave() {
    if (!_currentFloor->bonusEnemy || !_currentFloor->Elevator()) return;
    if (OthersOn(StoreyOf(*_currentFloor), _currentFloor->Storeys()) > 0) return;
    const int player = _hero->PlayerInput() ? _hero->PlayerInput()->_playerNumber : 0;
    const PassiveManager* const passives = PassiveManager::Find();
    // The floor keeps its bonus until this is true, so a player who gains the passive while he is
    // still here gets the wave too. Clearing the flag then limits it to one wave a floor.
    if (!passives || !passives->HasMoreEnemies(player)) return;
    _currentFloor->bonusEnemy = false;
    if (EnemySpawner* const enemies = EnemySpawner::Find()) enemies->SpawnBonusWaveRandom(*_currentFloor, 3);
}

void ElevatorController::ForgetOpenElevator(bool mayOpen) {
    if (!_currentlyOpenElevator) return;
    // If the way up is another by now, or none may open, the doors are shut and the elevator
    // forgotten. One that still fits is kept while it is open, and merely forgotten once it has
    // closed by itself.
    if (_currentlyOpenElevator != _highestFloorBeforeElevator->Elevator() || !mayOpen)
        _currentlyOpenElevator->CloseDoorsImmediate();
    else if (!_currentlyOpenElevator->IsClosed())
        return;
    _currentlyOpenElevator = nullptr;
}

bool ElevatorController::IsWayUpFree() const {
    const FloorHolder& wayUp = *_highestFloorBeforeElevator;
    if (!wayUp.Elevator() || !wayUp.HasElevatorUp() || !P2PMode::CanSpawnEnemies()) return false;
    // OthersBelow only counts those who are there already. Enemies still to come are asked for
    // separately, here for the way up and below for the hero's floor.
    const DelayedSpawnEnemies* const later = wayUp.Elevator()->DelayedEnemies();
    if (later && !later->HasFinished()) return false;
    if (Time::Now() <= _delayOpenElevatorUntil || !_currentFloor->HaveAllDelayedEnemiesSpawned()) return false;
    const CustomGameManager* const games = CustomGameManager::Find();
    // Without a CustomGameManager this sets no condition; with one, the floor must be complete and
    // its promotions given out.
    if (games && !(games->IsCurrentFloorComplete() && games->HasFinishedGivingPromotions())) return false;
    return OthersBelow(wayUp) == 0;
}

void ElevatorController::OpenWayUp() {
    if (DataManager::Find()) DataManager::Instance()->DelayElevator(2);
    // While this is set OnFrame opens nothing else, and ForgetOpenElevator watches over it from
    // the next frame on.
    _currentlyOpenElevator = _highestFloorBeforeElevator->Elevator();
    _currentlyOpenElevator->OpenGlowingElevator();
    P2PGame::OnHostOpenedElevator(*_highestFloorBeforeElevator);
}

}  // namespace game
