/*
 * Checks how soon a press counts on something that has just appeared under a mouse, finger, key or
 * controller. A test puts pictures with a Button or Fist on a tests::Sheet, lets time pass with
 * Run or Frame, presses, and compares what was heard with what it expects. The times between
 * appearing, earlier presses and the counted press decide the outcome, so changing one means
 * working out the case again. Costly, on a button or on its parent, asks for a longer wait.
 */
#include "engine/ui/hand.h"

#include <gtest/gtest.h>

#include "engine/ui/button.h"
#include "engine/ui/close_key.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "tests/engine/ui/sheet.h"

using namespace engine;

namespace {

// BACK is pressed, and where it was is MAIN MENU.
class Screens {
public:
    // Both buttons get the same rectangle, so a mouse or finger at one point meets whichever is
    // active. The two seconds at the end let Back rest, so that Hammer's first press counts. The
    // handlers hold `this`, so a Screens must stay where it was made.
    Screens() {
        Button& back = Put<Button>("Back");
        _leave = &Put<Button>("Main Menu");
        _leave->Owner().SetActive(false);
        back.Clicked().Add(&back, [this, &back] {
            back.Owner().SetActive(false);
            _leave->Owner().SetActive(true);
            // Keys and the controller aim at no point, so the selection has to pass to the new
            // button too.
            EventSystem::Select(&_leave->Owner());
        });
        _leave->Clicked().Add(_leave, [this] { _pressedAt = Time::UnscaledNow(); });
        back.Select();
        _sheet.Run(2);
    }
    template <class T>
    T& Put(const std::string& name) {
        return _sheet.Put<ui::Image>(name, {100, 100, 200, 80}).Owner().AddComponent<T>();
    }
    void MakeCostly() { _leave->Owner().AddComponent<Costly>(); }
    // After how many seconds the second button hears somebody who presses every so often; never: -1.
    float Hammer(const std::function<void(tests::Sheet&)>& press, float every) {
        // Press n begins at (n - 1) * every seconds, because Run gets only what the press itself
        // left over: with 0.35 and a tap of 0.08 it waits 0.27. The loop gives up before 6
        // seconds, and the -1 then fails the lower limit in the test.
        const double begin = Time::UnscaledNow();
        for (int presses = 1; !_pressedAt && presses * every < 6; ++presses) {
            press(_sheet);
            _sheet.Run(every - static_cast<float>(Time::UnscaledNow() - begin - (presses - 1) * every));
        }
        return _pressedAt ? static_cast<float>(*_pressedAt - begin) : -1;
    }

private:
    tests::Sheet _sheet;
    Button* _leave = nullptr;
    std::optional<double> _pressedAt;
};

constexpr Vec2 there{200, 140};
constexpr float tap = 0.08f;  // until he lets go

class Fist : public Component, public IPressHandler {
    DESIGNED(Fist)
public:
    void OnPress(const PointerEvent&) override { ++strikes; }
    int strikes = 0;
};

}  // namespace

