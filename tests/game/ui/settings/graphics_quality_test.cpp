/*
 * Checks how a graphics level is chosen and what it does to the light. The first two tests feed
 * plain values to GpuTier and DetectLevel and need no scene. The last one plays in the building
 * and compares the light that results from the current environment and the graphics switches,
 * across chapters, a storm and changes of the setting.
 */
#include "game/ui/settings/graphics_quality.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/render/environment.h"
#include "game/save/data_manager.h"
#include "game/tower/scenery/colors_controller.h"
#include "tests/game/app/played.h"

using namespace engine;
using game::GraphicsQuality;

TEST(GraphicsQuality, ChipsAreKnownByTheirNames) {
    struct Case {
        const char* chip;
        int tier;
    };
    // A bigger number is not always a higher tier: Mali-G710 and Mali-G77 share 2, while Adreno
    // 650 gets 2, 619 gets 1 and 605 gets 0.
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
                          {"Adreno X1-85", 1},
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
    // One poor value is enough for the lowest level: here the first, then a second of 4, then a
    // third of 0, each beside good ones.
    EXPECT_EQ(GraphicsQuality::DetectLevel(3000, 8, 2), 0);
    EXPECT_EQ(GraphicsQuality::DetectLevel(8000, 4, 2), 0);
    EXPECT_EQ(GraphicsQuality::DetectLevel(8000, 8, 0), 0);
}

TEST(GraphicsQuality, HigherLevelsLightAllChaptersAlikeAndStillHaveStorms) {
    // Both lambdas read environment and switches anew at each call, so they follow every change
    // below.
    const auto above = [] { return Environment::Current().skyLight * Graphics::GetSwitches().light.sky; };
    const auto sun = [] { return Environment::Current().sunLight * Graphics::GetSwitches().light.sun; };
    tests::Played game("BuildingScene");
    GraphicsQuality::SetSetting(1);
    const Colour office = above(), ownOffice = Environment::Current().skyLight;
    game::DataManager::Instance()->SetCurrentChap(2);
    Scenes::Load("BuildingScene");
    game.Run(0.1f);
    // The chapter's own light does differ, so the equality that follows must come from the
    // switches.
    EXPECT_NE(Environment::Current().skyLight, ownOffice);
    EXPECT_NEAR(above().g, office.g, 0.001f);
    EXPECT_NEAR(above().b, office.b, 0.001f);

    const Colour calm = sun();
    game::ColorsController::Instance()->StartTransition(Assets::Get<game::ColorsProfile>("Storm"));
    game.Run(3.5f);
    EXPECT_LT(sun().g, calm.g * 0.9f);
    GraphicsQuality::SetSetting(2);  // in the middle of it
    EXPECT_LT(sun().g, calm.g * 0.9f);
    GraphicsQuality::SetSetting(0);
    // The lowest level shows the storm's sunlight exactly as its asset has it, not a scaled one.
    EXPECT_EQ(sun(), Assets::Get<Environment>("storm").sunLight);
}
