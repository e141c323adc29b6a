// Hides the banner while a window covers the menu, and brings it back after the last one.
#pragma once

#include "engine/core/per_program.h"
#include "game/names.h"

namespace game {

class ModalBannerGuard {
public:
    static void Push();
    static void Pop();
    static int Depth() { return _depth; }

private:
    static void HideAgain();
    inline static PerProgram<int> _depth;
    inline static PerProgram<bool> _bannerWasVisible;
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
