// The last touch to a picture: bloom and vignette. Contrast and saturation come with the colours: see `graded` in
// scene_light.glsl.
#pragma once

#include <memory>

#include "engine/render/camera.h"
#include "engine/render/environment.h"
#include "engine/render/opengl/canvas.h"
#include "engine/render/opengl/program.h"

namespace engine {

class Finish {
public:
    void Draw(const Canvas& picture, const FastMobileBloom& look, const Atmosphere& air);
    void LeaveTrace(const Canvas& last, const Canvas& picture, float share);  // of the picture before

private:
    void Blend(const Canvas& layer, const Canvas& picture, bool isTurned) const;
    static void Blur(const Canvas& from, const Canvas& to, int wayPlace, Vec2 way);

    ShaderProgram _blur{"screen.vert", "bloom.frag"}, _last{"screen.vert", "bloom.frag", "LAST"};
    ShaderProgram _blend{"finish.vert", "finish.frag"};
    int _turned = _blend.Find("turned"), _way = _blur.Find("way"), _threshold = _blur.Find("threshold");
    int _lastWay = _last.Find("way"), _intensity = _last.Find("intensity");
    int _vignetteIntensity = _last.Find("vignetteIntensity"), _vignettePower = _last.Find("vignettePower");
    std::unique_ptr<Canvas> _bright, _blurs[2];
};

}  // namespace engine
