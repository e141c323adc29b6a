#include "engine/ui/event_system.h"

#include <algorithm>
#include <limits>

#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/control.h"
#include "engine/ui/fade_group.h"
#include "engine/ui/hand.h"
#include "engine/ui/painter.h"
#include "engine/window/screen.h"

namespace engine {

namespace {

struct Touch {
    int pointer = Pointer::Mouse;
    bool isHeld = false;
    bool isOnInterface = false;  // the press began there
    bool isMeant = true;
    Ref<SceneObject> pressed, clicks, drags;
    PointerEvent event{};
    std::vector<Ref<SceneObject>> over;  // what it has entered, innermost first
};

struct State {
    std::vector<Touch> touches;
    Ref<SceneObject> selected, next;
    std::vector<Ref<SceneObject>> firsts;  // of each window that was opened over another one
    bool isSelecting = false;
    bool isNavigating = true;
    bool keysCameLast = false;

    std::optional<Direction> direction;  // that keys hold
    double nextMove = 0;
    double ledAt = 0;  // when they last led somewhere, or nothing waited for them

    Hand keyHand, pointerHand;
    int lastPointer = Pointer::Mouse;
    Vec2 place{0, 0};  // where it pressed, or where the mouse has gone since
    double pressedAt = -10;
    std::optional<Vec2> choseAt;  // a button, with the last press that was meant; none: he fights
    bool hasTurnedWheel = false;
};
State state;

template <class T>
bool Has(const SceneObject& object) {
    return object.GetComponent<T>() != nullptr;
}

template <class T>
SceneObject* NearestWith(SceneObject* object) {
    while (object && !Has<T>(*object)) object = object->Parent();
    return object;
}

bool IsThere(const Ref<SceneObject>& object) {
    return object && object->IsActiveInHierarchy() && !object->IsDying() && Fade::At(*object).acceptsInput;
}

// Not while it may be chosen only in a moment.
bool CanBeUsed(const SceneObject& thing) {
    const Control* const control = thing.GetComponent<Control>();
    return !control || control->IsEnabled();
}

// Of the window that was opened last and is still there. None while that cannot be used yet: keys wait for it.
SceneObject* First() {
    const auto found = std::find_if(state.firsts.rbegin(), state.firsts.rend(), IsThere);
    return found == state.firsts.rend() || !CanBeUsed(**found) ? nullptr : found->Get();
}

// Where keys lead on from. What code has selected before it can be used leads nowhere yet: nor can what is beside it.
SceneObject* Start() {
    return state.selected && CanBeUsed(*state.selected) ? state.selected.Get() : nullptr;
}

}  // namespace

void EventSystem::Reset() {
    state = {};
    state.keysCameLast = Input::HasMouse() || !Input::ConnectedControllers().empty();
}

// ---- selection

SceneObject* EventSystem::Selected() {
    return state.selected.Get();
}
void EventSystem::SetFirst(SceneObject* object) {
    std::erase_if(state.firsts, [&](const Ref<SceneObject>& first) { return !first || first == object; });
    if (object) state.firsts.push_back(object);
}
bool EventSystem::ShowsSelection() {
    return state.keysCameLast;
}
bool EventSystem::IsNavigating() {
    return state.isNavigating;
}
void EventSystem::SetNavigating(bool on) {
    state.isNavigating = on;
}

void EventSystem::LeadTo(SceneObject* object) {
    Select(object);
    state.keyHand.GoesTo(object);
}

void EventSystem::Select(SceneObject* object) {
    state.next = object;
    if (state.isSelecting) return;  // asked for by a handler below: carried out when this change is complete
    state.isSelecting = true;
    constexpr int mostChanges = 16;  // two that hand the selection to each other would never end
    for (int i = 0; i < mostChanges && !(state.next == state.selected); ++i) {
        const Ref<SceneObject> before = std::exchange(state.selected, state.next);
        if (before) Tell<ISelectHandler>(*before, [](ISelectHandler& handler) { handler.OnDeselect(); });
        if (state.selected && state.selected == state.next)
            Tell<ISelectHandler>(*state.selected, [](ISelectHandler& handler) { handler.OnSelect(); });
    }
    state.isSelecting = false;
}

// ---- pointers

void EventSystem::FindHits(Vec2 pixel, std::vector<Hit>& hits) {
    static std::vector<FlatGraphic*> found;
    hits.clear();
    for (ui::Canvas* const canvas : ui::Canvas::FrontToBack())
        if (const std::optional<Vec2> point = canvas->FromScreen(pixel)) {
            found.clear();
            canvas->_painter->FindAt(*point, found);
            for (FlatGraphic* const graphic : found) hits.push_back({graphic, canvas});
        }
}

std::vector<EventSystem::Hit> EventSystem::HitsAt(Vec2 pixel) {
    std::vector<Hit> hits;
    FindHits(pixel, hits);
    return hits;
}

SceneObject* EventSystem::ObjectAt(Vec2 pixel) {
    static std::vector<Hit> hits;
    FindHits(pixel, hits);
    return hits.empty() ? nullptr : &hits.front().graphic->Owner();
}

bool EventSystem::IsTaken(int pointer) {
    for (const Touch& touch : state.touches)
        if (touch.pointer == pointer) return touch.isHeld ? touch.isOnInterface : !touch.over.empty();
    return false;
}

bool EventSystem::IsMeant(int pointer) {
    return std::none_of(state.touches.begin(), state.touches.end(),
                        [=](const Touch& touch) { return touch.pointer == pointer && !touch.isMeant; });
}

bool EventSystem::Click(SceneObject& object) {
    SceneObject* const taker = NearestWith<IClickHandler>(&object);
    if (!taker) return false;
    const PointerEvent event{.pointer = Pointer::Mouse, .position = Input::MousePosition(), .isOver = true};
    Tell<IClickHandler>(*taker, [&](IClickHandler& handler) { handler.OnClick(event); });
    return true;
}

namespace {

void Hover(Touch& touch, SceneObject* object) {
    if (touch.over.empty() ? !object : object && touch.over.front() == object) return;
    std::vector<Ref<SceneObject>> now;
    for (; object; object = object->Parent()) now.push_back(object);
    const std::vector<Ref<SceneObject>> before = std::exchange(touch.over, now);
    const auto isIn = [](const std::vector<Ref<SceneObject>>& list, const Ref<SceneObject>& one) {
        return std::find(list.begin(), list.end(), one) != list.end();
    };
    for (const Ref<SceneObject>& left : before)
        if (left && !isIn(now, left))
            EventSystem::Tell<IHoverHandler>(*left, [&](IHoverHandler& h) { h.OnPointerExit(touch.event); });
    for (const Ref<SceneObject>& entered : now)
        if (entered && !isIn(before, entered))
            EventSystem::Tell<IHoverHandler>(*entered, [&](IHoverHandler& h) { h.OnPointerEnter(touch.event); });
}

float ShorterSide() {
    return static_cast<float>(std::min(Screen::Size().x, Screen::Size().y));
}

// What a press there would be for.
SceneObject* ThingOf(SceneObject* hit) {
    SceneObject* const taker = NearestWith<IClickHandler>(hit);
    return taker ? taker : hit;
}

// A hand that trembles has not gone anywhere.
bool IsElsewhere(Vec2 place, Vec2 before = state.place) {
    constexpr float reach = 0.06f;  // of the screen's shorter side
    return Distance(place, before) > reach * ShorterSide();
}

bool IsMeant(const Touch& touch, SceneObject* thing) {
    constexpr double untilNoFight = 1;
    constexpr Vec2 offScreen{-1e6f};
    const double now = Time::UnscaledNow();
    if (now - state.pressedAt > untilNoFight) state.choseAt = offScreen;
    const bool isAiming = state.choseAt && IsElsewhere(touch.event.position, *state.choseAt);
    const RectTransform* const rect = thing ? thing->GetComponent<RectTransform>() : nullptr;
    // A mouse is seen on its way. Where no finger was, only the thing itself knows when it came.
    if (IsElsewhere(touch.event.position) && touch.pointer == Pointer::Mouse)
        state.pointerHand.AimsAt(thing);
    else if (IsElsewhere(touch.event.position))
        state.pointerHand.Finds(thing, rect ? rect->ShownSince() : 0);
    state.lastPointer = touch.pointer;
    state.place = touch.event.position;
    state.pressedAt = now;
    return state.pointerHand.Presses(thing, isAiming);
}

// A fist or a stick is there for the fight: who comes back to it may press at once.
bool IsChoice(const SceneObject& taker) {
    return Has<Control>(taker) || !Has<IPressHandler>(taker);
}

void Press(Touch& touch, SceneObject* hit) {
    touch.isHeld = true;
    touch.isOnInterface = hit != nullptr;
    touch.event.pressedAt = touch.event.position;
    touch.event.isDrag = false;
    touch.event.isOver = true;
    touch.clicks = NearestWith<IClickHandler>(hit);
    touch.drags = NearestWith<IDragHandler>(hit);
    touch.isMeant = IsMeant(touch, ThingOf(hit));
    if (!touch.isMeant && touch.clicks && IsChoice(*touch.clicks)) {
        touch.clicks = nullptr;
        return;
    }
    const Control* const control = touch.clicks ? touch.clicks->GetComponent<Control>() : nullptr;
    state.choseAt.reset();
    if (control && control->IsInteractable()) state.choseAt = touch.event.position;
    touch.pressed = NearestWith<IPressHandler>(hit);
    if (!touch.pressed) touch.pressed = touch.clicks;
    // Whoever wants the selection takes it in its own handler.
    if (state.selected && NearestWith<ISelectHandler>(hit) != state.selected.Get()) EventSystem::Select(nullptr);
    if (touch.pressed)
        EventSystem::Tell<IPressHandler>(*touch.pressed, [&](IPressHandler& h) { h.OnPress(touch.event); });
    if (state.selected) state.keyHand.GoesTo(state.selected.Get());  // he has pointed at it himself
}

void LetGo(Touch& touch) {
    if (IsThere(touch.pressed))
        EventSystem::Tell<IPressHandler>(*touch.pressed, [&](IPressHandler& h) { h.OnRelease(touch.event); });
    touch.pressed = nullptr;
}

// Pixels that a pointer moves without meaning it. A thumb rolls by a millimetre while it taps: on a button in a list it
// would pull the list in place of pressing the button.
float Trembling(const Touch& touch, bool isForAnother) {
    constexpr float least = 10, ofScreen = 0.016f;
    if (touch.pointer == Pointer::Mouse || !isForAnother) return least;
    return std::max(least, ofScreen * ShorterSide());
}

void Drag(Touch& touch) {
    if (!IsThere(touch.drags)) return;
    if (!touch.event.isDrag) {
        const bool isForAnother = touch.pressed && !(touch.pressed == touch.drags);  // it takes the press from him
        if (Distance(touch.event.position, touch.event.pressedAt) < Trembling(touch, isForAnother)) return;
        touch.event.isDrag = true;
        if (isForAnother) {
            touch.event.isOver = false;
            LetGo(touch);
            touch.clicks = nullptr;
        }
        EventSystem::Tell<IDragHandler>(*touch.drags, [&](IDragHandler& h) { h.OnDragBegin(touch.event); });
    }
    if (touch.event.moved != Vec2(0) && IsThere(touch.drags))
        EventSystem::Tell<IDragHandler>(*touch.drags, [&](IDragHandler& h) { h.OnDrag(touch.event); });
}

void Release(Touch& touch, SceneObject* hit) {
    touch.isHeld = false;
    touch.event.isOver = hit && touch.pressed && hit->IsBelow(*touch.pressed);
    LetGo(touch);
    if (hit && IsThere(touch.clicks) && NearestWith<IClickHandler>(hit) == touch.clicks.Get())
        EventSystem::Tell<IClickHandler>(*touch.clicks, [&](IClickHandler& h) { h.OnClick(touch.event); });
    if (touch.event.isDrag && IsThere(touch.drags))
        EventSystem::Tell<IDragHandler>(*touch.drags, [&](IDragHandler& h) { h.OnDragEnd(touch.event); });
    touch.clicks = touch.drags = nullptr;
    touch.event.isDrag = false;
}

// What the keys for pages and the right sticks ask for.
float NotchesByKeys() {
    constexpr float page = 8, aSecond = 20, stickThreshold = 0.2f;
    if (!state.isNavigating || Input::TypingField()) return 0;
    float notches = page * static_cast<float>(Input::WasPressed(Key::PageUp) - Input::WasPressed(Key::PageDown));
    for (const auto& controller : Input::ConnectedControllers())
        if (const float way = controller->RightStick().value.y; std::abs(way) > stickThreshold)
            notches += way * aSecond * Time::UnscaledDelta();
    return notches;
}

Touch& TouchOf(int pointer) {
    for (Touch& touch : state.touches)
        if (touch.pointer == pointer) return touch;
    state.touches.push_back({.pointer = pointer, .event = {.pointer = pointer}});
    return state.touches.back();
}

}  // namespace

void EventSystem::FeelUnderHand() {
    const std::vector<Pointer>& pointers = Input::Pointers();
    const auto pointer =
        std::find_if(pointers.begin(), pointers.end(), [](const Pointer& one) { return one.id == state.lastPointer; });
    const bool hasGone = pointer != pointers.end() && !pointer->wasPressed && IsElsewhere(pointer->position);
    if (hasGone) state.place = pointer->position;
    SceneObject* const thing = ThingOf(ObjectAt(state.place));
    const bool hasBroughtIt = std::exchange(state.hasTurnedWheel, false);
    if (hasGone && pointer->id == Pointer::Mouse)
        state.pointerHand.AimsAt(thing);
    else if (hasGone || hasBroughtIt)
        state.pointerHand.GoesTo(thing);
    else
        state.pointerHand.Finds(thing);
}

void EventSystem::FollowPointers() {
    static std::vector<Pointer> pointers;
    pointers = Input::Pointers();  // a handler may change them
    FeelUnderHand();
    for (const Pointer& pointer : pointers) {
        Touch& touch = TouchOf(pointer.id);
        touch.event.position = pointer.position;
        touch.event.moved = pointer.position - pointer.previous;
        SceneObject* const hit = ObjectAt(pointer.position);
        const bool isGone = pointer.id != Pointer::Mouse && !pointer.isHeld;
        if (pointer.wasPressed) state.keysCameLast = false;
        Hover(touch, isGone ? nullptr : hit);
        if (pointer.wasPressed) Press(touch, hit);
        if (touch.isHeld) Drag(touch);
        if (touch.isHeld && !pointer.isHeld) Release(touch, hit);
    }
    // A finger that vanished without a word presses nothing any more.
    for (Touch& touch : state.touches)
        if (std::none_of(pointers.begin(), pointers.end(), [&](const Pointer& p) { return p.id == touch.pointer; })) {
            if (touch.isHeld) Release(touch, nullptr);
            Hover(touch, nullptr);
        }
    std::erase_if(state.touches, [&](const Touch& touch) {
        return std::none_of(pointers.begin(), pointers.end(), [&](const Pointer& p) { return p.id == touch.pointer; });
    });
}

void EventSystem::TurnWheel() {
    const auto turn = [](SceneObject* object, float notches) {
        if (SceneObject* const taker = NearestWith<IWheelHandler>(object))
            EventSystem::Tell<IWheelHandler>(*taker, [&](IWheelHandler& h) { h.OnWheel(notches); });
    };
    static const std::string wheel = "Mouse ScrollWheel";  // once, not in every frame
    if (const float notches = Input::Axis(wheel); notches != 0) {
        turn(ObjectAt(Input::MousePosition()), notches);
        state.hasTurnedWheel = true;
    }

    // Without a mouse: where the selection is, else in the middle of the screen. A long text has nothing to select.
    if (const float notches = NotchesByKeys(); notches != 0) {
        SceneObject* const around = NearestWith<IWheelHandler>(state.selected.Get());
        turn(around ? around : ObjectAt(Vec2(Screen::Size()) / 2.0f), notches);
    }
}

// ---- keys and controllers

namespace {

// While somebody writes, keys are his. A controller still leads out of the field.
bool AnyKey(std::initializer_list<Key> keys, bool (*isIt)(Key)) {
    return !Input::TypingField() && std::any_of(keys.begin(), keys.end(), isIt);
}

std::optional<Direction> HeldDirection() {
    constexpr float stickThreshold = 0.6f;
    const auto held = [](std::initializer_list<Key> keys) { return AnyKey(keys, Input::IsHeld); };
    Vec2 way(held({Key::RightArrow, Key::D}) - held({Key::LeftArrow, Key::A}),
             held({Key::UpArrow, Key::W}) - held({Key::DownArrow, Key::S}));
    for (const auto& controller : Input::ConnectedControllers())
        for (const Vec2& stick : {controller->LeftStick().value, controller->Pad().value})
            if (std::max(std::abs(stick.x), std::abs(stick.y)) > stickThreshold) way += stick;
    if (way == Vec2(0)) return {};
    if (std::abs(way.x) > std::abs(way.y)) return way.x > 0 ? Direction::Right : Direction::Left;
    return way.y > 0 ? Direction::Up : Direction::Down;
}

// For whoever would wait for ever: time stands still until he chooses, and what his keys were on has gone, or can't be
// used for good. Buttons that are there in a fight, too, have no navigation, so none of them is found.
SceneObject* WayOut() {
    constexpr double untilLost = 1;  // a screen may still slide in
    if (Time::UnscaledNow() - state.ledAt < untilLost) return nullptr;
    const std::vector<Control*> all = Scenes::FindAll<Control>();
    const auto found = std::ranges::find_if(all, [](const Control* each) { return each->IsWithinReach(); });
    return found == all.end() ? nullptr : &(*found)->Owner();
}

void Move() {
    constexpr double untilRepeated = 0.5, betweenRepeats = 0.1;
    const std::optional<Direction> direction = HeldDirection();
    const double now = Time::UnscaledNow();
    // A key that was held before there was anything to choose means something else, until it has been let go.
    if (direction == state.direction && !state.selected) state.nextMove = std::numeric_limits<double>::infinity();
    if (direction == state.direction && (!direction || now < state.nextMove)) return;
    state.nextMove = now + (direction == state.direction ? betweenRepeats : untilRepeated);
    state.direction = direction;
    if (!direction) return;
    state.keysCameLast = true;
    if (!state.keyHand.Steers()) return;
    const Ref<SceneObject> before = state.selected;
    if (SceneObject* const start = Start())
        EventSystem::Tell<IKeyHandler>(*start, [&](IKeyHandler& h) { h.OnMove(*direction); });
    else if (SceneObject* const first = First())
        EventSystem::Select(first);
    else if (SceneObject* const out = WayOut()) {
        EventSystem::Select(out);
        return state.keyHand.Finds(out);  // only now does he see where he is
    }
    if (!(state.selected == before)) state.keyHand.GoesTo(state.selected.Get());
}

bool WasPressed(std::initializer_list<Key> keys, ControllerButton button) {
    return AnyKey(keys, Input::WasPressed) || Input::WasPressed(button);
}

void Submit() {
    if (state.selected) {
        EventSystem::Tell<IKeyHandler>(*state.selected, [](IKeyHandler& h) { h.OnSubmit(); });
        return;
    }
    EventSystem::Select(First());
    state.keyHand.Finds(nullptr);  // only now does he see where he is
}

// Where he is, or sees that he will be: a screen may open before it can be used.
SceneObject* ThingOfKeys() {
    const auto isShown = [](const Ref<SceneObject>& first) { return first && first->IsActiveInHierarchy(); };
    const auto newest = std::find_if(state.firsts.rbegin(), state.firsts.rend(), isShown);
    return state.selected ? state.selected.Get() : newest == state.firsts.rend() ? nullptr : newest->Get();
}

void FollowKeys() {
    constexpr float creeping = 0.05f;  // as it does behind cards
    state.keyHand.Finds(ThingOfKeys());
    if (Time::Scale() > creeping || !state.isNavigating || Start() || First()) state.ledAt = Time::UnscaledNow();
    if (state.isNavigating) Move();
    const bool submits = WasPressed({Key::Return, Key::Space}, ControllerButton::Action1);
    const bool isMeant = submits && state.keyHand.Presses(ThingOfKeys());  // also when it is for the fight
    if (!state.isNavigating || (!state.selected && !First())) return;
    if (submits) state.keysCameLast = true;
    if (isMeant) Submit();
    if (state.selected && WasPressed({Key::Escape}, ControllerButton::Action2)) {
        state.keysCameLast = true;
        EventSystem::Tell<IKeyHandler>(*state.selected, [](IKeyHandler& h) { h.OnCancel(); });
    }
}

}  // namespace

void EventSystem::BeginFrame() {
    if (state.selected && !IsThere(state.selected)) Select(nullptr);
    FollowPointers();
    TurnWheel();
    FollowKeys();
}

}  // namespace engine
