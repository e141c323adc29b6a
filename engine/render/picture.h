// A picture: a PNG file, a part of another picture, or pixels made while the program runs. Pixels and texture
// coordinates both start at the upper left corner.
#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/asset.h"

namespace engine {

// Pixels in memory: rows from the top, four bytes each (red, green, blue, cover), not premultiplied.
struct Image {
    Vec2Int size{0, 0};
    std::vector<uint32_t> pixels;
};
Vec2Int ReadPngSize(const std::string& file);  // from its head; throws as below
Image ReadPng(
    const std::string& file);  // throws a FormatError for what is no PNG file, an Error for what cannot be read
void WritePng(const std::string& file, const Image& image);  // throws an Error when it cannot be written

class Picture final : public Asset {
    DESIGNED(Picture, sheet, region, border, pixelsPerUnit, hardPixels)
public:
    Ref<Picture> sheet;         // it is a part of this one
    Rect region;                // which part, in pixels from the sheet's upper left corner
    Vec4 border{0, 0, 0, 0};    // left, bottom, right, top: pixels that keep their size when it is stretched
    float pixelsPerUnit = 100;  // how large it is in the world, and on a canvas at its native size
    bool hardPixels = false;    // enlarged without blurring

    enum class Kind { Colour, Distance };  // distance: one byte a pixel, for letters

    Picture() = default;                 // white
    explicit Picture(std::string file);  // read when somebody asks for its size or draws it
    explicit Picture(Image image);
    Picture(Vec2Int size, Kind kind);  // empty, to be filled by Change
    ~Picture() override;
    void OnLoad() override;

    Vec2Int Size() const;  // pixels; of a file that cannot be read 1 x 1, and one message in the log

    // Of what it is a part of (itself, when of none), and which part: pictures that share a texture can share a batch.
    const Picture& Texture() const;
    Rect TexturePart() const;  // texture coordinates, 0 to 1

    Image Pixels() const;  // a copy; of a part: only that part
    void Change(const Image& image);
    // Rows from the top, 4 bytes a pixel or, of a distance picture, 1. Only this part is sent to the graphics chip.
    void Change(Vec2Int at, Vec2Int size, std::span<const uint8_t> bytes);

private:
    friend class Textures;
    struct Store;
    Store& GetStore() const;
    void GiveUpFile(const std::exception& error) const;
    mutable std::shared_ptr<Store> _store;
    std::string _file;
};

}  // namespace engine
