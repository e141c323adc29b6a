// The menu's way into a game of two devices. It is locked for beginners; once it opens, they hear of it.
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/button.h"
#include "game/names.h"

namespace game {

class P2PMenuPanel;

class P2PMenuButton : public Component {
    DESIGNED(P2PMenuButton)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    void OnClick();
    void RefreshLock();
    void CheckAnnouncement();
    Routine Announce();

    Ref<Button> _button;
    Ref<P2PMenuPanel> _panel;    // the window that it has opened
    Ref<SceneObject> _lockIcon;  // its child "Lock", if there is one
    double _nextLockCheck = 0;   // unscaled
    bool _announceChecked = false;
};

}  // namespace game
