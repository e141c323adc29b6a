#include <png.h>

#include <cstring>

#include "engine/core/errors.h"
#include "engine/render/picture.h"

namespace engine {

static_assert(PNG_IMAGE_PIXEL_SIZE(PNG_FORMAT_RGBA) == sizeof(uint32_t));

static png_image Begin(const std::string& file) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&png, file.c_str())) throw FormatError(file + ": " + png.message);
    png.format = PNG_FORMAT_RGBA;
    constexpr unsigned largest = 16384;
    if (png.width > largest || png.height > largest) {
        png_image_free(&png);
        throw FormatError(file + ": larger than " + std::to_string(largest) + " pixels");
    }
    return png;
}

Vec2Int ReadPngSize(const std::string& file) {
    png_image png = Begin(file);
    png_image_free(&png);
    return {static_cast<int>(png.width), static_cast<int>(png.height)};
}

Image ReadPng(const std::string& file) {
    png_image png = Begin(file);
    Image image{Vec2Int(png.width, png.height), {}};
    image.pixels.resize(size_t(png.width) * png.height);
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr))
        throw FormatError(file + ": " + png.message);
    return image;
}

void WritePng(const std::string& file, const Image& image) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(image.size.x);
    png.height = static_cast<png_uint_32>(image.size.y);
    png.format = PNG_FORMAT_RGBA;
    if (!png_image_write_to_file(&png, file.c_str(), 0, image.pixels.data(), 0, nullptr))
        throw Error(file + ": " + png.message);
}

}  // namespace engine
