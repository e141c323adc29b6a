/*
 * Shows one question at a time and keeps the caller's function until it is answered. Show fills
 * the window and stores the function, replacing one that still waits; yes runs it once, while no
 * and close drop it.
 */
#include "game/ui/widgets/confirm_purchase_popup.h"

namespace game {

void ConfirmPurchasePopup::OnCreate() {
    instance = this;
    if (btYes) btYes->Clicked().Add(this, &ConfirmPurchasePopup::OnYes);
    if (btNo) btNo->Clicked().Add(this, &ConfirmPurchasePopup::Hide);
    if (btClose) btClose->Clicked().Add(this, &ConfirmPurchasePopup::Hide);
}

void ConfirmPurchasePopup::Show(Ref<Picture> itemIcon, int priceCoin, int priceHammer, std::function<void()> onConfirm,
                                const std::string& statusText) {
    if (icon) icon->SetPicture(std::move(itemIcon));
    // message and content must be wired; the other parts may be missing.
    message->SetText("Do you want to spend " + std::to_string(priceHammer) + " Hammer and " +
                     std::to_string(priceCoin) + " Money to buy this item?");
    onConfirmed = std::move(onConfirm);
    if (textStatus) {
        textStatus->Owner().SetActive(!statusText.empty());
        textStatus->SetAutoSize(16, 30);
        textStatus->SetText(statusText);
    }
    content->SetActive(true);
}

void ConfirmPurchasePopup::OnYes() {
    // Taken out before Hide clears the member; a second yes then finds nothing to run.
    const std::function<void()> confirmed = std::move(onConfirmed);
    Hide();  // first: what was bought may open the next window
    if (confirmed) confirmed();
}

void ConfirmPurchasePopup::Hide() {
    onConfirmed = nullptr;
    content->SetActive(false);
}

}  // namespace game
