/*
 * Wraps a framebuffer with what is attached to it: a texture that shaders can read, or a
 * multisampled buffer that has to be copied out first, and depth if the content asks for it. The
 * constructor and the methods that draw, copy or read leave their framebuffer bound, so callers
 * bind their own target afterwards.
 */
#include "engine/render/opengl/canvas.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/core/errors.h"
#include "engine/render/opengl/on_chip.h"
#include "engine/render/opengl/textures.h"

namespace engine {

static unsigned MakeTexture(Vec2Int size, bool isDepth) {
    unsigned texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    if (isDepth)
        glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, size.x, size.y, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                     nullptr);
    else if (epoxy_is_desktop_gl())  // as windows have it: without a graphics chip a copy to them is 20 times as fast
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, size.x, size.y, 0, GL_BGRA, GL_UNSIGNED_BYTE, nullptr);
    else
        Textures::SendColours(0, size, nullptr);
    // The default minifying filter wants smaller copies of the picture, without which the texture
    // would be incomplete.
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
    // A shadow sampler then gets the result of the comparison instead of the depth.
    if (isDepth) glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    return texture;
}

// Attaches to the framebuffer that is bound, so the constructor binds it first. Colour and depth
// need the same number of samples.
static unsigned MakeBuffer(Vec2Int size, GLenum format, GLenum place, int samples) {
    unsigned buffer = 0;
    glGenRenderbuffers(1, &buffer);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    if (samples > 1)
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, size.x, size.y);
    else
        glRenderbufferStorage(GL_RENDERBUFFER, format, size.x, size.y);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    return buffer;
}

Canvas::Canvas(Vec2Int size, Content content, int samples)
    : _size(size), _content(content), _samples(samples), _context(OnChip::Context()) {
    glGenFramebuffers(1, &_name);
    glBindFramebuffer(GL_FRAMEBUFFER, _name);
    if (content == Content::Depth) {
        _texture = MakeTexture(size, true);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _texture, 0);
        // Without colours there is nothing to write to or read from, and the framebuffer must be
        // told so.
        const GLenum none = GL_NONE;
        glDrawBuffers(1, &none);
        glReadBuffer(GL_NONE);
    } else {
        if (samples > 1) {
            _colours = MakeBuffer(size, GL_RGBA8, GL_COLOR_ATTACHMENT0, samples);
        } else {
            _texture = MakeTexture(size, false);
            glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture, 0);
        }
        if (content != Content::Colour) _depths = MakeBuffer(size, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT, samples);
    }
    _isTurned = content == Content::ForScreen && epoxy_has_gl_extension("GL_MESA_framebuffer_flip_y");
    if (_isTurned) glFramebufferParameteriMESA(GL_FRAMEBUFFER, GL_FRAMEBUFFER_FLIP_Y_MESA, GL_TRUE);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw Error("The graphics chip cannot draw into a picture of " + std::to_string(size.x) + " x " +
                    std::to_string(size.y));
}

bool Canvas::IsLost() const {
    return _context != OnChip::Context();
}

Canvas::~Canvas() {
    // Names belong to a context: in a newer one the same numbers may stand for other objects,
    // which must not be deleted here.
    if (IsLost()) return;
    glDeleteFramebuffers(1, &_name);
    // Names that were never made are 0, which the deletes ignore.
    glDeleteTextures(1, &_texture);
    glDeleteRenderbuffers(1, &_colours);
    glDeleteRenderbuffers(1, &_depths);
}

void Canvas::Use() const {
    glBindFramebuffer(GL_FRAMEBUFFER, _name);
    glViewport(0, 0, _size.x, _size.y);
}

void Canvas::CopyTo(unsigned other) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _name);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, other);
    // From several samples a pixel this blit makes one; depth can only be copied with GL_NEAREST.
    glBlitFramebuffer(0, 0, _size.x, _size.y, 0, 0, _size.x, _size.y,
                      _content == Content::Depth ? GL_DEPTH_BUFFER_BIT : GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

Image Canvas::Read() const {
    Image image{_size, std::vector<uint32_t>(static_cast<size_t>(_size.x) * _size.y)};
    glBindFramebuffer(GL_FRAMEBUFFER, _name);
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, _size.x, _size.y, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    // Swaps the rows in pairs from the outside in: of five rows 0 with 4 and 1 with 3, while 2
    // stays.
    for (int y = 0; y < _size.y / 2; ++y)  // the chip counts rows from the bottom
        std::swap_ranges(image.pixels.begin() + y * _size.x, image.pixels.begin() + (y + 1) * _size.x,
                         image.pixels.end() - (y + 1) * _size.x);
    return image;
}

}  // namespace engine
