// For who takes pictures of the game.
#pragma once

#include "engine/ui/image.h"
#include "game/names.h"

namespace game {

// Lists what could be hidden for a picture. Its button does nothing.
class HideUIGameplay : public Component {
    DESIGNED(HideUIGameplay, isHide, g, i)
public:
    bool isHide = false;
    std::vector<Ref<SceneObject>> g;
    std::vector<Ref<ui::Image>> i;

    void HideUI() {}
};

// F12 takes the effects out of the picture and back, in developers' builds.
class GIFControls : public Component {
    DESIGNED(GIFControls, _cullingMaskNoUI)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    LayerMask _cullingMaskDefault, _cullingMaskNoUI;
    bool _hideUI = false;
};

}  // namespace game
