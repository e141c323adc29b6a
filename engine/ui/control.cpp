/*
 * Turns pointers, selection and key presses into one state and shows it by tint, picture and
 * shifted contents. The handlers mostly keep counts and flags; OnFrame compares the state that
 * follows from them with the one shown, and Show starts the change, which later frames carry on.
 * Enabled controls stand in a shared list, where the search for a neighbour in a direction looks
 * for candidates. That search goes by places on the screen and by what a pointer would hit there.
 */
#include "engine/ui/control.h"

#include <algorithm>

#include "engine/core/easing.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/fade_group.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"

namespace engine {

void Carry(const std::vector<ControlCall>& calls, const Argument& value) {
    const std::vector<ControlCall> now = calls;  // a call may destroy the control
    for (const ControlCall& each : now) {
        if (!each.on) continue;
        // An argument given in the data wins over the value handed in. If neither exists, the call
        // goes out without one.
        const bool hasOwn = !std::holds_alternative<std::monostate>(each.call.GetArgument());
        const NamedCall call = hasOwn ? each.call : NamedCall(each.call.Operation(), value);
        if (!call.OnAll(*each.on)) Log::Warning("Nothing on it can " + call.Operation(), each.on.Get());
    }
}
void Carry(const std::vector<ControlCall>& calls) {
    Carry(calls, {});
}

// ---- life

std::vector<Control*>& Control::All() {
    static std::vector<Control*> all;
    return all;
}

void Control::OnMade(const Component*) {
    RectTransform::Of(Owner());
}

void Control::OnEnable() {
    All().push_back(this);
    if (!graphic) graphic = GetComponent<FlatGraphic>();
    // At once, or the control would be seen fading out of the state it had when it was last
    // disabled.
    Show(GetState(), /*atOnce*/ true);
}

void Control::OnDisable() {
    std::erase(All(), this);
    _pressedBy = 0;
    _pressedUntil = 0;
    // No further OnFrame would bring the contents back, so they return to rest here.
    Push(0);
    if (EventSystem::Selected() == &Owner()) EventSystem::Select(nullptr);
    _isSelected = false;
}

// ---- state

bool Control::IsInteractable() const {
    return interactable && Fade::At(Owner()).acceptsInput;
}

void Control::SetInteractable(bool value) {
    if (value == interactable) return;
    interactable = value;
    if (!value && EventSystem::Selected() == &Owner()) EventSystem::Select(nullptr);
    if (IsActiveAndEnabled()) Show(GetState());
}

Control::State Control::GetState() const {
    // The order decides when several hold: disabled, pressed, selected, highlighted. A pointer
    // held down but moved off the control does not count as pressed, while a press by key needs no
    // pointer at all.
    if (!IsInteractable()) return State::Disabled;
    if ((_pressedBy > 0 && _over > 0) || Time::UnscaledNow() < _pressedUntil) return State::Pressed;
    if (_isSelected && EventSystem::ShowsSelection()) return State::Selected;
    return _over > 0 ? State::Highlighted : State::Normal;
}

void Control::ShowPressed(float seconds) {
    _pressedUntil = Time::UnscaledNow() + seconds;
}

void Control::OnPress(const PointerEvent&) {
    // A count, not a flag: with two fingers down, lifting one leaves it pressed.
    ++_pressedBy;
    if (IsInteractable() && navigation != Navigation::None) Select();
}
void Control::OnRelease(const PointerEvent&) {
    // OnDisable sets the count to 0 even with a finger down, so a release may come without its
    // press and must not lead below 0.
    _pressedBy = std::max(_pressedBy - 1, 0);
}
void Control::OnPointerEnter(const PointerEvent&) {
    ++_over;
}
void Control::OnPointerExit(const PointerEvent&) {
    _over = std::max(_over - 1, 0);
}
void Control::OnSelect() {
    _isSelected = true;
}
void Control::OnDeselect() {
    _isSelected = false;
}

// ---- how it shows its state

void Control::SetGraphic(Ref<FlatGraphic> value) {
    graphic = value;
    Show(_shown, /*atOnce*/ true);
}
void Control::SetPictures(const StatePictures& value) {
    pictures = value;
    Show(_shown, /*atOnce*/ true);
}

const Ref<Picture>& Control::PictureOf(State state) const {
    // The order must be that of State, whose value is the index; the same holds for the colours
    // below.
    const Ref<Picture>* const each[] = {&pictures.normal, &pictures.highlighted, &pictures.pressed, &pictures.selected,
                                        &pictures.disabled};
    const Ref<Picture>& own = *each[static_cast<size_t>(state)];
    return own ? own : pictures.normal;
}

Colour Control::ColourOf(State state) const {
    const Colour each[] = {colours.normalColour, colours.highlightedColour, colours.pressedColour,
                           colours.selectedColour, colours.disabledColour};
    const Colour own = each[static_cast<size_t>(state)];
    // The multiplier leaves alpha alone: a grey of 0.5 times 1.5 becomes 0.75, as opaque as
    // before.
    return {own.r * colours.colourMultiplier, own.g * colours.colourMultiplier, own.b * colours.colourMultiplier,
            own.a};
}

void Control::Show(State state, bool atOnce) {
    // A start 1000 seconds back makes OnFrame take both the fade and the springing back for long
    // finished.
    _since = Time::UnscaledNow() - (atOnce ? 1000 : 0);
    // The fade begins at the tint seen now, so one that is cut short goes on without a jump.
    _fadeFrom = graphic ? graphic->Tint() : Colour();
    // This is set even without a graphic, since OnFrame compares against it and the contents are
    // pushed by it.
    _shown = state;
    if (!graphic) return;
    if (ui::Image* const image = Type::Cast<ui::Image>(graphic.Get()))
        if (const Ref<Picture>& picture = PictureOf(state)) image->SetPicture(picture);
    if (atOnce) graphic->SetTint(ColourOf(state));
}

void Control::Push(float how) {
    // Moves by the difference only, so that other changes to the place survive. With a shift of
    // -4, going from 1 to 0.25 moves the contents by +3.
    if (how != _pushed && content)
        content->SetLocalPosition(content->LocalPosition() + Vec3(pressedShift * (how - _pushed), 0));
    _pushed = how;
}

void Control::OnFrame() {
    if (const State now = GetState(); now != _shown) Show(now);
    const float seconds = static_cast<float>(std::min(Time::UnscaledNow() - _since, 1000.0));
    if (graphic) {
        // A duration of 0 means the full colour at once and avoids dividing by it. After 0.05 of
        // 0.1 seconds the share is half.
        const float share = colours.fadeDuration > 0 ? seconds / colours.fadeDuration : 1;
        const Colour to = ColourOf(_shown);
        graphic->SetTint(share < 1 ? Lerp(_fadeFrom, to, share) : to);
    }
    // Seconds for the way back. BackOut runs past 1 before it settles, so the contents swing a
    // little beyond their rest; after that time exactly 0 is pushed, which ends the movement.
    constexpr float springing = 0.18f;
    if (_shown == State::Pressed)
        Push(1);
    else if (_pushed != 0)
        Push(seconds < springing ? 1 - Ease(EasingType::BackOut, seconds / springing) : 0);
}

// ---- neighbours

void Control::SetNeighbours(Ref<Control> above, Ref<Control> below, Ref<Control> leftOf, Ref<Control> rightOf) {
    up = above;
    down = below;
    left = leftOf;
    right = rightOf;
}

Control* Control::Neighbour(Direction direction) const {
    if (navigation == Navigation::None) return nullptr;
    if (navigation == Navigation::Automatic) return Nearest(direction);
    // The order must be that of Direction, as in the ways of Nearest.
    const auto next = [direction](const Control& from) {
        const Ref<Control>* const each[] = {&from.up, &from.down, &from.left, &from.right};
        return each[static_cast<size_t>(direction)]->Get();
    };
    // One that cannot be used now is passed over, but nobody goes round in circles.
    Control* neighbour = next(*this);
    // Two unusable ones that name each other would go on forever; the number of enabled controls
    // ends it, with no neighbour as the result.
    for (size_t passed = 0; neighbour && passed < All().size(); ++passed) {
        if (neighbour->IsActiveAndEnabled() && neighbour->IsInteractable()) return neighbour;
        neighbour = next(*neighbour);
    }
    return nullptr;
}

// A point of an object's rectangle on the screen.
static Vec2 PixelOf(const SceneObject& object, Vec2 share) {
    // The share runs from 0 to 1 across the rectangle, from its x and y: 0.5 and 0.5 are its
    // middle.
    const Rect rect = object.GetComponent<RectTransform>()->LocalRect();
    const Vec3 world = object.ToWorld({rect.x + rect.width * share.x, rect.y + rect.height * share.y, 0});
    const ui::Canvas* const canvas = object.GetComponentInParents<ui::Canvas>();
    const Camera* const camera = canvas ? canvas->GetCamera() : nullptr;
    return Vec2(camera ? camera->WorldToScreen(world) : world);
}
Vec2 Control::ScreenPlace(Vec2 share) const {
    return PixelOf(Owner(), share);
}

// Whether one sees an object at any of these places, or something else lies over it. No answer: it isn't there.
static std::optional<bool> IsOnTop(const SceneObject& object, std::initializer_list<Vec2> shares) {
    const auto isOwn = [&](const EventSystem::Hit& hit) { return hit.graphic->Owner().IsBelow(object); };
    std::optional<bool> isOnTop;
    for (const Vec2& share : shares) {
        const std::vector<EventSystem::Hit> hits = EventSystem::HitsAt(PixelOf(object, share));
        // A place where the object is not hit at all leaves the answer as it was. One place where
        // it is foremost is enough for true, even if it is covered at the others.
        if (std::any_of(hits.begin(), hits.end(), isOwn)) isOnTop = isOnTop.value_or(false) || isOwn(hits.front());
    }
    return isOnTop;
}

// False when a window lies over it, or it was shrunk away. One that is only scrolled out of sight can be reached,
// unless the window lies over the whole list.
bool Control::IsReachable() const {
    if (Owner().LossyScale().x == 0) return false;
    // No hit at the middle says nothing about windows, as it may be scrolled away, so the list
    // around it is asked instead. Without a list, or with one that is not hit at any of the five
    // places, it counts as reachable.
    if (const std::optional<bool> isOnTop = IsOnTop(Owner(), {{0.5f, 0.5f}})) return *isOnTop;
    const ScrollView* const list = GetComponentInParents<ScrollView>();
    return !list || IsOnTop(list->Owner(), {{0.5f, 0.5f}, {0.1f, 0.1f}, {0.1f, 0.9f}, {0.9f, 0.1f}, {0.9f, 0.9f}})
                        .value_or(true);
}

bool Control::IsWithinReach() const {
    return IsActiveAndEnabled() && IsInteractable() && navigation != Navigation::None && IsReachable();
}

Control* Control::Nearest(Direction direction) const {
    constexpr Vec2 ways[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    const Vec2 way = ways[static_cast<size_t>(direction)];
    // Distances start at the middle of the side that faces the direction: to the right that is the
    // share 1, 0.5.
    const Vec2 edge = ScreenPlace(Vec2(0.5f) + way * 0.5f);
    Control* nearest = nullptr;
    float best = 0;
    for (Control* const other : All()) {
        if (other == this || other->IsDying() || other->navigation == Navigation::None) continue;
        const Vec2 there = other->ScreenPlace({0.5f, 0.5f}) - edge;
        // The part of the way that lies in the direction. Divided by the squared distance, 150
        // pixels straight ahead score 0.0067, and 60 ahead with 80 aside, though nearer, only
        // 0.006.
        const float ahead = Dot(way, there);
        // Straight ahead counts more than near.
        const float score = ahead > 0 ? ahead / LengthSquared(there) : 0;
        // With best starting at 0, whatever lies behind drops out here. The score is compared
        // first, so that the hit tests run only for those that would win.
        if (score <= best || !other->IsInteractable() || !other->IsReachable()) continue;
        best = score;
        nearest = other;
    }
    return nearest;
}

void Control::OnMove(Direction direction) {
    // Where there is no neighbour, the selection stays.
    if (Control* const neighbour = Neighbour(direction)) neighbour->Select();
}

}  // namespace engine
