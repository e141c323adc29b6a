/*
 * Moves a content rectangle behind a window by changing nothing but its anchored position, and
 * only through MoveTo. Pointer, wheel and callers move it at once; OnAfterFrame then measures the
 * speed of a drag, brings a wanted object into view, or lets the content coast and return to its
 * edge. Beyond is the common measure for the bounds: subtracting its result from a position puts
 * the content back at the edge. Listeners hear of it at the end of a frame, whoever did the
 * moving.
 */
#include "engine/ui/scroll_view.h"

#include "engine/core/time.h"
#include "engine/ui/canvas.h"

namespace engine {

void ScrollView::OnMade(const Component*) {
    RectTransform::Of(Owner());
}

// Without this a drag cut short would go on, or its speed fling the contents, once the view is
// enabled again.
void ScrollView::OnDisable() {
    _isDragged = false;
    _velocity = {0, 0};
}

// Two opposite corners are enough only as long as the thing is not turned against the window.
static Rect PlaceIn(const SceneObject& window, const RectTransform& thing) {
    const std::array<Vec3, 4> corners = thing.WorldCorners();
    const Vec2 low(window.ToLocal(corners[0])), high(window.ToLocal(corners[2]));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}
Rect ScrollView::ContentRect() const {
    return PlaceIn(Owner(), *content);
}

// Contents that are smaller than the window hang at its upper left corner.
Vec2 ScrollView::Beyond(Vec2 move) const {
    // With a window from 0 to 100 and contents 300 wide, a left edge at 20 gives 20, and one at
    // -250 puts the right edge at 50 and gives -50. A direction that is switched off gives 0.
    const Rect window = GetComponent<RectTransform>()->LocalRect();
    Rect rect = ContentRect();
    rect.x += move.x;
    rect.y += move.y;
    Vec2 beyond(0, 0);
    if (horizontal) {
        if (rect.x > window.x || rect.width <= window.width)
            beyond.x = rect.x - window.x;
        else if (rect.XMax() < window.XMax())
            beyond.x = rect.XMax() - window.XMax();
    }
    if (vertical) {
        if (rect.YMax() < window.YMax() || rect.height <= window.height)
            beyond.y = rect.YMax() - window.YMax();
        else if (rect.y > window.y)
            beyond.y = rect.y - window.y;
    }
    return beyond;
}

void ScrollView::MoveTo(Vec2 position) {
    const Vec2 before = content->AnchoredPosition();
    if (!horizontal) position.x = before.x;
    if (!vertical) position.y = before.y;
    if (position != before) content->SetAnchoredPosition(position);
}

Vec2 ScrollView::NormalizedPosition() const {
    if (!content) return {0, 1};
    const Rect window = GetComponent<RectTransform>()->LocalRect(), rect = ContentRect();
    const float wide = rect.width - window.width, high = rect.height - window.height;
    // With a window 100 wide and contents 300 wide whose left edge lies 50 to the left of it, x is
    // 50 / 200 = 0.25. Contents that fit count as (0, 1), their upper left corner; contents pulled
    // past an edge give values outside 0 to 1.
    return {wide > 0 ? (window.x - rect.x) / wide : 0, high > 0 ? (window.y - rect.y) / high : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 value) {
    if (!content) return;
    const Rect window = GetComponent<RectTransform>()->LocalRect(), rect = ContentRect();
    const Vec2 hidden = glm::max(Vec2(rect.width - window.width, rect.height - window.height), Vec2(0));
    const Vec2 corner = Vec2(window.x, window.y) - value * hidden;
    Vec2 move = corner - Vec2(rect.x, rect.y);
    // Where nothing is hidden the value has no meaning, so the contents go to the upper left
    // corner, as in Beyond.
    if (hidden.x == 0) move.x = window.x - rect.x;
    if (hidden.y == 0) move.y = window.YMax() - rect.YMax();
    MoveTo(content->AnchoredPosition() + move);
    _velocity = {0, 0};
}

// ---- pointers

std::optional<Vec2> ScrollView::PlaceOf(const PointerEvent& event) const {
    const ui::Canvas* const canvas = GetComponentInParents<ui::Canvas>();
    const std::optional<Vec2> point = canvas ? canvas->FromScreen(event.position) : std::nullopt;
    if (!point) return {};
    return Vec2(Owner().ToLocal(canvas->Owner().ToWorld(Vec3(*point, 0))));
}

void ScrollView::OnPress(const PointerEvent&) {
    _velocity = {0, 0};  // a finger on it stops it
}

// When no place can be found the drag never starts, and OnDrag ignores what follows.
void ScrollView::OnDragBegin(const PointerEvent& event) {
    const std::optional<Vec2> place = PlaceOf(event);
    if (!content || !place) return;
    _isDragged = true;
    _dragFrom = *place;
    _contentFrom = _before = content->AnchoredPosition();
}

void ScrollView::OnDrag(const PointerEvent& event) {
    const std::optional<Vec2> place = PlaceOf(event);
    if (!_isDragged || !content || !place) return;
    // Reckoned from the start of the drag, not from the last event: the resistance below would
    // otherwise pile up, and pulling back would not retrace the way. Beyond wants a move from
    // where the contents are now, hence the difference.
    const Vec2 position = _contentFrom + *place - _dragFrom;
    const Vec2 beyond = Beyond(position - content->AnchoredPosition());
    if (bounds == Bounds::None) return MoveTo(position);
    if (bounds == Bounds::Hard) return MoveTo(position - beyond);
    // The further it is pulled out, the harder it goes.
    const Vec2 window = GetComponent<RectTransform>()->Size();
    const auto give = [](float length, float room) {
        // Pulled 100 beyond a window of 400, the contents go 1 - 1 / 1.1375 = 0.12 of 400, about
        // 48. However far the pull, the result stays below the room.
        return room > 0 ? (1 - 1 / (std::abs(length) * 0.55f / room + 1)) * room * (length < 0 ? -1.0f : 1.0f) : 0;
    };
    MoveTo(position - beyond + Vec2(give(beyond.x, window.x), give(beyond.y, window.y)));
}

// The speed is kept, and OnAfterFrame coasts on with it.
void ScrollView::OnDragEnd(const PointerEvent&) {
    _isDragged = false;
}

void ScrollView::OnWheel(float notchesUp) {
    if (!content) return;
    // Turning up moves the contents down and so shows what is above. The wheel serves the
    // horizontal direction only when the vertical one is off.
    const Vec2 move = vertical ? Vec2(0, -notchesUp * wheelStep) : Vec2(notchesUp * wheelStep, 0);
    _velocity = {0, 0};
    _isRevealing = false;
    // Elastic contents stop at the edge here too; only a drag stretches them.
    MoveTo(content->AnchoredPosition() + move - (bounds == Bounds::None ? Vec2(0) : Beyond(move)));
}

// ---- moving on by itself

void ScrollView::Show(SceneObject& inContent) {
    _shown = inContent;
    _isRevealing = true;
}

// Needs content to be set, which OnAfterFrame has checked. A new selection may become what is to
// be shown; then the contents go a part of the way there.
bool ScrollView::Reveal(float seconds) {
    const Rect window = GetComponent<RectTransform>()->LocalRect();
    // Somebody may be showing all that it belongs to.
    const auto isShownAlready = [&](const SceneObject& thing) {
        const RectTransform* const whole = _isRevealing && _shown ? _shown->GetComponent<RectTransform>() : nullptr;
        // If the whole that is being shown fits into the window, the selected thing within it will
        // be seen anyway, and taking over would stop the move short.
        if (!whole || !thing.IsBelow(*_shown)) return false;
        const Rect place = PlaceIn(Owner(), *whole);
        return (!horizontal || place.width <= window.width) && (!vertical || place.height <= window.height);
    };
    if (SceneObject* const selected = EventSystem::Selected(); !(_selected == selected)) {
        _selected = selected;
        if (selected && EventSystem::ShowsSelection() && selected->IsBelow(content->Owner()) &&
            !isShownAlready(*selected))
            Show(*selected);
    }
    const RectTransform* const rect = _isRevealing && _shown ? _shown->GetComponent<RectTransform>() : nullptr;
    if (!rect) return false;
    constexpr float frame = 16;  // what is selected has one around it
    const Rect place = PlaceIn(Owner(), *rect);
    // The first part pushes right and up, the second left and down. In a window from 0 to 100 a
    // thing from 90 to 130 needs -(30 + 16) = -46.
    Vec2 move = glm::max(Vec2(window.x, window.y) - Vec2(place.x, place.y) + frame, Vec2(0)) -
                glm::max(Vec2(place.XMax(), place.YMax()) - Vec2(window.XMax(), window.YMax()) + frame, Vec2(0));
    if (bounds != Bounds::None) move -= Beyond(move);
    // A direction that is off must not count in the length below, or the goal would never be
    // reached.
    move *= Vec2(horizontal, vertical);
    constexpr float haste = 15;
    const Vec2 before = content->AnchoredPosition();
    // A share of the rest that depends on the time passed, not on the number of frames: about 22
    // percent in a sixtieth of a second. The last half unit is taken at once.
    MoveTo(before + (Length(move) < 0.5f ? move : move * (1 - std::exp(-seconds * haste))));
    // Also ends when the contents did not budge, so that it cannot hold up the coasting for good.
    _isRevealing = Length(move) >= 0.5f && content->AnchoredPosition() != before;
    _velocity = {0, 0};
    return true;
}

void ScrollView::OnAfterFrame() {
    const Vec3 scale = Owner().LossyScale();
    if (!content || scale.x * scale.y * scale.z == 0) return;  // scaled to nothing, it has no place for anything
    const float seconds = Time::UnscaledDelta();
    const Vec2 now = content->AnchoredPosition();
    if (seconds <= 0) return;
    if (_isDragged) {
        _isRevealing = false;
        // Blended over several frames, so one jerky frame does not decide the fling, and a finger
        // that rests before it lifts lets the speed die down.
        _velocity = Lerp(_velocity, (now - _before) / seconds, seconds * 10);
    } else if (!Reveal(seconds)) {
        const Vec2 beyond = bounds == Bounds::None ? Vec2(0) : Beyond({0, 0});
        Vec2 next = now;
        for (int axis = 0; axis < 2; ++axis) {
            float& speed = _velocity[axis];
            if (beyond[axis] != 0) {  // back to the edge
                constexpr float springing = 0.1f;
                speed = 0;
                // After a sixtieth of a second about 72 percent of the distance is left.
                const float left = std::abs(beyond[axis]) < 0.5f ? 0 : std::exp(-seconds / springing * 2);
                next[axis] -= beyond[axis] * (1 - left);
            } else {
                // At 0.135 a speed of 1000 is down to 135 after a second; below 1 it ends.
                speed = std::abs(speed) < 1 ? 0 : speed * std::pow(deceleration, seconds);
                next[axis] += speed * seconds;
            }
        }
        MoveTo(next);
    }
    if (const Vec2 after = content->AnchoredPosition(); after != _before) {
        // Noted before the call, so that a listener who moves the contents is noticed in the next
        // frame.
        _before = after;
        _moved.Raise(NormalizedPosition());
    }
}

}  // namespace engine
