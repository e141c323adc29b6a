// Lets a camera draw into another picture for as long as this exists.
#pragma once

#include "engine/render/camera.h"
#include "engine/render/render_target.h"

namespace game {

class TemporaryActiveRenderTexture {
public:
    // The former target is read in the initializer list, before the body puts the new one in its
    // place.
    TemporaryActiveRenderTexture(engine::Camera& camera, std::shared_ptr<engine::RenderTarget> renderTexture)
        : _camera(camera), _originalRenderTexture(camera.Target()) {
        camera.SetTarget(std::move(renderTexture));
    }
    ~TemporaryActiveRenderTexture() {
        // Skipped when the reference no longer leads to a camera.
        if (_camera) _camera->SetTarget(_originalRenderTexture);
    }
    // A copy would set the old target a second time, perhaps over a newer one.
    TemporaryActiveRenderTexture(const TemporaryActiveRenderTexture&) = delete;
    TemporaryActiveRenderTexture& operator=(const TemporaryActiveRenderTexture&) = delete;

private:
    engine::Ref<engine::Camera> _camera;
    std::shared_ptr<engine::RenderTarget> _originalRenderTexture;
};

}  // namespace game
