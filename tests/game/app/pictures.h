// Pictures of what is on the screen, in the shapes of screen that players have: phones with a notch and a bar to go
// home, too. What one can tell without looking at them is printed: what such a bar or a notch hides, what crosses or
// leaves its place, what is too small to read, what keys do not reach.
//     FILM_SHAPE=e        only this one of ScreenShapes; films show the first when none is named
//     FILM_TOUCH=1        as somebody sees it who plays by finger
#pragma once

#include <deque>

#include "engine/render/graphics.h"
#include "engine/ui/canvas.h"
#include "engine/ui/fade_group.h"
#include "engine/ui/label.h"
#include "engine/ui/mask.h"
#include "engine/ui/scroll_view.h"
#include "engine/window/screen.h"
#include "game/foundation/device_platform.h"
#include "game/progression/move_ui_placement.h"
#include "tests/game/app/played.h"

namespace tests {

// Puts a running game through a list of screen shapes, saves a capture in each and prints what can
// be told without looking at it. TakePictures sets a shape, lets a few frames pass, runs the
// caller's step, and then asks ScreenFaults about labels and controls and OutOfReach about keys.
// Nearly all of it measures through OnScreen, which turns a rectangle on a canvas into pixels.
// Size and safe area are shared state of engine::Screen, so frames have to run after a change
// before a measurement means anything.
struct ScreenShape {
    const char* mark;
    engine::Vec2Int size;
    engine::Rect safe;

