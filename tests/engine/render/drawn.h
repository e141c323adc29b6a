// A small window in which a test looks at single points of what was drawn: 8 units wide and high, the middle at 0, 0.
#pragma once

#include "engine/render/camera.h"
#include "engine/render/environment.h"
#include "engine/render/graphics.h"
#include "engine/text/text.h"
#include "engine/window/window.h"
#include "tests/headless.h"

namespace tests {

class Drawn {
public:
    // Members start in the order of their declaration: the window first, then the world that draws
    // in it. At the end the world goes first.
    explicit Drawn(bool asOnPhones = false)
        : _window({.width = 80, .height = 80, .hidden = true, .asOnPhones = asOnPhones}),
          _world({.types = {engine::ListTextTypes, engine::ListRenderTypes},
                  .systems = {engine::MakeDrawing},
                  .start = {{engine::Program::Step::BeforeAnyScene, engine::Graphics::Reset}}}) {
        engine::Storeys::Current().height = 0;  // all is lit
        camera = &Add<engine::Camera>("Camera");
        camera->isMain = true;
        camera->orthographic = true;
        camera->size = 4;
        camera->showsSky = false;
        camera->Owner().SetPosition({0, 0, -10});
        engine::Graphics::GetSwitches().shadows = false;
    }

    // At and Seen read the copy taken here, so a change in the world shows only after another
    // call.
    void Draw(float seconds = 0.01f) {
        _world.Frame(seconds);
        _picture = engine::Graphics::Capture();
    }
    // 80 pixels over 8 units make 10 to a unit, and rows count from the top: (-3, 2) is column 10,
    // row 20. Keep x below 4, as column 80 would be read from the next row, and y above -4. There
    // must have been a Draw before.
    engine::Colour At(float x, float y) const {
        const engine::Vec2Int pixel(static_cast<int>((x + 4) * 10), static_cast<int>((4 - y) * 10));
        const uint32_t bytes = _picture.pixels.at(static_cast<size_t>(pixel.y * _picture.size.x + pixel.x));
        // Red is the lowest byte, then green and blue; the alpha is not read but given as 1.
        const auto part = [&](int i) { return static_cast<float>(bytes >> i * 8 & 255u) / 255; };
        return {part(0), part(1), part(2), 1};
    }
    // Its strongest colours as letters: "rgb" for white, "" for dark.
    std::string Seen(float x, float y) const {
        const engine::Colour c = At(x, y);
        return std::string(c.r > 0.5f ? "r" : "") + (c.g > 0.5f ? "g" : "") + (c.b > 0.5f ? "b" : "");
    }
    std::vector<std::string> TakeErrors() { return _world.TakeErrors(); }

    engine::Camera* camera;

private:
    engine::Window _window;
    Headless _world;
    engine::Image _picture;
};

}  // namespace tests
