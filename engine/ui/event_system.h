// What mouse, touches, keys and controllers do to everything on all canvases.
//
// A component takes part by deriving from one of the handlers below. What a pointer does goes to the topmost graphic
// under it, or to the nearest object above that one which has a handler for it; all handlers of that object are called.
// Who took a press also gets its drag, its release and its click, wherever the pointer has gone.
#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/world.h"

namespace engine {

class FlatGraphic;
namespace ui {
class Canvas;
}

struct PointerEvent {
    int pointer;           // as Input numbers them: fingers from 0 on, Pointer::Mouse
    Vec2 position;         // screen pixels from the bottom left
    Vec2 moved{0, 0};      // since the frame before
    Vec2 pressedAt{0, 0};  // where the press began
    bool isDrag = false;   // it has left that place
    bool isOver = false;   // the pointer is still over who took the press
};
enum class Direction { Up, Down, Left, Right };

class IPressHandler {
public:
    virtual void OnPress(const PointerEvent&) {}
    virtual void OnRelease(const PointerEvent&) {}

protected:
    virtual ~IPressHandler() = default;
};
class IClickHandler {  // pressed and released on the same object
public:
    virtual void OnClick(const PointerEvent&) = 0;

protected:
    virtual ~IClickHandler() = default;
};
class IDragHandler {  // when it is not who took the press, that one gets its release at the start, and no click
public:
    virtual void OnDragBegin(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) = 0;
    virtual void OnDragEnd(const PointerEvent&) {}

protected:
    virtual ~IDragHandler() = default;
};
class IHoverHandler {  // also of the objects above; a finger only while it touches
public:
    virtual void OnPointerEnter(const PointerEvent&) {}
    virtual void OnPointerExit(const PointerEvent&) {}

protected:
    virtual ~IHoverHandler() = default;
};
class IWheelHandler {
public:
    virtual void OnWheel(float notchesUp) = 0;

protected:
    virtual ~IWheelHandler() = default;
};
class ISelectHandler {
public:
    virtual void OnSelect() {}
    virtual void OnDeselect() {}

protected:
    virtual ~ISelectHandler() = default;
};
class IKeyHandler {  // what keys and controllers ask of the selected object
public:
    virtual void OnMove(Direction) {}
    virtual void OnSubmit() {}
    virtual void OnCancel() {}

protected:
    virtual ~IKeyHandler() = default;
};

class EventSystem {
public:
    // ---- the selection of keyboard and controller. It ends when its object is hidden.
    static SceneObject* Selected();
    static void Select(SceneObject* object);    // none: nothing is selected
    static void LeadTo(SceneObject* object);    // where he wants to go on, so that he can press it at once
    static void SetFirst(SceneObject* object);  // selected by a move or submit while nothing is
    static bool ShowsSelection();  // keys or a controller were used last, so their player must see where he is

    // Off: keys and controllers move no selection, submit and cancel nothing.
    static bool IsNavigating();
    static void SetNavigating(bool on);

    // ---- pointers
    struct Hit {
        FlatGraphic* graphic;
        ui::Canvas* canvas;
    };
    static std::vector<Hit> HitsAt(Vec2 pixel);  // everything under a point of the screen, front to back
    static bool IsTaken(int pointer);        // its press, or the mouse itself, is on the interface and not for the game
    static bool IsMeant(int pointer);        // its press: for a game that listens itself; see hand.h
    static bool Click(SceneObject& object);  // as a pointer would: handed up the parents; false when nobody takes it

    // Calls every handler T of the object. What one throws is logged, and the next is called.
    template <class T, class Call>
    static void Tell(SceneObject& object, Call&& call) {
        for (T* const handler : object.GetComponents<T>()) Guarded(&object, [&] { call(*handler); });
    }

private:
    friend class UiSystem;
    static void Reset();
    static void BeginFrame();
    static void FindHits(Vec2 pixel, std::vector<Hit>& hits);
    static SceneObject* ObjectAt(Vec2 pixel);
    static void FeelUnderHand();
    static void FollowPointers();
    static void TurnWheel();
};

}  // namespace engine
