/*
 * Lays the children of a scroll view's content out as a ring around the current page and glides
 * the content until a page sits in the middle. LerpToPage and SetCurrentPage set a target, which
 * OnPhysicsStep approaches; a released drag just sets flags, and the next physics step picks the
 * page. _pagePositions holds where the content must stand for each page, the negative of the
 * page's own place, so the two must change together. During a glide the page nearest the middle
 * becomes current and the ring is laid anew around it.
 */
#include "game/ui/widgets/scroll_snap_rect.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/ui/button.h"
#include "game/foundation/event_dispatcher.h"

namespace game {

void ScrollSnapRect::OnCreate() {
    _currentPage = startingPage;
    Init();
    for (const auto& [object, step] :
         {std::pair{nextButton, &ScrollSnapRect::NextScreen}, std::pair{prevButton, &ScrollSnapRect::PreviousScreen}})
        if (Button* const button = object ? object->GetComponent<Button>() : nullptr) button->Clicked().Add(this, step);
}

// Once more before the first frame: whoever made the pages has added them by then.
void ScrollSnapRect::Init() {
    _scrollRectComponent = GetComponent<ScrollView>();
    _scrollRectRect = GetComponent<RectTransform>();
    _container = _scrollRectComponent ? _scrollRectComponent->content : nullptr;
    _pageCount = _container ? static_cast<int>(_container->Owner().ChildCount()) : 0;
    _lerp = false;
    if (!_container) return;
    _horizontal = _scrollRectComponent->horizontal || !_scrollRectComponent->vertical;
    if (!_scrollRectComponent->horizontal && !_scrollRectComponent->vertical)
        Log::Warning("Confusing setting of horizontal/vertical direction. Default set to horizontal.", this);
    _scrollRectComponent->bounds = ScrollView::Bounds::None;  // the circle has no end to stop at
    // The places come first, since CircleAround reads the current page's from the list.
    SetPagePositions();
    CircleAround();
    InitPageSelection();
}

RectTransform& ScrollSnapRect::Page(int i) const {
    return RectTransform::Of(_container->Owner().Child(static_cast<size_t>(i)));
}

int ScrollSnapRect::Wrap(int page) const {
    // One turn at most: with 5 pages, 5 becomes 0 and -1 becomes 4, but 11 becomes 6, which
    // callers reject as out of range.
    if (page >= _pageCount) return page - _pageCount;
    return page < 0 ? page + _pageCount : page;
}

void ScrollSnapRect::SetPagePositions() {
    _pagePositions.clear();
    if (!_container) return;
    const Vec2 window = _scrollRectRect->Size();
    const int across = static_cast<int>(_horizontal ? window.x : window.y);
    _fastSwipeThresholdMaxLimit = across;
    _container->SetSizeDelta(_horizontal ? Vec2(10 * across * _pageCount, 0) : Vec2(0, across * _pageCount));
    for (int i = 0; i < _pageCount; ++i) {
        // Vertical pages run downwards around the middle: 3 in a window of 100 stand at 100, 0 and
        // -100.
        const Vec2 place = _horizontal ? Vec2(distanceButton * static_cast<float>(i), 0)
                                       : Vec2(0, across * _pageCount / 2 - across / 2 - across * i);
        Page(i).SetAnchoredPosition(place);
        _pagePositions.push_back(-place);
    }
}

// The current page stays where it is: one that is alone would drift away otherwise.
void ScrollSnapRect::CircleAround() {
    if (_pageCount == 0 || _currentPage < 0 || _currentPage >= _pageCount) return;
    const Vec2 middle = -_pagePositions[static_cast<size_t>(_currentPage)];
    const auto put = [&](int ahead, float x) {
        const int page = (_currentPage + ahead) % _pageCount;
        if (page == _currentPage) return;
        const Vec2 place{middle.x + x, middle.y};
        Page(page).SetAnchoredPosition(place);
        _pagePositions[static_cast<size_t>(page)] = -place;
    };
    // With 5 pages and page 0 current, page 1 goes right by one distance plus the bonus; 2, 3 and
    // 4 go left by three, two and one distances, each plus the bonus. With 2 pages the other one
    // lies on the left.
    const int half = _pageCount / 2;
    for (int j = 1; j < half; ++j) put(j, distanceButton * static_cast<float>(j) + distanceBonus);
    for (int j = half; j < _pageCount; ++j) put(j, distanceButton * static_cast<float>(j - _pageCount) - distanceBonus);
}

int ScrollSnapRect::GetNearestPage() {
    // The ring is laid anew before measuring, so asking also moves pages. On a tie the lower index
    // wins; without pages the current one comes back.
    SetGlass(_currentPage);
    CircleAround();
    const auto distance = [place = Place()](Vec2 page) { return LengthSquared(place - page); };
    const auto nearest = std::min_element(_pagePositions.begin(), _pagePositions.end(),
                                          [&](Vec2 a, Vec2 b) { return distance(a) < distance(b); });
    return nearest == _pagePositions.end() ? _currentPage : static_cast<int>(nearest - _pagePositions.begin());
}

// ---- pages

void ScrollSnapRect::LerpToPage(int aPageIndex) {
    const int page = Wrap(aPageIndex);
    if (page < 0 || page >= _pageCount) return;
    // After a drag the same page is let through, or the content would stay where it was let go.
    if (page == _currentPage && !checkEndrag && !endDrag) return;
    checkEndrag = endDrag = false;
    // Read before the ring turns; CircleAround leaves the new current page in place, so the target
    // still holds.
    _lerpTo = _pagePositions[static_cast<size_t>(page)];
    _lerp = true;
    _currentPage = page;
    SetGlass(page);
    CircleAround();
    EventDispatcherExtension::PostEvent(this, EventID::ClickBtNextPre, page);
}

void ScrollSnapRect::SetPage(int aPageIndex) {
    const int page = Wrap(aPageIndex);
    if (page < 0 || page >= _pageCount) return;
    _container->SetAnchoredPosition(_pagePositions[static_cast<size_t>(page)]);
    _currentPage = page;
    SetGlass(page);
    CircleAround();
}

void ScrollSnapRect::LerpToPageClone(int aPageIndex) {
    const int page = Wrap(aPageIndex);
    if (page == _currentPage || page < 0 || page >= _pageCount) return;
    // Changes the current page alone: the target of the glide stays and no event goes out.
    _currentPage = page;
    SetGlass(page);
    CircleAround();
}

void ScrollSnapRect::SetCurrentPage(int aPageIndex) {
    endDrag = false;
    const int page = Wrap(aPageIndex);
    if ((page == _currentPage && !checkEndrag) || page < 0 || page >= _pageCount) return;
    checkEndrag = false;
    // The page isn't made current here; FollowDrag does that as the content passes the pages on
    // its way.
    _lerpTo = _pagePositions[static_cast<size_t>(page)];
    _lerp = true;
}

// ---- drags

void ScrollSnapRect::OnDragBegin(const PointerEvent&) {
    _lerp = _dragging = endDrag = false;
}

void ScrollSnapRect::FollowDrag() {
    if (endDrag || !_container) return;
    if (!_dragging) {
        _dragging = true;
        _timeStamp = Time::UnscaledNow();
    } else if (_showPageSelection) {
        SetPageSelection(GetNearestPage());
    }
    _startPosition = Place();
    LerpToPageClone(GetNearestPage());
    // Cleared again, so the next call takes a new time along with the new place; ChooseAfterDrag
    // measures a flick from both.
    _dragging = false;
}

void ScrollSnapRect::OnDragEnd(const PointerEvent&) {
    _dragging = false;
    checkEndrag = endDrag = true;
}

void ScrollSnapRect::OnPhysicsStep() {
    if (!_container) return;
    if (_lerp) MoveTowardsTarget();
    SetSize(minSize, maxSize);
    if (endDrag) ChooseAfterDrag();
}

void ScrollSnapRect::MoveTowardsTarget() {
    // Closer than about 3.2 units it snaps, since the steps below shrink and would hardly ever
    // arrive.
    if (LengthSquared(Place() - _lerpTo) < 10) {
        _container->SetAnchoredPosition(_lerpTo);
        _lerp = false;
        _scrollRectComponent->SetVelocity({0, 0});
    }
    // Waits until the scroll view's own speed is below 10. The share is capped at 1 so that a long
    // step can't overshoot: a rate of 10 and 0.02 seconds give a fifth of the way.
    if (LengthSquared(_scrollRectComponent->Velocity()) < 100)
        _container->SetAnchoredPosition(Lerp(Place(), _lerpTo, std::min(decelerationRate * Time::Delta(), 1.0f)));
    if (_showPageSelection) SetPageSelection(GetNearestPage());
    FollowDrag();
}

void ScrollSnapRect::ChooseAfterDrag() {
    _scrollRectComponent->SetVelocity(_scrollRectComponent->Velocity() * 0.6f);
    // Positive is towards the next page on both axes: content that went from 0 to -60 in x gives
    // 60.
    const float coasted = _horizontal ? _startPosition.x - Place().x : Place().y - _startPosition.y;
    // A flick is short in time, longer than the threshold and shorter than the window; anything
    // else goes to the nearest page.
    const bool isFast = Time::UnscaledNow() - _timeStamp < fastSwipeThresholdTime &&
                        std::fabs(coasted) > static_cast<float>(fastSwipeThresholdDistance) &&
                        std::fabs(coasted) < static_cast<float>(_fastSwipeThresholdMaxLimit);
    LerpToPage(isFast ? _currentPage + (coasted > 0 ? 1 : -1) : GetNearestPage());
}

void ScrollSnapRect::OnDisable() {
    _lerp = false;
    if (_scrollRectComponent) _scrollRectComponent->SetVelocity({0, 0});
}

// ---- looks

void ScrollSnapRect::SetSize(float smallest, float largest) {
    for (int i = 0; i < _pageCount; ++i) {
        const float away = std::fabs(Place().x - _pagePositions[static_cast<size_t>(i)].x);
        // Linear: between 0.6 and 1, a page half a distance away gets 0.8; from a full distance on
        // it has the smallest.
        const float size = away < distanceButton ? largest - (largest - smallest) * away / distanceButton : smallest;
        Page(i).Owner().SetLocalScale(Vec3(size));
    }
}

void ScrollSnapRect::SetGlass(int j) {
    if (!isGrass) return;
    // The second child of a page is shown on page j alone; pages with fewer children are left as
    // they are.
    for (int i = 0; i < _pageCount; ++i)
        if (const SceneObject& page = Page(i).Owner(); page.ChildCount() > 1) page.Child(1).SetActive(i == j);
}

void ScrollSnapRect::SetChoose(int j) {
    if (!isChoose) return;
    for (int i = 0; i < _pageCount; ++i)
        if (auto* const image = Page(i).Owner().GetComponent<ui::Image>()) image->SetEnabled(i == j);
}

void ScrollSnapRect::InitPageSelection() {
    _showPageSelection = false;
    _pageSelectionImages.clear();
    if (!unselectedPage || !selectedPage) return;
    if (!pageSelectionIcons || static_cast<int>(pageSelectionIcons->ChildCount()) != _pageCount) {
        Log::Warning("Different count of pages and selection icons - will not show page selection", this);
        return;
    }
    _showPageSelection = true;
    // No dot is lit yet, so the first call has none to put out.
    _previousPageSelectionIndex = -1;
    for (const SceneObject* const dot : pageSelectionIcons->Children()) {
        // A missing image is kept as null, so that a dot's index stays that of its page.
        _pageSelectionImages.push_back(dot->GetComponent<ui::Image>());
        if (!_pageSelectionImages.back())
            Log::Warning("Page selection icon at position " + std::to_string(_pageSelectionImages.size() - 1) +
                             " is missing Image component",
                         this);
    }
}

void ScrollSnapRect::SetPageSelection(int aPageIndex) {
    if (aPageIndex == _previousPageSelectionIndex) return;
    const auto show = [this](int page, const Ref<Picture>& picture) {
        if (page < 0 || page >= static_cast<int>(_pageSelectionImages.size())) return;
        const Ref<ui::Image>& dot = _pageSelectionImages[static_cast<size_t>(page)];
        if (!dot) return;
        dot->SetPicture(picture);
        dot->SetNativeSize();
    };
    show(_previousPageSelectionIndex, unselectedPage);
    show(aPageIndex, selectedPage);
    _previousPageSelectionIndex = aPageIndex;
}

}  // namespace game
