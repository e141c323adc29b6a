/*
 * While F5 has recording switched on, saves the screen in each frame with an even number, under a
 * count that rises from 0.
 */
#include "game/foundation/authoring/screenshotter.h"

#include <filesystem>

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/render/graphics.h"

namespace game {

void Screenshotter::OnFrame() {
    if (engine::Input::WasPressed(engine::Key::F5)) _record = !_record;
    if (!_record || engine::Time::Frame() % 2 != 0) return;
    // Does nothing when the folder is already there.
    std::filesystem::create_directories("Assets/Screenshots");
    engine::Graphics::SaveCapture("Assets/Screenshots/Screenshot_" + std::to_string(_count++) + ".PNG");
}

}  // namespace game
