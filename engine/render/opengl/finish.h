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
    // Blended over `target`, which shows the picture already; 0 is the screen. Software OpenGL does that several times
    // as fast where there is no depth.
    void Draw(const Canvas& picture, const FastMobileBloom& look, const Atmosphere& air, unsigned target);
    void LeaveTrace(const Canvas& last, float share, unsigned target);  // of the picture before

private:
    void Blend(const Canvas& layer, Vec2Int size, bool isTurned, unsigned target) const;
    static void Blur(const Canvas& from, const Canvas& to, int wayPlace, Vec2 way);

    ShaderProgram _blur{"screen.vert", "bloom.frag"}, _last{"screen.vert", "bloom.frag", "LAST"};
    ShaderProgram _blend{"finish.vert", "finish.frag"};
    int _turned = _blend.Find("turned"), _way = _blur.Find("way"), _threshold = _blur.Find("threshold");
    int _lastWay = _last.Find("way"), _intensity = _last.Find("intensity");
    int _vignetteIntensity = _last.Find("vignetteIntensity"), _vignettePower = _last.Find("vignettePower");
    std::unique_ptr<Canvas> _bright, _blurs[2];
};

}  // namespace engine
