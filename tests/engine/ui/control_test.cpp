// Every control, worked by mouse, finger, keyboard and controller.
#include "engine/ui/control.h"

#include <gtest/gtest.h>

#include "engine/ui/button.h"
#include "engine/ui/close_key.h"
#include "engine/ui/fade_group.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/mask.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "engine/ui/touch_calls.h"
#include "tests/engine/ui/sheet.h"

using namespace engine;
using tests::Sheet;

namespace {

// The screen of one test: a sheet with a controller plugged in, and a log that the controls write
// to. Tests feed input through the sheet and then ask Log or Selected what came of it.
struct Panel {
    Panel() {
        sheet.Frame();
        Input::PlugController(0);
        sheet.Frame();
    }
    // Errors caught while the test ran fail it here. A test that provokes one must take it with
    // TakeErrors before it ends.
    ~Panel() { EXPECT_EQ(sheet.TakeErrors(), std::vector<std::string>()); }
    template <class T>
    T& Put(const std::string& name, Rect place, SceneObject* parent = nullptr) {
        // The Image goes on first because hits are told by their graphic. ShowsItsState also reads
        // the button's picture from it.
        SceneObject& object = sheet.Put<ui::Image>(name, place, parent).Owner();
        return object.AddComponent<T>();
    }
    Button& PutButton(const std::string& name, Rect place, SceneObject* parent = nullptr) {
        Button& button = Put<Button>(name, place, parent);
        // The name is copied into the listener, since the reference may be gone by the time of a
        // click. The space behind it keeps several clicks apart in the log.
        button.Clicked().Add(&button, [this, name] { log += name + " "; });
        return button;
    }
    // Reading empties the log, so an expectation sees just what happened since the last one.
    std::string Log() { return std::exchange(log, ""); }
    std::string Selected() const { return EventSystem::Selected() ? EventSystem::Selected()->GetName() : ""; }

    Sheet sheet;
    std::string log;
};

TEST(Button, AnswersEveryDevice) {
    Panel panel;
    Sheet& sheet = panel.sheet;
    Button& one = panel.PutButton("one", {100, 100, 100, 50});
    Button& two = panel.PutButton("two", {300, 100, 100, 50});
    sheet.Run(0.4f);
    sheet.Click({150, 120});
    EXPECT_EQ(panel.Log(), "one ");
    // A tap selects as well as clicks, and the arrow below starts from there.
    sheet.Tap({350, 120});
    EXPECT_EQ(panel.Log(), "two ");
    EXPECT_EQ(panel.Selected(), "two");
    sheet.Hit(Key::LeftArrow);
    EXPECT_EQ(panel.Selected(), "one");
    sheet.Hit(Key::Return);
    EXPECT_EQ(panel.Log(), "one ");
    sheet.Hit(ControllerButton::PadRight);
    sheet.Hit(ControllerButton::Action1);
    EXPECT_EQ(panel.Log(), "two ");
    // The stick leans mostly to the left, and the small part upwards must not count. What is fed
    // is seen in the next frame.
    Input::FeedController(0, ControllerStick::Left, {-0.9f, 0.1f});
    sheet.Frame();
    EXPECT_EQ(panel.Selected(), "one");

    one.SetInteractable(false);
    EXPECT_EQ(panel.Selected(), "") << "a disabled control cannot be selected";
    sheet.Click({150, 120});
    EXPECT_EQ(panel.Log(), "");
    two.Select();
    // The selection must be gone at once, without a frame in between.
    two.Owner().SetActive(false);
    EXPECT_EQ(panel.Selected(), "") << "nor can a hidden one";
}

TEST(Button, AClickIsAPressAndItsReleaseAtOnePlace) {
    struct Case {
        const char* rule;
        Vec2 pressed, released;
        std::string clicked;
    };
    // "below" covers x from 100 to 280, the label 140 to 160, the disabled button 160 to 180, and
    // "above" begins at 250. So 170 meets the disabled one, which swallows the click, and 260 lies
    // on two buttons.
    const Case cases[] = {
        {"on it", {110, 110}, {190, 140}, "below "},
        {"let go elsewhere", {110, 110}, {500, 500}, ""},
        {"pressed elsewhere", {500, 500}, {110, 110}, ""},
        {"a label on it is a part of it", {150, 125}, {110, 110}, "below "},
        {"what lies above takes it, though it does nothing", {170, 110}, {170, 110}, ""},
        {"two that overlap: the later one", {260, 110}, {260, 110}, "above "},
    };
    Panel panel;
    Button& below = panel.PutButton("below", {100, 100, 180, 50});
    // The place counts from the parent's corner, so the label starts at 140, 120 on the screen.
    panel.sheet.Put<ui::Image>("label", {40, 20, 20, 10}, &below.Owner());
    panel.PutButton("disabled", {160, 100, 20, 50}).SetInteractable(false);
    panel.PutButton("above", {250, 100, 100, 50});
    panel.sheet.Frame();
    // The cases share one panel. That works because each ends with a release and an emptied log.
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        panel.sheet.Press(c.pressed);
        panel.sheet.Mouse(c.released);
        panel.sheet.Release();
        EXPECT_EQ(panel.Log(), c.clicked);
    }
}

