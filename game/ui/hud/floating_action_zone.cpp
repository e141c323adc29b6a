/*
 * Makes a press in the zone count for the button that matters: the button comes to the finger,
 * hears the press, and at the end goes home. _target is set from OnPress until EndPress, and other
 * fingers are ignored meanwhile. Release, a button that disappears and a disabled zone all end in
 * EndPress, so the button is put back each time.
 */
#include "game/ui/hud/floating_action_zone.h"

#include "game/character/control_hero.h"
#include "game/foundation/device_platform.h"
#include "game/tower/elevator/elevator_enter_button_ui.h"

namespace game {

Vec2 FloatingActionZone::GetHome(const RectTransform& button) {
    // While dragged, the button's anchored position is only where the finger took it, so the
    // remembered home is given instead.
    return _dragged == &button ? _draggedHome : button.AnchoredPosition();
}

void FloatingActionZone::OnCreate() {
    _zoneRect = GetComponent<RectTransform>();
    _canvas = GetComponentInParents<ui::Canvas>();
    if (_attackButton || !Owner().Parent()) return;
    if (const SceneObject* const button = Owner().Parent()->FindChild("Button attack"))
        _attackButton = button->GetComponent<RectTransform>();
}

// The elevator's button goes before the attack button while it is showing. With neither to be had
// the result is null, and OnPress does nothing.
RectTransform* FloatingActionZone::ButtonThatMatters() const {
    if (ElevatorEnterButtonUI::HasInstance() && ElevatorEnterButtonUI::Instance()->IsShowing())
        return ElevatorEnterButtonUI::Instance()->ButtonRect();
    return _attackButton && _attackButton->Owner().IsActiveInHierarchy() ? _attackButton.Get() : nullptr;
}

void FloatingActionZone::OnPress(const PointerEvent& event) {
    if (DevicePlatform::IsDesktopMode() || _target) return;
    RectTransform* const button = ButtonThatMatters();
    if (!button) return;
    _target = button;
    _pointerId = event.pointer;
    // Must be read before MoveTo shifts the button, or it would later return to the finger's
    // place.
    _targetHome = GetHome(*button);
    _dragged = button;
    _draggedHome = _targetHome;
    MoveTo(event.position);
    EventSystem::Tell<IPressHandler>(button->Owner(), [&](IPressHandler& h) { h.OnPress(event); });
}

// As near to the finger as it fits into what it lies in.
void FloatingActionZone::MoveTo(Vec2 pixel) {
    const RectTransform* const above = _target->Parent();
    const std::optional<Vec2> onCanvas = _canvas ? _canvas->FromScreen(pixel) : std::nullopt;
    if (!above || !onCanvas) return;
    // From screen to canvas to world to the parent's own space, in which the limits below and the
    // local position are measured.
    const Vec2 point = above->ToLocal(_canvas->Owner().ToWorld(Vec3(*onCanvas, 0)));
    const Rect room = above->LocalRect();
    const Vec2 size = _target->Size() * Vec2(_target->Owner().LocalScale());
    // The limits hold for the pivot, not the edge: a button 100 wide with its pivot at 0.5 and a
    // padding of 10, in a room from 0 to 400, may stand between 60 and 340.
    const Vec2 least = Vec2(room.x, room.y) + size * _target->Pivot() + Vec2(_edgePadding);
    // In a room too small for the button the upper limit would fall below the lower one, for which
    // clamp has no defined result; the max makes them equal.
    const Vec2 most =
        glm::max(Vec2(room.XMax(), room.YMax()) - size * (Vec2(1) - _target->Pivot()) - Vec2(_edgePadding), least);
    const Vec3 place(glm::clamp(point, least, most), _target->Owner().LocalPosition().z);
    _target->Owner().SetLocalPosition(place);
}

void FloatingActionZone::OnRelease(const PointerEvent& event) {
    if (event.pointer != _pointerId) return;
    const std::optional<Vec2> onCanvas = _canvas ? _canvas->FromScreen(event.position) : std::nullopt;
    // Measured against the zone and not the button: a finger that slid far but is still in the
    // zone makes a click.
    const bool isInside =
        onCanvas && _zoneRect->LocalRect().Contains(_zoneRect->ToLocal(_canvas->Owner().ToWorld(Vec3(*onCanvas, 0))));
    EndPress(/*sendUp*/ true, isInside, &event);
    _pointerId = NoPointer;
}

void FloatingActionZone::EndPress(bool sendUp, bool click, const PointerEvent* event) {
    if (!_target) return;
    // Cleared before any handler is told, so that a handler which disables the zone does not end
    // the same press twice.
    const Ref<RectTransform> button = std::exchange(_target, nullptr);
    _dragged = nullptr;
    button->SetAnchoredPosition(_targetHome);
    if (!sendUp) return;
    if (!event) {  // the finger is still there, but nobody will hear of it again
        // Without an event there is nothing to pass to the button, so the hero is told directly
        // that the attack is let go.
        if (button == _attackButton && ControlHero::Instance()) ControlHero::Instance()->AttackUp();
        return;
    }
    EventSystem::Tell<IPressHandler>(button->Owner(), [&](IPressHandler& h) { h.OnRelease(*event); });
    if (click) EventSystem::Tell<IClickHandler>(button->Owner(), [&](IClickHandler& h) { h.OnClick(*event); });
}

void FloatingActionZone::OnAfterFrame() {
    // The button was switched off under the finger: it goes home without hearing of a release or a
    // click.
    if (!_target || _target->Owner().IsActiveInHierarchy()) return;
    EndPress(/*sendUp*/ false, /*click*/ false, nullptr);
    _pointerId = NoPointer;
}

void FloatingActionZone::OnDisable() {
    // Lets go of a held attack but never clicks, since the finger was not lifted.
    EndPress(/*sendUp*/ true, /*click*/ false, nullptr);
    _pointerId = NoPointer;
}

}  // namespace game
