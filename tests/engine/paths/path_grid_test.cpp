/*
 * Asks for paths through a small tower of storeys joined by ladders, then changes the tower, its
 * map or the seeker and asks again. The tests share Tower, whose Ask puts one question, runs one
 * frame and hands back the answer that arrived in it. A question nobody can answer still brings a
 * path, with its error set, so the tests read the result without a null check. After boxes change,
 * the tests call Scan before they ask again.
 */
#include "engine/paths/path_grid.h"

#include <gtest/gtest.h>

#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"
#include "tests/headless.h"

using namespace engine;
using tests::Headless;

namespace {

struct Rungs : Component, Climbable {
    PathLadder GetPathLadder() const override {
        return {Owner().Position().x, Owner().Position().y, Owner().Position().y + 4};
    }
};

constexpr int Ground = 8, Platform = 15;

SceneObject& Box(Vec3 centre, Vec3 size, int layer = Ground) {
    SceneObject& object = SceneObject::Create("box");
    object.SetPosition(centre);
    object.SetLayer(layer);
    object.AddComponent<BoxCollider>().SetSize(size);
    return object;
}

// A storey whose floor is at this height, with a ladder to it from the one below at x 5.
void AddStorey(int number) {
    // Storey 2 has its floor at 8, and its ladder stands at 4 and reaches 4 up to meet it.
    const float floor = static_cast<float>(number) * 4;
    Box({-3, floor - 0.25f, 0}, {15, 0.5f, 4});  // -10.5 to 4.5
    // Fills 4.5 to 5.5, where the ladder comes through; Tower names this layer as a thin floor.
    Box({5, floor - 0.25f, 0}, {1, 0.5f, 4}, Platform);
    Box({8, floor - 0.25f, 0}, {5, 0.5f, 4});
    Rungs& ladder = tests::Add<Rungs>("ladder");
    ladder.Owner().SetPosition({5, floor - 4, 0});
}

struct Tower {
    Tower() : world({.types = {ListPathTypes}, .systems = {MakePhysics, MakePaths}}) {
        PathGrid& grid = tests::Add<PathGrid>();
        grid.floors = LayerMask::Of(Ground);
        grid.thinFloors = LayerMask::Of(Platform);
        for (int storey = 0; storey < 3; ++storey) AddStorey(storey);
        seeker = tests::Add<PathSeeker>();
    }
    std::shared_ptr<const Path> Ask(Vec3 from, Vec3 to) {
        std::shared_ptr<const Path> answer;
        // The callback writes to a local, so the answer has to come before Ask returns.
        seeker->StartPath(from, to, [&](std::shared_ptr<const Path> path) { answer = std::move(path); });
        EXPECT_EQ(answer, nullptr) << "never within the question";
        EXPECT_FALSE(seeker->IsDone());
        world.Frame();
        EXPECT_TRUE(seeker->IsDone());
        return answer;
    }

    // Declared before the seeker, so that the world is there first and goes last.
    Headless world;
    Ref<PathSeeker> seeker;
};

TEST(PathGrid, ClimbsFromStoreyToStorey) {
    Tower tower;
    const auto path = tower.Ask({-8, 0.8f, 0}, {9, 8.8f, 0});
    ASSERT_FALSE(path->error);
    EXPECT_NEAR(path->points.front().x, -8, 0.5f);
    EXPECT_LT(Distance(path->points.back(), {9, 8.5f, 0}), 0.5f);
    float climbed = 0;
    for (size_t i = 1; i < path->points.size(); ++i) {
        EXPECT_LT(Distance(path->points[i], path->points[i - 1]), 1.5f);
        if (path->points[i].y > path->points[i - 1].y) {
            EXPECT_NEAR(path->points[i].x, 5, 0.1f) << "up only on a ladder";
            climbed += path->points[i].y - path->points[i - 1].y;
        }
    }
    // From the floor at 0 to the one at 8: two ladders of 4 each.
    EXPECT_NEAR(climbed, 8, 0.1f);
}

TEST(PathGrid, SeesChangesAfterAScan) {
    Tower tower;
    // The top floor is at 8, so the path ends on it instead of failing.
    EXPECT_TRUE(tower.Ask({0, 0.8f, 0}, {0, 12.8f, 0})->points.back().y < 9) << "there is nothing above yet";
    AddStorey(3);
    // Stands from 1.75 to 2.25, between the start at 0 and the ladder at 5, as high as a storey
    // and as deep as the floor.
    SceneObject& wall = Box({2, 2, 0}, {0.5f, 4, 4});
    PathGrid::Active()->Scan();
    EXPECT_TRUE(tower.Ask({0, 0.8f, 0}, {0, 12.8f, 0})->error) << "behind a wall";
    wall.AddComponent<RigidBody>();
    PathGrid::Active()->Scan();
    EXPECT_NEAR(tower.Ask({0, 0.8f, 0}, {0, 12.8f, 0})->points.back().y, 12.5f, 0.1f) << "a loose thing is no wall";
    PathGrid::Active()->centreHeight = 1000;
    PathGrid::Active()->Scan();
    EXPECT_TRUE(tower.Ask({0, 0.8f, 0}, {1, 0.8f, 0})->error) << "the map has moved away";
}

TEST(PathSeeker, AnswersNobodyWhoIsGone) {
    Tower tower;
    int answers = 0;
    // The question is still open when its seeker is destroyed.
    tower.seeker->StartPath(Zero, Zero, [&](auto) { ++answers; });
    Destroy(&tower.seeker->Owner());
    tower.world.Frame();
    EXPECT_EQ(answers, 0);
    tower.seeker = tests::Add<PathSeeker>();
    PathGrid& grid = *PathGrid::Active();
    grid.SetEnabled(false);
    EXPECT_TRUE(tower.Ask({0, 0.8f, 0}, {2, 0.8f, 0})->error) << "its map is switched off";
    grid.SetEnabled(true);
    EXPECT_FALSE(tower.Ask({0, 0.8f, 0}, {2, 0.8f, 0})->error);
    Destroy(&grid.Owner());
    tower.world.Frame();
    EXPECT_TRUE(tower.Ask({0, 0.8f, 0}, {2, 0.8f, 0})->error) << "a scene without a map";
}

}  // namespace
