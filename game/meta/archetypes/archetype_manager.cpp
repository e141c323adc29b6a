/*
 * Builds the screen on which workers are chosen and keeps the panel beside the cards up to date.
 * At the start it copies a card for each worker in the unlock manager's list, then gives two
 * players a cursor each or sets the ordinary selection for one. From then on the cards call back:
 * they have moves and texts shown in a player's panel, offer themselves to the touch button, and
 * ask for the next scene once the choice is made. The lists of labels, icons and parents are
 * indexed by player number.
 */
#include "game/meta/archetypes/archetype_manager.h"

#include "engine/core/log.h"
#include "engine/storage/settings.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/foundation/device_platform.h"
#include "game/meta/archetypes/archetype_card.h"
#include "game/meta/archetypes/archetype_screen_transition.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/progression/game_progress_manager.h"
#include "game/ui/cursors/individual_player_ui_controller.h"

namespace game {

// The cards must exist before cursors or selection are given out, as both start from the first
// one. With no cards it stops after the sound, and nothing is selected or described.
void ArchetypeManager::OnStart() {
    const GameState* const run = GameProgressManager::CurrentGameState();
    const int players = run ? run->NumPlayers() : 1;
    Log::Info(std::to_string(players));
    for (int player = 0; player < players; ++player) {
        AddArchitypeMoves(player);
        Log::Info(std::to_string(player));
    }
    // Panels from the number of players upwards are hidden through the parent of their name label;
    // a single player leaves panel 0 and loses panel 1.
    for (size_t absent = static_cast<size_t>(players); absent < archetypeName.size(); ++absent)
        archetypeName[absent]->Owner().Parent()->SetActive(false);
    AddCards();
    EffectSoundBankExtenstions::Play(_appearSound);
    if (!_firstArchetypeCard) return;
    players == 2 ? GiveCursors(players) : SelectForOne();
    const OfficeArchitype& first = *_firstArchetypeCard->officeArchitype;
    for (int player = 0; player < players; ++player) Describe(player, "A) " + first.Name(), first.description);
    if (GameProgressManager* const progress = GameProgressManager::Find()) progress->ClearArchetypes();
}

void ArchetypeManager::AddCards() {
    const std::vector<Ref<OfficeArchitype>>& archetypes = UnlockManager::Instance()->archetypes();
    const int count = static_cast<int>(archetypes.size());
    for (int i = 0; i < count; ++i) {
        // Letters stop at P: place 0 gives A, place 15 gives P, and so does place 20.
        const std::string letter(1, static_cast<char>('A' + std::min(i, 15)));
        // The number passed is the place in the unlock manager's list, and the card later asks by
        // it whether it is open.
        ArchetypeCard& card = AddCard(archetypes[static_cast<size_t>(i)], i, letter, *architypesParent);
        card.Owner().SetName("Archetype Card: " + card.officeArchitype->Name());
        if (i == 0) _firstArchetypeCard = card;
    }
    if (Settings::GetInt(SavedKeys::trainingComplete) <= 0) return;
    // The secret card takes the number after the last place, so it cannot be confused with a
    // listed worker.
    SceneObject& secret = AddCard(_secretArchitype, count, "?", *secretArchitypesParent).Owner();
    secret.SetLocal(Zero, Quat(1, 0, 0, 0));
}

// The template must carry an ArchetypeCard, which is used without a check. The fields are filled
// in directly after the copy because the card's OnStart reads the worker.
ArchetypeCard& ArchetypeManager::AddCard(const Ref<OfficeArchitype>& archetype, int number, std::string prefix,
                                         SceneObject& parent) {
    SceneObject& object = emptyArchetypeCard->Copy(&parent);
    object.SetLocalScale(One);
    ArchetypeCard& card = *object.GetComponent<ArchetypeCard>();
    card.officeArchitype = archetype;
    card.architypeNumber = number;
    card.choicePrefix = std::move(prefix);
    _cardObjects.emplace_back(card);
    return card;
}

// Each player gets a controller object of his own, and all of them begin on the first card.
void ArchetypeManager::GiveCursors(int players) {
    for (int player = 0; player < players; ++player) {
        auto& focus = SceneObject::Create("_Player " + std::to_string(player) + " UI Controller")
                          .AddComponent<IndividualPlayerUIController>();
        focus.Setup(player);
        focus.SetFocus(playerCursorPrefab, *_firstArchetypeCard->GetComponent<Control>(), architypesParent.Get());
    }
}

void ArchetypeManager::SelectForOne() const {
    EventSystem::SetFirst(&_firstArchetypeCard->Owner());
    EventSystem::Select(&_firstArchetypeCard->Owner());
}

// ---- what a player reads about the one that he looks at

void ArchetypeManager::Describe(int playerNumber, const std::string& name, const std::string& description) const {
    // A player number without a panel throws here instead of writing into somebody else's text.
    const size_t panel = static_cast<size_t>(playerNumber);
    archetypeName.at(panel)->SetText(name);
    archetypeDescription.at(panel)->SetText(description);
}

// The card is remembered on every device, but the button appears only for a touch device and a
// card that is not null.
void ArchetypeManager::Offer(ArchetypeCard* card) {
    _offered = card;
    if (_takeButton) _takeButton->SetActive(card && DevicePlatform::IsTouchDevice());
}

// Goes straight to Take, past the half second that a press on the card has to wait.
void ArchetypeManager::TakeOffered() {
    if (_offered) _offered->Take();
}

// The old row is destroyed before the new one is built, and the map entry is then replaced, so it
// holds just what is on show. Other players' rows are left alone.
void ArchetypeManager::UpdateMoves(const OfficeArchitype& selectedArchitype, int playerNumber) {
    const size_t panel = static_cast<size_t>(playerNumber);
    std::vector<Ref<ui::Image>>& shown = _architypeMoves[playerNumber];
    // An image may already have gone with its object, so each reference is tested before its owner
    // is destroyed.
    for (const Ref<ui::Image>& move : shown)
        if (move) Destroy(&move->Owner());
    shown = ShowStartingMoves(selectedArchitype, *emptyMoveCard, *movesParent.at(panel));

    const std::vector<Ref<PassiveCards>>& passives = selectedArchitype.startingPassives;
    _passiveHeading.at(panel)->SetEnabled(!passives.empty());
    _passiveDescription.at(panel)->SetEnabled(!passives.empty());
    _passiveIcon.at(panel)->SetEnabled(!passives.empty());
    // The three parts are switched off above when there is no passive, and passives[0] would not
    // exist. With several, only the first is shown. The panel was checked by at() above, so plain
    // indexing will do below.
    if (passives.empty()) return;
    _passiveDescription[panel]->SetText(passives[0]->GetName());
    _passiveIcon[panel]->SetPicture(passives[0]->passiveIcon);
}

void ArchetypeManager::LoadNextScene() {
    // Withdrawing the offer first leaves the touch button with nobody to take while the scene is
    // changing.
    Offer(nullptr);
    // Once, however often he presses: the next call would end the run that waits for him in the next tower.
    const bool isFirst = !std::exchange(_hasExited, true);
    if (GameProgressManager* const progress = GameProgressManager::Find(); progress && isFirst) progress->BeginCareer();
    if (_transition) _transition->StartTransition();
}

}  // namespace game
