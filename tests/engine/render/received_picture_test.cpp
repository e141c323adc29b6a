/*
 * Checks that bytes held in memory are read as PNG or JPEG, and that anything else, anything cut
 * short or anything too large throws FormatError. Two helpers make plain red pictures of a chosen
 * size as byte strings, which the tests hand over whole or in pieces. No world is started, as
 * nothing here needs assets.
 */
#include "engine/render/received_picture.h"

#include <gtest/gtest.h>

#include <cstdio>

#include <jpeglib.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/core/errors.h"

using namespace engine;

static std::string Jpeg(int width, int height) {
    jpeg_compress_struct info{};
    jpeg_error_mgr errors{};
    // The library reports through this from its first call, so it must be set before the
    // compressor is created.
    info.err = jpeg_std_error(&errors);
    jpeg_create_compress(&info);
    // Null and zero let the library allocate the buffer itself, which is why it is released with
    // free below.
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&info, &bytes, &size);
    info.image_width = static_cast<JDIMENSION>(width);
    info.image_height = static_cast<JDIMENSION>(height);
    info.input_components = 3;
    info.in_color_space = JCS_RGB;
    // The defaults depend on the colour space, so that must be set before.
    jpeg_set_defaults(&info);
    jpeg_start_compress(&info, TRUE);
    std::vector<unsigned char> row(static_cast<size_t>(width) * 3);
    for (size_t i = 0; i < row.size(); i += 3) row[i] = 255;  // red
    for (int y = 0; y < height; ++y) {
        JSAMPROW at = row.data();
        jpeg_write_scanlines(&info, &at, 1);
    }
    jpeg_finish_compress(&info);
    // Buffer and size are final only after finishing, and the copy must be made before the buffer
    // is freed.
    const std::string all(reinterpret_cast<char*>(bytes), size);
    jpeg_destroy_compress(&info);
    std::free(bytes);
    return all;
}

static std::string Png(int width, int height) {
    // Goes through a file because WritePng writes to a path; each call overwrites the last one.
    const std::string file = std::filesystem::temp_directory_path() / "received_picture_test.png";
    WritePng(file, {{width, height}, std::vector<uint32_t>(static_cast<size_t>(width) * height, 0xff0000ff)});
    std::ostringstream bytes;
    bytes << std::ifstream(file, std::ios::binary).rdbuf();
    return bytes.str();
}

TEST(ReceivedPicture, OfEitherKind) {
    for (const std::string& bytes : {Png(20, 10), Jpeg(20, 10)}) {
        const Image image = ReadReceivedPicture(bytes, 20);
        EXPECT_EQ(image.size, Vec2Int(20, 10));
        // The last of 20 times 10 pixels, so at() also fails if the picture came out short.
        const uint32_t pixel = image.pixels.at(199);
        // JPEG loses a little, so red is only asked to be close to 255.
        EXPECT_GT(pixel & 0xff, 250u);
        EXPECT_LT(pixel >> 8 & 0xffff, 0x0500u) << "no green, no blue";
        EXPECT_EQ(pixel >> 24, 0xffu);
    }
}

TEST(ReceivedPicture, NothingElse) {
    const std::string jpeg = Jpeg(20, 10), png = Png(20, 10);
    // In turn: nothing, the mark of another format, half a PNG, a bare JPEG start, that start
    // followed by endless fill bytes, and a JPEG that ends before its pixels.
    for (const std::string& bytes :
         {std::string(), std::string("GIF89a"), png.substr(0, png.size() / 2), std::string("\xff\xd8"),
          "\xff\xd8" + std::string(1000, '\xff'), jpeg.substr(0, 30)})
        EXPECT_THROW(ReadReceivedPicture(bytes, 20), FormatError);
    // The limit itself is allowed: a width of 20 passes with 20 above and fails with 19.
    EXPECT_THROW(ReadReceivedPicture(png, 19), FormatError) << "larger than wanted";
    EXPECT_THROW(ReadReceivedPicture(jpeg, 19), FormatError);
}
