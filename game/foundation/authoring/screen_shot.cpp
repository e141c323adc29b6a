/*
 * F5 flips the recording flag and starts a routine that takes a picture, waits and counts up for
 * as long as the flag is set. Each picture goes into a target of its own and is written as a PNG
 * under the current number.
 */
#include "game/foundation/authoring/screen_shot.h"

#include "engine/input/input.h"
#include "game/foundation/authoring/temporary_active_render_texture.h"

namespace game {

void ScreenShot::OnFrame() {
    if (!engine::Input::WasPressed(engine::Key::F5)) return;
    recordTimeLapse = !recordTimeLapse;
    StartRoutine(Capture());
}

engine::Routine ScreenShot::Capture() {
    do {
        if (recordTimeLapse) TakePicture();
        co_await engine::Seconds(static_cast<float>(timelapseInterval));
        ++screenShotNumber;
    } while (recordTimeLapse);
}

void ScreenShot::TakePicture() const {
    const auto target = std::make_shared<engine::RenderTarget>(
        engine::Vec2Int(engine::FloorToInt(resolution.x), engine::FloorToInt(resolution.y)));
    {
        // The inner block gives the camera its former target back before the pixels are read.
        const TemporaryActiveRenderTexture drawing(*timelapseCam, target);
        timelapseCam->Draw();
    }
    engine::WritePng(fileDirectory + std::to_string(screenShotNumber) + ".png", target->Read());
}

}  // namespace game