// OPERATIONS lists what data may call by name. Say takes a text, which comes either from the data
// itself or from the event.
struct Receiver : Component {
    OPERATIONS(Receiver, Open, Say)
    std::string heard;
    void Open() { heard += "open "; }
    void Say(std::string what) { heard += what + " "; }
};

TEST(Button, DataAndCodeAreKeptApart) {
    // Receiver must be among the types before the template that names it is read.
    Sheet sheet([](Types& types) { types.Add<Receiver>(); });
    // "call" is either a bare name or a list of a name and its argument. "on" names the root of
    // the template, where the Receiver sits.
    const AddedAssets assets(R"({ "type": "Template", "components": { "Receiver": {} }, "children": [
        { "name": "Play", "components": { "Image": {}, "Button": { "clicked": [
            { "on": "test", "call": "Open" }, { "on": "test", "call": ["Say", "hello"] } ] } } },
        { "name": "Name", "components": { "Image": {}, "InputField": { "label": "Label", "ended": [{ "on": "test", "call": "Say" }] } },
          "children": [{ "name": "Label", "components": { "Label": {} } }] } ] })");
    SceneObject& screen = Assets::Get<Template>("test").Copy(&sheet.canvas);
    Receiver& receiver = *screen.GetComponent<Receiver>();
    Button& button = *screen.FindChild("Play")->GetComponent<Button>();
    // A listener from code comes after those from data, hence the second "open".
    button.Clicked().Add(&receiver, &Receiver::Open);
    sheet.Frame();
    button.Click();
    EXPECT_EQ(receiver.heard, "open hello open ");
    // Clear takes away what code has added and leaves what data has set, so two of the three calls
    // remain.
    button.Clicked().Clear();
    receiver.heard.clear();
    button.Click();
    EXPECT_EQ(receiver.heard, "open hello ");

    InputField& field = *screen.FindChild("Name")->GetComponent<InputField>();
    field.Edit();
    sheet.Frame();
    Input::FeedText("Ann");
    sheet.Frame();
    sheet.Hit(Key::Return);
    EXPECT_EQ(receiver.heard, "open hello Ann ") << "the text is handed over where data hands nothing";
}

TEST(Control, ShowsItsState) {
    Panel panel;
    Button& button = panel.PutButton("button", {100, 100, 100, 50});
    ui::Image& image = *button.GetComponent<ui::Image>();
    // Only the addresses of these pictures matter; they tell which one is shown.
    const Picture normal, pressed, disabled, selected;
    button.SetPictures({.normal = const_cast<Picture*>(&normal),
                        .pressed = const_cast<Picture*>(&pressed),
                        .selected = const_cast<Picture*>(&selected),
                        .disabled = const_cast<Picture*>(&disabled)});
    panel.sheet.Frame();
    EXPECT_EQ(image.GetPicture(), &normal);
    panel.sheet.Press({120, 120});
    EXPECT_EQ(image.GetPicture(), &pressed);
    panel.sheet.Mouse({400, 400});
    EXPECT_EQ(image.GetPicture(), &normal) << "it would do nothing if it was let go there";
    panel.sheet.Release();
    panel.sheet.Mouse({120, 120});
    // The tint fades to its new colour, so it needs a little time, while pictures change at once.
    panel.sheet.Run(0.2f);
    EXPECT_EQ(image.Tint(), ColourBlock().highlightedColour);
    EXPECT_EQ(image.GetPicture(), &normal) << "a mouse needs no mark where it is";
    // There is nothing above to go to, but using a key is enough to bring out the mark of the
    // selected control.
    panel.sheet.Hit(Key::UpArrow);
    EXPECT_EQ(image.GetPicture(), &selected);

    // The group sits on the canvas and so governs the button below it.
    FadeGroup& group = panel.sheet.canvas.AddComponent<FadeGroup>();
    group.acceptsInput = false;
    panel.sheet.Frame();
    EXPECT_EQ(image.GetPicture(), &disabled);
    group.acceptsInput = true;
    // The button may be used again, but pointers now pass through the group, so the click must not
    // arrive.
    group.blocksTouches = false;
    panel.sheet.Frame();
    panel.sheet.Click({120, 120});
    EXPECT_EQ(panel.Log(), "");
}

TEST(Control, FindsItsNeighbours) {
    Panel panel;
    //  a   b
    //  c   d   and a window over d
    Button& a = panel.PutButton("a", {100, 300, 100, 50});
    Button& b = panel.PutButton("b", {300, 300, 100, 50});
    Button& c = panel.PutButton("c", {100, 100, 100, 50});
    Button& d = panel.PutButton("d", {300, 100, 100, 50});
    panel.sheet.Frame();
    EXPECT_EQ(a.Neighbour(Direction::Right), &b);
    EXPECT_EQ(a.Neighbour(Direction::Down), &c);
    EXPECT_EQ(a.Neighbour(Direction::Up), nullptr);
    EXPECT_EQ(c.Neighbour(Direction::Right), &d);
    // The window spans 290 to 490 and 90 to 190, which hides d entirely. The next best to the
    // right of c is then b, though it lies higher up.
    panel.sheet.Put<ui::Image>("window", {290, 90, 200, 100});
    panel.sheet.Frame();
    EXPECT_EQ(c.Neighbour(Direction::Right), &b) << "what lies under a window cannot be reached";
    c.SetNavigation(Control::Navigation::Explicit);
    // The fourth neighbour is the one for Right, so a answers there, although it really stands
    // above c.
    c.SetNeighbours(nullptr, nullptr, d, a);
    EXPECT_EQ(c.Neighbour(Direction::Right), &a);
    EXPECT_EQ(c.Neighbour(Direction::Up), nullptr);
    // With a disabled, the search goes on from it in the same direction and comes to b.
    a.SetInteractable(false);
    a.SetNeighbours(nullptr, nullptr, nullptr, b);
    EXPECT_EQ(c.Neighbour(Direction::Right), &b) << "past one that cannot be used";
}

