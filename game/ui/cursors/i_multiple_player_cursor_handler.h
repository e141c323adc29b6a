// A control that several players at one device select with cursors of their own.
#pragma once

namespace game {

class IMultiplePlayerCursorHandler {
public:
    virtual void OnSelect(int playerNumber) = 0;
    virtual void OnDeselect(int playerNumber) = 0;
    virtual void OnClick(int playerNumber) = 0;

protected:
    virtual ~IMultiplePlayerCursorHandler() = default;
};

}  // namespace game
