// What makes one layout serve every screen.
#pragma once

#include <optional>

#include "engine/ui/rect_transform.h"

namespace engine {

// Keeps its rectangle, which hangs on a canvas that fills the screen, clear of notches and round corners.
class SafeArea final : public Component {
    DESIGNED(SafeArea)
public:
    void OnMade(const Component* original) override;
    void OnAfterFrame() override { Fit(); }
    void Fit();
};

// Other values for a screen that is higher than wide. What is left out stays.
class WhenUpright final : public Component {
    DESIGNED(WhenUpright, anchor, pivot, position, size, scale)
public:
    void OnMade(const Component* original) override;
    void OnAfterFrame() override { Fit(); }
    void Fit();

private:
    std::optional<Anchors> anchor;
    std::optional<Vec2> pivot, position, size;
    std::optional<float> scale;
    bool isUpright = false;  // those are in place, and these fields hold the others
};

}  // namespace engine
