// Lets the menu grow on wide screens, whose height would leave it small, and moves what the banner would cover.
#pragma once

#include "engine/ui/canvas.h"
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
    void MarkDirty() { _dirty = true; }
    void Apply(Vec2 parent);
    void Dodge();
    bool IsUnderBanner() const;

    float designAspect = 2;  // from this width to height on it grows
    float maxScale = 1.3f;
    std::vector<Ref<RectTransform>> keepDesignSize;  // these stay as large as they are
    Ref<RectTransform> bannerDodger, dodgeBelow;     // the first goes below the second
    float bannerGap = 8;

    Ref<RectTransform> _rt, _parent;
    Vec2 _lastParentSize{0, 0};
    bool _dirty = true;
    std::vector<Vec2> _keepPosition;
    std::vector<Vec3> _keepScale;
    Vec2 _dodgerBasePosition{0, 0};
};

}  // namespace game
