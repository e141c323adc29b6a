/*
 * Gathers the playable moves once at the start, then turns key presses into a choice. The keys
 * lead to Turn, which settles index and version, and on to Choose, which rewrites the board and
 * swaps what the hero's move list holds. Each frame also refills the ammo of the listed moves and
 * looks after the partner.
 */
#include "game/moves/practice_room.h"

#include <set>

#include "engine/assets/assets.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "game/character/character_movement.h"
#include "game/character/unit_manager.h"
#include "game/combat/health.h"
#include "game/progression/move_list_object.h"
#include "game/tower/enemies/enemy_ai.h"

namespace game {

void PracticeRoom::OnStart() {
    // A move that is another's combinedMove is left out of the list and reached through its base
    // with Tab. A null combinedMove only puts a null into the set, which matches no move.
    std::set<const CharacterMovementState*> stronger;
    const std::vector<CharacterMovementState*> all = Assets::All<CharacterMovementState>();
    for (const CharacterMovementState* const move : all) stronger.insert(move->combinedMove.Get());
    for (CharacterMovementState* const move : all)
        if (!move->moveName.empty() && !stronger.contains(move)) _moves.emplace_back(move);
}

void PracticeRoom::Turn(int by) {
    if (_moves.empty()) return;
    const int count = static_cast<int>(_moves.size());
    // Adding count keeps the sum from going negative: with 5 moves, index 0 and by -1 give (0 - 1
    // + 5) % 5 = 4.
    _chosen = static_cast<size_t>((static_cast<int>(_chosen) + by + count) % count);
    const CharacterMovementState& move = *_moves[_chosen];
    Choose(_isStronger && move.combinedMove ? *move.combinedMove : move);
}

void PracticeRoom::Choose(const CharacterMovementState& move) {
    if (board) board->SetText("<size=150%>" + move.moveName + "</size>\n" + move.moveDescription);
    const Unit* const hero = UnitManager::FindHero();
    auto* const list = hero ? hero->GetComponent<MoveListObject>() : nullptr;
    if (!list) return;
    // The old move objects are destroyed before clear() drops the references to them; without a
    // hero or list only the board has changed by now.
    for (const Ref<MoveObject>& old : list->moves) Destroy(old);
    list->moves.clear();
    list->AddMove(const_cast<CharacterMovementState&>(move));
}

void PracticeRoom::OnFrame() {
    if (Input::WasPressed(Key::Tab)) {
        // Turn(0) keeps the index and shows the same move in its other version.
        _isStronger = !_isStronger;
        Turn(0);
    }
    if (Input::WasPressed(Key::PageDown)) Turn(1);
    if (Input::WasPressed(Key::PageUp)) Turn(-1);
    if (const Unit* const hero = UnitManager::FindHero())
        if (auto* const list = hero->GetComponent<MoveListObject>())
            for (const Ref<MoveObject>& move : list->moves) move->currentAmmo = move->maxAmmo;
    KeepPartner();
}

void PracticeRoom::KeepPartner() {
    if (_partner && _partner->IsAlive()) {
        // Refreshed while he lives, so it ends up as the moment he was last seen alive; his
        // replacement comes 1.5 s after that.
        _fallenAt = Time::Now();
        _partner->AI()->PauseInput(1);
    } else if (partner && (!_partner || Time::Now() - _fallenAt > 1.5)) {
        _partner = partner->Copy({.position = place}).GetComponent<Unit>();
    }
}

}  // namespace game
