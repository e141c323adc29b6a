#include "game/progression/re_roll_card.h"

#include "engine/render/camera.h"
#include "engine/ui/control.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/progression/passive_manager.h"
#include "game/progression/pause_menu_contoller.h"
#include "game/progression/upgrade_manager.h"

namespace game {

static constexpr const char* description = "Reroll for 3 new options";

void ReRollCard::OnStart() {
    if (reRollNumber) reRollNumber->SetText(std::to_string(UpgradeManager::Instance()->numberOfReRolls));
    _readyAt = Time::UnscaledNow() + 0.4;
}

void ReRollCard::IsSelected() {
    if (PauseMenuContoller::SeveralPlay()) return;
    UpgradeManager::Instance()->SetCardDesciption(description, 0);
    UpgradeManager::Instance()->ShowButtonSelectCard(true, nullptr, nullptr, this, nullptr,
                                                     UpgradeScreenStates::Normal);
}

void ReRollCard::OnSelect(int playerNumber) {
    UpgradeManager::Instance()->SetCardDesciption(description, playerNumber);
}

void ReRollCard::OK() {
    if (Control* const control = GetComponent<Control>()) control->SetInteractable(false);
}

void ReRollCard::OnClick() {
    if (PauseMenuContoller::SeveralPlay()) return;
    OnClick(0);
}

void ReRollCard::OnClick(int playerNumber) {
    UpgradeManager& screen = *UpgradeManager::Instance();
    // With a first pick waiting out of sight, new cards would take it away.
    if (!CanInteract() || screen.numberOfReRolls <= 0 || screen.isOK > 0) return;
    screen.ReRoll();
    if (PassiveManager* const passives = PassiveManager::Find()) passives->PerformReroll(playerNumber);
    if (const Camera* const camera = Camera::Main())
        EffectSoundBankExtenstions::Play(rerollSound, camera->Owner().Position());
    screen.HideSelectButton();
}

}  // namespace game
