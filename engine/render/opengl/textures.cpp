/*
 * Brings pictures to the graphics chip and binds them. Bind is the way in: it uploads a picture
 * that has no texture yet or has changed. Colours come from a file or from bytes in the store, and
 * Prepare multiplies them, swaps red and blue and adds the smaller copies before Send passes them
 * on level by level. ReadAhead does the reading and preparing on another thread, while SendNext,
 * called again and again, uploads what is ready, one picture at a time.
 */
#include "engine/render/opengl/textures.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/core/errors.h"
#include "engine/render/opengl/program.h"
#include "engine/render/picture_store.h"

namespace engine {

void Textures::Bind(unsigned texture, int unit) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, texture);
}

void Textures::Bind(const Picture* picture) {
    // Without a picture a single white pixel is bound, so shaders can multiply by the texture in
    // either case.
    static const Picture white(Image{{1, 1}, {0xffffffff}});
    const Picture& whole = picture ? picture->Texture() : white;
    const Picture::Store& store = whole.GetStore();
    if (!store.texture.Name() || store.HasChanged()) Upload(whole);
    Bind(store.texture.Name(), ShaderProgram::PictureUnit);
}

// ---- as the chip takes them

static size_t BytesOf(Vec2Int size) {
    // Widened before multiplying, so that large sizes do not overflow an int.
    return static_cast<size_t>(size.x) * size.y * 4;
}
static Vec2Int Halved(Vec2Int size) {
    return glm::max(size / 2, Vec2Int(1, 1));
}

// Colours are multiplied by their cover here, once: edges then blend without a dark or bright rim. The chip wants blue
// first, as screens have it.
static void Multiply(std::span<uint8_t> bytes) {
    for (size_t i = 0; i < bytes.size(); i += 4) {
        // The 127 rounds to the nearest: 200 under a cover of 128 gives (25600 + 127) / 255 = 100.
        // Cover itself stays as it is.
        for (size_t k = 0; k < 3; ++k) bytes[i + k] = static_cast<uint8_t>((bytes[i + k] * bytes[i + 3] + 127) / 255);
        std::swap(bytes[i], bytes[i + 2]);
    }
}

static void Halve(const uint8_t* bytes, Vec2Int size, uint8_t* to) {
    // Where a side is 1 long the step is 0, and a pixel is averaged with itself instead of reading
    // past the end. Of an odd side the last row or column is left out: 5 wide becomes 2, made from
    // columns 0 to 3.
    const size_t row = static_cast<size_t>(size.x) * 4, right = size.x > 1 ? 4 : 0, below = size.y > 1 ? row : 0;
    const Vec2Int half = Halved(size);
    for (int y = 0; y < half.y; ++y) {
        const uint8_t* from = &bytes[static_cast<size_t>(y) * 2 * row];
        for (int x = 0; x < half.x; ++x, from += 8)
            for (size_t k = 0; k < 4; ++k)
                *to++ = static_cast<uint8_t>(
                    (from[k] + from[k + right] + from[k + below] + from[k + right + below] + 2) / 4);
    }
}

// `fill` writes the colours. Pictures of things seen from far need smaller copies of themselves. The driver would make
// them too, but without a graphics chip it takes most of a tenth of a second to get ready for that.
template <class Write>
static ChipImage Prepare(Vec2Int size, bool hasSmaller, Write&& fill) {
    // Levels lie one after another down to 1 x 1: a picture of 4 x 2 takes 32 + 8 + 4 = 44 bytes.
    // Send walks them by the same steps, so both must be told the same about smaller copies.
    size_t all = BytesOf(size);
    if (hasSmaller)
        for (Vec2Int at = size; at != Vec2Int(1, 1);) all += BytesOf(at = Halved(at));
    ChipImage image{size, SheetBytes(all), {}};
    const std::span<uint8_t> whole(image.bytes.data(), BytesOf(size));
    fill(whole);
    Multiply(whole);
    image.white = WhiteFields(whole, size);
    uint8_t* from = image.bytes.data();
    for (Vec2Int at = size; hasSmaller && at != Vec2Int(1, 1); at = Halved(at)) {
        Halve(from, at, from + BytesOf(at));
        from += BytesOf(at);
    }
    return image;
}

static ChipImage ReadForChip(const std::string& file, bool hasSmaller) {
    return Prepare(ReadPngSize(file), hasSmaller, [&](std::span<uint8_t> to) { ReadPng(file, to); });
}

bool Textures::ShowsOnlyWhite(const Picture& whole, Vec2 low, Vec2 high) {
    return whole.GetStore().white.AreAllFrom(low, high);
}

// ---- ahead of their use

static std::vector<Ref<const Picture>> ahead;

