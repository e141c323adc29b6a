// The zone in which the stick comes to wherever the thumb lands.
#pragma once

#include <optional>

#include "game/ui/hud/joystick.h"

namespace game {

class FlexibleJoystick : public Component, public IPressHandler, public IDragHandler {
    DESIGNED(FlexibleJoystick, joystick)
public:
    Ref<Joystick> joystick;

    void OnEnable() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override { _early.reset(); }
    void OnPress(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnRelease(const PointerEvent& event) override;

private:
    std::optional<bool> IsCovered(Vec2 pixel) const;  // by a window, say; none outside of the zone

    bool IsEarly(const Pointer& pointer);

    std::vector<int> _wereDown;  // thumbs, before it appeared
    std::optional<int> _early;   // a thumb that came down where it was
    Vec2 _cameDownAt{0, 0};      // that one
    bool _steers = false;        // since nothing covers it any more
};

}  // namespace game
