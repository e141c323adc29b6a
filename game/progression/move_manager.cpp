/*
 * Keeps one list of moves per player across the deaths of heroes, changes those lists and answers
 * questions about them. A list is filled from the state of the run when a hero first asks for its
 * number; later heroes take it over as it stands. Changes are passed on to MoveListObject, which
 * sees to its hero's place. Apart from HasMissingAmmo, the questions all end in Count, which adds
 * up over all players and looks at the shared CharacterMovementState, not at the MoveObject with
 * its ammunition.
 */
#include "game/progression/move_manager.h"

#include "game/character/character_movement.h"
#include "game/character/player_input.h"
#include "game/character/unit.h"
#include "game/combat/damage_data.h"
#include "game/moves/attacks/force_choke_movement_state.h"
#include "game/moves/attacks/reload_movement_state.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_ui_manager.h"

namespace game {

// ---- the lists

Ref<MoveListObject> MoveManager::GetMoveListAndAssignHero(Unit& unit, int index) {
    // Lists with lower numbers are made on the way: index 1 with none there makes 0 and 1. List 0
    // then names this unit until its own hero asks for it.
    while (static_cast<int>(moveLists.size()) <= index) {
        MoveListObject& list = SceneObject::Create("Moves", &Owner()).AddComponent<MoveListObject>();
        list.heroUnit = unit;
        const GameState* const run = GameProgressManager::CurrentGameState();
        // The new list isn't in moveLists yet, so size() is its own number here. If it were added
        // first, it would get the moves of the next player.
        if (run && static_cast<int>(moveLists.size()) < run->NumPlayers())
            for (const Ref<CharacterMovementState>& move : run->playerList[moveLists.size()].movesList)
                list.AddMove(*move);
        moveLists.emplace_back(list);
    }
    const Ref<MoveListObject>& list = GetMoveList(index);
    list->heroUnit = unit;
    return list;
}

void MoveManager::ChangleHero() {
    // OnDestroy of each list destroys its moves as well, so they need no loop of their own.
    for (const Ref<MoveListObject>& list : moveLists)
        if (list) Destroy(&list->Owner());
    moveLists.clear();
}

void MoveManager::RecalculateMaxAmmo() {
    // A gun of 6 rounds with 3 left that gains 2 extra goes to 5 of 8; when the extra is lost, it
    // has 5 of 6.
    for (const Ref<MoveListObject>& list : moveLists)
        for (const Ref<MoveObject>& move : list->moves) move->RecalculateAmmo();
}

void MoveManager::ReloadAmmo(int heroNumber) {
    for (const Ref<MoveListObject>& list : moveLists) {
        const PlayerInput* const input = list->heroUnit ? list->heroUnit->PlayerInput() : nullptr;
        // Goes by the player number of whoever plays the list, not by the list's place in
        // moveLists. A list without a hero is passed over.
        if (input && input->_playerNumber == heroNumber)
            for (const Ref<MoveObject>& move : list->moves) move->Reload();
    }
}

void MoveManager::ReloadOneAmmo(const Unit& heroUnit, int moveIndex) {
    // The index is wrapped as the hero's count is: 7 in a list of 3 means move 1. An empty list
    // has to be left out, or the remainder would divide by zero.
    for (const Ref<MoveListObject>& list : moveLists)
        if (list->heroUnit == &heroUnit && list->MovesCount() > 0)
            list->moves[static_cast<size_t>(std::max(0, moveIndex) % list->MovesCount())]->ReloadOneAmmo();
}

void MoveManager::AddMoveToBothLists(CharacterMovementState& state) {
    // Each list makes a MoveObject of its own from the shared state, so players don't share
    // ammunition.
    for (const Ref<MoveListObject>& list : moveLists) list->AddMove(state);
}

void MoveManager::AddMoveAtIndex(CharacterMovementState& state, int index, int playerIndex) {
    // An index outside the list is clamped, but a player without a list makes at() throw.
    GetMoveList(playerIndex)->AddMoveAtIndex(state, index);
}

void MoveManager::AddMoveToList(CharacterMovementState& state, int playerIndex) {
    GetMoveList(playerIndex)->AddMove(state);
}

void MoveManager::AddMoveToListAtCurrentPosition(CharacterMovementState& state, CharacterMovement& character,
                                                 bool isTemporary) {
    // Takes the list that the character plays, whether or not it is in moveLists. At place 1 of A,
    // B, C a new D gives A, D, B, C.
    character.MoveList()->AddMoveAtIndex(state, character.GetCurrentMoveListIndex(), isTemporary);
    if (MoveUIManager* const bars = MoveUIManager::Find()) bars->ResetMoveListUI();
}

void MoveManager::TakeBackLentMoves() {
    bool isAny = false;
    // Unlike ||, this still calls the function when isAny is already true; otherwise only the
    // first list with a lent move would be cleared.
    for (const Ref<MoveListObject>& list : moveLists) isAny |= list->TakeBackLentMoves();
    MoveUIManager* const bars = MoveUIManager::Find();
    if (isAny && bars) bars->ResetMoveListUI();
}

void MoveManager::KeepMoves() const {
    if (moveLists.empty() || !DataManager::Find()) return;
    std::vector<std::string> names;
    for (const Ref<MoveObject>& move : GetMoveList(0)->moves)
        if (!move->isTemporary) names.push_back(move->characterMovementState->Name());
    // When nothing but lent moves is left, nothing is handed on.
    if (!names.empty()) DataManager::Instance()->CaculatorData(names);
}

// ---- what the heroes can do

template <class Wanted>
int MoveManager::Count(Wanted&& wanted) const {
    // A move that two players have, or one player twice, counts each time.
    int count = 0;
    for (const Ref<MoveListObject>& list : moveLists)
        for (const Ref<MoveObject>& move : list->moves) count += wanted(*move->characterMovementState) ? 1 : 0;
    return count;
}

static bool Contains(const std::string& text, const char* word) {
    return text.find(word) != std::string::npos;
}

bool MoveManager::Shows(std::initializer_list<const char*> words) const {
    // Clips are lowered before the search, so the words have to be lower-case. They match inside
    // longer words too, as "axe" does in "relaxed".
    return Count([&](const CharacterMovementState& move) {
               std::string clip = move.fullBodyAnimationState;
               std::transform(clip.begin(), clip.end(), clip.begin(), ::tolower);
               return std::any_of(words.begin(), words.end(), [&](const char* word) { return Contains(clip, word); });
           }) > 0;
}

static auto HitsWith(DamageSourceType source) {
    // The source is captured by value, because the lambda outlives this call. Moves without damage
    // data never match.
    return [source](const CharacterMovementState& move) {
        return move.damageData && move.damageData->sourceType == source;
    };
}

bool MoveManager::HasMissingAmmo() const {
    // Less than 60 percent counts as missing: 5 of 10 does, 7 of 10 doesn't. Moves that need no
    // ammunition have 0 of 0 and never count.
    for (const Ref<MoveListObject>& list : moveLists)
        for (const Ref<MoveObject>& move : list->moves)
            if (static_cast<float>(move->currentAmmo) < 0.6f * static_cast<float>(move->maxAmmo)) return true;
    return false;
}

bool MoveManager::HasGuns(int requiredCount) const {
    // Asks the state. The isGun of a MoveObject stays as it was made, so after an upgrade the two
    // can differ.
    return Count([](const CharacterMovementState& move) { return move.isGun; }) >= requiredCount;
}
bool MoveManager::HasMovesNeedingAmmo(int requiredCount) const {
    return Count([](const CharacterMovementState& move) { return move.maxAmmo > 0; }) >= requiredCount;
}
bool MoveManager::HasKicks(int requiredCount) const {
    return Count(HitsWith(DamageSourceType::Leg)) >= requiredCount;
}
bool MoveManager::HasGroinKick(int requiredCount) const {
    return Count([](const CharacterMovementState& move) {
               // HitsWith comes first because it also makes sure that there is damage data to read
               // the force from.
               return HitsWith(DamageSourceType::Leg)(move) && move.damageData->extraForce.y > 2;
           }) >= requiredCount;
}
bool MoveManager::HasPunches(int requiredCount) const {
    return Count(HitsWith(DamageSourceType::Arm)) >= requiredCount;
}
bool MoveManager::HasHeadButts(int requiredCount) const {
    return Count(HitsWith(DamageSourceType::Head)) >= requiredCount;
}
bool MoveManager::AlreadyHasReload() const {
    return Count([](const CharacterMovementState& move) {
               return dynamic_cast<const ReloadMovementState*>(&move) != nullptr;
           }) > 0;
}
bool MoveManager::HasVocalAttack() const {
    return Shows({"shout", "brag"});
}
bool MoveManager::HasDodge() const {
    return Shows({"dodge", "teleport", "black"});
}
bool MoveManager::HasEggMayo() const {
    return Count([](const CharacterMovementState& move) { return move.fullBodyAnimationState == "FartEggMayo"; }) > 0;
}
bool MoveManager::HasFart() const {
    // Both clip names must match exactly here, while HasAnyGrossMove takes any clip with "fart" in
    // it.
    return HasEggMayo() ||
           Count([](const CharacterMovementState& move) { return move.fullBodyAnimationState == "Fart"; }) > 0;
}
bool MoveManager::HasCaffeine() const {
    // Case matters: through Shows, "sip" would also be found in "gossip", which HasEgoMove looks
    // for.
    return Count([](const CharacterMovementState& move) { return Contains(move.fullBodyAnimationState, "Sip"); }) > 0;
}
bool MoveManager::HasDelegatorMove() const {
    // Apart from the type, this goes by the name of the move itself, not by its clip, and case
    // matters.
    return Count([](const CharacterMovementState& move) {
               return dynamic_cast<const ForceChokeMovementState*>(&move) || Contains(move.Name(), "Point") ||
                      Contains(move.Name(), "Fired");
           }) > 0;
}
bool MoveManager::HasAnyGrossMove() const {
    return Shows({"fart", "burp", "banana", "filth", "garbage", "trash"});
}
bool MoveManager::HasEgoMove() const {
    return Shows({"brag", "shout", "mob", "gossip"});
}
bool MoveManager::HasFlexMove() const {
    return Shows({"flex", "pumped", "swoll"});
}
bool MoveManager::HasAnyToolMove() const {
    return Shows({"stapler", "hammer", "axe", "chainsaw"});
}

}  // namespace game
