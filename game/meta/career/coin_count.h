// On a label: how many coins the player has.
#pragma once

#include "engine/ui/label.h"
#include "game/foundation/event_dispatcher.h"
#include "game/names.h"
#include "game/save/data_manager.h"

namespace game {

class CoinCount : public Component {
    DESIGNED(CoinCount)
public:
    void OnStart() override {
        // The event only tells of later changes, so the label is also filled at once. Without a
        // data manager it keeps the text it was designed with.
        EventDispatcherExtension::RegisterListener(this, EventID::UpdateCoin, [this](const std::any&) { Show(); });
        Show();
    }

private:
    void Show() const {
        if (DataManager::Find()) GetComponent<Label>()->SetText(std::to_string(DataManager::Instance()->Coin()) + "$");
    }
};

}  // namespace game
