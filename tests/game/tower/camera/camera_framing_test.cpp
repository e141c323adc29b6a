// What a player sees of the fight on any screen.
#include <gtest/gtest.h>

#include "engine/render/environment.h"
#include "engine/window/screen.h"
#include "game/foundation/device_platform.h"
#include "game/tower/camera/camera_manager.h"
#include "tests/game/app/duel.h"
#include "tests/game/app/in_tower.h"

using namespace engine;

// Scales a height of 382 with the screen and wants the floor at the origin drawn above it. Wide
// screens scale by the tighter of width over 1920 and height over 1080, upright ones by width over
// 1080: 800 x 360 gives 0.333 and so 127 pixels, 720 x 1280 gives 0.667 and 255.
TEST(CameraFraming, StickAndFistOnTheScreenLeaveTheFeetFree) {
    tests::Duel room;
    game::DevicePlatform::SetIsDesktopMode(false);
    for (const Vec2Int& size : {Vec2Int{800, 360}, {960, 720}, {720, 1280}}) {
        SCOPED_TRACE(std::to_string(size.x) + " x " + std::to_string(size.y));
        Screen::SetSize(size);
        room.Run(2);
        const float foot = game::CameraManager::Instance()->MainCamera()->WorldToScreen({0, 0, 0}).y;
        const float unit = size.x > size.y
                               ? std::min(static_cast<float>(size.x) / 1920, static_cast<float>(size.y) / 1080)
                               : static_cast<float>(size.x) / 1080;
        EXPECT_GT(foot, 382 * unit);
    }
    // The mode is set through a static call and outlives the room, so it is switched back here;
    // EXPECT, unlike ASSERT, lets a failed check still reach this line.
    game::DevicePlatform::SetIsDesktopMode(true);
}

TEST(CameraFraming, EveryShapeOfScreenShowsHimWhereverHeStands) {
    tests::Duel room;
    for (const Vec2Int& size : {Vec2Int{1280, 720}, {960, 720}, {1680, 720}, {720, 1280}}) {
        Screen::SetSize(size);
        for (const float x : {-7.0f, 0.0f, 7.0f}) {
            SCOPED_TRACE(std::to_string(size.x) + " x " + std::to_string(size.y) + ", at " + std::to_string(x));
            room.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({x, 0.85f, 0});
            // Two seconds let the eye catch up after the jump; the half second further down shows
            // whether it has come to rest.
            room.Run(2);
            const Ref<Camera>& eye = game::CameraManager::Instance()->MainCamera();
            const Vec3 head = eye->WorldToScreen({x, 1.9f, 0}), foot = eye->WorldToScreen({x, 0, 0});
            EXPECT_GT(std::min(head.x, foot.x), 20);
            EXPECT_LT(head.x, static_cast<float>(size.x) - 20);
            // Heights count from the bottom: on 720 pixels the feet must be above 144 and the head
            // below 504.
            EXPECT_GT(foot.y, 0.2f * static_cast<float>(size.y));
            EXPECT_LT(head.y, 0.7f * static_cast<float>(size.y));
            const float before = eye->Owner().Position().x;
            room.Run(0.5f);
            EXPECT_NEAR(eye->Owner().Position().x, before, 0.01f);  // and rests there
        }
    }
}

// Upright, the way to the left led out of the picture.
TEST(CameraFraming, WhoeverDreamsSeesHimselfWhereverHeGoes) {
    tests::Played dream("Nightmare");
    for (const Vec2Int& size : {Vec2Int{1280, 720}, {1080, 2400}}) {
        Screen::SetSize(size);
        for (const Key way : {Key::D, Key::A}) {
            dream.Hold(way, true);
            // Checked once a second, so he must stay in the picture on the way and not just where
            // he ends up.
            for (int second = 0; second < 4; ++second) {
                dream.Run(1);
                const float x = Camera::Main()->WorldToScreen(dream.Hero().Position()).x;
                EXPECT_GT(x, 40) << size.x;
                EXPECT_LT(x, static_cast<float>(size.x) - 40) << size.x;
            }
            dream.Hold(way, false);
        }
    }
}

TEST(CameraFraming, WordsBesideTheFightsPlaneStayInThePicture) {
    tests::Duel room;
    room.Run(1);
    const game::CameraManager& cameras = *game::CameraManager::Instance();
    for (const float depth : {-1.0f, 0.0f, 2.0f})
        for (const float side : {-1.0f, 1.0f}) {
            // Asks for a place far outside, with 1.5 as half the width; the outer edge, not the
            // middle, must then land on the screen's border.
            const Vec3 place = cameras.MoveIntoPicture({side * 100, 2, depth}, 1.5f);
            const float edge = cameras.MainCamera()->WorldToScreen(place + Vec3(side * 1.5f, 0, 0)).x;
            EXPECT_NEAR(edge, side < 0 ? 0 : Screen::Size().x, 2) << "at depth " << depth;
        }
}

TEST(CameraFraming, TheLightIsThereBeforeThePicture) {
    tests::InTower game;
    game.Run(1);  // until then he waits for the elevator
    game.Hero().Movement()->CharacterPhysics()->TeleportToWorldPosition({0, 4.9f, 0});
    game.Run(0.1f);
    // Just after the jump the old storey is still the lit one, with the new one at 4 lit beside
    // it; a second later the new one has taken over.
    EXPECT_EQ(Storeys::LitFoot(), 0);
    EXPECT_EQ(Storeys::Current().alsoLit, 4);
    game.Run(1);
    EXPECT_EQ(Storeys::LitFoot(), 4);
}
