/*
 * Turns PNG or JPEG bytes into an Image of 32-bit RGBA pixels. Both decoders take the same steps:
 * read the header, check the size, make room for the pixels, unpack into them. The check has to
 * come before the room is made, since a header of a few bytes can claim a picture of gigabytes.
 * What a library objects to leaves as a FormatError with its message, and the destructors of
 * Reader and JpegReader release the library's memory then too.
 */
#include "engine/render/received_picture.h"

#include <png.h>

// After what it needs: jpeglib.h includes nothing.
#include <cstdio>

#include <jpeglib.h>

#include <csetjmp>

#include "engine/core/errors.h"

namespace engine {

static void CheckSize(unsigned width, unsigned height, int largestSide) {
    const unsigned largest = static_cast<unsigned>(largestSide);
    if (width < 1 || height < 1 || width > largest || height > largest)
        throw FormatError("A picture of " + std::to_string(width) + " x " + std::to_string(height));
}

static Image ReadPng(std::string_view bytes, int largestSide) {
    // CheckSize can throw between the two library calls, while png still holds its state: hence
    // the destructor. The braces zero the struct, as the library demands before it begins.
    struct Reader : png_image {
        ~Reader() { png_image_free(this); }
    } png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) throw FormatError(png.message);
    CheckSize(png.width, png.height, largestSide);
    png.format = PNG_FORMAT_RGBA;
    Image image{Vec2Int(png.width, png.height), {}};
    image.pixels.resize(size_t(png.width) * png.height);
    // A stride of 0 means rows without gaps, which is how the pixels were sized.
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr)) throw FormatError(png.message);
    return image;
}

namespace {

// The library reports what is wrong by a call that must not return. It jumps back here, over C code alone: nothing that
// would have to be destroyed lies between.
struct JpegReader {
    jpeg_decompress_struct info{};
    jpeg_error_mgr errors{};
    std::jmp_buf back{};
    char message[JMSG_LENGTH_MAX] = "";

    JpegReader() {
        info.err = jpeg_std_error(&errors);
        // Creating the decompressor wipes info except for err and client_data, so both can be set
        // this early.
        info.client_data = this;
        errors.error_exit = [](j_common_ptr common) {
            JpegReader& reader = *static_cast<JpegReader*>(common->client_data);
            common->err->format_message(common, reader.message);
            std::longjmp(reader.back, 1);
        };
        errors.emit_message = [](j_common_ptr, int) {};
    }
    ~JpegReader() { jpeg_destroy_decompress(&info); }

    bool Begin(std::string_view bytes) {
        // Begin and Finish each set their own point of return, because a jump into a function that
        // has already returned is undefined.
        if (setjmp(back)) return false;
        jpeg_create_decompress(&info);
        jpeg_mem_src(&info, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
        jpeg_read_header(&info, TRUE);
        return true;
    }
    bool Finish(uint32_t* pixels) {
        if (setjmp(back)) return false;
        // Reading the header puts a default here, so this must come after it and before the start.
        // JPEG has no alpha; this format fills it with 255.
        info.out_color_space = JCS_EXT_RGBA;
        jpeg_start_decompress(&info);
        while (info.output_scanline < info.output_height) {
            // No scaling is asked for, so output_width equals the image_width that the buffer was
            // made for.
            JSAMPROW row = reinterpret_cast<JSAMPROW>(pixels + size_t(info.output_scanline) * info.output_width);
            jpeg_read_scanlines(&info, &row, 1);
        }
        jpeg_finish_decompress(&info);
        return true;
    }
};

}  // namespace

static Image ReadJpeg(std::string_view bytes, int largestSide) {
    JpegReader jpeg;
    if (!jpeg.Begin(bytes)) throw FormatError(jpeg.message);
    CheckSize(jpeg.info.image_width, jpeg.info.image_height, largestSide);
    Image image{Vec2Int(jpeg.info.image_width, jpeg.info.image_height), {}};
    image.pixels.resize(size_t(jpeg.info.image_width) * jpeg.info.image_height);
    if (!jpeg.Finish(image.pixels.data())) throw FormatError(jpeg.message);
    return image;
}

Image ReadReceivedPicture(std::string_view bytes, int largestSide) {
    return bytes.starts_with("\xff\xd8") ? ReadJpeg(bytes, largestSide) : ReadPng(bytes, largestSide);
}

}  // namespace engine