void Textures::ReadAhead(const Picture& picture) {
    const bool isSeen = OnChip::Context() != 0;  // else there is no window
    Picture::Store& store = picture.GetStore();
    // A picture that is being read or has its texture already is not read again.
    if (!isSeen || store.coming.valid() || store.texture.Name()) return;
    store.coming = std::async(std::launch::async, ReadForChip, picture._file, !picture.hardPixels);
    ahead.emplace_back(picture);
}

void Textures::SendNext() {
    while (!ahead.empty()) {
        const Ref<const Picture> picture = ahead.front();
        if (picture && picture->GetStore().coming.valid()) {  // else it is gone, or was drawn meanwhile
            // Strictly in turn: while the first is not ready the later ones wait too, and the
            // frame is not held up.
            if (picture->GetStore().coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
            ahead.erase(ahead.begin());
            // Bind finds no texture and uploads, which takes the result out of `coming`. Had the
            // picture been drawn earlier, `coming` would be empty by now and it would just be
            // dropped from the list.
            return Bind(picture.Get());
        }
        ahead.erase(ahead.begin());
    }
}

// ---- on their way

// What has the order of the screen's own bytes is drawn much faster without a graphics chip. Phones take red first.
void Textures::SendColours(int level, Vec2Int size, const void* bytes) {
    if (epoxy_is_desktop_gl()) {
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA, size.x, size.y, 0, GL_BGRA, GL_UNSIGNED_INT_8_8_8_8_REV, bytes);
        return;
    }
    // The bytes have blue first but are declared as red first; the swizzle set in Upload swaps
    // them back.
    glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, size.x, size.y, 0, GL_RGBA, GL_UNSIGNED_BYTE, bytes);
}

static void Send(const ChipImage& image, bool hasSmaller) {
    const uint8_t* from = image.bytes.data();
    Vec2Int size = image.size;
    for (int level = 0;; ++level) {
        Textures::SendColours(level, size, from);
        if (!hasSmaller || size == Vec2Int(1, 1)) return;
        from += BytesOf(size);
        size = Halved(size);
    }
}

void Textures::SendColours(const Picture& picture) {
    Picture::Store& store = picture.GetStore();
    const bool hasSmaller = !picture.hardPixels;
    if (store.bytes.empty()) try {
            // If reading ahead is still under way, get() waits for it, and an Error from that
            // thread is thrown here, just as if the file were read on the spot.
            const ChipImage image = store.coming.valid() ? store.coming.get() : ReadForChip(picture._file, hasSmaller);
            store.size = image.size;
            store.white = image.white;
            return Send(image, hasSmaller);
        } catch (const Error& error) {
            picture.GiveUpFile(error);
        }
    // Works on a copy, since Prepare multiplies in place. The bytes in the store stay unmultiplied
    // and can be changed and sent again.
    const ChipImage image = Prepare(store.size, hasSmaller, [&](std::span<uint8_t> to) {
        std::copy(store.bytes.begin(), store.bytes.end(), to.begin());
    });
    store.white = image.white;
    Send(image, hasSmaller);
}

void Textures::Upload(const Picture& picture) {
    Picture::Store& store = picture.GetStore();
    const bool isColour = store.kind == Picture::Kind::Colour;
    const bool isNew = !store.texture.Name();
    Bind(isNew ? store.texture.Make() : store.texture.Name(), ShaderProgram::PictureUnit);
    // Pictures of one byte a pixel may have rows that are no multiple of 4, which the default
    // alignment would misread.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (isNew) {
        // A filter with mipmaps needs the levels down to 1 x 1, or the texture counts as
        // incomplete. Those are sent for colours without hard pixels; the other kind has a single
        // level.
        const GLint smaller = picture.hardPixels ? GL_NEAREST : isColour ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smaller);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, picture.hardPixels ? GL_NEAREST : GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        if (isColour && !epoxy_is_desktop_gl()) {
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_BLUE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_RED);
        }
    }
    if (isColour) {
        SendColours(picture);
    } else if (isNew) {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, store.size.x, store.size.y, 0, GL_RED, GL_UNSIGNED_BYTE,
                     store.bytes.data());
    } else {
        const Vec2Int from = store.changedFrom, size = store.changedTo - from;
        // Just the changed rectangle is sent. The row length lets the driver step over the rest of
        // each row: with 256 across and a change from (10, 3), reading starts at byte 3 * 256 + 10
        // = 778. It goes back to 0, or later uploads would use it too.
        glPixelStorei(GL_UNPACK_ROW_LENGTH, store.size.x);
        glTexSubImage2D(GL_TEXTURE_2D, 0, from.x, from.y, size.x, size.y, GL_RED, GL_UNSIGNED_BYTE,
                        &store.bytes[static_cast<size_t>(from.y) * store.size.x + from.x]);
        glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    }
    // Empties the changed rectangle, so that the next change starts afresh.
    store.changedFrom = store.changedTo = Vec2Int(0, 0);
}

}  // namespace engine