TEST(Hand, PressesWhatHasJustComeOnceItHasRestedOrSeenIt) {
    const struct {
        const char* device;
        std::function<void(tests::Sheet&)> press;
    } devices[] = {{"keys", [](tests::Sheet& sheet) { sheet.Hit(Key::Return); }},
                   {"controller", [](tests::Sheet& sheet) { sheet.Hit(ControllerButton::Action1); }},
                   {"mouse",
                    [](tests::Sheet& sheet) {
                        sheet.Press(there);
                        sheet.Run(tap);
                        sheet.Release();
                    }},
                   {"finger", [](tests::Sheet& sheet) {
                        sheet.Touch(0, there);
                        sheet.Run(tap);
                        sheet.Touch(0, there, false);
                    }}};
    const struct {
        const char* rule;
        float every;
        bool isCostly;
        // Presses fall on multiples of `every`, counted from the one on Back, and 2 * tap leaves
        // room for devices that let go later. So 0.35 means the second press. Hammering at 0.15 is
        // first heard between the sixth press, at 0.75, and the ninth, at 1.2. The costly button
        // pressed at 0.35 hears the seventh or eighth, at 2.1 or 2.45.
        float least, most;
    } cases[] = {{"who presses calmly is heard at once", 0.35f, false, 0.35f, 0.35f + 2 * tap},
                 {"who hammers has to see it first", 0.15f, false, 0.75f, 1.3f},
                 {"what costs more wants a longer rest", 0.65f, true, 0.65f, 0.65f + 2 * tap},
                 {"nobody is locked out of it", 0.35f, true, 1.9f, 2.6f}};
    for (const auto& device : devices)
        for (const auto& c : cases) {
            SCOPED_TRACE(std::string(device.device) + ": " + c.rule);
            Screens screens;
            Input::PlugController(0);
            if (c.isCostly) screens.MakeCostly();
            const float heard = screens.Hammer(device.press, c.every);
            EXPECT_GE(heard, c.least);
            EXPECT_LE(heard, c.most);
        }
}

// Here the mouse or the selection goes to the button, instead of the button coming to them, and so
// a press counts though the button is hardly a frame old.
TEST(Hand, PressesAtOnceWhereItHasGoneByItself) {
    tests::Sheet sheet;
    int presses = 0;
    const auto put = [&](const char* name, Rect place) -> Button& {
        Button& button = sheet.Put<ui::Image>(name, place).Owner().AddComponent<Button>();
        button.Clicked().Add(&button, [&] { ++presses; });
        return button;
    };
    sheet.Run(1);
    for (const bool byMouse : {true, false}) {
        presses = 0;
        Button &first = put("first", {100, 100, 200, 80}), &second = put("second", {500, 100, 200, 80});
        if (!byMouse) first.Select();
        sheet.Frame();
        if (byMouse) {
            sheet.Mouse({600, 140});
            sheet.Click({600, 140});
        } else {
            sheet.Hit(Key::RightArrow);
            sheet.Hit(Key::Return);
        }
        EXPECT_EQ(presses, 1) << "he knows the way";
        sheet.Hit(Key::Return);
        EXPECT_EQ(presses, 2) << "as often as he likes";
        // The next round uses the same places, so both buttons have to be gone by then.
        Destroy(&first.Owner());
        Destroy(&second.Owner());
        sheet.Run(1);
    }
}

TEST(Hand, StrikesAtOnceWhereAFistHasCome) {
    tests::Sheet sheet([](Types& types) { types.Add<Fist>(); });
    // This tap meets nothing and comes just before the fist, in the same place. It must not make
    // the next tap, one frame later, wait.
    sheet.Tap(there);
    const Fist& fist = sheet.Put<ui::Image>("fist", {100, 100, 200, 80}).Owner().AddComponent<Fist>();
    sheet.Frame();
    sheet.Tap(there);
    EXPECT_EQ(fist.strikes, 1) << "cards have closed, and the fight goes on";
}

TEST(Hand, HasSeenWhatWasThereBeforeAlsoWhereNoFingerWas) {
    tests::Sheet sheet;
    std::string log;
    const auto put = [&](const std::string& name, Rect place) -> Button& {
        Button& button = sheet.Put<ui::Image>(name, place).Owner().AddComponent<Button>();
        // Takes a copy of `name`, because the parameter refers to a temporary string that is gone
        // when the button is pressed.
        button.Clicked().Add(&button, [&log, name] { log += name + " "; });
        return button;
    };
    Button& left = put("left", {100, 100, 200, 80});
    left.Clicked().Add(&left, [&] { put("another left", {100, 100, 200, 80}); });
    put("middle", {500, 100, 200, 80});
    // When middle is tapped it is about half a second old, which is enough though the finger has
    // only been at left. Right is 0.1 seconds old at its first tap, which is lost, and about 0.5
    // at its second.
    sheet.Run(0.4f);
    sheet.Tap(there);
    sheet.Run(0.1f);
    sheet.Tap({600, 140});
    put("right", {900, 100, 200, 80});
    sheet.Run(0.1f);
    sheet.Tap({1000, 140});
    EXPECT_EQ(log, "left middle ");
    sheet.Run(0.4f);
    sheet.Tap({1000, 140});
    EXPECT_EQ(log, "left middle right ");
}

