// Asks before something for the office is bought. It spends nothing: what happens on yes is the caller's.
#pragma once

#include <functional>

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/foundation/known.h"
#include "game/names.h"

namespace game {

class ConfirmPurchasePopup : public Component, public Known<ConfirmPurchasePopup> {
    DESIGNED(ConfirmPurchasePopup, content, icon, message, textStatus, btYes, btNo, btClose)
    OPERATIONS(ConfirmPurchasePopup, OnYes, Hide)
public:
    void Show(Ref<Picture> itemIcon, int priceCoin, int priceHammer, std::function<void()> onConfirm,
              const std::string& statusText = "");
    void OnYes();
    void Hide();

    void OnCreate() override;

private:
    Ref<SceneObject> content;  // what is shown and hidden
    Ref<ui::Image> icon;
    Ref<Label> message, textStatus;  // what the thing brings besides; may be missing
    Ref<Button> btYes, btNo, btClose;

    std::function<void()> onConfirmed;
};

}  // namespace game
