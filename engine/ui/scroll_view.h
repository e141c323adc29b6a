// A window on contents that are larger than it: dragged, flung, turned by the wheel, and moved to show what keys have
// selected. Put a Mask on the same object.
#pragma once

#include "engine/core/event.h"
#include "engine/ui/event_system.h"
#include "engine/ui/rect_transform.h"

namespace engine {

class ScrollView final : public Component, public IPressHandler, public IDragHandler, public IWheelHandler {
    DESIGNED(ScrollView, content, horizontal, vertical, bounds, deceleration, wheelStep)
public:
    enum class Bounds { None, Elastic, Hard };  // elastic: it gives way and springs back

    Ref<RectTransform> content;
    bool horizontal = true, vertical = true;
    Bounds bounds = Bounds::Elastic;
    float deceleration = 0.135f;  // what a second leaves of the speed; 0: it stops at once
    float wheelStep = 60;         // units a notch

    Vec2 Velocity() const { return _velocity; }  // units a second
    void SetVelocity(Vec2 value) { _velocity = value; }
    // 0 to 1, from the lower left: (0, 1) shows the beginning of a list.
    Vec2 NormalizedPosition() const;
    void SetNormalizedPosition(Vec2 value);
    void Show(SceneObject& inContent);       // moves there, unless the player turns elsewhere meanwhile
    Event<Vec2>& Moved() { return _moved; }  // with the normalized position

    void OnMade(const Component* original) override;
    void OnDisable() override;
    void OnAfterFrame() override;
    void OnPress(const PointerEvent& event) override;
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override;
    void OnWheel(float notchesUp) override;

private:
    Rect ContentRect() const;      // as it lies in the window
    Vec2 Beyond(Vec2 move) const;  // how far the window would show what is no content after such a move
    void MoveTo(Vec2 position);
    bool Reveal(float seconds);  // what is to be shown; false when there is nothing to do
    std::optional<Vec2> PlaceOf(const PointerEvent& event) const;

    Event<Vec2> _moved;
    Vec2 _velocity{0, 0};
    bool _isDragged = false, _isRevealing = false;
    Ref<SceneObject> _selected;  // as it was last
    Ref<SceneObject> _shown;
    Vec2 _dragFrom{0, 0}, _contentFrom{0, 0}, _before{0, 0};
};
ENUM_NAMES(ScrollView::Bounds, None, Elastic, Hard)

}  // namespace engine