TEST(Control, AHeldDirectionMovesOn) {
    Panel panel;
    for (int i = 0; i < 8; ++i) panel.PutButton(std::to_string(i), {100.0f + static_cast<float>(i) * 60, 100, 50, 50});
    // SetFirst names where keys start while nothing is selected.
    EventSystem::SetFirst(panel.sheet.canvas.FindChild("0"));
    panel.sheet.Frame();
    Input::FeedKey(Key::RightArrow, true);
    panel.sheet.Frame();
    EXPECT_EQ(panel.Selected(), "0") << "the first move only says where one is";
    // A held key waits before it repeats: 0.45 s after the first move nothing has changed, and 0.3
    // s later it has made three steps.
    panel.sheet.Run(0.45f);
    EXPECT_EQ(panel.Selected(), "0");
    panel.sheet.Run(0.3f);
    EXPECT_EQ(panel.Selected(), "3");
    // The key is still held, so this shows that the repeating stops too, not just new presses.
    EventSystem::SetNavigating(false);
    panel.sheet.Run(0.3f);
    EXPECT_EQ(panel.Selected(), "3");
}

// He walked through a door, say, and behind it there is something to choose.
TEST(Control, ADirectionHeldSinceBeforeMovesNothing) {
    Panel panel;
    Input::FeedKey(Key::RightArrow, true);
    panel.sheet.Run(1);
    // The key has been down for a second when the choice appears. Were it taken as a fresh press,
    // the selection would run on to "roll" before anybody had read it.
    EventSystem::Select(&panel.PutButton("fight", {100, 100, 50, 50}).Owner());
    panel.PutButton("roll", {200, 100, 50, 50});
    panel.sheet.Run(1);
    EXPECT_EQ(panel.Selected(), "fight");
    // A release and a new press are needed before the direction counts again.
    Input::FeedKey(Key::RightArrow, false);
    panel.sheet.Frame();
    panel.sheet.Hit(Key::RightArrow);
    EXPECT_EQ(panel.Selected(), "roll");
}

TEST(Control, IsFoundAgainByKeysAfterAClickBesideIt) {
    Panel panel;
    EventSystem::SetFirst(&panel.PutButton("again", {100, 100, 50, 50}).Owner());
    panel.sheet.Run(0.4f);
    // A click on nothing takes the selection away, so the next key has to find a control first.
    panel.sheet.Click({400, 400});
    panel.sheet.Hit(Key::Return);
    EXPECT_EQ(panel.Selected(), "again");
    EXPECT_EQ(panel.Log(), "") << "the first press only says where one is";
    // Straight after the selection a press does not click yet; after this pause it does.
    panel.sheet.Run(0.4f);
    panel.sheet.Hit(Key::Return);
    EXPECT_EQ(panel.Log(), "again ");
}

TEST(Control, KeysGoOnWhenAPopupCloses) {
    Panel panel;
    EventSystem::SetFirst(&panel.PutButton("menu", {100, 100, 50, 50}).Owner());
    Button& yes = panel.PutButton("yes", {300, 100, 50, 50});
    // The later call wins while its control can be used. The earlier one is kept, and keys return
    // to "menu" when "yes" is hidden.
    EventSystem::SetFirst(&yes.Owner());
    panel.sheet.Run(0.4f);
    panel.sheet.Hit(Key::Return);
    EXPECT_EQ(panel.Selected(), "yes");
    yes.Owner().SetActive(false);
    panel.sheet.Frame();
    panel.sheet.Hit(ControllerButton::PadLeft);
    EXPECT_EQ(panel.Selected(), "menu");
}

