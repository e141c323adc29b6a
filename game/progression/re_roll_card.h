// A reroll among the cards.
#pragma once

#include "engine/core/time.h"
#include "engine/ui/label.h"
#include "game/names.h"
#include "game/ui/cursors/i_multiple_player_cursor_handler.h"

namespace game {

class EffectSoundBank;

class ReRollCard : public Component, public IMultiplePlayerCursorHandler {
    DESIGNED(ReRollCard, reRollNumber, rerollSound)
public:
    void IsSelected();
    void OK();
    void OnClick();
    void OnSelect(int playerNumber) override;
    void OnDeselect(int) override {}
    void OnClick(int playerNumber) override;
    bool CanInteract() const { return _readyAt >= 0 && Time::UnscaledNow() >= _readyAt; }

    void OnStart() override;

private:
    Ref<Label> reRollNumber;
    Ref<EffectSoundBank> rerollSound;
    double _readyAt = -1;  // of real time
};

}  // namespace game
