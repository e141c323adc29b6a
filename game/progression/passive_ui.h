// A passive card on the promotion screen.
#pragma once

#include "engine/core/time.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/names.h"
#include "game/save/passive_cards.h"
#include "game/ui/cursors/i_multiple_player_cursor_handler.h"

namespace game {

class EffectSoundBank;

class PassiveUI : public Component, public ISelectHandler, public IMultiplePlayerCursorHandler {
    DESIGNED(PassiveUI, iconPlaceHolder, cardName, _line, _clickSound)
public:
    Ref<PassiveCards> passiveCardstats;

    void OnSelect() override;  // by the only player
    void OnClick();            // he takes it
    void OnSelect(int playerNumber) override { SetDescriptionText(playerNumber); }
    void OnDeselect(int) override {}
    void OnClick(int playerNumber) override;
    void SetDescriptionText(int playerNumber);
    void OK();
    bool CanInteract() const { return _readyAt >= 0 && Time::UnscaledNow() >= _readyAt; }

    void OnStart() override;

private:
    Ref<ui::Image> iconPlaceHolder;
    Ref<Label> cardName, _line;
    Ref<EffectSoundBank> _clickSound;
    double _readyAt = -1;  // of real time: not in the first half second
};

}  // namespace game
