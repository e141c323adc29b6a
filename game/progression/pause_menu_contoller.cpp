/*
 * Opens and closes the promotion screen and counts the picks that tell when it is done. Open()
 * slows the game and shows either the screen for upgrading a move or the cards; Close() restores
 * the speed and clears both. In between, picks report through CountClick(), and HaveAllClicked()
 * compares their number with the units still in the player list. LeaveOut() covers a player who
 * drops out while others choose. The other managers are looked up when needed and checked for null
 * before use.
 */
#include "game/progression/pause_menu_contoller.h"

#include "game/character/player_input.h"
#include "game/character/unit.h"
#include "game/combat/special/special_abilities.h"
#include "game/combat/time_manager.h"
#include "game/progression/experience.h"
#include "game/progression/game_progress_manager.h"
#include "game/progression/move_ui_manager.h"
#include "game/progression/move_ui_placement.h"
#include "game/progression/mutate_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/player_promotion.h"
#include "game/progression/upgrade_manager.h"
#include "game/tower/player_manager.h"

namespace game {

// The player manager has precedence over the saved run. The result is at least 1, so loops over
// the players run once even if the total is 0.
int PauseMenuContoller::NumberOfPlayers() {
    if (const PlayerManager* const players = PlayerManager::Find()) return std::max(1, players->totalPlayers);
    const GameState* const run = GameProgressManager::CurrentGameState();  // those who still choose whom to be
    return run ? std::max(1, run->NumPlayers()) : 1;
}

bool PauseMenuContoller::SeveralPlay() {
    return NumberOfPlayers() > 1;
}

// Without an instance nothing is counted, and the pick is reported as the first.
int PauseMenuContoller::CountClick() {
    return HasInstance() ? ++Instance()->numberOfClicks : 1;
}

// With two units in the list the second pick completes the count. The test is >= because the list
// may become shorter than the number of picks already made. Without an instance one pick is
// enough.
bool PauseMenuContoller::HaveAllClicked() {
    const PlayerManager* const players = PlayerManager::Find();
    const int living = players ? static_cast<int>(players->players.size()) : 1;
    return !HasInstance() || Instance()->numberOfClicks >= living;
}

void PauseMenuContoller::ToggleMenu(bool menuIsOpen) {
    if (menuIsOpen)
        Open();
    else
        Close();
}

// Nobody waits for his choice. The fight goes on when there is none left to wait for.
void PauseMenuContoller::LeaveOut(int player) {
    MoveUIPlacement::PlaceFor(player);
    MoveUIManager* const bars = MoveUIManager::Find();
    UpgradeManager* const upgrades = UpgradeManager::Find();
    MutateManager* const mutation = MutateManager::Find();
    // Purge and Swap count as an open choice of their own, even while isMenuOpen is false.
    const bool isBarOpen = upgrades && upgrades->upgradeScreenStates != UpgradeScreenStates::Normal;
    // TakeFocus() decides whether there was anything to give up; if it returns false, the rest
    // must not run.
    if ((!isMenuOpen && !isBarOpen) || !bars || !bars->TakeFocus(player)) return;
    // This player is taken off the number who can still upgrade a move.
    if (mutation && mutation->isMutation) {
        --mutation->numOfPlayerThatCanMutate;
        mutation->ToggleUI(false, player);
    }
    if (bars->IsAnybodyChoosing()) return;
    if (upgrades) upgrades->EndScreen();  // what is left there was his
    if (MoveUIPlacement::IsAnyOpen()) return;
    // isBarOpen was read before EndScreen() ran, and it can only be true if upgrades is not null,
    // so no further check is needed.
    if (isBarOpen)
        upgrades->CancelSwap();
    else
        Experience::EndPromotion();
}

void PauseMenuContoller::Open() {
    // Picks from an earlier opening would otherwise make HaveAllClicked() true too soon.
    numberOfClicks = 0;
    if (SpecialAbilities* const abilities = SpecialAbilities::Find()) abilities->CancelAbilities();
    // The game crawls instead of stopping. Half a second of scaled time would last 25 real seconds
    // here, so delays on the screen must run on unscaled time.
    if (TimeManager* const clock = TimeManager::Find()) clock->LerpTimeScaleTo(0.02f);
    isMenuOpen = true;
    const PlayerPromotion* const promotion = PlayerPromotion::Find();
    const int level = promotion ? promotion->promotionLevel : 0;
    if (MoveUIManager* const bars = MoveUIManager::Find()) bars->RemoveX();
    // Levels 0, 1 and 3 lead to the cards. Levels 2 and 4 try the upgrade of a move first and fall
    // back to the cards when OpenMutation() returns false.
    if (level <= 0 || level % 2 == 1 || !OpenMutation()) OpenCards();
    if (MoveUIManager* const bars = MoveUIManager::Find()) bars->IsMoveSelectable();
}

void PauseMenuContoller::OpenCards() {
    UpgradeManager* const upgrades = UpgradeManager::Find();
    if (!upgrades) return;
    upgrades->ShowScreen(true);
    upgrades->SetTextTitle(false);
    upgrades->Choose3UpgradeCards(false);
    if (MoveUIManager* const bars = MoveUIManager::Find())
        for (int player = 0; player < NumberOfPlayers(); ++player) bars->MoveDown(player);
}

// False when nobody has a move that can be upgraded.
bool PauseMenuContoller::OpenMutation() {
    MoveUIManager* const bars = MoveUIManager::Find();
    const PlayerManager* const players = PlayerManager::Find();
    MutateManager* const mutation = MutateManager::Find();
    if (!mutation || !bars || !players) return false;
    // The return value depends on this number, so it must start afresh before the units are
    // checked.
    mutation->ResetNumMutatingPlayers();
    for (int player = 0; player < NumberOfPlayers(); ++player) mutation->ToggleUI(false, player);
    for (const Ref<Unit>& unit : players->players) {
        // A unit that is null or has no input is treated as player 0.
        const int player = unit && unit->PlayerInput() ? unit->PlayerInput()->_playerNumber : 0;
        if (!mutation->CanMutate(player)) continue;
        bars->MoveUp(295, true);
        mutation->SetMutateScreen(player);
        bars->RemoveX();
    }
    return mutation->numOfPlayerThatCanMutate > 0;
}

void PauseMenuContoller::Close() {
    if (TimeManager* const clock = TimeManager::Find()) clock->LerpTimeScaleTo(1);
    if (UpgradeManager* const upgrades = UpgradeManager::Find()) upgrades->EndScreen();
    if (PassiveManager* const passives = PassiveManager::Find()) passives->RemovePassiveCards();
    if (MutateManager* const mutation = MutateManager::Find()) {
        // Cleared before the loop below calls SetMutateScreen() for each player.
        mutation->isMutation = false;
        mutation->ResetNumMutatingPlayers();
    }
    // Goes by player number and not by unit, unlike the loop in OpenMutation().
    for (int player = 0; player < NumberOfPlayers(); ++player) {
        if (MutateManager* const mutation = MutateManager::Find()) mutation->SetMutateScreen(player);
        if (MoveUIManager* const bars = MoveUIManager::Find()) bars->MoveDown(player);
    }
    if (MoveUIManager* const bars = MoveUIManager::Find()) bars->IsMoveSelectable();
    isMenuOpen = false;
}

}  // namespace game
