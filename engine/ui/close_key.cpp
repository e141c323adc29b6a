/*
 * Lets a key press the button of the window in front. Each of these components looks at the input
 * in its own OnFrame, but CloseTopmost searches among them all and clicks the first that is on
 * top. The frame of that press is shared, so that the others, seeing the same key, do not close a
 * second window.
 */
#include "engine/ui/close_key.h"

#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/flat_graphic.h"
#include "engine/ui/rect_transform.h"

namespace engine {

void CloseKey::OnFrame() {
    if (IsCostly()) _hand.Finds(IsOnTop() ? &Owner() : nullptr);
    // There, both end the typing, and may have done so a moment ago.
    const bool wasTyping = std::exchange(_isTyping, Input::TypingField().has_value());
    if (wasTyping || _isTyping) return;
    if (Input::WasPressed(Key::Escape) || Input::WasPressed(ControllerButton::Action2)) CloseTopmost();
}

bool CloseKey::IsCostly() const {
    return GetComponentInParents<Costly>() != nullptr;
}

// Whoever closes two windows with two quick presses is welcome to it, unless the second one costs him something.
bool CloseKey::CloseTopmost() {
    if (*_pressedInFrame == Time::Frame()) return true;
    for (CloseKey* const each : Scenes::FindAll<CloseKey>()) {
        if (!each->IsActiveAndEnabled() || !each->IsOnTop()) continue;
        *_pressedInFrame = Time::Frame();
        // A costly button is clicked only if its hand agrees. Even without a click the answer is
        // true, so the key counts as used.
        if (!each->IsCostly() || each->_hand.Presses(&each->Owner())) EventSystem::Click(each->Owner());
        return true;
    }
    return false;
}

bool CloseKey::IsOnTop() const {
    const Button* const button = GetComponent<Button>();
    if (!button || !button->IsInteractable()) return false;
    const std::array<Vec3, 4> corners = GetComponent<RectTransform>()->WorldCorners();
    const ui::Canvas* const canvas = GetComponentInParents<ui::Canvas>();
    const Camera* const camera = canvas ? canvas->GetCamera() : nullptr;
    // Corners 0 and 2 lie opposite each other. Without a camera their middle is already in pixels.
    const Vec3 middle = (corners[0] + corners[2]) / 2.0f;
    const std::vector<EventSystem::Hit> hits =
        EventSystem::HitsAt(Vec2(camera ? camera->WorldToScreen(middle) : middle));
    // The foremost hit decides: the button's own graphics may lie there, anything else covers it.
    return !hits.empty() && hits.front().graphic->Owner().IsBelow(Owner());
}

}  // namespace engine
