// What a player reads on the screen, and what he has in his hands.
#pragma once

#include <regex>

#include "game/ui/hud/key_hints.h"
#include "tests/game/app/pictures.h"
#include "tests/game/app/way_up.h"

namespace tests {

// Reads the labels on the screen into strings and turns the names of keys back into input, so that
// a script can do what the screen asks. Requests yields key names; Hands looks them up for a
// keyboard, a controller, a mouse or fingers and feeds the engine. Hands remembers what is held
// and feeds only changes, so whoever steers has to call Steer again as the way changes, and Rest
// to let go.
inline std::string WrittenOn(const engine::SceneObject& thing) {
    std::string all;
    for (const engine::Label* const label : thing.GetComponentsInChildren<engine::Label>())
        if (label->Owner().IsActiveInHierarchy() && !label->Text().empty())
            all += (all.empty() ? "" : " ") + label->Text();
    static const std::regex clock("[0-9]+:[0-9:]+");  // goes on by itself
    // Makes texts read at different moments compare equal: "Ends in 1:05" and "Ends in 1:04" both
    // become "Ends in --:--".
    return std::regex_replace(all, clock, "--:--");
}
inline std::string Says(const engine::SceneObject& button) {  // else its picture has to tell
    const std::string written = WrittenOn(button);
    return written.empty() ? button.GetName() : written;
}
// Finds the words anywhere in a label, with upper and lower case as given. The label must be
// active, but may be off the screen or covered.
inline bool IsWritten(const std::string& words) {
    const std::vector<engine::Label*> all = engine::Scenes::FindAll<engine::Label>();
    return std::any_of(all.begin(), all.end(), [&](const engine::Label* label) {
        return label->Owner().IsActiveInHierarchy() && label->Text().find(words) != std::string::npos;
    });
}

// What the screen asks for: 'Press "E" to enter the elevator', the yellow key in 'E  DRINK', 'HOLD F', 'Q and E turn
// the pages', or 'TAP TO CONTINUE'.
struct Request {
    const engine::Label* words;
    std::string key;  // none: they want to be tapped
};
inline std::vector<Request> Requests() {
    // The whole text has to match, so a label that begins otherwise is no request. The groups are:
    // 1 the key after press or hold, 2 the yellow key, 3 and 4 the pair that turns pages.
    static const std::regex request(
        "(?:[Pp]ress|PRESS|HOLD) \"?([A-Z]+)\\b.*|<color=#FFD23F>([^<, ]+).*|([A-Z]+) and ([A-Z]+) turn .*"
        "|(?:TAP|Tap) .*");
    std::vector<Request> all;
    for (const engine::Label* const label : engine::Scenes::FindAll<engine::Label>()) {
        std::smatch found;
        if (!label->Owner().IsActiveInHierarchy() || !std::regex_match(label->Text(), found, request)) continue;
        // At most one of the first three groups matches and the others are empty, so joining them
        // gives the key. "TAP TO CONTINUE" matches none and leaves it empty.
        all.push_back({label, found[1].str() + found[2].str() + found[3].str()});
        // 'Q and E turn the pages' gives Q once and E three times, so a choice at random among
        // them turns on in three cases of four.
        if (found[4].matched) all.insert(all.end(), 3, {label, found[4].str()});  // he turns on more often than back
    }
    return all;
}

// Keys and buttons go by what is printed on them.
class Hands {
public:
    enum Kind { Keys, Controller, Mouse, Fingers };
    struct Table {
        std::string left, right, up, down, jump, strike, pause;  // as the README has them
        std::string take, back;                                  // on a screen
    };

    static Kind KindOf(const std::string& name) {
        // Any other name, an empty one too, means the keyboard.
        return name == "controller" ? Controller : name == "mouse" ? Mouse : name == "fingers" ? Fingers : Keys;
    }
    Hands(Kind kind, int player) : kind(kind), player(player), table(TableOf(kind, player)) {
        if (kind == Controller) engine::Input::PlugController(player);
        // This changes the mode of the whole game, not only of this player.
        if (kind == Fingers) game::DevicePlatform::SetIsDesktopMode(false);
    }

