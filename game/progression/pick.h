// What a player can pick on the promotion screens: a move to learn, something special, a habit, a reroll, or a move of
// the bar. The screen knows them only as this.
#pragma once

#include "engine/core/component.h"
#include "engine/core/time.h"
#include "game/names.h"
#include "game/ui/cursors/i_multiple_player_cursor_handler.h"

namespace game {

enum class UpgradeScreenStates { Normal, Purge, Swap };
ENUM_NAMES(UpgradeScreenStates, Normal, Purge, Swap)

class Pick : public Component, public IMultiplePlayerCursorHandler {
public:
    bool CanInteract() const { return _readyAt >= 0 && Time::UnscaledNow() >= _readyAt; }
    virtual bool IsReroll() const { return false; }  // costs no promotion
    virtual UpgradeScreenStates LeadsTo() const { return UpgradeScreenStates::Normal; }

    void IsSelected();            // by the only player
    virtual void DeselectCard();  // there is another one
    virtual void OK();            // chosen, but not taken yet: it waits out of sight
    void OnClick();               // the only player takes it
    void OnClick(int playerNumber) override;
    void OnDeselect(int) override {}

protected:
    virtual void Take(int playerNumber, bool isOnePlayer) = 0;

    // None reacts at once: it is still being dealt.
    void ReactAfter(float realSeconds) { _readyAt = Time::UnscaledNow() + realSeconds; }
    void StopReacting() { _readyAt = -1; }
    bool IsToReact() const { return _readyAt >= 0; }  // now or soon

private:
    double _readyAt = -1;  // of real time
};

}  // namespace game