TEST(Hand, HasNotReadAQuestionBesideWhichItHammers) {
    tests::Sheet sheet;
    sheet.Tap(there);
    Button& no = sheet.Put<ui::Image>("no", {500, 100, 200, 80}).Owner().AddComponent<Button>();
    no.Owner().AddComponent<Costly>();
    int refusals = 0;
    no.Clicked().Add(&no, [&] { ++refusals; });
    // The last blow lands on a button that has been there for 1.4 seconds, more than the 0.65 that
    // a costly one needs after a single press. The blows beside it, 0.2 seconds apart, keep it
    // from counting.
    for (int blow = 0; blow < 7; ++blow) {
        sheet.Run(0.2f);
        sheet.Tap(blow < 6 ? there : Vec2(600, 140));  // the other thumb
    }
    EXPECT_EQ(refusals, 0);
}

TEST(Hand, HasReadWhatItsMouseHasGoneTo) {
    for (const bool isMouse : {true, false}) {
        SCOPED_TRACE(isMouse);
        tests::Sheet sheet;
        SceneObject& question = sheet.Put<ui::Image>("question", {0, 0, 1000, 700}).Owner();
        // Costly sits on the question and not on the button, so what is above a button matters
        // too.
        question.AddComponent<Costly>();
        int payments = 0;
        Button& pay = sheet.Put<ui::Image>("pay", {100, 100, 200, 80}, &question).Owner().AddComponent<Button>();
        pay.Clicked().Add(&pay, [&] { ++payments; });
        question.SetActive(false);
        sheet.Mouse({600, 140});
        sheet.Run(2);
        if (!isMouse) sheet.Tap({600, 400});  // he fights
        question.SetActive(true);
        // The press comes 0.35 seconds after the question in both rounds. The mouse went to the
        // button 0.15 seconds before and is heard; the finger, which tapped just before the
        // question came, is not.
        sheet.Run(0.2f);
        if (isMouse) sheet.Mouse(there);
        sheet.Run(0.15f);
        isMouse ? sheet.Click(there) : sheet.Tap(there);
        EXPECT_EQ(payments, isMouse);
    }
}

TEST(Hand, ReadsWhatCostsMoreAsItGoesThereUnlessItFights) {
    // Some rows differ in one thing only. The first and "he struck" differ in Button or Fist under
    // the first tap: 1 against 0. "He struck" and "the fight is over" differ in the pause, 0.1
    // against 1. Where a tap comes too early, a 1 also says that not both were heard.
    const struct {
        const char* before;
        bool isButton;
        float pause;
        Vec2 payment;
        int payments;
        bool isTooEarly = false;  // with a tap before that one
    } cases[] = {{"he chose it", true, 0.1f, {600, 140}, 1},
                 {"he chose it, and can hardly wait", true, 0.1f, {600, 140}, 1, true},
                 {"he can hardly wait, and has not chosen anything", false, 1, {600, 140}, 1, true},
                 {"he struck, and strikes on", false, 0.1f, {600, 140}, 0, true},
                 {"he presses three times", true, 0.1f, there, 0, true},
                 {"he pressed twice", true, 0.1f, there, 0},
                 {"he struck", false, 0.1f, {600, 140}, 0},
                 {"the fight is over", false, 1, {600, 140}, 1},
                 {"it came to where he rests", false, 1, there, 1}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.before);
        tests::Sheet sheet([](Types& types) { types.Add<Fist>(); });
        SceneObject& thing = sheet.Put<ui::Image>("thing", {100, 100, 200, 80}).Owner();
        c.isButton ? static_cast<void>(thing.AddComponent<Button>()) : static_cast<void>(thing.AddComponent<Fist>());
        const Rect place{c.payment.x - 100, c.payment.y - 40, 200, 80};
        Button& pay = sheet.Put<ui::Image>("pay", place).Owner().AddComponent<Button>();
        pay.Owner().AddComponent<Costly>();
        int payments = 0;
        pay.Clicked().Add(&pay, [&] { ++payments; });
        pay.Owner().SetActive(false);
        sheet.Run(1);
        sheet.Tap(there);
        sheet.Run(c.pause);
        pay.Owner().SetActive(true);
        if (c.isTooEarly) {
            sheet.Run(0.1f);
            sheet.Tap(c.payment);
        }
        // The counted tap comes 0.32 seconds after pay appears, or about 0.42 where an early one
        // went before.
        sheet.Run(0.32f);
        sheet.Tap(c.payment);
        EXPECT_EQ(payments, c.payments);
    }
}

