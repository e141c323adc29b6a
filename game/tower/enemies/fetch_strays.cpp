/*
 * Every few seconds looks for what has left the tower. Loose bodies far below are destroyed;
 * living units other than heroes are listed, and who is on two lists running goes to Fetch. That
 * destroys who is below the lowest floor and sends the others to ComeIn, a routine that opens the
 * elevator, waits, and puts them down inside it.
 */
#include "game/tower/enemies/fetch_strays.h"

#include "engine/core/time.h"
#include "engine/physics/rigid_body.h"
#include "game/character/character_movement.h"
#include "game/character/character_physics.h"
#include "game/character/unit_manager.h"
#include "game/coop/p2p_mode.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/waves/enemy_spawn_point.h"
#include "game/tower/waves/step_in.h"

namespace game {

// Measured from the lowest floor that still exists. Without any floor, lowest stays infinite and
// nothing counts as below.
static bool IsBelowTower(Vec3 place, const LevelGenerator& tower, float by = 1) {
    float lowest = Infinity;
    for (const Ref<FloorHolder>& floor : tower.Floors())
        if (floor) lowest = std::min(lowest, floor->Base());
    return lowest < Infinity && place.y < lowest - by;
}

// They were knocked out of the front, or the storey that they lay on is gone.
static void RemoveThingsBelow(const LevelGenerator& tower) {
    constexpr float unseen = 2 * FloorHolder::StoreyHeight;
    for (const Ref<FloorHolder>& floor : tower.Floors()) {
        if (!floor) continue;
        // Bodies that belong to a unit are left alone here; Fetch decides about the living.
        for (RigidBody* const thing : floor->GetComponentsInChildren<RigidBody>())
            if (IsBelowTower(thing->Owner().Position(), tower, unseen) && !thing->GetComponentInParents<Unit>())
                Destroy(&thing->Owner());
    }
}

// Only who is outside twice in a row: a hard blow carries many through a window and back.
void FetchStrays::OnFrame() {
    constexpr float Period = 3;
    _counter += Time::Delta();
    if (_counter < Period) return;
    // Taking off the period rather than setting zero keeps the remainder, so the looks do not
    // drift.
    _counter -= Period;
    const UnitManager* const units = UnitManager::Find();
    const LevelGenerator* const tower = LevelGenerator::Find();
    if (tower) RemoveThingsBelow(*tower);
    // Things are cleared away before this test, units only where enemies may be spawned.
    if (!units || !tower || !P2PMode::CanSpawnEnemies()) return;
    std::vector<Ref<Unit>> outside;
    for (const Ref<Unit>& unit : units->allUnits)
        if (unit && unit->IsAlive() && unit->Faction() != FactionType::Hero &&
            (!FloorHolder::IsBetweenWalls(unit->Position()) || IsBelowTower(unit->Position(), *tower)))
            outside.push_back(unit);
    // After the swap _strays holds the new list and outside the old one. Who flies out at second 1
    // is listed at 3 and fetched at 6, if he is still out there.
    std::swap(_strays, outside);
    for (const Ref<Unit>& unit : _strays)
        if (std::find(outside.begin(), outside.end(), unit) != outside.end()) Fetch(*unit);
}

void FetchStrays::Fetch(Unit& stray) {
    const LevelGenerator& tower = *LevelGenerator::Instance();
    if (IsBelowTower(stray.Position(), tower)) return Destroy(&stray.Owner());
    const FloorHolder* const floor = tower.GetFloor(stray.Floor());
    // Without a floor or an elevator nothing happens now; he stays on the list and is tried again
    // at the next look.
    if (floor && floor->Elevator()) StartRoutine(ComeIn(stray, floor->Elevator()));
}

// The references are taken by value, since the routine goes on after Fetch has returned.
Routine FetchStrays::ComeIn(Ref<Unit> stray, Ref<Elevator> elevator) {
    const EnemySpawnPoint* const way = elevator->GetComponentInChildren<EnemySpawnPoint>();
    if (!way) co_return;
    const Vec3 place = way->Owner().Position();
    if (elevator->IsClosed() || elevator->IsClosing()) elevator->OpenDoorsForDuration(1.5f, /*playerOpen*/ false);
    co_await Seconds(0.4f);  // or he would walk through the doors
    // He may have died or been removed during the wait.
    if (!stray || !stray->IsAlive()) co_return;
    CharacterMovement& fighter = *stray->Movement();
    const float standing = 0.82f;  // of his hips
    fighter.CharacterPhysics()->TeleportToWorldPosition(place + Up * standing);
    fighter.StopMovement();
    // Comes after the teleport, so that the floor is worked out from the new place.
    fighter.CalculateFloor();
    StepIn(fighter, _exitElevatorState.Get(), {0, 0.2f, -1});
}

}  // namespace game
