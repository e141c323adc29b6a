/*
 * Passes a tap through invisible graphics to a given object beneath them. Forward has to see every
 * frame, because it stores where the pointer went down and judges the tap when it is released.
 */
#include "game/ui/widgets/blocked_taps.h"

#include "engine/input/input.h"
#include "engine/ui/event_system.h"
#include "engine/ui/flat_graphic.h"

namespace game {

bool BlockedTaps::IsPassiveBlocker(const SceneObject& object) {
    const FlatGraphic* const graphic = object.GetComponent<FlatGraphic>();
    // Nearly transparent is not enough: a graphic with a click handler on it or above it keeps its
    // taps.
    return graphic && graphic->Alpha() < 0.01f && !object.GetComponentInParents<IClickHandler>();
}

void BlockedTaps::Forward(const SceneObject& thing) {
    const std::vector<Pointer>& pointers = Input::Pointers();
    if (pointers.empty()) return;
    const Pointer& primary = pointers.front();
    if (primary.wasPressed) _downPos = primary.position;
    if (!primary.wasReleased) return;
    const Vec2 moved = primary.position - _downPos;
    // Squares are compared, which saves a root: a move of 12 by 16 pixels gives 400, exactly the
    // limit, and still counts as a tap.
    if (Dot(moved, moved) > TapSlop * TapSlop || !EventSystem::IsMeant(primary.id)) return;
    bool isTopmost = true;
    for (const EventSystem::Hit& hit : EventSystem::HitsAt(primary.position)) {
        SceneObject& under = hit.graphic->Owner();
        if (under.IsBelow(thing)) {
            if (!isTopmost) EventSystem::Click(under);  // else it is clicked as everything is
            return;
        }
        // Anything visible or clickable in between ends the search, and the tap stays with it.
        if (!IsPassiveBlocker(under)) return;
        isTopmost = false;
    }
}

}  // namespace game
