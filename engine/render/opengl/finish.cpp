#include "engine/render/opengl/finish.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/render/opengl/textures.h"

namespace engine {

void Finish::Blur(const Canvas& from, const Canvas& to, Vec2 way, float threshold) const {
    to.Use();
    Textures::Bind(from.Texture(), ShaderProgram::PictureUnit);
    glUniform2f(_way, way.x, way.y);
    glUniform1f(_threshold, threshold);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void Finish::Draw(const Canvas& picture, const FastMobileBloom& look, unsigned target) {
    glDisable(GL_DEPTH_TEST);
    const Vec2Int size = picture.Size(), quarter = glm::max(size / 4, Vec2Int(1, 1));
    const bool shines = look.intensity > 0;
    if (shines) {
        if (!_small || _small->Size() != quarter) {
            _small = std::make_unique<Canvas>(quarter, Canvas::Content::Colour);
            _other = std::make_unique<Canvas>(quarter, Canvas::Content::Colour);
        }
        _bloom.Use();
        const Vec2 pixel = 1.0f / Vec2(quarter);
        Blur(picture, *_small, pixel / 4.0f, std::max(look.threshold, 0.001f));
        for (int i = 0; i < look.blurIterations; ++i) {
            const float wide = look.blurSize * static_cast<float>(i + 1);
            Blur(*_small, *_other, {pixel.x * wide, 0}, 0);
            Blur(*_other, *_small, {0, pixel.y * wide}, 0);
        }
        Textures::Bind(_small->Texture(), ShaderProgram::BloomUnit);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glViewport(0, 0, size.x, size.y);
    Textures::Bind(picture.Texture(), ShaderProgram::PictureUnit);
    _finish.Use();
    glUniform1f(_intensity, shines ? look.intensity : 0);
    glUniform1f(_contrast, look.contrast);
    glUniform1f(_saturation, look.saturation);
    glUniform1f(_vignetteIntensity, look.vignetteIntensity);
    glUniform1f(_vignettePower, look.vignettePower);
    constexpr int fields = 16 * 9;  // see finish.vert
    glDrawArrays(GL_TRIANGLES, 0, fields * 6);
    glEnable(GL_DEPTH_TEST);
}

}  // namespace engine
