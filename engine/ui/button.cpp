#include "engine/ui/button.h"

#include "engine/core/world.h"

namespace engine {

void Button::Click() {
    if (!IsActiveAndEnabled() || !IsInteractable()) return;
    const Event<> listeners = _clicked;  // a call may destroy the button
    Carry(clicked);
    Guarded(this, [&] { listeners.Raise(); });
}

void Button::OnSubmit() {
    if (!IsInteractable()) return;
    ShowPressed(Colours().fadeDuration);
    Click();
}

}  // namespace engine