    const Kind kind;
    const int player;
    const Table table;

    bool CanPoint() const { return kind == Mouse || kind == Fingers; }
    void Point(engine::Vec2 place, bool isDown) const {
        // Finger 0 is also the thumb on the stick in UseThumbs, so pointing while steering would
        // drag the same finger about.
        if (kind == Fingers) return engine::Input::FeedTouch(0, place, isDown);
        // The mouse moves first, so that the button goes down or up at the new place.
        engine::Input::FeedMouse(place);
        engine::Input::FeedMouseButton(0, isDown);
    }

    // The keycaps on a screen that he shares, by what they are for. The first player's are on the left. A break shows
    // none, but by then they have learnt them.
    std::map<std::string, std::string> Keycaps() const {
        std::map<std::string, std::string> caps;
        const float middle = static_cast<float>(engine::Screen::Size().x) / 2;
        for (const game::KeyHints* const panel : engine::Scenes::FindAll<game::KeyHints>())
            if ((MiddleOf(panel->Owner()).x > middle) == (player > 0))
                for (const engine::SceneObject* const cap : panel->Owner().Children())
                    if (cap->IsActiveInHierarchy() && cap->LossyScale().x > 0 && cap->FindChild("Letter"))
                        caps[cap->GetName()] = WrittenOn(*cap);
        // "Take" tells whether the panel was found; without it the other caps are dropped for the
        // table. There the keyboard takes with the strike key, which for the second player is I,
        // not the RETURN he uses on screens.
        if (caps.contains("Take")) return caps;
        return {{"Left", table.left},
                {"Right", table.right},
                {"Up", table.up},
                {"Down", table.down},
                {"Take", kind == Controller ? table.take : table.strike}};
    }

    bool Has(const std::string& key) const {
        // The arrows of a controller are not among its buttons, so this denies them although Hold
        // accepts them as the stick.
        return kind == Controller ? Buttons().contains(key) : Keyboard().contains(key);
    }
    void Hold(const std::string& key, bool on) {
        if (on == _held.contains(key) || kind == Fingers) return;
        // _held has to change before the feeding, because FeedController works out the stick from
        // it.
        if (on)
            _held.insert(key);
        else
            _held.erase(key);
        // A name that the keyboard lacks throws here, so ask Has first about a key read from the
        // screen.
        kind == Controller ? FeedController(key, on) : engine::Input::FeedKey(Keyboard().at(key), on);
    }
    void Rest() {
        Steer({});
        // Goes through a copy, since Hold erases from _held, which would invalidate both the loop
        // and the key passed by reference.
        for (const std::string& key : std::set(_held)) Hold(key, false);
    }
    void Steer(const Steering& way) {
        if (kind == Fingers) return UseThumbs(way);
        Hold(table.left, way.side < 0);
        Hold(table.right, way.side > 0);
        Hold(table.down, way.up < 0);
        // On a keyboard jump and up are one key, so both wishes go into a single call; a separate
        // one for jump would undo the other within the same frame.
        Hold(table.up, way.up > 0 || (way.jumps && table.jump == table.up));
        if (table.jump != table.up) Hold(table.jump, way.jumps);
        Hold(table.strike, way.strikes);
    }

