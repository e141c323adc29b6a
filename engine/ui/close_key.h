// On a button that closes a window: escape and a controller's second button press it too, while nothing lies over it.
#pragma once

#include "engine/core/component.h"
#include "engine/core/per_program.h"
#include "engine/ui/hand.h"

namespace engine {

class CloseKey : public Component {
    DESIGNED(CloseKey)
public:
    // False when no window is open that could be closed. Whoever else listens to the same key must ask first, or one
    // press would close a window and do something to the screen below.
    static bool CloseTopmost();

    void OnFrame() override;

private:
    bool IsOnTop() const;
    bool IsCostly() const;

    inline static PerProgram<uint64_t> _pressedInFrame;
    bool _isTyping = false;  // somebody, in the frame before
    Hand _hand;              // that would press it
};

}  // namespace engine
