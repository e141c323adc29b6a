/*
 * Turns the finger's place into a direction of length 1 at most and a place for the knob. Press
 * and drag both go through OnDrag, which limits the input before it moves the knob. The hero is
 * given the knob's offset, not the input, and is told separately of the release.
 */
#include "game/ui/hud/joystick.h"

#include "engine/core/log.h"
#include "game/character/control_hero.h"

namespace game {

void Joystick::OnStart() {
    SetHandleRange(handleRange);
    SetDeadZone(deadZone);
    canvas = GetComponentInParents<ui::Canvas>();
    if (!canvas) Log::Error("The Joystick is not placed inside a canvas", this);
    // OnDrag takes the background's position for its centre, which holds only with the pivot in
    // the middle.
    background->SetPivot({0.5f, 0.5f});
    handle->SetAnchors({{0.5f, 0.5f}, {0.5f, 0.5f}});
    handle->SetPivot({0.5f, 0.5f});
    handle->SetAnchoredPosition({0, 0});
}

void Joystick::OnDrag(const PointerEvent& event) {
    if (!canvas) return;
    const std::optional<Vec2> finger = canvas->Outermost().FromScreen(event.position);
    if (!finger) return;
    const Vec2 size = background->Size();
    // Both in the canvas' own units, so that the screen's size does not matter.
    const Vec2 centre = canvas->Outermost().GetRect().ToLocal(background->Owner().Position());
    // In sizes of the background: 50 units right of the centre of one 200 wide gives 0.25.
    input = (*finger - centre) / size;
    if (axisOptions == AxisOptions::Horizontal) input.y = 0;
    if (axisOptions == AxisOptions::Vertical) input.x = 0;
    const float magnitude = Length(input);
    HandleInput(magnitude, magnitude > 0 ? input / magnitude : Vec2(0, 0));

    const Vec2 place = handle->AnchoredPosition();
    // Each call goes 0.4 of the way that is left: towards 100 the knob stands at 40, then 64, then
    // 78.4.
    handle->SetAnchoredPosition(place + (input * size * handleRange - place) * 0.4f);  // smoothly
    const Vec2 knob = handle->AnchoredPosition();
    if (ControlHero* const hero = ControlHero::Instance()) hero->ControlJoyStick(knob.x, knob.y);
}

void Joystick::HandleInput(float magnitude, Vec2 normalised) {
    // What lies between the dead zone and 1 passes unscaled: with a dead zone of 0.2, a length of
    // 0.2 gives 0 and 0.3 stays 0.3.
    if (magnitude <= deadZone)
        input = {0, 0};
    else if (magnitude > 1)
        input = normalised;
}

void Joystick::OnRelease(const PointerEvent&) {
    input = {0, 0};
    handle->SetAnchoredPosition({0, 0});
    if (ControlHero* const hero = ControlHero::Instance()) hero->ChangeJoy();
}

}  // namespace game
