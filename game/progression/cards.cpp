/*
 * Lets a card grow when it is selected and shrink when it is left, and keeps it from reacting for
 * a moment after it appears. _hasIncreased is the state that all of it goes by: OnSelect sets it,
 * Shrink clears it, and both do nothing when it already is as they want it. OnSubmit moves on to
 * the select button only from a grown card.
 */
#include "game/progression/cards.h"

#include "engine/core/tween.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/pick.h"
#include "game/progression/upgrade_manager.h"
#include "game/ui/cursors/selection_aids.h"

namespace game {

void Cards::OnStart() {
    Owner().SetLocalScale(Vec3(1));
    _hasIncreased = false;  // one that was selected before it could react can be chosen like the others
    if (cardBorder) cardBorder->SetActive(false);
    _selectable = GetComponent<Control>();
    _pick = GetComponent<Pick>();
    if (_initialDisableTime > 0) StartRoutine(SwitchOnCard());
}

Routine Cards::SwitchOnCard() {
    if (_selectable) _selectable->SetEnabled(false);
    co_await RealSeconds(_initialDisableTime);
    // Tested again, since the control may have gone during the wait.
    if (_selectable) {
        _selectable->SetEnabled(true);
        _selectable->SetInteractable(true);
    }
}

void Cards::SetActiveAndSwitchOn() {
    Owner().SetActive(true);
    StartRoutine(SwitchOnCard());
}

void Cards::Grow(float size) {
    // On real time, so that cards also move while the game is slowed or stands still.
    Tween::Scale(Owner(), size, 0.15f).Unscaled();
}

void Cards::OnSelect() {
    if (_hasIncreased || (!_pick && !isPassive)) return;
    // Called while _hasIncreased is still false: should it reach this card, DeselectCard returns
    // at once and does not undo the selection.
    if (UpgradeManager* const upgrades = UpgradeManager::Find()) upgrades->DeSelectCard();
    Grow(_scaledUpSize);
    EffectSoundBankExtenstions::Play(_hoverOverSound, Owner().Position());
    _hasIncreased = true;
    if (cardBorder) cardBorder->SetActive(true);
    if (_pick) _pick->IsSelected();
    if (SelectionManager* const selection = SelectionManager::Find()) selection->lastSelectedObject = Owner();
}

void Cards::OnSubmit() {
    UpgradeManager* const upgrades = UpgradeManager::Find();
    if (_hasIncreased && upgrades) upgrades->FocusSelectButton();
}

// One player goes on from it to the button that takes it. Of several each has a cursor, and all of them have left.
void Cards::OnDeselect() {
    if (PauseMenuContoller::SeveralPlay()) Shrink();
}

void Cards::DeselectCard() {
    if (!_hasIncreased) return;
    // Only this way of leaving also switches off the description; OnDeselect shrinks the card and
    // no more.
    if (UpgradeManager* const upgrades = UpgradeManager::Find()) upgrades->SwitchOffCardDescription(0);
    Shrink();
}

void Cards::Shrink() {
    if (!_hasIncreased) return;
    Grow(1);
    _hasIncreased = false;
    if (cardBorder) cardBorder->SetActive(false);
}

void Cards::ShowADS(bool b) {
    if (iconADS) iconADS->SetActive(b);
}

}  // namespace game
