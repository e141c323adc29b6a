#include "engine/render/opengl/textures.h"

#include <epoxy/gl.h>

#include "engine/render/opengl/program.h"
#include "engine/render/picture_store.h"

namespace engine {

void Textures::Bind(unsigned texture, int unit) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, texture);
}

void Textures::Bind(const Picture* picture) {
    static const Picture white(Image{{1, 1}, {0xffffffff}});
    const Picture& whole = picture ? picture->Texture() : white;
    const Picture::Store& store = whole.GetStore();
    if (!store.texture.Name() || store.HasChanged()) Upload(whole);
    Bind(store.texture.Name(), ShaderProgram::PictureUnit);
}

// Colours are multiplied by their cover here, once: edges then blend without a dark or bright rim.
static std::vector<uint8_t> Multiplied(const std::vector<uint8_t>& bytes) {
    std::vector<uint8_t> result = bytes;
    for (size_t i = 0; i < result.size(); i += 4)
        for (size_t k = 0; k < 3; ++k)
            result[i + k] = static_cast<uint8_t>((result[i + k] * result[i + 3] + 127) / 255);
    return result;
}

void Textures::Upload(const Picture& picture) {
    Picture::Store& store = picture.GetStore();
    const bool isColour = store.kind == Picture::Kind::Colour;
    const GLenum format = isColour ? GL_RGBA : GL_RED;
    const bool isNew = !store.texture.Name();
    Bind(isNew ? store.texture.Make() : store.texture.Name(), ShaderProgram::PictureUnit);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (isNew) {
        // Pictures of things seen from far need smaller copies of themselves; letters stay sharp without.
        const GLint smaller = picture.hardPixels ? GL_NEAREST : isColour ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smaller);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, picture.hardPixels ? GL_NEAREST : GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    }
    if (isNew || isColour) {
        const std::vector<uint8_t> multiplied = isColour ? Multiplied(store.bytes) : std::vector<uint8_t>();
        glTexImage2D(GL_TEXTURE_2D, 0, isColour ? GL_RGBA8 : GL_R8, store.size.x, store.size.y, 0, format,
                     GL_UNSIGNED_BYTE, isColour ? multiplied.data() : store.bytes.data());
        if (isColour && !picture.hardPixels) glGenerateMipmap(GL_TEXTURE_2D);
    } else {
        const Vec2Int from = store.changedFrom, size = store.changedTo - from;
        glPixelStorei(GL_UNPACK_ROW_LENGTH, store.size.x);
        glTexSubImage2D(GL_TEXTURE_2D, 0, from.x, from.y, size.x, size.y, format, GL_UNSIGNED_BYTE,
                        &store.bytes[static_cast<size_t>(from.y) * store.size.x + from.x]);
        glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    }
    store.changedFrom = store.changedTo = Vec2Int(0, 0);
    if (!picture._file.empty()) store.bytes = {};  // it can be read again
}

}  // namespace engine
