// What can be pressed and selected: the base of buttons, switches, sliders and text fields. It shows its state by
// dipping its graphic in a colour, by other pictures, and by pushing its contents down.
#pragma once

#include <array>

#include "engine/core/event.h"
#include "engine/core/named_call.h"
#include "engine/render/picture.h"
#include "engine/ui/event_system.h"
#include "engine/ui/flat_graphic.h"

namespace engine {

struct ColourBlock {
    DESIGNED(ColourBlock, normalColour, highlightedColour, pressedColour, selectedColour, disabledColour,
             colourMultiplier, fadeDuration)
    Colour normalColour;
    Colour highlightedColour{0.96f, 0.96f, 0.96f, 1};
    Colour pressedColour{0.78f, 0.78f, 0.78f, 1};
    Colour selectedColour{0.96f, 0.96f, 0.96f, 1};
    Colour disabledColour{0.78f, 0.78f, 0.78f, 0.5f};
    float colourMultiplier = 1;
    float fadeDuration = 0.1f;
    bool operator==(const ColourBlock&) const = default;
};

// One for each state; the normal one takes the place of those that are left out.
struct StatePictures {
    DESIGNED(StatePictures, normal, highlighted, pressed, selected, disabled)
    Ref<Picture> normal, highlighted, pressed, selected, disabled;
};

// An operation that data asks for: of every component of the object that has it.
struct ControlCall {
    DESIGNED(ControlCall, on, call)
    Ref<SceneObject> on;
    NamedCall call;
};
void Carry(const std::vector<ControlCall>& calls);
void Carry(const std::vector<ControlCall>& calls, const Argument& value);  // where data gives no other

class Control : public Component,
                public IPressHandler,
                public IHoverHandler,
                public ISelectHandler,
                public IKeyHandler {
    DESIGNED(Control, interactable, graphic, colours, pictures, content, pressedShift, navigation, up, down, left,
             right)
public:
    enum class State { Normal, Highlighted, Pressed, Selected, Disabled };
    enum class Navigation { None, Automatic, Explicit };  // automatic: what lies nearest in the direction

    bool IsInteractable() const;  // also by the fade groups above
    void SetInteractable(bool value);
    bool IsWithinReach() const;  // of keys
    State GetState() const;

    FlatGraphic* GetGraphic() const { return graphic.Get(); }  // that shows the state; when not set, its own
    void SetGraphic(Ref<FlatGraphic> value);
    const ColourBlock& Colours() const { return colours; }
    void SetPictures(const StatePictures& value);

    Control* Neighbour(Direction direction) const;  // the next one that can be used; none when there is no further one
    void SetNavigation(Navigation value) { navigation = value; }
    void SetNeighbours(Ref<Control> above, Ref<Control> below, Ref<Control> leftOf, Ref<Control> rightOf);

    void Select() { EventSystem::Select(&Owner()); }

    void OnMade(const Component* original) override;  // a class that overrides one of these calls it too
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnPress(const PointerEvent& event) override;
    void OnRelease(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnMove(Direction direction) override;

protected:
    void ShowPressed(float seconds);  // after a key did what a press would

private:
    void Show(State state, bool atOnce = false);
    void Push(float how);
    const Ref<Picture>& PictureOf(State state) const;
    Colour ColourOf(State state) const;
    bool IsReachable() const;
    Vec2 ScreenPlace(Vec2 share) const;
    Control* Nearest(Direction direction) const;
    static std::vector<Control*>& All();

    bool interactable = true;
    Ref<FlatGraphic> graphic;
    ColourBlock colours;
    StatePictures pictures;
    Ref<SceneObject> content;
    Vec2 pressedShift{0, 0};
    Navigation navigation = Navigation::Automatic;
    Ref<Control> up, down, left, right;

    int _pressedBy = 0, _over = 0;  // pointers
    bool _isSelected = false;
    double _pressedUntil = 0;
    State _shown = State::Normal;
    double _since = 0;  // it is in this state
    Colour _fadeFrom;
    float _pushed = 0;  // how far the contents are: 0 to 1, and beyond while they spring back
};
ENUM_NAMES(Control::Navigation, None, Automatic, Explicit)

}  // namespace engine