// Whatever took away what he was asked, nobody waits for ever. In a fight the same keys run and strike.
TEST(Control, KeysFindAnotherOneWhereTimeWaitsForAChoice) {
    // Three ways to lose a control: its object is hidden, the component is switched off, or the
    // object is destroyed.
    const std::function<void(Button&)> losses[] = {
        [](Button& button) { button.Owner().SetActive(false); },
        [](Button& button) { button.SetEnabled(false); },
        [](Button& button) { Destroy(&button.Owner()); },
    };
    for (const auto& lose : losses) {
        Panel panel;
        // With no navigation this button must not be chosen by keys, though it can be used and was
        // put there first.
        panel.PutButton("pause", {900, 600, 50, 50}).SetNavigation(Control::Navigation::None);
        Button& card = panel.PutButton("card", {100, 100, 50, 50});
        panel.PutButton("no", {300, 100, 50, 50});
        EventSystem::SetFirst(&card.Owner());
        card.Select();
        panel.sheet.Run(2);
        // From here on card may refer to a destroyed object and must not be touched.
        lose(card);
        panel.sheet.Run(2);
        panel.sheet.Hit(Key::D);
        EXPECT_EQ(panel.Selected(), "") << "he fights";
        // Time that almost stands still is the sign that the game waits for a choice. Keys may
        // then find a control by themselves, but not yet after 0.5 s; after 1.5 s they do.
        Time::SetScale(0.02f);
        panel.sheet.Run(0.5f);
        panel.sheet.Hit(Key::D);
        EXPECT_EQ(panel.Selected(), "") << "a screen may still come";
        panel.sheet.Run(1);
        panel.sheet.Hit(Key::D);
        EXPECT_EQ(panel.Selected(), "no");
        panel.sheet.Hit(Key::Return);
        EXPECT_EQ(panel.Log(), "") << "he has not seen yet where he is";
        panel.sheet.Run(0.4f);
        panel.sheet.Hit(Key::Return);
        EXPECT_EQ(panel.Log(), "no ");
        // The scale is shared by the whole program, so it must be put back for the next round. An
        // ASSERT above could leave the function before this line, an EXPECT does not.
        Time::SetScale(1);
    }
}

TEST(Button, IsHitWhereItIsFlat) {
    Panel panel;
    Button& card = panel.PutButton("card", {100, 100, 100, 50});
    // A depth of 0 flattens the object, and its transform can no longer be inverted. A hit test
    // that needs the full inverse would miss the card.
    card.Owner().SetLocalScale({1, 1, 0});
    panel.sheet.Frame();
    panel.sheet.Click({150, 120});
    EXPECT_EQ(panel.Log(), "card ");
}

TEST(Toggle, AnswersEveryDevice) {
    Panel panel;
    Toggle& toggle = panel.Put<Toggle>("toggle", {100, 100, 100, 50});
    toggle.Changed().Add(&toggle, [&](bool on) { panel.log += on ? "on " : "off "; });
    panel.sheet.Frame();
    panel.sheet.Click({120, 120});
    panel.sheet.Tap({120, 120});
    panel.sheet.Hit(Key::Space);
    panel.sheet.Hit(ControllerButton::Action1);
    // The toggle starts off, and four devices turn it in turn. This fifth change must not call the
    // listener, so the log ends with the fourth.
    toggle.SetOnQuietly(true);
    EXPECT_EQ(panel.Log(), "on off on off ");
}

TEST(Slider, AnswersEveryDevice) {
    Panel panel;
    Slider& slider = panel.Put<Slider>("slider", {100, 100, 200, 50});
    std::vector<float> values;
    // Whole percents can be compared exactly, where raw floats might differ in the last digits.
    slider.Changed().Add(&slider, [&](float value) { values.push_back(std::round(value * 100)); });
    panel.sheet.Frame();
    // The slider runs from 100 to 300, so 150 gives 25 and 200 gives 50, even with the mouse far
    // above it. 700 is held at 100.
    panel.sheet.Press({150, 120});
    panel.sheet.Mouse({200, 400});
    panel.sheet.Mouse({700, 120});
    panel.sheet.Release();
    // The finger gives 10 and 20, and lifting it where it is adds no value. The key and the
    // controller then move by steps of 10, to 30 and back to 20.
    panel.sheet.Touch(0, {120, 120});
    panel.sheet.Touch(0, {140, 120});
    panel.sheet.Touch(0, {140, 120}, false);
    panel.sheet.Hit(Key::RightArrow);
    panel.sheet.Hit(ControllerButton::PadLeft);
    EXPECT_EQ(values, (std::vector<float>{25, 50, 100, 10, 20, 30, 20}));
}

