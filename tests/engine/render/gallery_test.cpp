// Draws the gallery: the chapters, the menu, the fighters' states and the kit, into pictures to look at. They land in
// the folder that GALLERY names. "kit" is the catalogue in docs/pictures.
#include <gtest/gtest.h>

#include <filesystem>

#include "tests/asked.h"
#include "tests/engine/render/stage.h"

using namespace engine;

// Puts a picture, `times` smaller, into a place of the sheet.
static void Paste(Image& sheet, Vec2Int at, const Image& picture, int times) {
    // Whole division drops what does not fill a block: at a third of the size, 1280 columns become
    // 426 and the last two are left out. The place must lie within the sheet, as nothing here
    // checks it.
    for (int y = 0; y < picture.size.y / times; ++y)
        for (int x = 0; x < picture.size.x / times; ++x) {
            uint32_t sum[3] = {};
            for (int i = 0; i < times * times; ++i) {
                // Walks a square block with one counter: with times = 3, i = 5 is row 1, column 2
                // of the block.
                const int from = (y * times + i / times) * picture.size.x + x * times + i % times;
                for (int k = 0; k < 3; ++k) sum[k] += picture.pixels[static_cast<size_t>(from)] >> k * 8 & 255u;
            }
            uint32_t& pixel = sheet.pixels[static_cast<size_t>((at.y + y) * sheet.size.x + at.x + x)];
            // Alpha is set to full first, and the averaged channels are then put into the three
            // lower bytes.
            pixel = 0xff000000u;
            for (int k = 0; k < 3; ++k) pixel |= sum[k] / static_cast<uint32_t>(times * times) << k * 8;
        }
}

TEST(Gallery, ShowsTheKitInUse) {
    const std::filesystem::path folder = tests::Asked("GALLERY");
    if (!folder.empty()) std::filesystem::create_directories(folder);
    // With no folder nothing is written, but every scene is still drawn and checked.
    const auto save = [&](const std::string& name, const Image& picture) {
        if (!folder.empty()) WritePng((folder / (name + ".png")).string(), picture);
    };

    tests::Stage stage;
    for (const auto& [name, level] : EnumNames<Graphics::Level>()) {
        constexpr int smaller = 3;
        // Room for two by two pictures of 426 by 240, so 852 by 480.
        Image sheet{{1280 / smaller * 2, 720 / smaller * 2}, {}};
        sheet.pixels.resize(static_cast<size_t>(sheet.size.x * sheet.size.y));
        Graphics::SetLevel(level);
        int place = 0;
        for (const tests::PosedScene& scene : stage.Scenes()) {
            SCOPED_TRACE(scene.name + " " + std::string(name));
            stage.Show(scene);
            stage.Draw(2);
            const Image picture = Graphics::Capture();
            save(scene.name + " " + std::string(name), picture);
            EXPECT_GT(Graphics::LastCost().triangles, 3000);
            // Only a scene named after its chapter goes on the sheet, and only the first four:
            // places 0 to 3 run left to right, then down.
            const bool isChapter = scene.name == scene.chapter;
            if (isChapter && place < 4) {
                Paste(sheet, {place % 2 * (1280 / smaller), place / 2 * (720 / smaller)}, picture, smaller);
                ++place;
            }
        }
        save("all " + std::string(name), sheet);
    }

    // Begins without height and grows by a page at a time. Rows lie one after another, so
    // appending pixels stacks the pages, as long as each is 1280 wide.
    Image catalogue{{1280, 0}, {}};
    for (size_t page = 0; stage.ShowCatalogue(page); ++page) {
        stage.Draw(2);
        const Image picture = Graphics::Capture();
        catalogue.pixels.insert(catalogue.pixels.end(), picture.pixels.begin(), picture.pixels.end());
        catalogue.size.y += picture.size.y;
    }
    save("kit", catalogue);

    // Half-way to the next storey, while the light follows the fight.
    stage.Show(stage.Find("white house"));
    stage.Draw(2);
    SceneObject& eye = Camera::Main()->Owner();
    // Storeys are 4 apart, so 2 up is the middle between two.
    eye.SetPosition(eye.Position() + Vec3(0, 2, 0));
    stage.Draw(6);
    save("between storeys", Graphics::Capture());
    // Asked last, so that an error told in any scene or catalogue page above fails the test.
    EXPECT_TRUE(stage.World().TakeErrors().empty());
}
