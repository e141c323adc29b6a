// Hides the banner while a window covers the menu, and brings it back after the last one.
#pragma once

#include "game/names.h"

namespace game {

class ModalBannerGuard {
public:
    static void Push();
    static void Pop();
    static int Depth() { return _depth; }
    static void Reset();  // a step of the program's start

private:
    static void HideAgain();
    inline static int _depth = 0;
    inline static bool _bannerWasVisible = false;
};

// On such a window: pushes while it is shown.
class ModalBannerGuardHost : public Component {
    DESIGNED(ModalBannerGuardHost)
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    bool _pushed = false;
};

}  // namespace game