TEST(ScrollView, IsDraggedAndFlung) {
    Panel panel;
    ScrollView& view = panel.Put<ScrollView>("view", {100, 100, 200, 300});
    view.Owner().AddComponent<Mask>();
    RectTransform& content = panel.sheet.Put<RectTransform>("content", {0, 0, 200, 1000}, &view.Owner());
    view.content = content;
    view.horizontal = false;
    panel.PutButton("item", {0, 600, 200, 100}, &content.Owner());
    // The content is 1000 high in a window of 300, so it can move by 700. 1 is its top, where it
    // hangs 700 below its place, and 0 its bottom.
    view.SetNormalizedPosition({0, 1});
    panel.sheet.Frame();
    EXPECT_EQ(content.AnchoredPosition(), Vec2(0, -700));
    panel.sheet.Click({150, 120});
    EXPECT_EQ(panel.Log(), "") << "scrolled out of sight, it cannot be touched";

    // With the finger on a button in the list: the drag scrolls, and is no click.
    view.SetNormalizedPosition({0, 0.6f});
    panel.sheet.Frame();
    panel.sheet.Touch(0, {150, 300});
    // Five steps of 12 make 60, but the first one only starts the drag, so the content follows by
    // 48. It began at -0.6 * 700 = -420.
    for (int i = 1; i <= 5; ++i) panel.sheet.Touch(0, {150, 300 + static_cast<float>(i) * 12});
    EXPECT_NEAR(content.AnchoredPosition().y, -420 + 48, 0.5f) << "it begins where the finger has left its place";
    const float speed = view.Velocity().y;
    EXPECT_GT(speed, 200);
    panel.sheet.Touch(0, {150, 360}, false);
    EXPECT_EQ(panel.Log(), "");
    panel.sheet.Run(0.3f);
    // The content has gone on after the finger was lifted: 48 came from the drag, the rest from
    // the speed it had.
    EXPECT_GT(content.AnchoredPosition().y, -420 + 80);
    EXPECT_LT(view.Velocity().y, speed);
    panel.sheet.Run(3);
    EXPECT_EQ(view.Velocity().y, 0);

    // Far more speed than the way is long, to drive the content past its top edge.
    view.SetVelocity({0, -9000});
    panel.sheet.Run(2);
    EXPECT_NEAR(view.NormalizedPosition().y, 1, 0.001f) << "springs back to the edge";
    // The wheel turns what lies under the mouse, so the mouse must be over the view first. Two
    // steps down move the content up by 120, 60 for each.
    Input::FeedMouse({150, 200});
    Input::FeedWheel(-2);
    panel.sheet.Frame();
    EXPECT_NEAR(content.AnchoredPosition().y, -700 + 120, 0.5f);

    // Keys reach what is out of sight, and the window follows.
    Button& first = panel.PutButton("first", {0, 900, 200, 100}, &content.Owner());
    first.Select();
    panel.PutButton("last", {0, 0, 200, 100}, &content.Owner());
    panel.sheet.Frame();
    // "item" lies between the two at 600, so it takes two moves to get from "first" at 900 to
    // "last" at 0.
    panel.sheet.Hit(Key::DownArrow);
    panel.sheet.Hit(ControllerButton::PadDown);
    EXPECT_EQ(panel.Selected(), "last");
    panel.sheet.Run(1);
    EXPECT_NEAR(content.AnchoredPosition().y, 0, 0.5f);

    // A window that opens out of nothing shows what was selected meanwhile.
    view.Owner().SetLocalScale({1, 0, 1});
    first.Select();
    panel.sheet.Frame();
    view.Owner().SetLocalScale({1, 1, 1});
    panel.sheet.Run(1);
    EXPECT_NEAR(content.AnchoredPosition().y, -700, 0.5f);
}

TEST(ScrollView, KeysStayInAWindowThatLiesOverIt) {
    Panel panel;
    ScrollView& view = panel.Put<ScrollView>("view", {0, 100, 600, 300});
    view.Owner().AddComponent<Mask>();
    view.content = panel.sheet.Put<RectTransform>("content", {0, 0, 3000, 300}, &view.Owner());
    // The button lies far outside the view, which is 600 wide. Keys may still go there, as the
    // view would scroll to it.
    panel.PutButton("out of sight", {2000, 100, 100, 100}, &view.content->Owner());
    panel.sheet.Put<ui::Image>("note", {200, 200, 200, 100});
    Button& button = panel.PutButton("button", {250, 250, 50, 50});
    panel.sheet.Frame();
    ASSERT_TRUE(button.Neighbour(Direction::Right)) << "a note hides a part of the list";
    // Index 2 puts the window above the view and the note but below the button. It covers the
    // whole list, so keys must not leave for something behind it.
    panel.sheet.Put<ui::Image>("window", {0, 0, 1280, 720}).Owner().SetSiblingIndex(2);
    panel.sheet.Frame();
    EXPECT_EQ(button.Neighbour(Direction::Right), nullptr);
}

// On a phone a millimetre is some sixteen pixels.
TEST(ScrollView, AThumbThatRollsStillPressesAButtonInIt) {
    Panel panel;
    // How far a finger may stray before it drags depends on the screen. In IsDraggedAndFlung a
    // step of 12 already starts a drag; here 16 must still be a click and 30 must not.
    Screen::SetSize({1080, 2340});
    ScrollView& view = panel.Put<ScrollView>("view", {100, 100, 200, 300});
    view.content = panel.sheet.Put<RectTransform>("content", {0, 0, 200, 1000}, &view.Owner());
    panel.PutButton("item", {0, 0, 200, 300}, &view.content->Owner());
    panel.sheet.Run(0.4f);
    const auto tap = [&](float rolls) {
        panel.sheet.Touch(0, {150, 200});
        panel.sheet.Touch(0, {150, 200 + rolls});
        panel.sheet.Touch(0, {150, 200 + rolls}, false);
        return panel.Log();
    };
    EXPECT_EQ(tap(16), "item ");
    EXPECT_EQ(tap(30), "") << "that is meant for the list";
}

