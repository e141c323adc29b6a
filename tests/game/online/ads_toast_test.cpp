/*
 * Works out the banner's footprint for several screens and checks that a notice stays readable
 * however soon it follows another. The banner test swaps in a fake device and a screen size for
 * each case, then compares the bottom edge and half width in pixels. The notice test plays a menu
 * scene and reads the opacity of the toast's fade group.
 */
#include "game/online/ads_toast.h"

#include <gtest/gtest.h>

#include "engine/services/device.h"
#include "engine/window/screen.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {

struct Handheld final : Device {
    explicit Handheld(float d) : dpi(d) {}
    std::string Model() override { return "Handheld"; }
    int MemoryMegabytes() override { return 4096; }
    int ProcessorCount() override { return 8; }
    int64_t MillisecondsSinceBoot() override { return 0; }
    float DotsPerInch() override { return dpi; }
    bool IsOnline() override { return true; }
    float dpi;
};

TEST(Banner, TakesAsMuchRoomAsItsDeviceGivesIt) {
    struct Case {
        const char* device;
        Vec2Int screen;
        float dpi, height, halfWidth;
    };
    // The expected numbers are base sizes times dpi / 160. At 480 the factor is 3, so 50 + 10
    // become 180 pixels and the half width 510. A dpi of 0 must give the same here. On the screen
    // 640 high, 180 exceeds a quarter, so 160 is expected.
    const Case cases[] = {
        {"a phone", {1080, 2400}, 480, (50 + 10) * 3, 170 * 3},
        {"one that doesn't tell", {1080, 2400}, 0, (50 + 10) * 3, 170 * 3},
        {"a tablet", {1600, 2560}, 320, (90 + 10) * 2, 170 * 2},
        {"a phone on its side: a quarter at most", {1600, 640}, 480, 160, 170 * 3},
    };
    tests::Headless world;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.device);
        Device::Use(std::make_unique<Handheld>(c.dpi));
        Screen::SetSize(c.screen);
        Screen::SetSafeArea({0, 0, static_cast<float>(c.screen.x), static_cast<float>(c.screen.y)});
        game::AdsToast::SetBannerVisible(true);
        float halfWidth, bottom;
        EXPECT_TRUE(game::AdsToast::TryGetBannerFootprint(halfWidth, bottom));
        EXPECT_FLOAT_EQ(bottom, c.height);
        EXPECT_FLOAT_EQ(halfWidth, c.halfWidth);
    }
}

TEST(Notice, StaysToBeReadWheneverTheLastOneCame) {
    tests::Played game("MenuSceneQuillmoor");
    game.Frame();
    for (const float sinceLast : {0.1f, 1.0f, 2.25f, 2.5f}) {
        SCOPED_TRACE(sinceLast);
        game::AdsToast::Show("UPPERCUT");
        game.Run(sinceLast);
        game::AdsToast::Show("KICK");
        game.Run(1.5f);
        EXPECT_EQ(Scenes::Find<game::AdsToast>()->GetComponentInChildren<FadeGroup>()->alpha, 1);
    }
}

}  // namespace
