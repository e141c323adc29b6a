/*
 * Checks how a camera converts between world, screen and ray, what it takes for visible, and which
 * camera counts as the main one. Each test builds its own headless world with an empty list of
 * types and adds bare cameras to it. The first two tests rely on the third screen coordinate being
 * the depth before the eye.
 */
#include "engine/render/camera.h"

#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "engine/window/screen.h"
#include "tests/headless.h"

using namespace engine;

static void ExpectNear(Vec3 actual, Vec3 expected) {
    EXPECT_LT(Distance(actual, expected), 0.01f) << actual.x << ", " << actual.y << ", " << actual.z;
}

TEST(Camera, ScreenAndWorldAnswerEachOther) {
    tests::Headless world({.types = {}});
    Camera& camera = tests::Add<Camera>();
    camera.Owner().SetPlace({2, 3, -18}, Euler(5, 10, 0));
    for (const bool orthographic : {false, true}) {
        camera.orthographic = orthographic;
        for (const Vec2& shift : {Vec2(0, 0), Vec2(0.1f, -0.2f)}) {
            camera.shift = orthographic ? Vec2(0, 0) : shift;
            const Vec3 pixel = camera.WorldToScreen({1, 2, 3});
            ExpectNear(camera.ScreenToWorld(pixel), {1, 2, 3});
            const Ray ray = camera.ScreenToRay(Vec2(pixel));
            // The point of the ray nearest to the target is the target itself only if the ray runs
            // through it.
            ExpectNear(ray.origin + ray.direction * Dot(Vec3(1, 2, 3) - ray.origin, ray.direction), {1, 2, 3});
        }
    }
    camera.orthographic = false;
    // With perspective, depth 0 lies in the eye, whatever the pixel.
    ExpectNear(camera.ScreenToWorld({100, 100, 0}), camera.Owner().Position());
}

// The eye stands 18 before the fight and 1.35 above the middle of the view, and still sees an upright rectangle.
TEST(Camera, AShiftedViewStaysARectangleOnThePlaneOfTheFight) {
    tests::Headless world({.types = {}});
    Camera& camera = tests::Add<Camera>();
    camera.Owner().SetPosition({0, 11.35f, -18});
    camera.fieldOfView = 2 * std::atan(4.2f / 18) * RadToDeg;
    // The shift counts per unit of depth: at 18 it lowers the middle from 11.35 to 10, so the view
    // spans y 5.8 to 14.2.
    camera.shift = {0, -1.35f / 18};
    const Vec2 screen(Screen::Size());
    const float half = 4.2f * screen.x / screen.y;
    ExpectNear(camera.ScreenToWorld({0, 0, 18}), {-half, 5.8f, 0});
    ExpectNear(camera.ScreenToWorld({screen.x, screen.y, 18}), {half, 14.2f, 0});
    EXPECT_TRUE(camera.Sees({Vec3(0, 14, 0), Vec3(0.1f)}));
    EXPECT_FALSE(camera.Sees({Vec3(0, 14.5f, 0), Vec3(0.1f)}));
    EXPECT_FALSE(camera.Sees({Vec3(0, 10, -30), Vec3(1)}));  // behind it
}

TEST(Camera, TheMainOneIsMarkedAndSwitchedOn) {
    tests::Headless world({.types = {}});
    Camera& other = tests::Add<Camera>();
    EXPECT_EQ(Camera::Main(), nullptr);
    Camera& main = tests::Add<Camera>();
    main.isMain = true;
    EXPECT_EQ(Camera::Main(), &main);
    // The mark alone is not enough: main stays marked below, but only the enabled camera is found.
    main.SetEnabled(false);
    EXPECT_EQ(Camera::Main(), nullptr);
    other.isMain = true;
    EXPECT_EQ(Camera::Main(), &other);
}
