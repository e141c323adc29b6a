/*
 * Answers for size and pixels whether a picture is a file, a part of a sheet or made by the
 * program. Parts pass questions on to their sheet and translate the answer by their region. Others
 * keep a store, made when first needed. For a file it starts with size 0 and no bytes, and these
 * two marks tell Size and Pixels to read it. Changes in part widen a rectangle of what the
 * graphics chip does not know yet.
 */
#include "engine/render/picture.h"

#include <cstring>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/render/opengl/textures.h"
#include "engine/render/picture_store.h"

namespace engine {

Picture::Picture(std::string file) : _file(std::move(file)) {}

Picture::Picture(Image image) {
    Change(image);
}

Picture::Picture(Vec2Int size, Kind kind) : _store(std::make_shared<Store>()) {
    if (size.x < 1 || size.y < 1) throw ArgumentOutOfRangeError("size");
    _store->kind = kind;
    _store->size = size;
    // The store's allocator hands out zeros, so the picture starts blank.
    _store->bytes.resize(static_cast<size_t>(size.x) * size.y * _store->PixelBytes());
    // All of it is still unknown to the chip.
    _store->changedTo = size;
}

Picture::~Picture() = default;

void Picture::OnLoad() {
    if (sheet && (region.width < 1 || region.height < 1)) throw FormatError("A part of a sheet needs a region");
    // Texture, TexturePart and Pixels climb from sheet to sheet, so a circle would never end.
    // Eight sheets above are allowed; the ninth throws.
    int depth = 0;
    for (const Picture* above = sheet.Get(); above; above = above->sheet.Get())
        if (++depth > 8) throw FormatError("A part of a part of a part, without end");
    if (!_file.empty()) Textures::ReadAhead(*this);
}

void Picture::Store::Fill(const Image& image) {
    // changedFrom is not touched: the stores filled here still have it at 0, so the whole image
    // counts as changed.
    size = changedTo = image.size;
    bytes.resize(image.pixels.size() * sizeof(uint32_t));
    std::memcpy(bytes.data(), image.pixels.data(), bytes.size());
}
static Image White() {
    return {{1, 1}, {0xffffffff}};
}

Picture::Store& Picture::GetStore() const {
    if (!_store) {
        _store = std::make_shared<Store>();
        if (_file.empty()) _store->Fill(White());
    }
    return *_store;
}

// Told once: from then on it is white.
void Picture::GiveUpFile(const std::exception& error) const {
    // The fill sets a size and bytes, so neither mark of an unread file is left and the file is
    // not tried again.
    Log::Error(std::string("A picture cannot be shown: ") + error.what(), this);
    GetStore().Fill(White());
}

const Picture& Picture::Texture() const {
    return sheet ? sheet->Texture() : *this;
}

Vec2Int Picture::Size() const {
    if (sheet) return {region.width, region.height};
    Store& store = GetStore();
    // The pixels may never be needed: many pictures are laid out long before one is drawn.
    if (store.size.x == 0) try {
            // Reads only the head. If that fails, the same store is filled with white and the
            // return below gives 1 x 1.
            store.size = ReadPngSize(_file);
        } catch (const Error& error) {
            GiveUpFile(error);
        }
    return store.size;
}

Rect Picture::TexturePart() const {
    if (!sheet) return {0, 0, 1, 1};
    const Rect whole = sheet->TexturePart();
    // The share of the texture that one sheet pixel takes. In a whole sheet of 200 x 100, a region
    // at 50, 20 of 100 x 40 becomes 0.25, 0.2, 0.5, 0.4; in a nested one the sheet's own part
    // scales it further.
    const Vec2 one = Vec2(whole.width, whole.height) / Vec2(sheet->Size());
    return {whole.x + region.x * one.x, whole.y + region.y * one.y, region.width * one.x, region.height * one.y};
}

Image Picture::Pixels() const {
    if (sheet) {
        const Image all = sheet->Pixels();
        Image part{Size(), {}};
        part.pixels.reserve(static_cast<size_t>(part.size.x) * part.size.y);
        for (int y = 0; y < part.size.y; ++y)
            for (int x = 0; x < part.size.x; ++x) {
                const Vec2Int from(static_cast<int>(region.x) + x, static_cast<int>(region.y) + y);
                // A region may reach beyond its sheet; there the pixels are transparent.
                const bool inside = from.x >= 0 && from.y >= 0 && from.x < all.size.x && from.y < all.size.y;
                part.pixels.push_back(inside ? all.pixels[static_cast<size_t>(from.y) * all.size.x + from.x] : 0);
            }
        return part;
    }
    const Store& store = GetStore();
    if (store.bytes.empty()) try {
            // Not kept in the store, so each call for a file reads it anew.
            return ReadPng(_file);
        } catch (const Error& error) {
            GiveUpFile(error);
        }
    Image image{store.size, std::vector<uint32_t>(static_cast<size_t>(store.size.x) * store.size.y)};
    if (store.kind == Kind::Colour)
        std::memcpy(image.pixels.data(), store.bytes.data(), store.bytes.size());
    else
        for (size_t i = 0; i < image.pixels.size(); ++i) image.pixels[i] = 0xffffffu | uint32_t(store.bytes[i]) << 24;
    return image;
}

void Picture::Change(const Image& image) {
    // Checked before anything is altered, so a refused image leaves the picture as it was.
    if (image.size.x < 1 || image.size.y < 1 || image.pixels.size() != size_t(image.size.x) * image.size.y)
        throw ArgumentError("An image whose size and pixels do not fit", "image");
    // Its own from now on, also when it came from a file.
    _file.clear();
    sheet = nullptr;
    // A new store also drops the old kind, the old texture and a file still being read.
    _store = std::make_shared<Store>();
    _store->Fill(image);
}

void Picture::Change(Vec2Int at, Vec2Int size, std::span<const uint8_t> bytes) {
    Store& store = GetStore();
    if (store.bytes.empty()) throw InvalidOperationError("Only pictures made by the program can be changed in part");
    const size_t row = static_cast<size_t>(size.x) * store.PixelBytes();
    if (at.x < 0 || at.y < 0 || size.x < 0 || size.y < 0 || at.x + size.x > store.size.x ||
        at.y + size.y > store.size.y || bytes.size() < row * size.y)
        throw ArgumentOutOfRangeError("at", "A change beyond the picture or its bytes");
    // Row by row, because the given rows are packed to the width of the change, those of the store
    // to the width of the picture.
    for (int y = 0; y < size.y; ++y)
        std::memcpy(&store.bytes[(static_cast<size_t>(at.y + y) * store.size.x + at.x) * store.PixelBytes()],
                    &bytes[row * y], row);
    const Vec2Int end = at + size;
    // Asked before the corners move. A first change sets the rectangle; later ones enlarge it to
    // hold both, with what lies between: 8 x 8 at 0, 0 and at 100, 0 make 108 x 8.
    const bool first = !store.HasChanged();
    store.changedFrom = first ? at : glm::min(store.changedFrom, at);
    store.changedTo = first ? end : glm::max(store.changedTo, end);
}

}  // namespace engine
