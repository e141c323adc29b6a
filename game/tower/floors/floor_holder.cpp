/*
 * Fills a room with people and things and writes its label. SpawnWorkers merely notes an order in
 * the _pending fields; OnFrame holds it until a hero is near, then lets SpawnOneWorker take one
 * index a frame. Each newcomer gets a place from FindFreeDesk or, failing that, from
 * RandomPosEnemy. Kinds, work states and props are picked by a running index modulo the length of
 * their list, so the starting index decides where in the list the picks begin.
 */
#include "game/tower/floors/floor_holder.h"

#include "engine/core/random.h"
#include "engine/paths/path_grid.h"
#include "engine/physics/physics.h"
#include "engine/ui/text_in_world.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/character/unit_manager.h"
#include "game/combat/presents/water_cooler.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/customgame/custom_game_floor.h"
#include "game/customgame/custom_game_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/elevator/elevator.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/enemies/wait_until_player_arrives.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/props/ladder.h"
#include "game/tower/props/office_chair.h"
#include "game/tower/waves/delayed_spawn_enemies.h"
#include "game/tower/waves/spawn_in_random_size.h"

namespace game {

void FloorHolder::OnCreate() {
    _elevator = GetComponentInChildren<game::Elevator>();
    if (_elevator) _elevator->AssignFloorHolder(this);
    for (DelayedSpawnEnemies* const spawner : GetComponentsInChildren<DelayedSpawnEnemies>())
        _delayedEnemySpawners.emplace_back(spawner);
    _customGameFloor = GetComponent<game::CustomGameFloor>();
    bonusEnemy = Random::Range(0, 3) == 1;
}

void FloorHolder::OnStart() {
    // A base of 7.999 must still be storey 2: divided by 4 it is just under 2, and without the 0.1
    // it would be rounded down to 1.
    _floorNumber = FloorToInt(Base() / StoreyHeight + 0.1f);
    if (PathGrid* const ways = PathGrid::Active()) ways->Scan();
}

// A spawner that is gone counts as finished, and a floor without spawners gives true at once. The
// list dates from OnCreate, so one added to the room later is not waited for.
bool FloorHolder::HaveAllDelayedEnemiesSpawned() const {
    return std::all_of(_delayedEnemySpawners.begin(), _delayedEnemySpawners.end(),
                       [](const Ref<DelayedSpawnEnemies>& spawner) { return !spawner || spawner->HasFinished(); });
}

// ---- the people at the desks

void FloorHolder::SpawnWorkers(int startingIndex, const Templates& workerPrefabs, float atHeight, int countEnemyNew,
                               const EnemyStats& stats) {
    // A new order replaces what is left of the one before, since the count starts again at 0. Even
    // an order for nobody stays pending until a hero is near, and HaveAllWorkersCome says false
    // until then.
    _pendingStartingIndex = startingIndex;
    _pendingWorkerPrefabs = workerPrefabs;
    _pendingHeight = atHeight;
    _pendingCountEnemy = countEnemyNew;
    _pendingSpawnedSoFar = 0;
    _pendingStats = stats;
    _workersPending = true;
    _workersTriggered = false;
}

void FloorHolder::OnFrame() {
    if (!_workersPending || !P2PMode::CanSpawnEnemies()) return;
    // Once set it stays set for this order, so a hero who goes down again does not stop the rest
    // from coming.
    if (!_workersTriggered) _workersTriggered = IsHeroNear();
    if (!_workersTriggered) return;
    // The end is noticed a frame after the last worker: with three ordered, the fourth pass clears
    // the flag. This stands before the check for room, so that a finished order is closed even
    // when the tower is full.
    if (_pendingSpawnedSoFar >= _pendingCountEnemy || _pendingWorkerPrefabs.empty()) {
        _workersPending = false;
        return;
    }
    // A full tower only delays: nothing is counted, and the same index is tried again in the next
    // frame.
    if (!UnitManager::Instance()->HasRoomForMoreEnemies()) return;
    SpawnOneWorker(_pendingStartingIndex + _pendingSpawnedSoFar, _pendingWorkerPrefabs, _pendingHeight, _pendingStats);
    ++_pendingSpawnedSoFar;
}

// The highest hero decides for all. For storey 5 it is enough that he stands on 4, or anywhere
// above. With no manager or no hero, nobody is near.
bool FloorHolder::IsHeroNear() const {
    UnitManager* const units = UnitManager::Find();
    if (!units) return false;
    const Unit* const hero = units->GetHighestHero();
    return hero && hero->Floor() >= _floorNumber - 1;
}

void FloorHolder::SpawnOneWorker(int index, const Templates& workerPrefabs, float atHeight, const EnemyStats& stats) {
    // The list must not be empty, or this divides by zero; OnFrame makes sure of that before it
    // calls. With three kinds, index 7 takes the one at 1.
    const Template& kind = *workerPrefabs[static_cast<size_t>(index) % workerPrefabs.size()];
    const Unit* const unit = kind.Root().GetComponent<Unit>();
    // The kind is asked before anyone is made, because the desk settles where he appears. Bosses,
    // and kinds without a Unit at their root, go straight to a drawn place.
    OfficeChair* const chair = unit && !unit->IsBoss() ? FindFreeDesk() : nullptr;
    const float x = chair ? chair->Owner().Position().x : RandomPosEnemy();
    SceneObject& worker = SpawnInRandomSize(kind, {x, atHeight, 0}, &Owner());
    if (CharacterMovement* const fighter = worker.GetComponent<CharacterMovement>(); fighter && chair)
        SeatAtDesk(*fighter, *chair, index);
    if (_workersWait && !chair) worker.AddComponent<WaitUntilPlayerArrives>();
    EnemyStatOverride::Apply(worker, stats);
    P2PGame::OnEnemySpawned(worker, kind);
}

// Whether a desk is taken is read from the units, not kept at the chair, so it is free again as
// soon as no unit in the list names that chair. Without work states no desk is given out at all,
// which also keeps SeatAtDesk from dividing by zero.
OfficeChair* FloorHolder::FindFreeDesk() const {
    const UnitManager* const units = UnitManager::Find();
    if (!units || _workStates.empty()) return nullptr;
    for (OfficeChair* const chair : GetComponentsInChildren<OfficeChair>()) {
        const auto sitsThere = [&](const Ref<Unit>& unit) {
            return unit && unit->Movement() && unit->Movement()->SittingOnChair() == chair;
        };
        if (chair->Table() && std::none_of(units->allUnits.begin(), units->allUnits.end(), sitsThere)) return chair;
    }
    return nullptr;
}

void FloorHolder::SeatAtDesk(CharacterMovement& worker, OfficeChair& chair, int index) const {
    // This is what makes the desk count as taken when FindFreeDesk looks for the next worker.
    worker.SetSittingOnChair(chair);
    worker.PlayMovementState(_workStates[static_cast<size_t>(index) % _workStates.size()], /*forceInterrupt*/ true);
    if (EnemyAI* const brain = worker.GetComponent<EnemyAI>()) brain->StartOffWorkingAtComputer();
}

// Where there is no room at all, the best of the places drawn must do. Who would stand within another is hurled through
// the ceiling, and who would stand within furniture through the wall: out there nobody reaches him, and the level would
// never be cleared.
float FloorHolder::RandomPosEnemy() const {
    // Room is the distance to the nearest obstacle less what that obstacle needs; from 0 up the
    // place will do. With a ladder at 2 and somebody at 4, a draw of 3 has 1 - 1.5 = -0.5 from the
    // ladder and 1 - 0.9 = 0.1 from him. The lesser counts, so the drawing goes on.
    constexpr float HalfWidth = 7.5f, FromLadder = 1.5f, FromOthers = 0.9f;
    constexpr float Broadest = 0.6f;  // half of him; with less, a fat one appears within a pane of glass
    constexpr int MostDraws = 50;
    const std::vector<Ladder*> ladders = GetComponentsInChildren<Ladder>();
    const UnitManager* const units = UnitManager::Find();
    const UnitManager::Units others =
        units ? units->GetAllOtherUnitsOnFloor(_floorNumber, nullptr, /*includeDead*/ true) : UnitManager::Units();
    float best = 0, bestRoom = -Infinity;
    // Starting at minus infinity, the first draw is always taken as the best so far, so the result
    // is a drawn place even if all 50 are too tight.
    for (int draw = 0; draw < MostDraws && bestRoom < 0; ++draw) {
        const float x = Random::Range(-HalfWidth, HalfWidth);
        float room = Infinity;  // beyond what is needed
        for (const Ladder* const ladder : ladders)
            room = std::min(room, std::fabs(ladder->Owner().Position().x - x) - FromLadder);
        for (const Unit* const other : others) room = std::min(room, std::fabs(other->Position().x - x) - FromOthers);
        // The sphere reaches from 0.3 to 1.5 above the base, so a floor surface at the base does
        // not count as furniture. A hit is rated no better than standing exactly where another
        // stands, 0 - 0.9, and is therefore never enough to end the search.
        if (!Physics::OverlapSphere({x, Base() + 0.9f, 0}, Broadest, LayerMasks::Default | LayerMasks::Ground).empty())
            room = std::min(room, -FromOthers);  // within furniture
        if (room <= bestRoom) continue;
        best = x;
        bestRoom = room;
    }
    return best;
}

// ---- what stands in the room

void FloorHolder::HideLadders() {
    // The ladders are switched off, not destroyed. With no fill set they still vanish, and nothing
    // is put in their place.
    for (Ladder* const ladder : GetComponentsInChildren<Ladder>()) {
        const Vec3 foot = ladder->Owner().Position();
        ladder->Owner().SetActive(false);
        if (_ladderCeilingFill)
            _ladderCeilingFill->Copy(Placement{.parent = &Owner(), .position = {foot.x, foot.y + 1.5f, 0.5f}});
    }
}

void FloorHolder::SpawnProps(int startingIndex, Templates leftEdgePrefabs, Templates rightEdgePrefabs,
                             Templates standalonePrefabs) {
    const CustomGameManager* const games = CustomGameManager::Find();
    const bool isDry = games && !games->LoadedGame().addWaterCoolers;
    if (isDry)  // some rooms have their own
        for (WaterCooler* const cooler : GetComponentsInChildren<WaterCooler>()) Destroy(&cooler->Owner());
    // One number runs on through all three lists. Starting at 4 with three left templates and two
    // left points, the picks are 1 and 2; a right list of two templates then begins with 6 % 2 =
    // 0. A missing point uses up no number, nor does a list without templates.
    size_t next = static_cast<size_t>(startingIndex);
    const auto place = [&](Templates templates, const Places& places) {
        if (isDry) templates = RemoveWaterCoolersFromPrefabArray(templates);
        if (templates.empty()) return;
        for (const Ref<SceneObject>& point : places) {
            if (!point) continue;
            const Ref<Template>& thing = templates[next++ % templates.size()];
            thing->Copy(Placement{.parent = &Owner(), .position = point->Position(), .rotation = point->Rotation()});
        }
    };
    place(std::move(leftEdgePrefabs), _leftEdgeDummies);
    place(std::move(rightEdgePrefabs), _rightEdgeDummies);
    place(std::move(standalonePrefabs), _standaloneDummies);
}

// Coolers switched off within a template are found too. The order is kept, but a shorter list
// shifts which template an index falls on.
Templates FloorHolder::RemoveWaterCoolersFromPrefabArray(const Templates& prefabArray) {
    Templates dry;
    for (const Ref<Template>& prefab : prefabArray)
        if (prefab && !prefab->Root().GetComponentInChildren<WaterCooler>(/*includeInactive*/ true))
            dry.push_back(prefab);
    return dry;
}

// ---- the label

static std::string OfficeFloor(int num) {
    // The table of endings is read for 1 to 3 alone, hence this return for 0 and below comes
    // first.
    if (num <= 0) return "GROUND FLOOR";
    static const char* const endings[] = {"ST", "ND", "RD"};  // 21 is "21TH" here
    return std::to_string(num) + (num <= 3 ? endings[num - 1] : "TH") + " FLOOR";
}

// Chapter 0 has no name in front, and 3 puts one before the office wording. The others count
// cells: 5 gives the name and "CELL 5", 0 the name and "BASEMENT".
static std::string FloorText(int chapter, int num) {
    if (chapter == 0) return OfficeFloor(num);
    const std::string house = P2PMode::ChapterName(chapter);
    if (chapter == 3) return house + " " + OfficeFloor(num);
    return house + (num <= 0 ? " BASEMENT" : " CELL " + std::to_string(num));
}

void FloorHolder::SetTextFloor(int num) {
    // Set before anything can return, so a floor without a label has its index too, and before the
    // menu puts another number in place of num.
    indexFloor = num - 1;
    if (!textFloor) return;
    textFloor->SetColour({1, 0.92156863f, 0.015686275f, 1});
    if (const LevelGenerator* const tower = LevelGenerator::Find()) textFloor->SetFont(tower->fontTextFloor);
    const Ref<DataManager>& profile = DataManager::Instance();
    // In the menu the label tells how far the player has come: at level 4 it shows floor 12,
    // whatever number was passed in.
    if (profile && profile->currentScence == CurrentScence::Menu) num = 3 * profile->CurrentLevel();
    textFloor->SetText(FloorText(profile ? profile->CurrentChap() : 0, num));
}

}  // namespace game
