/*
 * Checks that scenery hidden by large blocks is dropped and that gaps between the blocks are
 * found. Room sets up the eye and the fixed blocks. A test first calls Find with a rectangle on
 * the plane z = 0, then either LeaveOutHidden, which takes unseen boxes out of the lists, or
 * Openings.
 */
#include "engine/render/cover.h"

#include <gtest/gtest.h>

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>

using namespace engine;

namespace {

// The first three vectors are the rows of an unturned matrix with the place in w; half reaches
// from the middle to the sides.
Instance BoxAt(Vec3 at, Vec3 half) {
    return {Vec4(1, 0, 0, at.x), Vec4(0, 1, 0, at.y), Vec4(0, 0, 1, at.z), Vec4(half, 0), Vec4(1), Vec4(0)};
}

// A camera 10 before the plane of the fight, a wall 2 behind it with a window from x 1 to 2, and a floor with an edge.
struct Room {
    Sight sight;
    Cover cover;
    // Slot 0 holds only the box under test, so an empty list means that it was dropped. The
    // reference points into this Room's own sight, so a copied Room would still refer to the first
    // one.
    std::vector<Instance>& scenery = sight.solids[static_cast<size_t>(Sight::Pass::Scenery)][0];

    Room() {
        sight.eye = {0, 2, -10};
        sight.viewProjection =
            glm::perspectiveLH_NO(0.4f, 16 / 9.0f, 0.1f, 100.0f) * glm::lookAtLH(sight.eye, sight.eye + Forward, Up);
        sight.pixelsAtOne = 1776;
        auto& boxes = sight.solids[static_cast<size_t>(Sight::Pass::Scenery)][static_cast<size_t>(Form::Block)];
        boxes.push_back(BoxAt({-4.5f, 2, 2.1f}, {5.5f, 2, 0.1f}));
        boxes.push_back(BoxAt({6, 2, 2.1f}, {4, 2, 0.1f}));
        boxes.push_back(BoxAt({0, -0.05f, 0}, {10, 0.05f, 2}));
        boxes.push_back(BoxAt({0, -0.2f, -2.1f}, {10, 0.2f, 0.1f}));  // its edge
    }
};

}  // namespace

TEST(Cover, LeavesOutWhatNobodySees) {
    struct Case {
        const char* what;
        Vec3 at, half;
        bool isSeen;
    };
    // Behind the window, the box's front at z 3.5 spans x 1.6 to 2 and is seen through the wall at
    // 1.42 to 1.78, inside the gap.
    const Case cases[] = {
        {"before the wall", {0, 2, 1}, {0.5f, 0.5f, 0.5f}, true},
        {"behind the wall", {-1, 2, 4}, {0.5f, 0.5f, 0.5f}, false},
        {"behind the window", {1.8f, 2, 4}, {0.2f, 0.5f, 0.5f}, true},
        {"partly behind the window", {0, 2, 4}, {1.5f, 0.5f, 0.5f}, true},
        {"below the floor", {0, -0.2f, 0}, {3, 0.1f, 1.9f}, false},
        {"below the floor, but sticking out before it", {0, -0.2f, -1}, {3, 0.1f, 1.9f}, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Room room;
        room.scenery.push_back(BoxAt(c.at, c.half));
        room.cover.Find(room.sight, {-3.6f, -1.5f, 7.2f, 5.5f});
        room.cover.LeaveOutHidden(room.sight);
        EXPECT_EQ(!room.scenery.empty(), c.isSeen);
    }
}

TEST(Cover, FindsTheWindow) {
    Room room;
    // Seen from the eye, the wall covers y 0.33 to 3.67 of the plane, so an area from 0.4 to 3.4
    // has the window as its only gap.
    room.cover.Find(room.sight, {-3.6f, 0.4f, 7.2f, 3});
    ASSERT_EQ(room.cover.Openings().size(), 1u);
    const Rect window = room.cover.Openings().front();
    EXPECT_NEAR(window.x, 1 / 1.2f, 0.1f);  // farther things look smaller on the plane of the fight
    EXPECT_NEAR(window.XMax(), 2 / 1.2f, 0.1f);
}
