#include "engine/render/opengl/finish.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/core/time.h"
#include "engine/render/opengl/textures.h"

namespace engine {

void Finish::Blur(const Canvas& from, const Canvas& to, Vec2 way, float threshold) const {
    to.Use();
    Textures::Bind(from.Texture(), ShaderProgram::PictureUnit);
    glUniform2f(_way, way.x, way.y);
    glUniform1f(_threshold, threshold);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void Finish::Draw(const Canvas& picture, const FastMobileBloom& look, const Atmosphere& air, float trace,
                  unsigned target) {
    glDisable(GL_DEPTH_TEST);
    const Vec2Int size = picture.Size();
    const float intensity = look.intensity * air.bloom;
    const bool shines = intensity > 0;
    if (shines) {
        // What is bright is picked from near enough to catch small lamps; its blur needs far fewer pixels.
        const Vec2Int quarter = glm::max(size / 4, Vec2Int(1, 1)), eighth = glm::max(size / 8, Vec2Int(1, 1));
        if (!_bright || _bright->Size() != quarter) {
            _bright = std::make_unique<Canvas>(quarter, Canvas::Content::Colour);
            for (std::unique_ptr<Canvas>& blur : _blurs)
                blur = std::make_unique<Canvas>(eighth, Canvas::Content::Colour);
        }
        _bloom.Use();
        const Vec2 pixel = 1.0f / Vec2(quarter);
        Blur(picture, *_bright, pixel / 4.0f, std::max(look.threshold, 0.001f));
        const Canvas* shown = _bright.get();
        for (int i = 0; i < look.blurIterations; ++i) {
            const float wide = look.blurSize * static_cast<float>(i + 1);
            Blur(*shown, *_blurs[0], {pixel.x * wide, 0}, 0);
            Blur(*_blurs[0], *_blurs[1], {0, pixel.y * wide}, 0);
            shown = _blurs[1].get();
        }
        Textures::Bind(shown->Texture(), ShaderProgram::BloomUnit);
    }
    const bool hasLast = _last && _last->Size() == size && !_last->IsLost() && _lastFrame + 1 >= Time::Frame();
    if (trace > 0 && hasLast) Textures::Bind(_last->Texture(), ShaderProgram::LastUnit);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glViewport(0, 0, size.x, size.y);
    Textures::Bind(picture.Texture(), ShaderProgram::PictureUnit);
    _finish.Use();
    glUniform1f(_intensity, shines ? intensity : 0);
    glUniform1f(_contrast, look.contrast * air.contrast);
    glUniform1f(_saturation, look.saturation * air.saturation);
    glUniform1f(_vignetteIntensity, look.vignetteIntensity * air.vignette);
    glUniform1f(_vignettePower, look.vignettePower);
    glUniform1f(_trace, hasLast ? trace : 0);
    constexpr int fields = 16 * 9;  // see finish.vert
    glDrawArrays(GL_TRIANGLES, 0, fields * 6);
    if (trace > 0 && _lastFrame != Time::Frame()) Keep(target, size);  // a capture is the same picture once more
    glEnable(GL_DEPTH_TEST);
}

void Finish::Keep(unsigned target, Vec2Int size) {
    if (!_last || _last->Size() != size || _last->IsLost())
        _last = std::make_unique<Canvas>(size, Canvas::Content::Colour);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _last->Name());
    glBlitFramebuffer(0, 0, size.x, size.y, 0, 0, size.x, size.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    _lastFrame = Time::Frame();
}

}  // namespace engine
