#include "game/ui/settings/graphics_quality.h"

#include <gtest/gtest.h>

using game::GraphicsQuality;

TEST(GraphicsQuality, ChipsAreKnownByTheirNames) {
    struct Case {
        const char* chip;
        int tier;
    };
    for (const Case& c : {Case{"Apple A11 GPU", 1},
                          {"Apple A15", 2},
                          {"Apple GPU", 2},
                          {"Immortalis-G715", 2},
                          {"PowerVR GE8320", 0},
                          {"Mali-T880", 0},
                          {"Adreno (TM) 650", 2},
                          {"Adreno (TM) 619", 1},
                          {"Adreno (TM) 605", 0},
                          {"Adreno (TM) 540", 1},
                          {"Mali-G52", 0},
                          {"Mali-G57", 1},
                          {"Mali-G710", 2},
                          {"Mali-G77", 2},
                          {"", 1}})
        EXPECT_EQ(GraphicsQuality::GpuTier(c.chip), c.tier) << c.chip;
}

TEST(GraphicsQuality, LevelSuitsTheDevice) {
    EXPECT_EQ(GraphicsQuality::DetectLevel(4096, 8, 2), 1);  // little memory for the highest
    EXPECT_EQ(GraphicsQuality::DetectLevel(6144, 8, 2), 2);
    EXPECT_EQ(GraphicsQuality::DetectLevel(3000, 8, 2), 0);
    EXPECT_EQ(GraphicsQuality::DetectLevel(8000, 4, 2), 0);
    EXPECT_EQ(GraphicsQuality::DetectLevel(8000, 8, 0), 0);
}
