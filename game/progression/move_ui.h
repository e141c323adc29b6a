// A card of the move bar.
#pragma once

#include "engine/ui/event_system.h"
#include "game/names.h"
#include "game/progression/move_list_object.h"
#include "game/ui/i_multiple_player_cursor_handler.h"

namespace game {

class MoveUI : public Component, public ISelectHandler, public IClickHandler, public IMultiplePlayerCursorHandler {
    DESIGNED(MoveUI)
public:
    int moveIndex = 0, playerNumber = 0;
    bool isUpgraded = false;  // on the open screen: takes no more clicks

    const Ref<MoveListObject>& MoveList() const { return _moveList; }
    void AssignMoveList(const Ref<MoveListObject>& moveList) { _moveList = moveList; }
    void UpdateCanBePerformed() {}
    void UpdateValues() {}
    void HideAmmoBar(bool) {}
    void ShowADS(bool) {}
    void SetSelectableMove() {}
    void SwitchOff() {}
    void MarkAsUpgraded() {}
    void OK() {}
    void OnClick() {}  // the only player's
    void OnSelect() override {}
    void OnDeselect() override {}
    void OnClick(const PointerEvent&) override {}
    void OnSelect(int) override {}
    void OnDeselect(int) override {}
    void OnClick(int) override {}

private:
    Ref<MoveListObject> _moveList;
};

}  // namespace game