// A long text has nothing to select, and must be read without a mouse too.
TEST(ScrollView, IsTurnedByKeysAndController) {
    Panel panel;
    ScrollView& view = panel.Put<ScrollView>("view", {400, 100, 500, 500});
    view.content = panel.sheet.Put<RectTransform>("text", {0, 0, 500, 3000}, &view.Owner());
    view.SetNormalizedPosition({0, 1});
    panel.sheet.Frame();
    // Nothing is selected here, so the key goes to the view itself.
    panel.sheet.Hit(Key::PageDown);
    const float afterPage = view.NormalizedPosition().y;
    EXPECT_LT(afterPage, 0.9f);
    Input::FeedController(0, ControllerStick::Right, {0, -1});
    panel.sheet.Run(0.5f);
    EXPECT_LT(view.NormalizedPosition().y, afterPage - 0.1f);
    // The stick is let go, or it would keep turning the view and spoil the comparison at the end.
    Input::FeedController(0, ControllerStick::Right, {0, 0});
    panel.sheet.Frame();

    // Where something is selected, that place counts.
    ScrollView& list = panel.Put<ScrollView>("list", {0, 100, 300, 300});
    list.content = panel.sheet.Put<RectTransform>("content", {0, 0, 300, 900}, &list.Owner());
    // The list starts at its bottom with 600 to go, so PageUp must move it by more than 300 to
    // pass 0.5.
    list.SetNormalizedPosition({0, 0});
    panel.PutButton("item", {0, 0, 300, 100}, &list.content->Owner()).Select();
    panel.sheet.Frame();
    const float before = view.NormalizedPosition().y;
    panel.sheet.Hit(Key::PageUp);
    EXPECT_GT(list.NormalizedPosition().y, 0.5f);
    // The key went to the list that holds the selected item, so the other view must not have moved
    // at all.
    EXPECT_EQ(view.NormalizedPosition().y, before);
}

TEST(EventSystem, SeveralPointersAtOnce) {
    Panel panel;
    Slider& stick = panel.Put<Slider>("stick", {100, 100, 200, 100});
    panel.PutButton("fist", {900, 100, 100, 100});
    panel.sheet.Run(0.4f);
    // One finger holds the stick while another presses and lets go of the fist. Each keeps its own
    // press, so lifting finger 1 must not end the drag of finger 0.
    panel.sheet.Touch(0, {150, 150});
    panel.sheet.Touch(1, {950, 150});
    panel.sheet.Touch(0, {200, 150});
    EXPECT_EQ(stick.Value(), 0.5f);
    panel.sheet.Touch(1, {950, 150}, false);
    EXPECT_EQ(panel.Log(), "fist ");
    // Just x counts: (250 - 100) / 200 = 0.75, with the finger far above the slider.
    panel.sheet.Touch(0, {250, 900});
    EXPECT_EQ(stick.Value(), 0.75f) << "who took the press gets the drag, wherever it goes";
    EXPECT_TRUE(EventSystem::IsTaken(0));
    // This finger meets no control, so it stays free.
    panel.sheet.Touch(2, {600, 600});
    EXPECT_FALSE(EventSystem::IsTaken(2)) << "for the game";
}

// Writes down what it is told in the order it comes, so one string checks both the calls and their
// order.
struct Watcher : Component, IPressHandler, IHoverHandler, ISelectHandler {
    std::string seen;
    void OnPress(const PointerEvent&) override { seen += "press "; }
    void OnRelease(const PointerEvent& event) override { seen += event.isOver ? "release " : "release outside "; }
    void OnPointerEnter(const PointerEvent&) override { seen += "enter "; }
    void OnPointerExit(const PointerEvent&) override { seen += "exit "; }
    void OnSelect() override { seen += "select "; }
    void OnDeselect() override { seen += "deselect "; }
};
// A handler that fails. Its error is caught on the way, and the test finds it with the name of its
// object behind it.
struct Thrower : Component, IPressHandler {
    void OnPress(const PointerEvent&) override { throw std::runtime_error("no good"); }
};

TEST(EventSystem, GoesToTheNearestHandlerAbove) {
    Panel panel;
    Watcher& watcher = panel.Put<Watcher>("window", {100, 100, 300, 300});
    ui::Image& child = panel.sheet.Put<ui::Image>("child", {50, 50, 100, 100}, &watcher.Owner());
    child.Owner().AddComponent<Thrower>();
    panel.sheet.Frame();
    panel.sheet.Press({350, 350});
    // The release outside still goes to the window, because the press was there. The exit comes
    // before it.
    panel.sheet.Mouse({500, 350});
    panel.sheet.Release();
    EXPECT_EQ(std::exchange(watcher.seen, ""), "enter press exit release outside ");
    panel.sheet.Press({200, 200});
    // The child covers 150 to 250 and takes the press alone. Entering is another matter: it has no
    // handler for that, so the window above it hears of it.
    EXPECT_EQ(std::exchange(watcher.seen, ""), "enter ") << "the child has a handler of its own";
    // The error has to be taken here, or the panel would fail the test at its end.
    EXPECT_EQ(panel.sheet.TakeErrors(), std::vector<std::string>{"no good (child)"});
    panel.sheet.Release();
    EXPECT_TRUE(EventSystem::HitsAt({600, 600}).empty());
    // The hits come front to back, so the child is before the window it lies on.
    ASSERT_EQ(EventSystem::HitsAt({200, 200}).size(), 2u);
    EXPECT_EQ(EventSystem::HitsAt({200, 200})[0].graphic, &child);

    Button& button = watcher.Owner().AddComponent<Button>();
    button.Clicked().Add(&button, [&] { panel.log += "clicked "; });
    EXPECT_TRUE(EventSystem::Click(child.Owner())) << "handed up";
    EXPECT_EQ(panel.Log(), "clicked ");
    watcher.seen.clear();
    EventSystem::Select(&watcher.Owner());
    EventSystem::Select(&watcher.Owner());
    // The watcher is selected when it is destroyed, and selected twice over. The frames that
    // follow must forget it without an error. Its notes are gone with it, so just the selection is
    // asked.
    Destroy(&watcher.Owner());
    panel.sheet.Frame();
    panel.sheet.Frame();
    EXPECT_EQ(panel.Selected(), "");
}

