// A row of pages that never ends, on a scroll view: the others are laid out in a circle around the current page, and
// after every drag one of them comes to rest in the middle. Every change of page is told by EventID::ClickBtNextPre.
//
// Everything happens in physics steps, so it stands still when time does.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "game/names.h"

namespace game {

class ScrollSnapRect : public Component, public IDragHandler {
    DESIGNED(ScrollSnapRect, startingPage, fastSwipeThresholdTime, fastSwipeThresholdDistance, decelerationRate,
             prevButton, nextButton, unselectedPage, selectedPage, pageSelectionIcons, maxSize, minSize, imageCurrent,
             distanceButton, isChoose, isGrass, index, distanceBonus)
    OPERATIONS(ScrollSnapRect, LerpToPage, SetPage, NextScreen, PreviousScreen)
public:
    int startingPage = 0;
    float fastSwipeThresholdTime = 0.3f;   // a swipe is fast when it ended so soon after its last move...
    int fastSwipeThresholdDistance = 100;  // ...and the content coasted at least so far since
    float decelerationRate = 10;           // how fast it settles: the share of the way that a second takes
    Ref<SceneObject> prevButton, nextButton;
    Ref<Picture> unselectedPage, selectedPage;  // dots, one a page, below this object
    Ref<SceneObject> pageSelectionIcons;
    float maxSize = 1.1f, minSize = 0.8f;  // of a page in the middle, and of one a spacing or more away
    Ref<Picture> imageCurrent;             // for the screen that it is on
    float distanceButton = 0;              // spacing of the pages
    bool isChoose = false;                 // SetChoose works
    bool isGrass = false;                  // the second child of the current page is shown: its highlight
    int index = 0;                         // for the screen that it is on
    float distanceBonus = 0;               // more space beside the current page

    int CurrentPage() const { return _currentPage; }

    // Indices may lie one round beyond either end.
    void LerpToPage(int aPageIndex);  // goes there and tells it
    void SetPage(int aPageIndex);     // is there at once and tells nobody
    void NextScreen() { LerpToPage(_currentPage + 1); }
    void PreviousScreen() { LerpToPage(_currentPage - 1); }
    void LerpToPageClone(int aPageIndex);  // makes it the current one without moving
    void SetCurrentPage(int aPageIndex);   // moves there without making it the current one
    void SetChoose(int j);
    void SetGlass(int j);
    void SetSize(float smallest, float largest);
    void SetAvatar() {}
    void SetLock() {}

    void OnCreate() override;
    void OnStart() override { Init(); }
    void OnPhysicsStep() override;
    void OnDisable() override;
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent&) override { FollowDrag(); }
    void OnDragEnd(const PointerEvent& event) override;

private:
    void Init();
    void SetPagePositions();
    void CircleAround();
    void InitPageSelection();
    void SetPageSelection(int aPageIndex);
    int GetNearestPage();
    void FollowDrag();
    void MoveTowardsTarget();
    void ChooseAfterDrag();
    int Wrap(int page) const;
    Vec2 Place() const { return _container->AnchoredPosition(); }
    RectTransform& Page(int i) const;

    Ref<ScrollView> _scrollRectComponent;
    Ref<RectTransform> _scrollRectRect, _container;  // the window, and the parent of the pages
    bool _horizontal = true;
    int _pageCount = 0, _currentPage = 0;
    int _fastSwipeThresholdMaxLimit = 0;  // as far as the window is wide
    bool _lerp = false;
    Vec2 _lerpTo{0, 0};
    std::vector<Vec2> _pagePositions;  // where the content lies when the page is in the middle

    bool _dragging = false;
    double _timeStamp = 0;
    Vec2 _startPosition{0, 0};
    bool checkEndrag = false, endDrag = false;  // a drag has ended, and where it comes to rest is not decided yet

    bool _showPageSelection = false;
    int _previousPageSelectionIndex = -1;
    std::vector<Ref<ui::Image>> _pageSelectionImages;
};

}  // namespace game
