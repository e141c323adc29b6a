/*
 * Runs one card of the worker choice: it paints itself by whether its worker can be had, tells the
 * screen about him when looked at, and saves him when clicked. A single player comes in through
 * the handlers without a number, several through those with one, and the two paths share the
 * telling, the dodging and the refusal. The screen must have filled in the worker, the letter and
 * the place before OnStart reads them. A card that dodges changes its place in the row and hands
 * the selection to whoever stands at the old one.
 */
#include "game/meta/archetypes/archetype_card.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/ui/button.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/meta/archetypes/archetype_manager.h"
#include "game/meta/archetypes/unlock_manager.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/player_promotion.h"
#include "game/ui/cursors/individual_player_ui_controller.h"
#include "game/ui/cursors/player_cursor.h"
#include "game/ui/hud/ui_shake.h"

namespace game {

// A screen opened without a run counts as having one player, so the plain selection and click
// handlers still work there.
bool ArchetypeCard::HasOnePlayer() {
    const GameState* const run = GameProgressManager::CurrentGameState();
    return !run || run->NumPlayers() == 1;
}

void ArchetypeCard::OnStart() {
    icon->SetPicture(officeArchitype->icon);
    numberOfMoves = static_cast<int>(officeArchitype->startingMoves.size());
    // The secret worker counts as unlocked whatever is saved, so his card is painted and clicked
    // like an open one.
    isUnlocked = officeArchitype->isSecret || officeArchitype->IsUnlocked();
    Colour paper = unlockedColor;
    paper.a = isUnlocked ? 1 : 0.5f;
    GetComponent<ui::Image>()->SetColour(paper);
    icon->SetColour(isUnlocked ? Colour() : lockedColor);
    // GetTrophy gives -1 for none, and 0 is already a won run, so the comparison has to include 0.
    if (_trophy) _trophy->SetActive(officeArchitype->GetTrophy() >= 0);
    if (Button* const button = GetComponent<Button>()) button->Clicked().Add(this, &ArchetypeCard::OnClick);
}

// Asks by place, whereas isUnlocked was taken from the worker himself at the start. The secret
// card's number lies one past the last worker in the list, so its flag has to answer first.
bool ArchetypeCard::IsOpen() const {
    return officeArchitype->isSecret || UnlockManager::Instance()->IsUnlocked(architypeNumber);
}

// ---- looked at

void ArchetypeCard::Tell(int playerNumber) const {
    const ArchetypeManager& screen = *ArchetypeManager::Instance();
    ArchetypeManager::Instance()->UpdateMoves(*officeArchitype, playerNumber);
    if (IsOpen())
        screen.Describe(playerNumber, choicePrefix + ") " + officeArchitype->Name(), officeArchitype->description);
    else
        screen.Describe(playerNumber, "LOCKED", HowToUnlock());
}

// With 5 wanted and none reached it reads "Get 5 Promotions To Unlock"; with 2 reached, "2 out of
// 5 Promotions To Unlock". Workers that do not depend on promotions bring their own sentence.
std::string ArchetypeCard::HowToUnlock() const {
    if (!officeArchitype->isPromotionUnlock) return officeArchitype->lockedDescription + " To Unlock";
    const int wanted = officeArchitype->promotionLevel, reached = PlayerPromotion::overallPromotionLevel;
    if (reached <= 0) return "Get " + std::to_string(wanted - reached) + " Promotions To Unlock";
    return std::to_string(reached) + " out of " + std::to_string(wanted) + " Promotions To Unlock";
}

// Notes the time first, because OnPress measures from it. A locked card is described too but
// offers null, which hides the touch button. When the card dodges, the neighbour is selected only
// at the end of the frame, and the hover sound stays out because Dodge has just reset the time.
void ArchetypeCard::OnSelect() {
    if (!HasOnePlayer()) return;
    _lookedAtSince = Time::UnscaledNow();
    Tell(0);
    ArchetypeManager::Instance()->Offer(IsOpen() ? this : nullptr);
    ShowBorder(true);
    if (StillDodges()) StartRoutine(DelayedSelectSibling(static_cast<int>(Dodge())));
    if (hasIncreased) return;
    GrowSilently(Size);
    if (HasRestedSinceDodge() && !StillDodges()) EffectSoundBankExtenstions::Play(_hoverOverSound);
}

// The cursor is looked for among this card's children. If the card dodges, it returns before the
// border and the growth, and the player's controller is sent to the card now at the old place.
void ArchetypeCard::OnSelect(int playerNumber) {
    Tell(playerNumber);
    if (const PlayerCursor* const cursor = CursorOf(playerNumber); cursor && StillDodges()) {
        const SceneObject& row = *Owner().Parent();
        const size_t left = Dodge();  // so he looks at whoever stands there now, and this card stays as it is
        if (Control* const other = row.Child(std::min(left, row.ChildCount() - 1)).GetComponent<Control>())
            cursor->PlayerUIController()->Select(*other);
        return;
    }
    ShowBorder(true);
    if (_trophy) _trophy->SetSiblingIndex(Owner().ChildCount() - 1);  // over the frame
    GrowSilently(Size);
    if (HasRestedSinceDodge()) EffectSoundBankExtenstions::Play(_hoverOverSound);
}

// ---- running away

bool ArchetypeCard::StillDodges() const {
    // Dodge counts up each time, so counts 0 to 4 allow five escapes and the sixth look finds the
    // card standing still. A locked card does not run at all.
    return isUnlocked && officeArchitype->avoidWorking && avoidedSelectionCount <= 4;
}

// The time is shared by the cards, so the neighbour that gets the selection because of a dodge
// keeps quiet as well. It begins at -1, which lets a hover at time 0 sound.
bool ArchetypeCard::HasRestedSinceDodge() const {
    return Time::Now() - _avoidedTime > 0.1;
}

size_t ArchetypeCard::Dodge() {
    _avoidedTime = Time::Now();
    EffectSoundBankExtenstions::Play(_avoidSound);
    ++avoidedSelectionCount;
    const size_t place = Owner().SiblingIndex();
    // The two halves of the row are swapped, so the new place is never the old one: from place 3
    // it heads for 5 or beyond, from place 7 for 4 or before.
    Owner().SetSiblingIndex(static_cast<size_t>(place <= 4 ? Random::Range(5, 9) : Random::Range(0, 4)));
    return place;
}

// Looks the row up after the wait, when the dodge has already reordered it. The index is clamped
// to the last child, so a short row still gives a card.
Routine ArchetypeCard::DelayedSelectSibling(int index) {
    co_await EndOfFrame();
    const SceneObject& row = *Owner().Parent();
    EventSystem::Select(&row.Child(std::min(static_cast<size_t>(index), row.ChildCount() - 1)));
}

// ---- chosen

void ArchetypeCard::Refuse() const {
    EffectSoundBankExtenstions::Play(_noClickSound);
    if (UIShake* const shake = UIShake::Find()) shake->ShakeRumble(0.2f, 0.5f, 2, 1.0f);
}

// A finger or the mouse has no other way to look at him first, and taps twice in no time. The button has taken the
// selection by now.
void ArchetypeCard::OnPress(const PointerEvent&) {
    // If a tap selects the card at 10.0, a press at 10.3 is still only a look, and one at 10.6
    // takes him, provided the card was not selected anew in between. Unscaled time keeps this
    // independent of the game's speed.
    constexpr double untilRead = 0.5;
    _isOnlyLookedAt = Time::UnscaledNow() - _lookedAtSince < untilRead;
}

void ArchetypeCard::OnClick() {
    if (!HasOnePlayer()) return;
    if (!isUnlocked) return Refuse();
    // The mark is cleared as it is read, so it swallows one click only; a later click that comes
    // without a press is not held back by it.
    if (!std::exchange(_isOnlyLookedAt, false)) Take();
}

// Also reached from the screen's touch button, which skips the checks in OnClick; that is why
// OnSelect offers open cards only. The choice is saved before the next scene is asked for.
void ArchetypeCard::Take() {
    EffectSoundBankExtenstions::Play(_clickSound);
    GetComponent<ui::Image>()->SetColour(selectedColors.at(0));
    GameProgressManager::Instance()->SaveArchitype(0, officeArchitype);
    ArchetypeManager::Instance()->LoadNextScene();
}

// Finds the cursor only while it sits on this card; null means that the player is elsewhere or has
// none.
PlayerCursor* ArchetypeCard::CursorOf(int playerNumber) const {
    for (PlayerCursor* const cursor : GetComponentsInChildren<PlayerCursor>())
        if (const auto& player = cursor->PlayerUIController(); player && player->PlayerNumber() == playerNumber)
            return cursor;
    return nullptr;
}

// Needs a current run, since the list of players is read from it without a check.
void ArchetypeCard::OnClick(int playerNumber) {
    if (!isUnlocked) return Refuse();
    EffectSoundBankExtenstions::Play(_clickSound);
    GameProgressManager::Instance()->SaveArchitype(playerNumber, officeArchitype);
    const std::vector<GameStatePlayerData>& players = GameProgressManager::CurrentGameState()->playerList;
    // The choice is saved above, so the last player to choose finds the list full and moves
    // everybody on; with two players the first click just waits.
    if (std::all_of(players.begin(), players.end(), [](const GameStatePlayerData& one) { return one.architype; }))
        ArchetypeManager::Instance()->LoadNextScene();
    if (PlayerCursor* const cursor = CursorOf(playerNumber)) {  // he has chosen, and moves no more
        cursor->PlayerUIController()->DeselectCurrentSelection();
        Destroy(&cursor->Owner());
    }
    GetComponent<ui::Image>()->SetColour(selectedColors.at(static_cast<size_t>(playerNumber)));
    ShowBorder(false);
}

}  // namespace game