    void Show() const {
        engine::Screen::SetSize(size);
        engine::Screen::SetSafeArea(safe);
    }
};
// Each safe area is x, y, width and height in pixels: in "e" it runs from 70 to 70 + 2210 = 2280
// of 2400, which leaves 120 at the far end. The first entry matters: ShapeOfFilm falls back on it,
// and TakePictures returns to it when it is done.
inline constexpr ScreenShape ScreenShapes[] = {
    {"a", {1280, 720}, {0, 0, 1280, 720}},    {"b", {2400, 1080}, {110, 50, 2180, 1030}},
    {"c", {1024, 768}, {0, 0, 1024, 768}},    {"d", {1080, 1920}, {0, 0, 1080, 1830}},
    {"e", {1080, 2400}, {0, 70, 1080, 2210}}, {"f", {1080, 2520}, {0, 0, 1080, 2520}}};

inline const ScreenShape& ShapeOfFilm() {
    const std::string asked = Asked("FILM_SHAPE");
    const auto found = std::find_if(std::begin(ScreenShapes), std::end(ScreenShapes),
                                    [&](const ScreenShape& shape) { return shape.mark == asked; });
    // A mark that no shape has gives the first shape too, whereas TakePictures skips every shape
    // for such a mark.
    return found == std::end(ScreenShapes) ? ScreenShapes[0] : *found;
}

// What a player sees of a rectangle on a canvas, in pixels.
inline engine::Rect OnScreen(const engine::RectTransform& rect, const engine::Rect& part) {
    const engine::ui::Canvas* const canvas = rect.GetComponentInParents<engine::ui::Canvas>();
    const engine::Camera* const camera = canvas ? canvas->GetCamera() : nullptr;
    // Begins inside out, so that the first corner replaces both. All four corners are taken
    // because a turned rectangle or a camera can make any of them the outermost; the result is the
    // upright box around them.
    engine::Vec2 least(1e9f), most(-1e9f);
    for (const engine::Vec2& corner : {engine::Vec2(part.x, part.y), engine::Vec2(part.XMax(), part.y),
                                       engine::Vec2(part.x, part.YMax()), engine::Vec2(part.XMax(), part.YMax())}) {
        const engine::Vec3 place = rect.Owner().ToWorld(engine::Vec3(corner, 0));
        // Without a camera the world position is itself taken as pixels.
        const engine::Vec2 pixel(camera ? camera->WorldToScreen(place) : place);
        least = glm::min(least, pixel);
        most = glm::max(most, pixel);
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

// The thing must have a RectTransform: it is dereferenced unchecked, which is why IsWithinReach
// looks for one first.
inline engine::Vec2 MiddleOf(const engine::SceneObject& thing) {
    const engine::RectTransform& rect = *thing.GetComponent<engine::RectTransform>();
    return OnScreen(rect, rect.LocalRect()).Centre();
}

// Whether a finger in its middle meets it.
inline bool IsWithinReach(const engine::SceneObject& thing) {
    if (!thing.IsActiveInHierarchy() || !thing.GetComponent<engine::RectTransform>()) return false;
    // Only the middle is tried. The first graphic hit there must belong to the thing's own branch,
    // so a button with a panel over its middle is out of reach even if its edges show.
    const engine::Vec2 middle = MiddleOf(thing), screen(engine::Screen::Size());
    const std::vector<engine::EventSystem::Hit> hits = engine::EventSystem::HitsAt(middle);
    return engine::Rect(0, 0, screen.x, screen.y).Contains(middle) && !hits.empty() &&
           hits.front().graphic->Owner().IsBelow(thing);
}
inline bool CanBeTapped(const engine::Control& control) {
    return control.IsInteractable() && IsWithinReach(control.Owner());
}

// What can be pressed: controls of one kind, and a new move that looks for its place.
template <class Kind>
std::vector<engine::SceneObject*> WithinReach() {
    std::vector<engine::SceneObject*> things;
    for (const Kind* const control : engine::Scenes::FindAll<Kind>())
        if (control->IsEnabled() && CanBeTapped(*control)) things.push_back(&control->Owner());
    // Such a card is added whatever Kind is, so asking for two kinds returns it both times.
    for (const game::MoveUIPlacement* const card : engine::Scenes::FindAll<game::MoveUIPlacement>())
        if (IsWithinReach(card->Owner())) things.push_back(&card->Owner());
    return things;
}

// What can be tapped, but not reached from everywhere that keys get to.
inline std::set<std::string> OutOfReach() {
    using engine::Control, engine::Direction;
    // Neighbours once asked for are kept across all searches below. A missing neighbour is stored
    // as null, so four entries mean that a control is done.
    std::map<const Control*, std::vector<const Control*>> ways;
    const auto reachedFrom = [&](const Control* first) {
        std::set<const Control*> reached;
        std::deque<const Control*> next{first};
        while (!next.empty()) {
            const Control* const here = next.front();
            next.pop_front();
            // Null stands for no neighbour, or for no start at all; a control already reached is
            // not followed again, which ends the search where neighbours form a ring.
            if (!here || !reached.insert(here).second) continue;
            std::vector<const Control*>& on = ways[here];
            for (const Direction way : {Direction::Up, Direction::Down, Direction::Left, Direction::Right})
                if (on.size() < 4) on.push_back(here->Neighbour(way));
            next.insert(next.end(), on.begin(), on.end());
        }
        return reached;
    };
    std::vector<Control*> all = engine::Scenes::FindAll<Control>();
    std::erase_if(all, [](const Control* control) { return !CanBeTapped(*control); });
    // Holds names, so several controls of the same name appear once.
    std::set<std::string> missing;
    const auto compare = [&](const std::set<const Control*>& reached) {
        for (const Control* const control : all)
            if (!reached.contains(control)) missing.insert(control->Owner().GetName());
    };
    const engine::SceneObject* const selected = engine::EventSystem::Selected();
    // With nothing selected the search reaches nothing, and every control that can be tapped would
    // be listed; TakePictures therefore asks only when something is selected.
    const std::set<const Control*> reached = reachedFrom(selected ? selected->GetComponent<Control>() : nullptr);
    compare(reached);
    // Ways need not lead back. If right of A is B but B has no neighbour, a search from A finds
    // both, while one from B finds only B and so reports A.
    for (const Control* const from : reached) compare(reachedFrom(from));
    return missing;
}

// What one can tell without looking.
class ScreenFaults {
public:
    static std::vector<std::string> Find() { return ScreenFaults()._found; }

private:
    using Rect = engine::Rect;
    using Vec2 = engine::Vec2;
    struct Writing {
        const engine::Label* label;
        Rect place;
    };

    // The order of steps counts: IsSeen compares the numbers that Walk gives out, and the crossing
    // check needs the writings that Look has collected from the labels.
    ScreenFaults() {
        for (const engine::Scene* const scene : engine::Scenes::Open())
            for (const engine::SceneObject* const root : scene->Roots()) Walk(*root);
        for (const engine::Control* const control : engine::Scenes::FindAll<engine::Control>())
            if (CanBeTapped(*control)) Look(*control);
        for (const engine::Label* const label : engine::Scenes::FindAll<engine::Label>())
            if (IsSeen(*label)) Look(*label);
        // Each pair is compared once. They must share more than 6 pixels both ways: texts from 0
        // to 100 and from 96 to 200 share 4 across and pass.
        for (size_t i = 0; i < _writings.size(); ++i)
            for (size_t j = 0; j < i; ++j)
                if (const Rect both = Common(_writings[i].place, _writings[j].place); both.width > 6 && both.height > 6)
                    Tell("crosses \"" + _writings[j].label->Text() + "\"", _writings[i].label->Owner(),
                         _writings[i].label->Text());
    }

    void Walk(const engine::SceneObject& object) {
        // The size is read before the new entry is made, so numbers begin at 0. A parent comes
        // before its children and an earlier sibling before a later one; the larger number counts
        // as being in front.
        _order[&object] = static_cast<int>(_order.size());
        for (const engine::SceneObject* const child : object.Children()) Walk(*child);
    }
    static int Height(const engine::SceneObject& object) {
        const engine::ui::Canvas* const canvas = object.GetComponentInParents<engine::ui::Canvas>();
        return canvas ? canvas->Outermost().sortingOrder : -1;
    }
    static bool IsOnScreen(const Rect& place) {
        const engine::Vec2Int screen = engine::Screen::Size();
        const Rect seen = Common(place, {0, 0, static_cast<float>(screen.x), static_cast<float>(screen.y)});
        return seen.width > 1 && seen.height > 1;
    }
    // Scrolled to where one sees it.
    static bool IsUncut(const engine::SceneObject& object, const Rect& place) {
        // Whatever sits in a scroll view and sticks out of the safe area counts as scrolled away,
        // so it is never reported as hidden in part.
        if (object.GetComponentInParents<engine::ScrollView>() && !IsWithin(place, engine::Screen::SafeArea(), 1))
            return false;
        const engine::Mask* const mask = object.GetComponentInParents<engine::Mask>();
        const engine::RectTransform* const window = mask ? mask->GetComponent<engine::RectTransform>() : nullptr;
        return !window || IsWithin(place, OnScreen(*window, window->LocalRect()), 1);
    }
    bool IsSeen(const engine::Label& label) {
        const engine::ui::Canvas* const canvas = label.GetCanvas();
        if (!label.Owner().IsActiveInHierarchy() || !canvas || label.Text().empty() || label.Alpha() < 0.3f ||
            canvas->Outermost().mode == engine::ui::Canvas::Mode::World || engine::Fade::At(label.Owner()).alpha < 0.3f)
            return false;
        const Rect place = OnScreen(label.GetRect(), label.WrittenRect());
        if (!IsOnScreen(place) || !IsUncut(label.Owner(), place)) return false;
        const std::vector<engine::EventSystem::Hit> hits = engine::EventSystem::HitsAt(place.Centre());
        if (hits.empty()) return true;
        const engine::SceneObject& first = hits.front().graphic->Owner();
        // Canvas order decides first, then the place in the hierarchy. A label at (0, 12) over a
        // panel at (0, 10) is seen; a panel at (0, 15) covers it. Equal pairs mean that the label
        // itself was hit.
        return std::pair(Height(first), _order[&first]) <= std::pair(Height(label.Owner()), _order[&label.Owner()]);
    }
    // Rectangles that lie apart give a negative width or height: 0 to 10 and 20 to 30 give 10 - 20
    // = -10. Compare each side by itself; the product of two negative sides would look like an
    // area.
    static Rect Common(const Rect& a, const Rect& b) {
        const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
        return {x, y, std::min(a.XMax(), b.XMax()) - x, std::min(a.YMax(), b.YMax()) - y};
    }
    // An edge may stick out by less than the slack, which absorbs rounding. The comparison is
    // strict, so with a slack of 0 equal edges would fail.
    static bool IsWithin(const Rect& inner, const Rect& outer, float slack) {
        return inner.x > outer.x - slack && inner.y > outer.y - slack && inner.XMax() < outer.XMax() + slack &&
               inner.YMax() < outer.YMax() + slack;
    }

    void Look(const engine::Control& control) {
        const engine::RectTransform& rect = *control.GetComponent<engine::RectTransform>();
        const Rect place = OnScreen(rect, rect.LocalRect());
        const Vec2 screen(engine::Screen::Size());
        // What covers more than half of the screen, such as a backdrop that takes taps, may run
        // under a notch without being reported.
        const bool fillsScreen = place.width * place.height > 0.5f * screen.x * screen.y;
        if (!fillsScreen && IsOnScreen(place) && IsUncut(control.Owner(), place) &&
            !IsWithin(place, engine::Screen::SafeArea(), 1))
            Tell("hidden in part", control.Owner(), "");
        // The shorter side is measured against the shorter side of the screen: at 1280 by 720 the
        // limit is 36 pixels, at 1080 by 2400 it is 54.
        if (std::min(place.width, place.height) < 0.05f * std::min(screen.x, screen.y))
            Tell("too small for a finger", control.Owner(), "");
    }
    void Look(const engine::Label& label) {
        const engine::RectTransform& rect = label.GetRect();
        const Rect written = label.WrittenRect(), room = rect.LocalRect(), place = OnScreen(rect, written);
        const Vec2 screen(engine::Screen::Size());
        // Pixels for one unit of the label, since font size and written size are in its own units.
        // The lower bound avoids dividing by zero.
        const float unit = place.height / std::max(written.height, 0.01f);
        if (!IsWithin(place, engine::Screen::SafeArea(), 1)) Tell("hidden in part", label.Owner(), label.Text());
        // These allowances are in the label's units, not in pixels, and so don't change with the
        // shape of the screen.
        if (written.width > room.width + 8 || written.height > room.height + 12)
            Tell("leaves its place", label.Owner(), label.Text());
        // The font must come to 2.1 percent of the screen's shorter side: about 15 pixels at 720
        // and 23 at 1080.
        if (label.FontSize() * unit < 0.021f * std::min(screen.x, screen.y)) Tell("small", label.Owner(), label.Text());
        _writings.push_back({&label, place});
    }
    void Tell(const std::string& fault, const engine::SceneObject& object, const std::string& text) {
        std::string path = object.GetName();
        int levels = 0;
        // Puts up to three parents in front, so a path has at most four names.
        for (const engine::SceneObject* above = object.Parent(); above && ++levels < 4; above = above->Parent())
            path = above->GetName() + "/" + path;
        _found.push_back(fault + ": " + path + (text.empty() ? "" : " \"" + text + "\""));
    }

    std::map<const engine::SceneObject*, int> _order;
    std::vector<Writing> _writings;
    std::vector<std::string> _found;
};

// To be begun anew in each shape: what doesn't follow the screen.
inline void TakePictures(
    Played& game, const std::string& path, const std::function<void()>& begin = [] {}) {
    const std::string only = Asked("FILM_SHAPE");
    if (IsAsked("FILM_TOUCH")) game::DevicePlatform::SetIsDesktopMode(false);
    const auto settle = [&] {
        // Four frames let the layout follow, while only 4 milliseconds pass in the game, so that
        // animations and timers hardly move.
        for (int frame = 0; frame < 4; ++frame) game.Frame(0.001f);
    };
    for (const ScreenShape& shape : ScreenShapes) {
        if (!only.empty() && only != shape.mark) continue;
        shape.Show();
        // Settles twice: first so that begin finds the new layout, then so that what it opened is
        // in place before the capture and the measurements.
        settle();
        begin();
        settle();
        engine::Graphics::SaveCapture(path + "_" + shape.mark + ".png");
        // Without a slash rfind gives npos, and adding 1 wraps to 0, so the whole path is the
        // name.
        const std::string name = path.substr(path.rfind('/') + 1) + "_" + shape.mark;
        for (const std::string& fault : ScreenFaults::Find()) std::printf("%s %s\n", name.c_str(), fault.c_str());
        if (!engine::EventSystem::Selected()) continue;  // keys do something else here
        for (const std::string& control : OutOfReach()) std::printf("%s no keys: %s\n", name.c_str(), control.c_str());
    }
    ScreenShapes[0].Show();
    settle();
}

}  // namespace tests
