// A stick on the screen: the knob follows the finger, and where it stands steers the hero.
#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "game/names.h"

namespace game {

enum class AxisOptions { Both, Horizontal, Vertical };
ENUM_NAMES(AxisOptions, Both, Horizontal, Vertical)

class Joystick : public Component, public IPressHandler, public IDragHandler {
    DESIGNED(Joystick, handleRange, deadZone, axisOptions, snapX, snapY, background, handle)
public:
    // Snapping changes only what is read here and in Vertical; the knob, and so what the hero is
    // told, goes by the unsnapped input.
    float Horizontal() const { return snapX ? Snap(input.x) : input.x; }
    float Vertical() const { return snapY ? Snap(input.y) : input.y; }
    Vec2 Direction() const { return {Horizontal(), Vertical()}; }

    float HandleRange() const { return handleRange; }
    // The sign is dropped, as a negative range would send the knob away from the finger. OnStart
    // passes the designed values through these setters, too.
    void SetHandleRange(float value) { handleRange = std::fabs(value); }
    float DeadZone() const { return deadZone; }
    void SetDeadZone(float value) { deadZone = std::fabs(value); }
    AxisOptions Axes() const { return axisOptions; }
    void SetAxisOptions(AxisOptions value) { axisOptions = value; }
    bool SnapX() const { return snapX; }
    void SetSnapX(bool value) { snapX = value; }
    bool SnapY() const { return snapY; }
    void SetSnapY(bool value) { snapY = value; }
    const Ref<RectTransform>& Handle() const { return handle; }

    void OnStart() override;
    // A press counts as a drag, so the stick answers before the finger has moved.
    void OnPress(const PointerEvent& event) override { OnDrag(event); }
    void OnDrag(const PointerEvent& event) override;
    void OnRelease(const PointerEvent& event) override;

private:
    void HandleInput(float magnitude, Vec2 normalised);
    // Gives -1, 0 or 1: 0.1 becomes 1, and exactly 0 stays 0.
    static float Snap(float value) { return static_cast<float>((value > 0) - (value < 0)); }

    float handleRange = 1;  // how far the knob goes, in sizes of the background
    // In sizes of the background, like the input; a length equal to it still counts as none.
    float deadZone = 0;
    AxisOptions axisOptions = AxisOptions::Both;
    bool snapX = false, snapY = false;
    Ref<RectTransform> background, handle;

    // Found in OnStart; without one OnDrag does nothing.
    Ref<ui::Canvas> canvas;
    // Between events its length is at most 1, and it keeps its last value while the finger rests.
    Vec2 input{0, 0};
};

}  // namespace game
