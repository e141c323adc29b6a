// On screens that are wider than the menu was drawn for it grows, so that nothing gets lost in the width; and what would
// hang under the banner moves below something else.
#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "game/names.h"

namespace game {

class MenuAspectFit : public Component {
    DESIGNED(MenuAspectFit, designAspect, maxScale, keepDesignSize, bannerDodger, dodgeBelow, bannerGap)
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnAfterFrame() override;

private:
    struct Kept {
        Ref<RectTransform> rect;
        Vec2 position;
        Vec3 scale;
    };

    void MarkDirty() { _dirty = true; }
    void Apply(Vec2 parentSize);
    void DodgeBanner();

    float designAspect = 2;  // width to height
    float maxScale = 1.3f;
    std::vector<Ref<RectTransform>> keepDesignSize;  // these don't grow with the rest
    Ref<RectTransform> bannerDodger, dodgeBelow;
    float bannerGap = 8;

    Ref<RectTransform> _rt, _parent;
    Ref<ui::Canvas> _canvas;
    Vec2 _lastParentSize{0, 0};
    bool _dirty = true;
    std::vector<Kept> _kept;  // as designed
    Vec2 _dodgerBasePosition{0, 0};
};

}  // namespace game
