/*
 * Follows pictures from file to pixels: what is written comes back unchanged, an unreadable file
 * becomes one white pixel with an error told, and a part takes size, pixels and texture from its
 * sheet. The file tests write into the temporary folder and read the same file back. Tests that
 * make assets or count told errors start a headless world first.
 */
#include "engine/render/picture.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/assets/assets.h"
#include "engine/core/errors.h"
#include "engine/render/graphics.h"
#include "tests/headless.h"

using namespace engine;

static std::string FileOf(const char* name) {
    return (std::filesystem::temp_directory_path() / name).string();
}

TEST(Picture, FilesKeepEveryPixel) {
    // The first pixel has alpha 0 and the second about a half, so a writer that multiplied colour
    // by alpha, or dropped the colour of clear pixels, would fail here.
    const Image image{{3, 2}, {1, 0x80ff8040, 0xffffffff, 0xff0000ff, 0xff00ff00, 0xffff0000}};
    const std::string file = FileOf("picture_test.png");
    WritePng(file, image);
    const Picture picture(file);
    EXPECT_EQ(picture.Size(), Vec2Int(3, 2));
    EXPECT_EQ(picture.Pixels().pixels, image.pixels);
    EXPECT_THROW(WritePng("/no/such/folder/a.png", image), Error);
}

TEST(Picture, AFileThatIsNoneIsToldAndWhite) {
    tests::Headless world;
    const std::string file = FileOf("no_picture.png");
    // The stream is a temporary and closes at the end of this statement, so the text is on disk
    // before it is read.
    std::ofstream(file) << "This is not a picture.";
    EXPECT_THROW(ReadPng(file), FormatError);
    // Unlike ReadPng, the constructor does not throw; the world collects the one error instead.
    const Picture picture(file);
    EXPECT_EQ(picture.Size(), Vec2Int(1, 1));
    EXPECT_EQ(picture.Pixels().pixels.front(), 0xffffffffu);
    EXPECT_EQ(world.TakeErrors().size(), 1u);
}

TEST(Picture, APartSharesTheTextureOfItsSheet) {
    tests::Headless world;
    Picture& sheet = Assets::New<Picture>("sheet");
    sheet.Change(Image{{4, 2}, {0, 1, 2, 3, 4, 5, 6, 7}});
    Picture& part = Assets::New<Picture>("part");
    part.sheet = sheet;
    // Two columns from x = 2 in a sheet four wide: the texture part begins at 2/4 and is 2/4 wide,
    // at full height. The rows 0 to 3 and 4 to 7 thus give 2, 3 and 6, 7.
    part.region = {2, 0, 2, 2};
    EXPECT_EQ(part.Size(), Vec2Int(2, 2));
    EXPECT_EQ(&part.Texture(), &sheet);
    EXPECT_EQ(part.TexturePart(), (Rect{0.5f, 0, 0.5f, 1}));
    EXPECT_EQ(part.Pixels().pixels, (std::vector<uint32_t>{2, 3, 6, 7}));
}

TEST(Picture, AWrongPartIsToldWhenItIsLoaded) {
    tests::Headless world({.types = {ListRenderTypes}});
    // First two pictures that are each other's sheet, then a part that names a sheet but no
    // region.
    for (const char* const wrong : {
             R"({ "family": "Picture", "entries": { "a": { "sheet": "b", "region": [0, 0, 1, 1] },
                                                    "b": { "sheet": "a", "region": [0, 0, 1, 1] } } })",
             R"({ "family": "Picture", "entries": { "a": {}, "b": { "sheet": "a" } } })",
         })
        EXPECT_ANY_THROW(const AddedAssets assets(wrong)) << wrong;
}

TEST(Picture, ChangesInPartStayWithinIt) {
    Picture letters(Vec2Int(4, 4), Picture::Kind::Distance);
    const std::vector<uint8_t> bytes{10, 20, 30, 40};
    // One byte for each pixel, row by row from column 1, row 2: 10 lands there and 40 at column 2,
    // row 3. The value is read back from the top byte.
    letters.Change({1, 2}, {2, 2}, bytes);
    EXPECT_EQ(letters.Pixels().pixels[2 * 4 + 1] >> 24, 10u);
    EXPECT_EQ(letters.Pixels().pixels[3 * 4 + 2] >> 24, 40u);
    EXPECT_EQ(letters.Pixels().pixels[3 * 4 + 3] >> 24, 0u);
    // Column 3 plus a width of 2 passes the edge at 4. The next call fits the picture but would
    // need 16 bytes and has 4.
    EXPECT_THROW(letters.Change({3, 3}, {2, 2}, bytes), ArgumentOutOfRangeError);
    EXPECT_THROW(letters.Change({0, 0}, {4, 4}, bytes), ArgumentOutOfRangeError);
}
