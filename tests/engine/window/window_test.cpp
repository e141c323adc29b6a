/*
 * Opens a hidden window without a program around it, changes its size and presents once.
 */
#include "engine/window/window.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Window, HiddenOneNeedsNoScreen) {
    Window window({.width = 320, .height = 200, .hidden = true});
    EXPECT_EQ(window.Size(), Vec2Int(320, 200));
    window.SetSize({640, 480});
    EXPECT_EQ(window.Size(), Vec2Int(640, 480));
    window.Present();
}
