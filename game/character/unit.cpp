#include "game/character/unit.h"

#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "game/character/character_movement.h"
#include "game/character/layer_masks.h"
#include "game/character/player_input.h"
#include "game/character/unit_manager.h"
#include "game/combat/character_colors.h"
#include "game/combat/health.h"
#include "game/tower/enemies/enemy_ai.h"

namespace game {

void Unit::OnCreate() {
    _movement = GetComponent<CharacterMovement>();
    _health = GetComponent<game::Health>();
    _playerInput = GetComponent<game::PlayerInput>();
    _ai = GetComponent<EnemyAI>();
    _ownFaction = faction;
    if (faction == FactionType::Enemy && !isBoss) numLadder = 4;
}

void Unit::OnEnable() {
    if (UnitManager* const units = UnitManager::FindInstance().Get()) units->RegisterUnit(*this);
}

void Unit::OnDisable() {
    if (UnitManager::HasInstance()) UnitManager::Instance()->RemoveUnit(*this);
}

Vec3 Unit::Position() const {
    return _movement && _movement->Torso() ? _movement->Torso()->WorldCentreOfMass() : Owner().Position();
}
int Unit::Floor() const {
    return _movement ? _movement->Floor() : FloorToInt(Position().y / 4);
}
bool Unit::IsAlive() const {
    return _health && _health->IsAlive();
}
bool Unit::IsBusyWorking() const {
    return _movement && _movement->IsBusyWorking();
}

// ---- changing sides

void Unit::AssignNewFaction(FactionType newFaction, float duration, bool revertWhenNoHostilesLeft) {
    _switchedTime = duration;
    _revertWhenNoHostilesLeft = revertWhenNoHostilesLeft;
    Become(newFaction);
}

void Unit::OnFrame() {
    if (_switchedTime <= 0) return;
    _switchedTime -= Time::Delta();
    const bool isDone = _revertWhenNoHostilesLeft && UnitManager::HasInstance() &&
                        UnitManager::Instance()->GetAllEnemiesOnFloor(this, /*includeDead*/ false).empty();
    if (_switchedTime > 0 && !isDone) return;
    _switchedTime = 0;
    Become(_ownFaction);
}

void Unit::Become(FactionType other) {
    const int from = other == _ownFaction ? Layers::Neutral : Layers::Enemy;
    const int to = other == _ownFaction ? Layers::Enemy : Layers::Neutral;
    if (_ownFaction == FactionType::Enemy)
        for (Collider* const collider : GetComponentsInChildren<Collider>(/*includeInactive*/ true))
            if (collider->Owner().Layer() == from) collider->Owner().SetLayer(to);
    if (UnitManager::HasInstance()) UnitManager::Instance()->RemoveUnit(*this);
    faction = other;
    if (UnitManager::HasInstance() && IsAlive()) UnitManager::Instance()->RegisterUnit(*this);
    if (CharacterColors* const colours = GetComponent<CharacterColors>()) {
        colours->AssignColors(*this);
        colours->RestoreMaterials();
        colours->Flash();
    }
}

}  // namespace game
