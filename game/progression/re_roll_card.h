// A reroll among the cards.
#pragma once

#include "engine/ui/label.h"
#include "game/progression/pick.h"

namespace game {

class EffectSoundBank;

class ReRollCard : public Pick {
    DESIGNED(ReRollCard, reRollNumber, rerollSound)
public:
    // Lets the screen tell this card from a real pick without knowing its type.
    bool IsReroll() const override { return true; }
    void OnSelect(int playerNumber) override;

    void OnStart() override;

protected:
    // Treats one and several players alike, and does nothing without rerolls or while a pick is
    // waiting.
    void Take(int playerNumber, bool isOnePlayer) override;

private:
    Ref<Label> reRollNumber;
    Ref<EffectSoundBank> rerollSound;
};

}  // namespace game
