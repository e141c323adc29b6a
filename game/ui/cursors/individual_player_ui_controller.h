// What one of several players at a device has chosen on a screen that they share. His keys move his own cursor from
// control to control, whatever the others do. While somebody has a cursor, keys and controllers leave the one
// selection of EventSystem alone: a press would move two things.
//
//   auto& focus = SceneObject::Create("Player 1").AddComponent<IndividualPlayerUIController>();
//   focus.Setup(1);
//   focus.SetFocus(cursorTemplate, firstCard, &rowOfCards);
#pragma once

#include "engine/core/asset.h"
#include "engine/core/per_program.h"
#include "engine/ui/control.h"
#include "engine/ui/hand.h"
#include "game/names.h"

namespace game {

class PlayerCursor;
class PlayerInput;

class IndividualPlayerUIController : public Component {
    DESIGNED(IndividualPlayerUIController)
public:
    int PlayerNumber() const { return _playerNumber; }
    Control* CurrentSelection() const { return _currentSelection.Get(); }

    void Setup(int playerNumber);
    // With a container only what lies directly in it can be chosen. The second form keeps the look of the cursor.
    void SetFocus(Ref<Template> playerCursorPrefab, Control& objectToSelect, SceneObject* onlyAllowContainer = nullptr);
    void SetFocus(Control& objectToSelect, SceneObject* onlyAllowContainer = nullptr);
    void Select(Control& target);
    void DeselectCurrentSelection();  // it stays selected for whoever else is on it
    void LoseFocus();
    bool IsChoosing() const;
    bool IsAsked() const { return _isAsked; }  // has something to choose, also when what he was on has gone

    void OnFrame() override;
    void OnDestroy() override;

private:
    struct Shared {  // a control with at least one cursor on it
        Ref<Control> control;
        int cursors;
    };
    static int& CountOf(Control& control);
    std::vector<Control*> AllWithinReach() const;  // with the one that he is on
    Control* Next(Direction direction) const;
    void FindWayOut();
    void Submit() const;
    void TellWhetherHeChooses();

    inline static PerProgram<std::vector<Shared>> _selectionCount;
    inline static PerProgram<int> _choosing;  // players who do

    Ref<PlayerInput> _playerInput;
    Ref<Control> _currentSelection;
    int _playerNumber = 0;
    Ref<Template> _lastCursorPrefab;
    Ref<PlayerCursor> _playerCursor;
    Ref<SceneObject> _onlyAllowContainer;
    bool _isCounted = false;  // among those who choose
    bool _isAsked = false;
    double _askedAt = 0;
    Hand _hand;
};

}  // namespace game
