#include "engine/render/opengl/textures.h"

#include <epoxy/gl.h>

#include <algorithm>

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

// ---- ahead of their use

static std::vector<Ref<const Picture>> ahead;  // the first one is being read

void Textures::ReadAhead(const Picture& picture) {
    const bool isSeen = OnChip::Context() != 0;  // else there is no window
    if (!isSeen || std::find(ahead.begin(), ahead.end(), &picture) != ahead.end()) return;
    ahead.emplace_back(picture);
    if (ahead.size() == 1) BeginNext();
}

void Textures::BeginNext() {
    const Picture& picture = *ahead.front();
    if (!picture._store) picture._store = std::make_shared<Picture::Store>();
    if (!picture._store->IsThere()) picture._store->coming = std::async(std::launch::async, ReadPng, picture._file);
}

void Textures::SendNext() {
    if (ahead.empty()) return;
    if (const Picture* const picture = ahead.front().Get()) {
        const std::future<Image>& coming = picture->_store->coming;
        if (coming.valid() && coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
        Bind(picture);
    }
    ahead.erase(ahead.begin());
    while (!ahead.empty() && !ahead.front()) ahead.erase(ahead.begin());
    if (!ahead.empty()) BeginNext();
}

// ----

// Colours are multiplied by their cover here, once: edges then blend without a dark or bright rim.
static void Multiply(SheetBytes& bytes) {
    for (size_t i = 0; i < bytes.size(); i += 4)
        for (size_t k = 0; k < 3; ++k) bytes[i + k] = static_cast<uint8_t>((bytes[i + k] * bytes[i + 3] + 127) / 255);
}

static void Halve(SheetBytes& bytes, Vec2Int& size) {
    const size_t row = static_cast<size_t>(size.x) * 4, right = size.x > 1 ? 4 : 0, below = size.y > 1 ? row : 0;
    size = glm::max(size / 2, Vec2Int(1, 1));
    uint8_t* to = bytes.data();
    for (int y = 0; y < size.y; ++y) {
        const uint8_t* from = &bytes[static_cast<size_t>(y) * 2 * row];
        for (int x = 0; x < size.x; ++x, from += 8)
            for (size_t k = 0; k < 4; ++k)
                *to++ = static_cast<uint8_t>(
                    (from[k] + from[k + right] + from[k + below] + from[k + right + below] + 2) / 4);
    }
}

// Pictures of things seen from far need smaller copies of themselves. The driver would make them too, but without a
// graphics chip it takes most of a tenth of a second to get ready for that.
static void SendColours(SheetBytes bytes, Vec2Int size, bool hasSmaller) {
    Multiply(bytes);
    for (int level = 0;; ++level) {
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, size.x, size.y, 0, GL_RGBA, GL_UNSIGNED_BYTE, bytes.data());
        if (!hasSmaller || size == Vec2Int(1, 1)) return;
        Halve(bytes, size);
    }
}

void Textures::Upload(const Picture& picture) {
    Picture::Store& store = picture.GetStore();
    const bool isColour = store.kind == Picture::Kind::Colour;
    const bool isNew = !store.texture.Name();
    Bind(isNew ? store.texture.Make() : store.texture.Name(), ShaderProgram::PictureUnit);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (isNew) {
        const GLint smaller = picture.hardPixels ? GL_NEAREST : isColour ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smaller);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, picture.hardPixels ? GL_NEAREST : GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    }
    if (isColour) {
        const bool isKept = picture._file.empty();  // else it can be read again
        SendColours(isKept ? store.bytes : std::move(store.bytes), store.size, !picture.hardPixels);
    } else if (isNew) {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, store.size.x, store.size.y, 0, GL_RED, GL_UNSIGNED_BYTE,
                     store.bytes.data());
    } else {
        const Vec2Int from = store.changedFrom, size = store.changedTo - from;
        glPixelStorei(GL_UNPACK_ROW_LENGTH, store.size.x);
        glTexSubImage2D(GL_TEXTURE_2D, 0, from.x, from.y, size.x, size.y, GL_RED, GL_UNSIGNED_BYTE,
                        &store.bytes[static_cast<size_t>(from.y) * store.size.x + from.x]);
        glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    }
    store.changedFrom = store.changedTo = Vec2Int(0, 0);
}

}  // namespace engine
