/*
 * Brings the joystick to where a thumb lands and hands its drags on. Ordinary presses come in as
 * UI events. A thumb that landed under a cover, or before the zone was enabled, is followed by
 * OnFrame instead, which calls the same OnPress, OnDrag and OnRelease once nothing covers it any
 * more. One such thumb is followed at a time.
 */
#include "game/ui/hud/flexible_joystick.h"

#include <algorithm>

#include "engine/input/input.h"
#include "engine/ui/event_system.h"

namespace game {

void FlexibleJoystick::OnEnable() {
    // The press of a thumb that is already held has gone by, so its id is kept for IsEarly to
    // find.
    _wereDown.clear();
    for (const Pointer& pointer : Input::Pointers())
        if (pointer.isHeld) _wereDown.push_back(pointer.id);
}

void FlexibleJoystick::OnStart() {
    Input::SetTouchesCountAsMouse(true);
}

std::optional<bool> FlexibleJoystick::IsCovered(Vec2 pixel) const {
    const std::vector<EventSystem::Hit> hits = EventSystem::HitsAt(pixel);
    const auto isOurs = [&](const EventSystem::Hit& hit) { return hit.graphic->Owner().IsBelow(Owner()); };
    const auto first = std::find_if(hits.begin(), hits.end(), isOurs);
    // Three answers: none when the zone is not hit at all, true when another graphic is hit before
    // it, false when the zone comes first.
    return first == hits.end() ? std::nullopt : std::optional(first != hits.begin());
}

bool FlexibleJoystick::IsEarly(const Pointer& pointer) {
    // The comparison matters: an optional that holds false would pass a plain test as well. An
    // uncovered press is left to the UI events.
    if (pointer.wasPressed) return IsCovered(pointer.position) == true;
    // Forgotten once lifted, so that a later touch with the same id is not taken for the old one.
    if (!pointer.isHeld) std::erase(_wereDown, pointer.id);
    const bool wasDown = std::find(_wereDown.begin(), _wereDown.end(), pointer.id) != _wereDown.end();
    // Here the plain test is meant: any answer but none will do, covered or not. Erasing comes
    // last, so the id is used up only when the thumb is taken.
    return wasDown && IsCovered(pointer.position) && std::erase(_wereDown, pointer.id) > 0;
}

// A thumb is often back before the cards of a promotion are gone, or stays there while an elevator rides to the next
// scene. It need not be lifted again to steer.
void FlexibleJoystick::OnFrame() {
    for (const Pointer& pointer : Input::Pointers()) {
        if (pointer.id == Pointer::Mouse) continue;
        const PointerEvent event{.pointer = pointer.id, .position = pointer.position};
        if (!_early && IsEarly(pointer)) {
            _early = pointer.id;
            _cameDownAt = pointer.position;
            _steers = false;
        } else if (_early != pointer.id) {
            continue;
        } else if (!pointer.isHeld) {
            // A thumb that never steered has sent no press, so it owes no release.
            if (_steers) OnRelease(event);
            _early.reset();
        } else if (_steers) {
            if (pointer.position != pointer.previous) OnDrag(event);
        } else if (IsCovered(pointer.position) == false) {
            _steers = true;
            // Pressed where the thumb was first noticed and then dragged to where it is now, so
            // the stick leans at once by the way in between.
            OnPress({.pointer = pointer.id, .position = _cameDownAt});
            OnDrag(event);
        }
    }
}

void FlexibleJoystick::OnPress(const PointerEvent& event) {
    if (joystick) joystick->Owner().SetPosition(Vec3(event.position, 0));  // on the screen's canvas these are the same
}

void FlexibleJoystick::OnDrag(const PointerEvent& event) {
    if (joystick) joystick->OnDrag(event);
}

void FlexibleJoystick::OnRelease(const PointerEvent& event) {
    if (!joystick) return;
    joystick->OnRelease(event);
    joystick->Owner().SetLocalPosition({-115, 7, 0});
}

}  // namespace game
