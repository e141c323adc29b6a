/*
 * Runs the button that replaces the dealt cards. A click spends a reroll if one is left; otherwise
 * it asks for a rewarded video, whose result comes back through EndVideo(). Both ways end in
 * DoReRoll(), which has the managers deal again, and then in Refresh(), which redraws the button
 * from UpgradeManager's count. Clicks are ignored until the delay started by OnEnable() has passed
 * and while a video is pending.
 */
#include "game/progression/re_roll_button.h"

#include "engine/render/camera.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/coop/p2p_mode.h"
#include "game/online/max_manager.h"
#include "game/progression/passive_manager.h"
#include "game/progression/upgrade_manager.h"

namespace game {

UpgradeManager* ReRollButton::Manager() {
    return UpgradeManager::Find();
}

void ReRollButton::OnCreate() {
    // Searched for only if the design has not set them.
    if (!reRollLabel) reRollLabel = Owner().GetComponentInChildren<Label>(true);
    if (!adsIcon) adsIcon = Owner().FindChild("AdsIcon");
    if (Button* const button = GetComponent<Button>()) button->Clicked().Add(this, [this] { OnClick(); });
}

void ReRollButton::OnEnable() {
    _canInteract = _waitingForAd = false;
    // Keeps Refresh() from switching the object off while it is still being switched on.
    _enabling = true;
    Refresh();
    _enabling = false;
    StartRoutine(ActivateButton());
}

Routine ReRollButton::ActivateButton() {
    co_await RealSeconds(interactionDelay);
    _canInteract = true;
}

void ReRollButton::Refresh() {
    UpgradeManager* const manager = Manager();
    if (!manager) return;
    const int left = manager->numberOfReRolls;
    const bool needsVideo = left <= 0;
    // In P2PMode no video is offered, so a button without rerolls hides itself and the row closes
    // up.
    if (needsVideo && P2PMode::Active && !_enabling) {
        Owner().SetActive(false);
        manager->LayoutButtonRow();
        return;
    }
    if (reRollLabel) {
        // Two rerolls left read "REROLL (2)"; with none the number goes and the text moves aside
        // for the ads icon.
        reRollLabel->SetText(needsVideo ? "REROLL" : "REROLL (" + std::to_string(left) + ")");
        RectTransform& place = RectTransform::Of(reRollLabel->Owner());
        place.SetAnchoredPosition({needsVideo ? textOffsetWhenAdsIconVisible : 0, place.AnchoredPosition().y});
    }
    if (adsIcon) adsIcon->SetActive(needsVideo);
    if (SceneObject* const dice = Owner().FindChild("Icon")) dice->SetActive(!needsVideo);  // they have one place
    manager->LayoutButtonRow();
}

void ReRollButton::PlaceNextToOkButton() {
    if (UpgradeManager* const manager = Manager()) manager->LayoutButtonRow();
}

void ReRollButton::OnSelect(int playerNumber) {
    if (UpgradeManager* const manager = Manager()) manager->SetCardDesciption("Reroll for 3 new options", playerNumber);
}

void ReRollButton::OnClick(int playerNumber) {
    UpgradeManager* const manager = Manager();
    if (!manager || _waitingForAd || !_canInteract) return;
    if (manager->upgradeScreenStates != UpgradeScreenStates::Normal) return;
    if (manager->numberOfReRolls > 0) {
        DoReRoll(playerNumber);
        return;
    }
    if (P2PMode::Active) return;
    // Without a MaxManager there is no video to show, so the click only redraws the button.
    if (!MaxManager::Find()) {
        Refresh();
        return;
    }
    // Set before the call, because EndVideo() accepts a result only while this is true.
    _waitingForAd = true;
    // Captures only the player number and looks the button up again, since the button may be gone
    // when the video ends.
    const auto end = [playerNumber](bool isGranted) {
        if (ReRollButton* const button = Manager() ? Manager()->GetReRollButton() : nullptr)
            button->EndVideo(isGranted, playerNumber);
    };
    MaxManager::Instance()->ShowRewardedVideo([end] { end(true); }, [end] { end(false); }, "ADS reroll");
}

// It may have lasted until the screen was gone, or showed another deal.
void ReRollButton::EndVideo(bool isGranted, int playerNumber) {
    // The flag is cleared even if the button is hidden by now, so the next video is not blocked
    // and a second result for the same one is ignored.
    if (!std::exchange(_waitingForAd, false) || !Owner().IsActiveInHierarchy()) return;
    if (isGranted) {
        // The rerolls must be added first, because DoReRoll() does nothing to the cards while the
        // count is 0.
        Manager()->AddReRolls(extraReRollsFromAds);
        DoReRoll(playerNumber);
    } else {
        Refresh();
    }
}

void ReRollButton::DoReRoll(int playerNumber) {
    UpgradeManager* const manager = Manager();
    if (manager && manager->numberOfReRolls > 0) {
        manager->ReRoll();
        if (PassiveManager* const passives = PassiveManager::Find()) passives->PerformReroll(playerNumber);
        if (const Camera* const camera = Camera::Main())
            EffectSoundBankExtenstions::Play(rerollSound, camera->Owner().Position());
        manager->HideSelectButton();
        manager->ShowPromotionNoButton();
    }
    // Runs even if nothing was dealt. In P2PMode this is where the button disappears once the
    // count has reached 0.
    Refresh();
}

}  // namespace game
