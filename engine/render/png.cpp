/*
 * Reads and writes PNG files through libpng's simplified interface, with four bytes a pixel in
 * memory whatever the file holds. Begin opens a file and reads its head; after it, Finish must
 * fetch the pixels or png_image_free must release the reader.
 */
#include <png.h>

#include <cstring>

#include "engine/core/errors.h"
#include "engine/render/picture_store.h"

namespace engine {

// Lets libpng write straight into a list of uint32_t.
static_assert(PNG_IMAGE_PIXEL_SIZE(PNG_FORMAT_RGBA) == sizeof(uint32_t));

static png_image Begin(const std::string& file) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&png, file.c_str())) throw FormatError(file + ": " + png.message);
    png.format = PNG_FORMAT_RGBA;
    constexpr unsigned largest = 16384;
    // At the limit the pixels take 2 to the 30th bytes.
    if (png.width > largest || png.height > largest) {
        png_image_free(&png);
        throw FormatError(file + ": larger than " + std::to_string(largest) + " pixels");
    }
    return png;
}

Vec2Int ReadPngSize(const std::string& file) {
    png_image png = Begin(file);
    png_image_free(&png);
    // Freeing releases the reader but leaves width and height.
    return {static_cast<int>(png.width), static_cast<int>(png.height)};
}

static void Finish(png_image& png, const std::string& file, void* pixels) {
    // A row stride of 0 means packed rows. libpng releases its reader here, also on failure.
    if (!png_image_finish_read(&png, nullptr, pixels, 0, nullptr)) throw FormatError(file + ": " + png.message);
}

Image ReadPng(const std::string& file) {
    png_image png = Begin(file);
    Image image{Vec2Int(png.width, png.height), {}};
    image.pixels.resize(size_t(png.width) * png.height);
    Finish(png, file, image.pixels.data());
    return image;
}

void ReadPng(const std::string& file, std::span<uint8_t> pixels) {
    png_image png = Begin(file);
    // The room was measured earlier; a file replaced since then could write past its end.
    if (PNG_IMAGE_SIZE(png) != pixels.size()) {
        png_image_free(&png);
        throw FormatError(file + ": has changed");
    }
    Finish(png, file, pixels.data());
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
