/*
 * Turns a newly selected object in the list into a target between 0 and 1, then eases the scroll
 * view towards it frame by frame. FocusOnObject feeds the same target when it is called from
 * elsewhere.
 */
#include "game/ui/cursors/scroll_rect_focus.h"

#include "engine/core/time.h"

namespace game {

void ScrollRectFocus::OnCreate() {
    _scrollRect = GetComponent<ScrollView>();
}

void ScrollRectFocus::OnFrame() {
    const SceneObject* const selected = EventSystem::Selected();
    if (_autoFocus && selected && !(_lastSelectedObject == selected) &&
        selected->GetComponentInParents<ScrollRectFocus>() == this)
        FocusOnObject(*selected);
    _lastSelectedObject = EventSystem::Selected();
    if (!_scrollRect) return;
    const Vec2 place = _scrollRect->NormalizedPosition();
    // At 60 frames a second each step covers half of what is left; a frame of 1/30 second or
    // longer lands on the target at once.
    const float y = Lerp(place.y, _targetScrollPosition, Clamp01(Time::UnscaledDelta() * 30));
    if (y != place.y) _scrollRect->SetNormalizedPosition({place.x, y});
}

void ScrollRectFocus::FocusOnObject(const SceneObject& obj) {
    const RectTransform* const rect = obj.GetComponent<RectTransform>();
    if (_focusByPositionInHeirarchy)
        _targetScrollPosition = ByPlaceInList(obj);
    else if (rect)
        _targetScrollPosition = ByPosition(*rect);
}

float ScrollRectFocus::ByPlaceInList(const SceneObject& obj) const {
    const int columns = std::max(_columnCount, 1);
    const int count = static_cast<int>(_contentRectTransform->Owner().ChildCount());
    // Rows round up: 7 children in 3 columns make 3 rows, and index 4 stands in row 1, so the
    // target is 1 - 1/2 = 0.5. A single row would divide by zero and gives 1.
    const int rows = (count + columns - 1) / columns, row = static_cast<int>(obj.SiblingIndex()) / columns;
    return rows > 1 ? 1 - static_cast<float>(row) / static_cast<float>(rows - 1) : 1;
}

float ScrollRectFocus::ByPosition(const RectTransform& rect) const {
    const float height = rect.SizeDelta().y, all = _contentRectTransform->SizeDelta().y;
    if (all == 0) return 0;
    const float top = std::abs(rect.AnchoredPosition().y) - height / 2;
    // With a content height of 1000, an item 100 high at y = -450 has its top at 400: (1000 - 400
    // - 100 * 0.4) / 1000 = 0.56.
    return Clamp01((all - top - height * Clamp01(top / all)) / all);
}

}  // namespace game
