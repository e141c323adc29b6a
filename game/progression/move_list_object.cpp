#include "game/progression/move_list_object.h"

#include "engine/assets/assets.h"
#include "game/character/character_movement.h"
#include "game/character/unit.h"
#include "game/progression/passive_manager.h"

namespace game {

MoveObject& MoveObject::Make(CharacterMovementState& state, bool isTemporary) {
    MoveObject& move = Assets::New<MoveObject>(state.Name());
    move.isGun = state.isGun;
    move.isTemporary = isTemporary;
    move.Swap(state);
    return move;
}

void MoveObject::RecalculateAmmo() {
    const PassiveManager* const passives = PassiveManager::Find();
    const bool needsNone = characterMovementState->maxAmmo == 0;  // a kick, say, that was rolled for a gun
    if (!isGun || needsNone || !passives) return;
    const int newMax = characterMovementState->maxAmmo + passives->ExtraMaxAmmo();
    // More room arrives filled.
    currentAmmo = newMax > maxAmmo ? currentAmmo + newMax - maxAmmo : Clamp(currentAmmo, 0, std::max(0, newMax));
    maxAmmo = newMax;
}

// What he has spent a promotion on is his, even if it was only lent to him.
void MoveObject::Mutate() {
    const Ref<CharacterMovementState> upgraded = characterMovementState->combinedMove;
    if (!upgraded) return;
    Swap(upgraded);
    isTemporary = false;
}

// Whether it counts as a gun stays as it was, whatever it becomes.
void MoveObject::Swap(const Ref<CharacterMovementState>& movementState) {
    characterMovementState = movementState;
    icon = movementState->iconNew();
    currentAmmo = maxAmmo = movementState->maxAmmo;
    RecalculateAmmo();
}

CharacterMovement* MoveListObject::Hero() const {
    CharacterMovement* const hero = heroUnit ? heroUnit->Movement() : nullptr;
    return hero && hero->MoveList() == this ? hero : nullptr;
}

int MoveListObject::Place() const {
    return Hero() ? Hero()->GetCurrentMoveListIndex() : 0;
}

// He counts his moves on and on. In a longer or shorter list the same count would mean another place.
void MoveListObject::GoOnAt(int place) const {
    if (Hero()) Hero()->SetMoveListIndexTo(place);
}

MoveObject& MoveListObject::AddMove(CharacterMovementState& state) {
    const int place = Place();
    MoveObject& move = AddMoveAtIndex(state, MovesCount());
    GoOnAt(place);
    return move;
}

MoveObject& MoveListObject::AddMoveAtIndex(CharacterMovementState& state, int index, bool isTemporary) {
    MoveObject& move = MoveObject::Make(state, isTemporary);
    const int place = Clamp(index, 0, MovesCount());
    moves.insert(moves.begin() + place, Ref<MoveObject>(move));
    GoOnAt(place);
    return move;
}

void MoveListObject::RemoveMoveAt(int index) {
    if (index < 0 || index >= MovesCount()) return;
    const int place = Place();
    Destroy(moves[static_cast<size_t>(index)]);
    moves.erase(moves.begin() + index);
    GoOnAt(place);
}

bool MoveListObject::TakeBackLentMoves() {
    const int before = MovesCount();
    for (int i = before - 1; i >= 0; --i) {
        if (!moves[static_cast<size_t>(i)]->isTemporary) continue;
        const int place = Place();
        RemoveMoveAt(i);
        if (i < place) GoOnAt(place - 1);  // what came next still does
    }
    return MovesCount() < before;
}

int MoveListObject::MoveSelected() const {
    for (size_t i = 0; i < moves.size(); ++i)
        if (moves[i]->characterMovementState->combinedMove) return static_cast<int>(i);
    return 0;
}

void MoveListObject::OnCreate() {
    for (const Ref<CharacterMovementState>& state : startingMoves)
        if (state) AddMove(*state);
    if (CharacterMovement* const hero = GetComponent<CharacterMovement>()) {
        hero->AssignMoveList(this);
        heroUnit = GetComponent<Unit>();
    }
}

void MoveListObject::OnDestroy() {
    for (const Ref<MoveObject>& move : moves) Destroy(move);
}

}  // namespace game
