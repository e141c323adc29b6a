/*
 * Lays bloom and vignette over a finished picture, and fades an earlier picture into a new one.
 * Draw picks out the bright parts, blurs them to and fro between two small canvases and hands the
 * result to Blend; LeaveTrace goes to Blend at once. Both set their blend function before that
 * call, and Blend puts back the ordinary one afterwards.
 */
#include "engine/render/opengl/finish.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/render/opengl/textures.h"

namespace engine {

void Finish::Blur(const Canvas& from, const Canvas& to, int wayPlace, Vec2 way) {
    to.Use();
    Textures::Bind(from.Texture(), ShaderProgram::PictureUnit);
    glUniform2f(wayPlace, way.x, way.y);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void Finish::Draw(const Canvas& picture, const FastMobileBloom& look, const Atmosphere& air, unsigned target) {
    glDisable(GL_DEPTH_TEST);
    // What is bright is picked from near enough to catch small lamps; its blur needs far fewer pixels.
    const Vec2Int size = picture.Size();
    // At least one pixel each way: 1920 x 1080 gives 480 x 270 and 240 x 135, while 3 x 3 gives 1
    // x 1.
    const Vec2Int quarter = glm::max(size / 4, Vec2Int(1, 1)), eighth = glm::max(size / 8, Vec2Int(1, 1));
    // Checking the quarter is enough: pictures with equal quarters have equal eighths too.
    if (!_bright || _bright->Size() != quarter) {
        _bright = std::make_unique<Canvas>(quarter, Canvas::Content::Colour);
        for (std::unique_ptr<Canvas>& blur : _blurs) blur = std::make_unique<Canvas>(eighth, Canvas::Content::Colour);
    }
    const Vec2 pixel = 1.0f / Vec2(quarter);
    _blur.Use();
    glUniform1f(_threshold, std::max(look.threshold, 0.001f));
    Blur(picture, *_bright, _way, pixel / 4.0f);
    glUniform1f(_threshold, 0);
    const Canvas* shown = _bright.get();
    // Runs one time less than blurIterations, for the last round follows below: 3 iterations blur
    // 1 and 2 times blurSize wide here, then 3 times. With 1 or fewer, that round reads _bright
    // itself.
    for (int i = 1; i < look.blurIterations; ++i) {
        const float wide = look.blurSize * static_cast<float>(i);
        Blur(*shown, *_blurs[0], _way, {pixel.x * wide, 0});
        Blur(*_blurs[0], *_blurs[1], _way, {0, pixel.y * wide});
        shown = _blurs[1].get();
    }
    const float widest = look.blurSize * static_cast<float>(std::max(look.blurIterations, 1));
    Blur(*shown, *_blurs[0], _way, {pixel.x * widest, 0});
    _last.Use();
    glUniform1f(_intensity, look.intensity * air.bloom);
    glUniform1f(_vignetteIntensity, look.vignetteIntensity * air.vignette);
    glUniform1f(_vignettePower, look.vignettePower);
    Blur(*_blurs[0], *_blurs[1], _lastWay, {0, pixel.y * widest});

    // Gives layer * (1 - picture) + picture * layer alpha: 0.5 over 0.8 with alpha 1 makes 0.9.
    // The target's alpha stays.
    glBlendFuncSeparate(GL_ONE_MINUS_DST_COLOR, GL_SRC_ALPHA, GL_ZERO, GL_ONE);  // never burns out
    Blend(*_blurs[1], size, picture.IsTurned(), target);
}

void Finish::LeaveTrace(const Canvas& last, float share, unsigned target) {
    // A share of 0.3 leaves 0.3 of the last picture and 0.7 of the target.
    glBlendColor(0, 0, 0, share);
    glBlendFunc(GL_CONSTANT_ALPHA, GL_ONE_MINUS_CONSTANT_ALPHA);
    Blend(last, last.Size(), last.IsTurned(), target);
}

void Finish::Blend(const Canvas& layer, Vec2Int size, bool isTurned, unsigned target) const {
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glViewport(0, 0, size.x, size.y);
    Textures::Bind(layer.Texture(), ShaderProgram::PictureUnit);
    _blend.Use();
    glUniform1f(_turned, isTurned ? 1 : 0);
    glDisable(GL_DEPTH_TEST);
    glEnable(GL_BLEND);
    glDrawArrays(GL_TRIANGLES, 0, 6);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_BLEND);
    glEnable(GL_DEPTH_TEST);
}

}  // namespace engine
