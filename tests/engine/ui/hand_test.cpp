#include "engine/ui/hand.h"

#include <gtest/gtest.h>

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "tests/engine/ui/sheet.h"

using namespace engine;

namespace {

// BACK is pressed, and where it was is MAIN MENU.
class Screens {
public:
    Screens() {
        Button& back = Put<Button>("Back");
        _leave = &Put<Button>("Main Menu");
        _leave->Owner().SetActive(false);
        back.Clicked().Add(&back, [this, &back] {
            back.Owner().SetActive(false);
            _leave->Owner().SetActive(true);
            EventSystem::Select(&_leave->Owner());
        });
        _leave->Clicked().Add(_leave, [this] { _presses.push_back(_time); });
        back.Select();
        Pause(2);
    }
    template <class T>
    T& Put(const std::string& name) {
        return _sheet.Put<ui::Image>(name, {100, 100, 200, 80}).Owner().AddComponent<T>();
    }
    void MakeCostly() { _leave->Owner().AddComponent<Costly>(); }
    void Pause(float seconds) {
        _sheet.Run(seconds);
        _time += seconds;
    }
    // After how many seconds the second button hears somebody who presses every so often; never: -1.
    float Hammer(const std::function<void(tests::Sheet&)>& press, float every) {
        _time = 0;
        while (_presses.empty() && _time < 6) {
            press(_sheet);
            Pause(every);
        }
        return _presses.empty() ? -1 : _presses.front();
    }

private:
    tests::Sheet _sheet;
    Button* _leave = nullptr;
    std::vector<float> _presses;
    float _time = 0;
};

constexpr Vec2 there{200, 140};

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
                   {"mouse", [](tests::Sheet& sheet) { sheet.Click(there); }},
                   {"finger", [](tests::Sheet& sheet) { sheet.Tap(there); }}};
    const struct {
        const char* rule;
        float every;
        bool isCostly;
        float least, most;
    } cases[] = {{"who presses calmly is heard at once", 0.35f, false, 0.35f, 0.4f},
                 {"who hammers has to see it first", 0.1f, false, 0.75f, 1.2f},
                 {"what costs more wants a longer rest", 0.65f, true, 0.65f, 0.7f},
                 {"nobody is locked out of it", 0.35f, true, 1.9f, 2.5f}};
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
        Destroy(&first.Owner());
        Destroy(&second.Owner());
        sheet.Run(1);
    }
}

TEST(Hand, StrikesAtOnceWhereAFistHasCome) {
    tests::Sheet sheet([](Types& types) { types.Add<Fist>(); });
    sheet.Tap(there);
    const Fist& fist = sheet.Put<ui::Image>("fist", {100, 100, 200, 80}).Owner().AddComponent<Fist>();
    sheet.Frame();
    sheet.Tap(there);
    EXPECT_EQ(fist.strikes, 1) << "cards have closed, and the fight goes on";
}

TEST(Hand, HasSeenWhatWasThereBeforeAlsoWhereNoFingerWas) {
    tests::Sheet sheet;
    std::string log;
    const auto put = [&](const std::string& name, Rect place) {
        Button& button = sheet.Put<ui::Image>(name, place).Owner().AddComponent<Button>();
        button.Clicked().Add(&button, [&log, name] { log += name + " "; });
    };
    put("left", {100, 100, 200, 80});
    put("middle", {500, 100, 200, 80});
    sheet.Run(1);
    sheet.Tap(there);
    sheet.Tap({600, 140});
    put("right", {900, 100, 200, 80});
    sheet.Run(0.1f);
    sheet.Tap({1000, 140});
    EXPECT_EQ(log, "left middle ");
    sheet.Run(0.4f);
    sheet.Tap({1000, 140});
    EXPECT_EQ(log, "left middle right ");
}
