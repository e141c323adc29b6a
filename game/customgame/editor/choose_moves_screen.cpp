/*
 * Keeps two lists of names in the game's data, playerMoves and excludedMoves, in step with cards
 * in two containers. A card passes its click or exclusion to the screen above it, which tells by
 * the card's container whether the move is on offer or already chosen, changes the lists and
 * saves. Setup must run first, as it makes the cards on offer and finds the chosen moves among
 * them.
 */
#include "game/customgame/editor/choose_moves_screen.h"

#include "engine/core/log.h"
#include "engine/render/picture.h"
#include "engine/storage/settings.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/foundation/extensions/collection_extensions.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/save/saved_keys.h"

namespace game {

using CollectionExtensions::Contains;

// ---- a card

void CustomGameMoveCard::Setup(CharacterMovementState& move) {
    _move = move;
    Show(move.iconNew(), move.moveName);
}

void CustomGameMoveCard::Take() {
    EffectSoundBankExtenstions::Play(_clickSound);
    GetComponentInParents<ChooseMovesScreen>()->HandleMoveCardClicked(*this);
}

void CustomGameMoveCard::ToggleExclusion() {
    GetComponentInParents<ChooseMovesScreen>()->ToggleMoveCardExclusion(*this);
}

// ---- all there are

ChooseMovesScreen::Moves ChooseMovesScreen::FindAllMoves(bool includeCombinedMoves) {
    std::vector<Ref<OfficeArchitype>> workers;
    if (const UnlockManager* const unlocks = UnlockManager::Find()) workers = unlocks->archetypes();
    if (Settings::GetInt(SavedKeys::trainingComplete) > 0) workers.emplace_back(&OfficeArchitype::Saitama());
    Moves moves;
    for (const Ref<OfficeArchitype>& worker : workers)
        for (const Ref<CharacterMovementState>& first : worker->startingMoves) {
            // Workers may share a first move, so it is taken once, and its chain of combined moves
            // is followed only that time.
            if (!first || std::find(moves.begin(), moves.end(), first) != moves.end()) continue;
            moves.push_back(first);
            if (!includeCombinedMoves) continue;
            for (Ref<CharacterMovementState> next = first->combinedMove; next; next = next->combinedMove)
                moves.push_back(next);
        }
    return moves;
}

CustomGameMoveCard& ChooseMovesScreen::AddCard(CharacterMovementState& move, const Ref<SceneObject>& container) const {
    CustomGameMoveCard& card = *_moveCardPrefab->Copy(container.Get()).GetComponent<CustomGameMoveCard>();
    card.Setup(move);
    return card;
}

void ChooseMovesScreen::Setup(std::shared_ptr<game::CustomGameData> customGameData) {
    // The pointer is moved away here, so from now on the data is reached through CustomGameData().
    CustomGameScreen::Setup(std::move(customGameData));
    for (const Ref<CharacterMovementState>& move : FindAllMoves(false)) {
        CustomGameMoveCard& card = AddCard(*move, _moveCardsContainer);
        card.ExcludedOverlay().SetActive(Contains(CustomGameData()->excludedMoves, move->Name()));
        _selectableMoveCards.emplace_back(&card);
    }
    for (const std::string& name : CustomGameData()->playerMoves) {
        const auto found = std::find_if(_selectableMoveCards.begin(), _selectableMoveCards.end(),
                                        [&](const auto& card) { return card->Move().Name() == name; });
        // The name of an unknown move gets no card but stays in playerMoves, where it still counts
        // towards MostMoves.
        if (found == _selectableMoveCards.end())
            Log::Warning("Couldn't find move with name: " + name);
        else
            AddCard((*found)->Move(), _chosenMovesContainer);
    }
}

SceneObject* ChooseMovesScreen::FindFirstSelectedObject() {
    return _selectableMoveCards.empty() ? nullptr : &_selectableMoveCards.front()->Owner();
}

// ---- chosen, given back, never offered

bool ChooseMovesScreen::IsSelectable(const CustomGameMoveCard& card) const {
    // The parent is all that tells the two kinds of card apart, so a card must stay in the
    // container that AddCard gave it.
    return card.Owner().Parent() == _moveCardsContainer.Get();
}

void ChooseMovesScreen::HandleMoveCardClicked(CustomGameMoveCard& card) {
    if (!IsSelectable(card)) return GiveBack(card);
    std::vector<std::string>& chosen = CustomGameData()->playerMoves;
    // A move can be chosen more than once, and each time counts; with eight chosen, a further
    // click does nothing.
    if (chosen.size() >= MostMoves) return;
    chosen.push_back(card.Move().Name());
    Save();
    AddCard(card.Move(), _chosenMovesContainer);
}

void ChooseMovesScreen::GiveBack(CustomGameMoveCard& card) {
    std::vector<std::string>& chosen = CustomGameData()->playerMoves;
    const auto first = std::find(chosen.begin(), chosen.end(), card.Move().Name());
    // Erases one entry, not every one of that name, since each chosen card stands for one.
    if (first != chosen.end()) chosen.erase(first);
    Save();
    // Read before the card is destroyed. If the last of three goes, place is 2 and left is 2, so
    // min selects card 1, its neighbour; with none left the selection returns to the cards on
    // offer.
    const size_t place = card.Owner().SiblingIndex();
    Destroy(&card.Owner());
    const size_t left = _chosenMovesContainer->ChildCount();
    EventSystem::Select(left > 0 ? &_chosenMovesContainer->Child(std::min(place, left - 1))
                                 : FindFirstSelectedObject());
}

// A move may be both chosen and never offered: then the heroes have it, and get no second one.
void ChooseMovesScreen::ToggleMoveCardExclusion(CustomGameMoveCard& card) {
    EffectSoundBankExtenstions::Play(_excludeMoveSound);
    if (!IsSelectable(card)) return;
    std::vector<std::string>& excluded = CustomGameData()->excludedMoves;
    const bool excludes = !Contains(excluded, card.Move().Name());
    if (excludes)
        excluded.push_back(card.Move().Name());
    else
        std::erase(excluded, card.Move().Name());
    card.ExcludedOverlay().SetActive(excludes);
    Save();
}

}  // namespace game
