/*
 * Passes selections and clicks on to the OnSelect() and Take() of the derived class. The versions
 * without a player number do nothing when several play, and both kinds of click wait until
 * CanInteract() holds.
 */
#include "game/progression/pick.h"

#include "engine/ui/control.h"
#include "game/progression/cards.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/upgrade_manager.h"

namespace game {

void Pick::IsSelected() {
    if (PauseMenuContoller::SeveralPlay()) return;
    OnSelect(0);
    if (UpgradeManager* const screen = UpgradeManager::Find()) screen->ShowButtonSelectCard(true, this);
}

void Pick::DeselectCard() {
    if (Cards* const card = GetComponent<Cards>()) card->DeselectCard();
}

void Pick::OK() {
    // The object is disabled and hidden but not destroyed.
    if (Control* const control = GetComponent<Control>()) control->SetInteractable(false);
    Owner().SetActive(false);
}

void Pick::OnClick() {
    if (!CanInteract() || PauseMenuContoller::SeveralPlay()) return;
    // Comes before Take(), which may destroy this object, as PassiveUI does.
    if (UpgradeManager* const screen = UpgradeManager::Find()) screen->HideSelectButton();
    Take(0, /*isOnePlayer*/ true);
}

void Pick::OnClick(int playerNumber) {
    if (CanInteract()) Take(playerNumber, /*isOnePlayer*/ false);
}

}  // namespace game
