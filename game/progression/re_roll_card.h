// A reroll among the cards.
#pragma once

#include "game/names.h"
#include "game/ui/i_multiple_player_cursor_handler.h"

namespace game {

class ReRollCard : public Component, public IMultiplePlayerCursorHandler {
    DESIGNED(ReRollCard)
public:
    void IsSelected() {}
    void OK() {}
    void OnClick() {}
    void OnSelect(int) override {}
    void OnDeselect(int) override {}
    void OnClick(int) override {}
};

}  // namespace game