TEST(EventSystem, FrontToBack) {
    Panel panel;
    // Makes a canvas with one image of 100 by 100, both of the same name, so that a hit can be
    // told by it. With a parent the canvas is nested.
    const auto put = [&](const char* name, int order, SceneObject* parent = nullptr) -> ui::Canvas& {
        ui::Canvas& canvas = SceneObject::Create(name, parent).AddComponent<ui::Canvas>();
        canvas.sortingOrder = order;
        canvas.Fit();
        SceneObject::Create(name, &canvas.Owner()).AddComponent<ui::Image>().GetRect().SetSize({100, 100});
        return canvas;
    };
    put("front", 5);
    ui::Canvas& first = put("first", 1);
    put("second", 1);
    put("nested", 1, &first.Owner());
    // One in the world, 10 units before the eye: its middle is in the middle of the screen.
    Camera& camera = tests::Add<Camera>("camera");
    camera.isMain = true;
    ui::Canvas& board = put("board", 9);
    board.mode = ui::Canvas::Mode::World;
    board.Owner().SetPlace({0, 0, 10}, Euler(0, 20, 0));
    // 100 units at this scale make the board one unit wide.
    board.Owner().SetLocalScale(Vec3(0.01f));
    panel.sheet.Frame();
    std::string names;
    for (const EventSystem::Hit& hit : EventSystem::HitsAt({640, 360})) names += hit.graphic->Name() + " ";
    EXPECT_EQ(names, "front nested second first board ");
    // The images on the screen end at 640 + 50 = 690, so they are missed at 700 too.
    EXPECT_EQ(EventSystem::HitsAt({700, 360}).size(), 0u) << "the board is half a unit wide there";
    EXPECT_EQ(EventSystem::HitsAt({665, 360}).back().graphic->Name(), "board");
}

TEST(InputField, Writes) {
    struct Case {
        const char* rule;
        std::function<void(Sheet&)> write;
        std::string text;
    };
    // Builds one keystroke. The modifiers go down before the key and up after it, and the last
    // frame lets the field see them released.
    const auto hit = [](Key key, bool shift = false, bool control = false) {
        return [=](Sheet& sheet) {
            if (shift) Input::FeedKey(Key::LeftShift, true);
            if (control) Input::FeedKey(Key::LeftControl, true);
            sheet.Hit(key);
            Input::FeedKey(Key::LeftShift, false);
            Input::FeedKey(Key::LeftControl, false);
            sheet.Frame();
        };
    };
    const auto type = [](const char* text) {
        return [=](Sheet& sheet) {
            Input::FeedText(text);
            sheet.Frame();
        };
    };
    // The steps are copied into the result, since it runs long after this call has ended.
    const auto all = [](std::vector<std::function<void(Sheet&)>> steps) {
        return [=](Sheet& sheet) {
            for (const auto& step : steps) step(sheet);
        };
    };
    // The field starts with the 11 letters "Fists & Co " and holds 21, so ten of the typed digits
    // fit. Pasting twice would make 22, which is why the last space is missing there. é is two
    // bytes, but one Backspace takes both.
    const Case cases[] = {
        {"at the end", type("é!"), "Fists & Co é!"},
        {"markup is only text", type("<b>"), "Fists & Co <b>"},
        {"a whole letter goes", all({type("é"), hit(Key::Backspace)}), "Fists & Co "},
        {"in the middle", all({hit(Key::Home), type("My ")}), "My Fists & Co "},
        {"a word back", all({hit(Key::LeftArrow, false, true), hit(Key::Delete)}), "Fists & o "},
        {"in place of what is marked", all({hit(Key::A, false, true), type("New")}), "New"},
        {"what was copied",
         all({hit(Key::A, false, true), hit(Key::X, false, true), hit(Key::V, false, true), hit(Key::V, false, true)}),
         "Fists & Co Fists & Co"},
        {"no more than there is room for", type("0123456789012345"), "Fists & Co 0123456789"},
        {"no line breaks", type("a\nb"), "Fists & Co ab"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Panel panel;
        const AddedAssets short21(R"({ "type": "Template", "base": "Text Field",
                                       "components": { "InputField": { "longest": 21 } } })");
        InputField& field = *Assets::Get<Template>("test").Copy(&panel.sheet.canvas).GetComponent<InputField>();
        field.SetText("Fists & Co ");
        panel.sheet.Frame();
        panel.sheet.Click({640, 360});
        ASSERT_TRUE(field.IsEditing());
        // The click sets the cursor somewhere in the text, so End brings it to a known place.
        panel.sheet.Hit(Key::End);
        c.write(panel.sheet);
        EXPECT_EQ(field.Text(), c.text);
    }
}

