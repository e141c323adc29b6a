// A value between two bounds, from left to right: set by dragging and by keys, or only shown, as a progress bar.
#pragma once

#include "engine/ui/control.h"

namespace engine {

class Slider final : public Control, public IDragHandler {
    DESIGNED(Slider, lowest, highest, value, isWhole, fill, handle, changed)
    OPERATIONS(Slider, SetValue)
public:
    float Value() const { return value; }
    void SetValue(float to);         // tells the listeners
    void SetValueQuietly(float to);  // tells nobody: to show what is so already
    Event<float>& Changed() { return _changed; }

    void OnEnable() override;
    void OnPress(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnMove(Direction direction) override;

private:
    void ShowValue();
    void Follow(Vec2 pixel);

    float lowest = 0, highest = 1;
    float value = 0;
    bool isWhole = false;              // only whole numbers
    Ref<RectTransform> fill;           // reaches from the left edge of what it lies in to the value
    Ref<RectTransform> handle;         // stands at the value
    std::vector<ControlCall> changed;  // handed the value, when data hands nothing
    Event<float> _changed;
};

}  // namespace engine
