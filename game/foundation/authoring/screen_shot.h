// For developers: F5 begins and ends a series of pictures from one camera, in any size. Not for shipped scenes.
#pragma once

#include "engine/core/routine.h"
#include "engine/render/camera.h"

namespace game {

class ScreenShot : public engine::Component {
    DESIGNED(ScreenShot, timelapseCam, resolution, fileDirectory, screenShotNumber, timelapseInterval, recordTimeLapse)
public:
    engine::Ref<engine::Camera> timelapseCam;
    engine::Vec2 resolution{1920, 1080};
    std::string fileDirectory;  // ends with "/": the number follows at once
    int screenShotNumber = 0;   // of the next picture
    int timelapseInterval = 1;  // seconds of game time
    bool recordTimeLapse = false;

    void OnFrame() override;

private:
    engine::Routine Capture();
    void TakePicture() const;
};

}  // namespace game