    // The keys that may lead there, the likeliest first.
    std::array<std::string, 4> KeysTowards(engine::Vec2 way) const {
        // For (3, 1) the first player gets D, W, S, A: along the longer side first, straight back
        // last. For (1, 3) it is W, D, A, S. Equal lengths count as upright.
        const bool isRight = way.x > 0, isUp = way.y > 0;
        const std::string &across = isRight ? table.right : table.left, &back = isRight ? table.left : table.right,
                          &on = isUp ? table.up : table.down, &off = isUp ? table.down : table.up;
        if (std::fabs(way.x) > std::fabs(way.y)) return {across, on, off, back};
        return {on, across, back, off};
    }

private:
    // The values are in the order of Table's fields, which are all strings, so a swapped pair
    // would still compile.
    static Table TableOf(Kind kind, int player) {
        if (kind == Controller) return {"←", "→", "↑", "↓", "A", "X", "START", "A", "B"};
        if (player > 0) return {"←", "→", "↑", "↓", "↑", "I", "ESCAPE", "RETURN", "ESCAPE"};
        return {"A", "D", "W", "S", "W", "SPACE", "ESCAPE", "SPACE", "ESCAPE"};
    }
    void FeedController(const std::string& key, bool on) const {
        if (const auto found = Buttons().find(key); found != Buttons().end())
            return engine::Input::FeedController(player, found->second, on);
        // Opposite arrows held together cancel out. The stick is always fed as a whole, so letting
        // go of → while ↑ is held leaves (0, 1).
        const auto way = [&](const char* to, const char* fro) {
            return static_cast<float>(_held.contains(to)) - static_cast<float>(_held.contains(fro));
        };
        engine::Input::FeedController(player, engine::ControllerStick::Left, {way("→", "←"), way("↑", "↓")});
    }
    static const std::map<std::string, engine::ControllerButton>& Buttons() {
        using engine::ControllerButton;
        static const std::map<std::string, ControllerButton> buttons{
            {"A", ControllerButton::Action1},       {"B", ControllerButton::Action2},
            {"X", ControllerButton::Action3},       {"Y", ControllerButton::Action4},
            {"LB", ControllerButton::LeftShoulder}, {"RB", ControllerButton::RightShoulder},
            {"START", ControllerButton::Start}};
        return buttons;
    }
    static const std::map<std::string, engine::Key>& Keyboard() {
        using engine::Key;
        static const std::map<std::string, Key> keys = [] {
            std::map<std::string, Key> all{{"←", Key::LeftArrow},  {"→", Key::RightArrow}, {"↑", Key::UpArrow},
                                           {"↓", Key::DownArrow},  {"SPACE", Key::Space},  {"RETURN", Key::Return},
                                           {"ESCAPE", Key::Escape}};
            for (char letter = 'A'; letter <= 'Z'; ++letter)
                all[std::string(1, letter)] = static_cast<Key>(static_cast<int>(Key::A) + letter - 'A');
            return all;
        }();
        return keys;
    }

    // One on the stick, never quite still, and one that taps the fist.
    void UseThumbs(const Steering& way) {
        // At a height of 720 the thumb swings between 64.8 and 66.2 pixels from where it came
        // down, so its place differs from one frame to the next.
        const float reach = (engine::Time::Frame() % 2 ? 0.09f : 0.092f) * static_cast<float>(engine::Screen::Size().y);
        const engine::Vec2 side(way.side, way.jumps ? 1 : way.up);
        Touch(0, "Stick", side != engine::Vec2(0), side * reach);
        Touch(1, "Button attack", way.strikes);
    }
    void Touch(size_t thumb, const char* what, bool isDown, engine::Vec2 pull = {0, 0}) {
        Thumb& one = _thumbs[thumb];
        constexpr int untilItTires = 150;  // it may have come down before there was a stick
        // After 150 calls the thumb is lifted once and its count returns to 0; the next call that
        // wants it down looks for the control anew.
        isDown = isDown && one.frames < untilItTires;
        // Looked up only on landing, and kept until the thumb lifts. Find throws if nothing has
        // that name.
        if (isDown && one.frames == 0) one.place = MiddleOf(Played::Find(what));
        constexpr int untilItPulls = 4;
        // Calls 0 to 3 stay where the thumb landed, and the pull begins with the next, so the
        // press comes before the drag. A lifted thumb is fed once more, as up, and then not at
        // all.
        if (isDown || one.frames > 0)
            engine::Input::FeedTouch(static_cast<int>(thumb), one.frames < untilItPulls ? one.place : one.place + pull,
                                     isDown);
        one.frames = isDown ? one.frames + 1 : 0;
    }

    struct Thumb {
        engine::Vec2 place{0, 0};  // where it came down
        int frames = 0;            // since then
    };
    // The index is the number of the touch: 0 on the stick, 1 on the fist.
    std::array<Thumb, 2> _thumbs;
    // Stays empty for fingers, whose state is in _thumbs.
    std::set<std::string> _held;
};

}  // namespace tests
