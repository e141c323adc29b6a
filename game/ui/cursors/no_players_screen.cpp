#include "game/ui/cursors/no_players_screen.h"

#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/foundation/device_platform.h"
#include "game/progression/game_progress_manager.h"

namespace game {

void PlayerCard::OnStart() {
    if (_noOfPlayers > 1 && !DevicePlatform::HasButtonsForTwo()) Owner().SetActive(false);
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
        progress->ClearProgress();
        if (_noOfPlayers == 2) progress->AddSecondPlayer(nullptr);
    }
    if (noPlayerScreen) noPlayerScreen->Exit();
}

}  // namespace game
