// Deals three new cards; when no reroll is left, for a video.
#pragma once

#include "game/names.h"
#include "game/ui/i_multiple_player_cursor_handler.h"

namespace game {

class ReRollButton : public Component, public IMultiplePlayerCursorHandler {
    DESIGNED(ReRollButton)
public:
    void Refresh() {}
    void PlaceNextToOkButton() {}
    void OnClick() { OnClick(0); }
    void OnSelect(int) override {}
    void OnDeselect(int) override {}
    void OnClick(int) override {}
};

}  // namespace game
