// On a camera with a narrow view: shows more on a tablet, whose screen is less wide.
#pragma once

#include "engine/render/camera.h"
#include "game/names.h"

namespace game {

class ScaleCameraNew : public Component {
    DESIGNED(ScaleCameraNew)
public:
    void OnStart() override;

private:
    Ref<Camera> camera;
};

}  // namespace game
