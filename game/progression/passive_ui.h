// A passive card on the promotion screen.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"
#include "game/progression/pick.h"
#include "game/save/passive_cards.h"

namespace game {

class EffectSoundBank;

class PassiveUI : public Pick {
    DESIGNED(PassiveUI, iconPlaceHolder, cardName, _line, _clickSound)
public:
    // Given by the dealer before OnStart(); null marks a card that only shows its design.
    Ref<PassiveCards> passiveCardstats;

    void OnSelect(int playerNumber) override { SetDescriptionText(playerNumber); }
    void SetDescriptionText(int playerNumber);

    void OnStart() override;

protected:
    // A single player ends the promotion at once. With several, the cursor moves on to a remaining
    // card, and the promotion ends when all have clicked.
    void Take(int playerNumber, bool isOnePlayer) override;

private:
    Ref<ui::Image> iconPlaceHolder;
    Ref<Label> cardName, _line;
    Ref<EffectSoundBank> _clickSound;
};

}  // namespace game