TEST(Hand, PressesAtOnceWhatTheWheelHasBroughtThere) {
    tests::Sheet sheet;
    ScrollView& view = sheet.Put<ScrollView>("view", {100, 100, 200, 300});
    view.content = sheet.Put<RectTransform>("content", {0, 0, 200, 600}, &view.Owner());
    std::string log;
    for (const char* const name : {"lower", "upper"}) {
        // The string makes this a comparison of text and not of addresses.
        const float y = name == std::string("lower") ? 0 : 300;
        Button& button =
            sheet.Put<ui::Image>(name, {0, y, 200, 300}, &view.content->Owner()).Owner().AddComponent<Button>();
        button.Clicked().Add(&button, [&log, name] { log += name; });
    }
    view.SetNormalizedPosition({0, 1});
    sheet.Mouse({200, 250});
    sheet.Run(1);
    Input::FeedWheel(-5);
    sheet.Run(0.1f);
    sheet.Click({200, 250});
    EXPECT_EQ(log, "lower");
}

// Cards can't be pressed as long as they are dealt.
TEST(Hand, HasSeenWhatIsSwitchedOnAgain) {
    tests::Sheet sheet;
    int presses = 0;
    Button& card = sheet.Put<ui::Image>("card", {500, 100, 200, 80}).Owner().AddComponent<Button>();
    card.Clicked().Add(&card, [&] { ++presses; });
    // Only the Button is switched off. Its object stays active, so the card has been in view for a
    // second by the time it can be pressed.
    card.SetEnabled(false);
    sheet.Run(1);
    card.SetEnabled(true);
    sheet.Run(0.1f);
    sheet.Tap({600, 140});
    EXPECT_EQ(presses, 1);
}

TEST(Hand, ClosesTwoWindowsAtOnceUnlessTheSecondIsCostly) {
    for (const bool isCostly : {false, true}) {
        SCOPED_TRACE(isCostly);
        tests::Sheet sheet;
        int closed = 0;
        for (int i = 0; i < 2; ++i) {  // one on the other
            SceneObject& window = sheet.Put<ui::Image>("window", {0, 0, 1000, 700}).Owner();
            // The first window lies beneath, so it is the second to close. The time it spent
            // covered does not count as having been seen.
            if (isCostly && i == 0) window.AddComponent<Costly>();
            SceneObject& close = sheet.Put<ui::Image>("close", {100, 100, 200, 80}, &window).Owner();
            close.AddComponent<CloseKey>();
            close.AddComponent<Button>().Clicked().Add(&close, [&window, &closed] {
                window.SetActive(false);
                ++closed;
            });
        }
        sheet.Run(1);
        for (int press = 0; press < 2; ++press) {
            sheet.Hit(Key::Escape);
            sheet.Run(0.1f);
        }
        EXPECT_EQ(closed, isCostly ? 1 : 2);
        // In the costly round the next Escape comes 0.7 seconds after the one that was ignored,
        // and closes the window. In the other round both are closed already and the count stays 2.
        sheet.Run(0.6f);
        sheet.Hit(Key::Escape);
        EXPECT_EQ(closed, 2);
    }
}
