// What all cards to choose from have in common: the selected one grows, and none reacts at once when it appears.
#pragma once

#include "engine/ui/event_system.h"
#include "game/names.h"

namespace game {

enum class CardState { UpgradeCard, MoveCard, PassiveCard };
ENUM_NAMES(CardState, UpgradeCard, MoveCard, PassiveCard)

class Cards : public Component, public ISelectHandler {
    DESIGNED(Cards)
public:
    CardState cardState = CardState::UpgradeCard;

    void OnSelect() override {}
    void DeselectCard() {}
    void ShowADS(bool) {}
    void SetActiveAndSwitchOn() {}
};

}  // namespace game