TEST(InputField, WhatIsNotFinishedIsNoPartOfTheText) {
    Panel panel;
    InputField& field = *Assets::Get<Template>("Text Field").Copy(&panel.sheet.canvas).GetComponent<InputField>();
    field.SetText("éé");
    field.Edit();
    panel.sheet.Frame();
    panel.sheet.Hit(Key::Home);
    // Text still being composed is shown in the label but not yet part of the field, so the label
    // has one letter more.
    Input::FeedComposition("n");
    panel.sheet.Frame();
    const Label& label = *field.GetComponentInChildren<Label>();
    ASSERT_EQ(label.Text(), "néé");
    // Behind the second of three letters that are seen is behind the first one written.
    const Vec2 there = label.GetLayout().PlaceBefore(2) + Vec2(0, 5);
    panel.sheet.Click(Vec2(label.Owner().ToWorld(Vec3(there, 0))));
    Input::FeedText("-");
    panel.sheet.Frame();
    EXPECT_EQ(field.Text(), "é-é");
}

TEST(InputField, FollowsStrokesThatComeTogether) {
    Panel panel;
    const AddedAssets page(R"({ "type": "Template", "base": "Text Field",
                                "components": { "InputField": { "hasLines": true } } })");
    InputField& field = *Assets::Get<Template>("test").Copy(&panel.sheet.canvas).GetComponent<InputField>();
    field.SetText("ab\néé");
    field.Edit();
    panel.sheet.Frame();
    panel.sheet.Hit(Key::Home);
    // The three strokes arrive in one frame and must act in their order. "éé" is written first,
    // and Down goes from behind it to the same spot in the line below, behind its own "éé". With
    // the text taken first and the key after it, the dash would land in the upper line.
    Input::FeedText("éé");
    Input::FeedKey(Key::DownArrow, true);
    Input::FeedText("-");
    panel.sheet.Frame();
    EXPECT_EQ(field.Text(), "ééab\néé-");
}

TEST(InputField, BeginsAndEnds) {
    Panel panel;
    InputField& field = *Assets::Get<Template>("Text Field").Copy(&panel.sheet.canvas).GetComponent<InputField>();
    panel.PutButton("other", {0, 0, 50, 50});
    field.Ended().Add(&field, [&](const std::string& text) { panel.log += "[" + text + "] "; });
    panel.sheet.Run(0.4f);
    panel.sheet.Tap({640, 360});
    EXPECT_TRUE(field.IsEditing());
    Input::FeedText("a w");
    // The letters come from FeedText alone; the key writes nothing by itself and must not press
    // the selected field either.
    panel.sheet.Hit(Key::Space);
    EXPECT_EQ(panel.Selected(), "Text Field") << "while somebody writes, keys move no selection";
    panel.sheet.Hit(Key::Return);
    EXPECT_FALSE(field.IsEditing());
    EXPECT_FALSE(Input::TypingField());
    // The field has stayed selected after Return, so the controller can open it again.
    panel.sheet.Hit(ControllerButton::Action1);
    EXPECT_TRUE(field.IsEditing());
    panel.sheet.Click({20, 20});
    EXPECT_FALSE(field.IsEditing());
    // Leaving by a click ends the typing first and then presses the other button, and the text is
    // handed over at both endings.
    EXPECT_EQ(panel.Log(), "[a w] [a w] other ");

    // A player with a controller must find his way out.
    for (const ControllerButton leaves :
         {ControllerButton::Action1, ControllerButton::Action2, ControllerButton::PadDown}) {
        field.Select();
        panel.sheet.Run(0.4f);
        panel.sheet.Hit(ControllerButton::Action1);
        ASSERT_TRUE(field.IsEditing());
        panel.sheet.Hit(leaves);
        EXPECT_FALSE(field.IsEditing());
    }
    // PadDown comes last in the loop. It must not just end the typing but also move on to the
    // button below.
    EXPECT_EQ(panel.Selected(), "other");
}

TEST(InputField, WhatEndsTheTypingClosesNoWindow) {
    Panel panel;
    InputField& field = *Assets::Get<Template>("Text Field").Copy(&panel.sheet.canvas).GetComponent<InputField>();
    // CloseKey clicks its button on Escape or Action2, the same strokes that end the typing.
    panel.PutButton("close", {0, 0, 50, 50}).Owner().AddComponent<CloseKey>();
    const std::function<void()> leaves[] = {[&] { panel.sheet.Hit(Key::Escape); },
                                            [&] { panel.sheet.Hit(ControllerButton::Action2); }};
    for (const auto& leave : leaves) {
        field.Select();
        field.Edit();
        panel.sheet.Frame();
        // The first stroke is used up by the field. The button gets the second one, when nobody is
        // writing any more.
        leave();
        EXPECT_FALSE(field.IsEditing());
        EXPECT_EQ(panel.Log(), "");
        leave();
        EXPECT_EQ(panel.Log(), "close ");
    }
}

}  // namespace
