/*
 * Keeps a fighter's side and place up to date and lets the rest of the game reach his parts. On
 * creation he enters himself with the UnitManager, looks up his components once and remembers the
 * side he began on. Each frame a temporary change of side is counted down first, and only then is
 * the floor of a hero reported, so a side restored in that frame already counts. After the frame
 * his x is stored, and others read that stored value.
 */
#include "game/character/unit.h"

#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/character/player_input.h"
#include "game/character/unit_manager.h"
#include "game/combat/effects/character_colors.h"
#include "game/combat/health.h"
#include "game/coop/game/p2p_game.h"
#include "game/coop/p2p_mode.h"
#include "game/progression/run_events.h"
#include "game/save/data_manager.h"
#include "game/tower/enemies/enemy_ai.h"
#include "game/tower/floors/level_generator.h"
#include "game/tower/player_manager.h"

namespace game {

void Unit::OnCreate() {
    if (UnitManager* const units = UnitManager::FindInstance().Get()) units->RegisterUnit(*this);
    _movement = GetComponent<CharacterMovement>();
    // The game:: prefix is needed: inside Unit the names Health and PlayerInput mean its own
    // methods, which hide the classes.
    _health = GetComponent<game::Health>();
    _ai = GetComponent<EnemyAI>();
    _playerInput = GetComponent<game::PlayerInput>();
    // A puppet in a shared game is not entered as a player, even if he has an input component.
    if (_playerInput && faction == FactionType::Hero && !P2PMode::SpawningPuppet)
        if (PlayerManager* const players = PlayerManager::FindInstance().Get()) players->RegisterPlayerUnit(*this);
    // Taken once, so a later change of side always has this one to return to.
    _originalFaction = faction;
    _x = Owner().Position().x;
    if (P2PMode::Active) {
        if (faction != FactionType::Enemy) return;
        P2PGame::OnEnemyUnitAwake(*this);
    }
    // Ordinary enemies leave a ladder one rung earlier than the default of 3; this overrides
    // whatever was designed for them. Bosses and the other sides keep their number.
    if (faction == FactionType::Enemy && !isBoss) numLadder = 4;
}

void Unit::OnDisable() {
    if (UnitManager* const units = UnitManager::Find()) units->RemoveUnit(*this);
}

// Without a controller or a torso the place of the object itself has to do.
Vec3 Unit::Position() const {
    return _movement && _movement->Torso() ? _movement->Torso()->WorldCentreOfMass() : Owner().Position();
}
int Unit::Floor() const {
    return _movement ? _movement->Floor() : FloorToInt(Position().y / FloorHolder::StoreyHeight);
}
bool Unit::IsAlive() const {
    return _health && _health->IsAlive();
}
bool Unit::IsBusyWorking() const {
    return _movement && _movement->IsBusyWorking();
}

// Looks at every floor and keeps the one with the highest base strictly below him, so the list
// need not be sorted. With bases at 0, 4 and 8, a height of 5 gives the floor at 4, and a height
// of exactly 4 gives the one at 0. Null without a tower or below all floors.
FloorHolder* Unit::GetFloor1() const {
    const LevelGenerator* const tower = LevelGenerator::Find();
    if (!tower) return nullptr;
    const float height = Position().y;
    FloorHolder* below = nullptr;
    for (const Ref<FloorHolder>& floor : tower->Floors())
        if (floor && floor->Base() < height && (!below || floor->Base() > below->Base())) below = floor.Get();
    return below;
}
int Unit::GetFloor() const {
    const FloorHolder* const floor = GetFloor1();
    return floor ? floor->indexFloor : -1;
}

void Unit::OnFrame() {
    if (_factionSwitchTime > 0) CountDownSwitch();
    if (faction == FactionType::Hero) NoteFloorOfHero();
}

void Unit::OnAfterFrame() {
    _x = Position().x;
}

void Unit::NoteFloorOfHero() const {
    const Ref<DataManager>& profile = DataManager::Instance();
    if (!profile || profile->currentScence != CurrentScence::GamePlay) return;
    const FloorHolder* const floor = GetFloor1();
    if (!floor) return;
    // Raised every frame, not just when the floor changes, so listeners must bear repeats. The
    // saved number counts from one: index 0 is stored as 1.
    RunEvents::HeroOnFloor.Raise(floor->indexFloor);
    profile->SetHighLestFloorHero(floor->indexFloor + 1);
}

// ---- changing sides

void Unit::CountDownSwitch() {
    _factionSwitchTime -= Time::Delta();
    if (!IsAlive()) {  // he stays what he was when he fell
        _factionSwitchTime = 0;
        _revertWhenNoHostilesLeft = false;
        return;
    }
    const UnitManager* const units = UnitManager::Find();
    // Setting the time to zero lets the next check restore his side in this same frame.
    if (_factionSwitchTime > 0 && _revertWhenNoHostilesLeft && units &&
        units->CountAliveOnFloor(Floor(), FactionType::Enemy) == 0)
        _factionSwitchTime = 0;
    if (_factionSwitchTime <= 0 && faction != _originalFaction) RestoreOriginalFaction();
}

// _originalFaction stays untouched, so a second change during the first still leads back to the
// side he began on. The new duration replaces what was left. OnFrame counts down only above zero:
// with a duration of 0 the new side holds until RestoreOriginalFaction is called.
void Unit::AssignNewFaction(FactionType newFaction, float duration, bool revertWhenNoHostilesLeft) {
    _factionSwitchTime = duration;
    _revertWhenNoHostilesLeft = revertWhenNoHostilesLeft;
    faction = newFaction;
    ShowFaction(Layers::Enemy, Layers::Neutral);
}

void Unit::RestoreOriginalFaction() {
    _factionSwitchTime = 0;
    _revertWhenNoHostilesLeft = false;
    faction = _originalFaction;
    ShowFaction(Layers::Neutral, Layers::Enemy);
    if (!_ai) return;
    // The old target was chosen while he stood on the other side and may now be a friend, so it is
    // dropped before he looks for a new one.
    _ai->ClearEnemyTarget();
    _ai->LookForEnemy();
    _ai->TransitionToAgressiveState();
}

void Unit::ShowFaction(int fromLayer, int toLayer) {
    if (CharacterColors* const colours = GetComponent<CharacterColors>()) {
        colours->AssignColors(*this);
        colours->RestoreMaterials();
        colours->Flash();
    }
    // Inactive colliders are included, or they would come back on the old layer. Objects on other
    // layers keep theirs, and one with several colliders is moved at the first and passed over at
    // the rest.
    for (Collider* const collider : GetComponentsInChildren<Collider>(/*includeInactive*/ true))
        if (collider->Owner().Layer() == fromLayer) collider->Owner().SetLayer(toLayer);
}

}  // namespace game
