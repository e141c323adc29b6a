/*
 * Keeps a number within its bounds and shows it by the anchors of fill and handle, which therefore
 * fit whatever size their surroundings take. Pointer and keys end in SetValue, which lets
 * SetValueQuietly limit, round and show the number and then tells the listeners if it changed.
 */
#include "engine/ui/slider.h"

#include "engine/core/world.h"
#include "engine/ui/canvas.h"

namespace engine {

void Slider::OnEnable() {
    Control::OnEnable();
    SetValueQuietly(value);
}

void Slider::ShowValue() {
    const float share = highest > lowest ? Clamp01((value - lowest) / (highest - lowest)) : 0;
    if (fill) fill->SetAnchorMax({share, fill->AnchorMax().y});
    if (!handle) return;
    const Vec2 low = handle->AnchorMin(), high = handle->AnchorMax();
    // Both anchors share one x, so the handle keeps its own width.
    handle->SetAnchors({{share, low.y}, {share, high.y}});
}

void Slider::SetValueQuietly(float to) {
    // If highest lies below lowest, everything becomes lowest.
    to = Clamp(to, lowest, std::max(lowest, highest));
    value = isWhole ? std::nearbyint(to) : to;
    ShowValue();
}

void Slider::SetValue(float to) {
    const float before = value;
    SetValueQuietly(to);
    // Compared after rounding: 3.2 on a whole slider at 3 tells nobody.
    if (value == before) return;
    const float now = value;
    const Event<float> listeners = _changed;  // a call may destroy the slider
    Carry(changed, now);
    Guarded(this, [&] { listeners.Raise(now); });
}

void Slider::Follow(Vec2 pixel) {
    const RectTransform* const moving = handle ? handle.Get() : fill.Get();
    const RectTransform* const room = moving && moving->Parent() ? moving->Parent() : GetComponent<RectTransform>();
    const ui::Canvas* const canvas = GetComponentInParents<ui::Canvas>();
    const std::optional<Vec2> point = canvas ? canvas->FromScreen(pixel) : std::nullopt;
    const Rect rect = room->LocalRect();
    if (!point || rect.width <= 0) return;
    const Vec2 there = room->ToLocal(canvas->Owner().ToWorld(Vec3(*point, 0)));
    // In a room from -100 to 100, a touch at 50 is a share of 0.75, or 7.5 between 0 and 10.
    SetValue(lowest + (highest - lowest) * Clamp01((there.x - rect.x) / rect.width));
}

void Slider::OnPress(const PointerEvent& event) {
    Control::OnPress(event);
    if (IsInteractable()) Follow(event.position);
}
void Slider::OnDrag(const PointerEvent& event) {
    if (IsInteractable()) Follow(event.position);
}

void Slider::OnMove(Direction direction) {
    // Up and down stay free for moving to other controls.
    if (direction == Direction::Up || direction == Direction::Down || !IsInteractable())
        return Control::OnMove(direction);
    const float step = isWhole ? 1 : (highest - lowest) / 10;
    SetValue(value + (direction == Direction::Right ? step : -step));
}

}  // namespace engine
