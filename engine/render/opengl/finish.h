// The last touch to a picture: bloom, contrast, saturation, vignette, and a trace of the one before.
#pragma once

#include <memory>

#include "engine/render/camera.h"
#include "engine/render/environment.h"
#include "engine/render/opengl/canvas.h"
#include "engine/render/opengl/program.h"

namespace engine {

class Finish {
public:
    // Onto `target`; 0 is the screen. `trace` is the share of the last picture that is still seen.
    void Draw(const Canvas& picture, const FastMobileBloom& look, const Atmosphere& air, float trace, unsigned target);

private:
    void Keep(unsigned target, Vec2Int size);
    void Blur(const Canvas& from, const Canvas& to, Vec2 way, float threshold) const;

    ShaderProgram _bloom{"screen.vert", "bloom.frag"}, _finish{"finish.vert", "finish.frag"};
    int _way = _bloom.Find("way"), _threshold = _bloom.Find("threshold");
    int _intensity = _finish.Find("intensity"), _contrast = _finish.Find("contrast");
    int _saturation = _finish.Find("saturation"), _vignetteIntensity = _finish.Find("vignetteIntensity");
    int _vignettePower = _finish.Find("vignettePower"), _trace = _finish.Find("trace");
    std::unique_ptr<Canvas> _bright, _blurs[2], _last;
    uint64_t _lastFrame = 0;  // in which the last one was kept
};

}  // namespace engine
