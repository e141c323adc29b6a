/*
 * Keeps the cards for more than one player in step with the buttons that the device has, and turns
 * the choice of a card into fresh progress with one or two players before the screen is left.
 */
#include "game/ui/cursors/no_players_screen.h"

#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/foundation/device_platform.h"
#include "game/progression/game_progress_manager.h"

namespace game {

// Also while it is open: a second controller is switched on, or falls asleep.
void NoPlayersScreen::OnFrame() {
    SlidingScreen::OnFrame();
    const bool canBeTwo = DevicePlatform::HasButtonsForTwo();
    // The exchange stores the new answer and returns the old one, so the cards are touched only
    // when it changes.
    if (std::exchange(_canBeTwo, canBeTwo) == canBeTwo) return;
    // Inactive ones are included, or a card that was hidden here would not be found again to be
    // shown.
    for (const PlayerCard* const card : GetComponentsInChildren<PlayerCard>(/*includeInactive*/ true))
        if (card->_noOfPlayers > 1) card->Owner().SetActive(canBeTwo);
}

void PlayerCard::OnSelect() {
    Grow();
    ShowBorder(true);
    if (_descriptionText) _descriptionText->SetText(_description);
    if (_nameText) _nameText->SetText(_name);
}

void PlayerCard::SelectCard() {
    EffectSoundBankExtenstions::Play(_yesClickSound);
    if (GameProgressManager* const progress = GameProgressManager::Find()) {
        // Cleared first, so that the second player joins the fresh progress.
        progress->ClearProgress();
        if (_noOfPlayers == 2) progress->AddSecondPlayer(nullptr);
    }
    if (noPlayerScreen) noPlayerScreen->Exit();
}

}  // namespace game
