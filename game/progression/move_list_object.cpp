#include "game/progression/move_list_object.h"

#include "engine/assets/assets.h"
#include "game/character/character_movement.h"

namespace game {

void MoveListObject::Add(const Ref<CharacterMovementState>& state) {
    if (!state) return;
    MoveObject& move = Assets::New<MoveObject>(state->Name());
    move.characterMovementState = state;
    move.maxAmmo = move.currentAmmo = state->maxAmmo;
    move.isGun = state->isGun;
    moves.emplace_back(move);
}

void MoveListObject::OnCreate() {
    for (const Ref<CharacterMovementState>& state : startingMoves) Add(state);
    if (CharacterMovement* const hero = GetComponent<CharacterMovement>()) hero->AssignMoveList(this);
}

void MoveListObject::OnDestroy() {
    for (const Ref<MoveObject>& move : moves) Destroy(move);
}

}  // namespace game
