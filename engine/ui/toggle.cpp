/*
 * Holds a state that clicks and the submit key flip through SetOn, which shows it first and then
 * tells the listeners, while SetOnQuietly only shows it.
 */
#include "engine/ui/toggle.h"

#include "engine/core/world.h"

namespace engine {

void Toggle::OnEnable() {
    Control::OnEnable();
    ShowValue();
}

void Toggle::ShowValue() {
    if (mark) mark->SetActive(isOn);
    // Without a picture for the new state the present one stays.
    if (const Ref<Picture>& picture = isOn ? onPicture : offPicture) SetPictures({.normal = picture});
}

void Toggle::SetOnQuietly(bool value) {
    isOn = value;
    ShowValue();
}

void Toggle::SetOn(bool value) {
    if (value == isOn) return;
    SetOnQuietly(value);
    const Event<bool> listeners = _changed;  // a call may destroy the toggle
    Carry(changed, value);
    Guarded(this, [&] { listeners.Raise(value); });
}

void Toggle::OnClick(const PointerEvent&) {
    if (IsActiveAndEnabled() && IsInteractable()) SetOn(!isOn);
}

void Toggle::OnSubmit() {
    if (IsInteractable()) SetOn(!isOn);
}

}  // namespace engine
