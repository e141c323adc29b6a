/*
 * Offers a reroll as one of the cards. It shows the number of rerolls left and, when taken, has
 * the upgrade screen and the passive cards dealt anew.
 */
#include "game/progression/re_roll_card.h"

#include "engine/render/camera.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/progression/passive_manager.h"
#include "game/progression/upgrade_manager.h"

namespace game {

void ReRollCard::OnStart() {
    // Written once at the start; this object does not update the number later.
    if (reRollNumber) reRollNumber->SetText(std::to_string(UpgradeManager::Instance()->numberOfReRolls));
    // In real seconds, since the game is slowed while the screen is open.
    ReactAfter(0.4f);
}

void ReRollCard::OnSelect(int playerNumber) {
    UpgradeManager::Instance()->SetCardDesciption("Reroll for 3 new options", playerNumber);
}

void ReRollCard::Take(int playerNumber, bool /*isOnePlayer*/) {
    UpgradeManager& screen = *UpgradeManager::Instance();
    // With a first pick waiting out of sight, new cards would take it away.
    if (screen.numberOfReRolls <= 0 || screen.isOK > 0) return;
    screen.ReRoll();
    if (PassiveManager* const passives = PassiveManager::Find()) passives->PerformReroll(playerNumber);
    if (const Camera* const camera = Camera::Main())
        EffectSoundBankExtenstions::Play(rerollSound, camera->Owner().Position());
}

}  // namespace game
