// A program with an interface, worked like a player does: everything goes through the input state.
#pragma once

#include <fstream>
#include <sstream>

#include "engine/assets/assets.h"
#include "engine/input/input.h"
#include "engine/render/graphics.h"
#include "engine/text/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/ui.h"
#include "engine/window/screen.h"
#include "tests/headless.h"

namespace tests {

// Screens of the game as templates: "Fight", "Menu" and so on. For engine::AddedAssets.
inline std::string GalleryScreens() {
    // The path counts from the working directory, so the tests run from the root of the project.
    // If the file can't be opened, the result is an empty string.
    std::ifstream file("tests/engine/ui/gallery.json");
    std::stringstream text;
    text << file.rdbuf();
    return text.str();
}

// Each gesture feeds the input state and then runs a frame, so what it caused can be checked as
// soon as the call returns.
class Sheet : public Headless {
public:
    // The base class starts the program first, since the canvas can be added only to a running
    // one. A test passes its own types through more.
    explicit Sheet(void (*more)(engine::Types&) = [](engine::Types&) {})
        : Headless({.types = {engine::ListRenderTypes, engine::ListTextTypes, engine::ListUiTypes, more},
                    .systems = {engine::MakeInput, engine::MakeUi},
                    .start = {engine::LoadAssets("assets/interface"),
                              {engine::Program::Step::BeforeAnyScene, engine::Screen::Reset}}}),
          canvas(Add<engine::ui::Canvas>("Canvas").Owner()) {
        canvas.GetComponent<engine::ui::Canvas>()->Fit();
    }

    // A rectangle from its lower left corner, in pixels.
    template <class T>
    T& Put(const std::string& name, engine::Rect place, engine::SceneObject* parent = nullptr) {
        engine::SceneObject& object = engine::SceneObject::Create(name, parent ? parent : &canvas);
        engine::RectTransform& rect = object.AddComponent<engine::RectTransform>();
        // With both anchors and the pivot at the lower left corner, the position is the distance
        // between the two corners and the size delta is the size itself: {100, 100, 900, 200}
        // reaches from x 100 to 1000 and from y 100 to 300.
        rect.SetAnchors({{0, 0}, {0, 0}});
        rect.SetPivot({0, 0});
        rect.SetAnchoredPosition({place.x, place.y});
        rect.SetSizeDelta({place.width, place.height});
        // The object has its RectTransform already, so that one is returned instead of adding a
        // second.
        if constexpr (std::is_same_v<T, engine::RectTransform>)
            return rect;
        else
            return object.AddComponent<T>();
    }

    void Mouse(engine::Vec2 at) {
        engine::Input::FeedMouse(at);
        Frame();
    }
    // The button stays down until Release, so calls of Mouse in between make a drag.
    void Press(engine::Vec2 at) {
        engine::Input::FeedMouse(at);
        engine::Input::FeedMouseButton(0, true);
        Frame();
    }
    void Release() {
        engine::Input::FeedMouseButton(0, false);
        Frame();
    }
    void Click(engine::Vec2 at) {
        Press(at);
        Release();
    }
    void Touch(int finger, engine::Vec2 at, bool down = true) {
        engine::Input::FeedTouch(finger, at, down);
        Frame();
    }
    void Tap(engine::Vec2 at) {
        Touch(0, at);
        Touch(0, at, false);
        Frame();
    }
    // Down and up get a frame each, so there is a frame in which the key is held.
    void Hit(engine::Key key) {
        engine::Input::FeedKey(key, true);
        Frame();
        engine::Input::FeedKey(key, false);
        Frame();
    }
    void Hit(engine::ControllerButton button) {
        engine::Input::FeedController(0, button, true);
        Frame();
        engine::Input::FeedController(0, button, false);
        Frame();
    }

    engine::SceneObject& canvas;
};

}  // namespace tests
