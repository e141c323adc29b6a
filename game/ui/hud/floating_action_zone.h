// An invisible field for the right thumb: wherever it comes down, the button that matters comes to it.
#pragma once

#include <limits>

#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/rect_transform.h"
#include "game/names.h"

namespace game {

class FloatingActionZone : public Component, public IPressHandler {
    DESIGNED(FloatingActionZone, _attackButton, _edgePadding)
public:
    // Where a button belongs, also while a thumb holds it elsewhere.
    static Vec2 GetHome(const RectTransform& button);

    void OnCreate() override;
    void OnPress(const PointerEvent& event) override;
    void OnRelease(const PointerEvent& event) override;
    void OnAfterFrame() override;
    void OnDisable() override;

private:
    static constexpr int NoPointer = std::numeric_limits<int>::min();

    RectTransform* ButtonThatMatters() const;
    void MoveTo(Vec2 pixel);
    void EndPress(bool sendUp, bool click, const PointerEvent* event);

    Ref<RectTransform> _attackButton;  // none: "Button attack" beside the zone
    float _edgePadding = 10;

    Ref<RectTransform> _zoneRect;
    Ref<ui::Canvas> _canvas;
    Ref<RectTransform> _target;
    Vec2 _targetHome{0, 0};
    int _pointerId = NoPointer;
    inline static Ref<RectTransform> _dragged;  // by any zone
    inline static Vec2 _draggedHome{0, 0};
};

}  // namespace game
