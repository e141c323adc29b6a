/*
 * Drives the two screenshot components through the F5 key and checks the PNG files they leave on
 * disk. The fixture draws one frame in a hidden 64 by 36 window and then makes its own temporary
 * folder the working directory, so relative paths in the tests land there. Each test presses F5 to
 * start a series, lets frames pass, presses F5 to end it, and counts the files.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/input/input.h"
#include "engine/render/graphics.h"
#include "engine/window/window.h"
#include "game/foundation/authoring/screen_shot.h"
#include "game/foundation/authoring/screenshotter.h"
#include "tests/headless.h"

using namespace engine;
using tests::Add;

namespace game {

// A camera over a red ground, drawn in a hidden window; files land in a folder of their own.
class Captures : public testing::Test {
protected:
    void SetUp() override {
        camera.isMain = true;
        camera.background = {1, 0, 0, 1};
        world.Frame();  // while the shaders can still be found
        std::filesystem::create_directories(folder);
        std::filesystem::current_path(folder);
    }
    void TearDown() override {
        // The working directory is left before the folder is deleted, so the process isn't
        // standing in a removed directory.
        std::filesystem::current_path(before);
        std::filesystem::remove_all(folder);
    }
    // The release is fed after the frame, so a second call counts as a new press.
    void PressF5() {
        Input::FeedKey(Key::F5, true);
        world.Frame();
        Input::FeedKey(Key::F5, false);
    }
    size_t Files(const std::string& in) const {
        const auto files = std::filesystem::directory_iterator(folder / in);
        return static_cast<size_t>(std::distance(begin(files), end(files)));
    }

    // Read when the fixture is constructed, before SetUp changes the directory.
    const std::filesystem::path before = std::filesystem::current_path();
    const std::filesystem::path folder =
        std::filesystem::path(testing::TempDir()) / ("captures_" + std::to_string(::getpid()));
    Window window{{.width = 64, .height = 36, .hidden = true}};
    tests::Headless world{Program{.types = {ListRenderTypes}, .systems = {MakeInput, MakeDrawing}}};
    Camera& camera = Add<Camera>("eye");
};

TEST_F(Captures, ASeriesFromOneCamera) {
    ScreenShot& shots = Add<ScreenShot>();
    shots.timelapseCam = camera;
    // The fraction is cut off, not rounded: 32.9 gives an image 32 pixels wide.
    shots.resolution = {32.9f, 16};
    shots.fileDirectory = "shot ";
    shots.screenShotNumber = 7;
    PressF5();
    EXPECT_FALSE(camera.Target()) << "it draws on the screen again";
    const Image image = ReadPng("shot 7.png");
    EXPECT_EQ(image.size, Vec2Int(32, 16));
    // Masks out the top byte; red sits in the lowest one.
    EXPECT_EQ(image.pixels.at(40) & 0xFFFFFF, 0x0000FFu);
    world.Run(1.05f);
    PressF5();
    world.Run(3);
    EXPECT_EQ(Files("."), 2u) << "one a second until it was ended";
    EXPECT_TRUE(std::filesystem::exists("shot 8.png"));
}

TEST_F(Captures, EverySecondFrame) {
    Add<Screenshotter>();
    PressF5();
    // With the frame inside PressF5 this makes ten frames, hence five files.
    for (int i = 1; i < 10; ++i) world.Frame();
    PressF5();
    world.Run(0.1f);
    EXPECT_EQ(Files("Assets/Screenshots"), 5u);
    EXPECT_EQ(ReadPng("Assets/Screenshots/Screenshot_4.PNG").size, Vec2Int(64, 36));
}

}  // namespace game
