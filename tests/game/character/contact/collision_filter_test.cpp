/*
 * Checks which pairs of colliders pass through each other once one object carries a component that
 * ignores contacts. The fixture builds a headless world with physics and registers three such
 * components. Each test places boxes, adds one component to one of them, and asks
 * Physics::IsCollisionIgnored about pairs. In the overlap tests the boxes stand in place before
 * the component is added, since a partner that arrives later need not be taken.
 */
#include <gtest/gtest.h>

#include "engine/physics/physics.h"
#include "game/character/contact/ignore_collider.h"
#include "game/character/contact/ignore_ground_overlaps.h"
#include "game/character/contact/ignore_overlapping_colliders.h"
#include "game/character/layer_masks.h"
#include "tests/headless.h"

using namespace engine;

namespace {

class CollisionFilter : public testing::Test {
protected:
    CollisionFilter() : world(WithPhysics()) {}
    static BoxCollider& Box(Vec3 centre, Vec3 size, int layer = game::Layers::Default) {
        BoxCollider& box = tests::Add<BoxCollider>();
        box.SetSize(size);
        box.Owner().SetPosition(centre);
        box.Owner().SetLayer(layer);
        return box;
    }
    tests::Headless world;

private:
    // Static, because the constructor calls it while world does not exist yet.
    static Program WithPhysics() {
        Program program;
        program.types = {ListPhysicsTypes, [](Types& types) {
                             types.Add<game::IgnoreCollider>();
                             types.Add<game::IgnoreGroundOverlaps>();
                             types.Add<game::IgnoreOverlappingColliders>();
                         }};
        program.systems.push_back(MakePhysics);
        return program;
    }
};

}  // namespace

TEST_F(CollisionFilter, BetweenTwoObjectsAndBack) {
    BoxCollider& chair = Box(Zero, One);
    BoxCollider& desk = Box({5, 0, 0}, One);
    game::IgnoreCollider& filter = chair.Owner().AddComponent<game::IgnoreCollider>();
    world.Frame();
    EXPECT_FALSE(Physics::IsCollisionIgnored(chair, desk)) << "nobody is named";
    filter.colliderParentToIgnore = desk.Owner();
    filter.IgnoreColliders();
    EXPECT_TRUE(Physics::IsCollisionIgnored(chair, desk));
    filter.UnignoreColliders();
    EXPECT_FALSE(Physics::IsCollisionIgnored(chair, desk));
}

TEST_F(CollisionFilter, OfAThingPutIntoOthersIsForThemOnly) {
    BoxCollider& thing = Box(Zero, {2, 1, 1});
    BoxCollider& close = Box({1.55f, 0, 0}, One);  // a gap of 0.05
    // Its right face is at -1.65 + 0.5 = -1.15 and the thing ends at -1, a gap of 0.15: too wide
    // to count as touching, where 0.05 still counts.
    BoxCollider& apart = Box({-1.65f, 0, 0}, One);
    thing.Owner().AddComponent<game::IgnoreOverlappingColliders>();
    EXPECT_TRUE(Physics::IsCollisionIgnored(thing, close)) << "at once";
    EXPECT_FALSE(Physics::IsCollisionIgnored(thing, apart));
    world.Run(0.3f);
    apart.Owner().SetPosition({-1, 0, 0});
    world.Run(0.1f);
    EXPECT_FALSE(Physics::IsCollisionIgnored(thing, apart)) << "what comes later hits it";
}

TEST_F(CollisionFilter, OfWhatStandsInTheGround) {
    BoxCollider& thing = Box(Zero, One);
    BoxCollider& floor = Box({0, -0.4f, 0}, One, game::Layers::Ground);
    // Overlaps the thing by 0.6 in height, just as the floor does, so the layer alone tells the
    // two apart.
    BoxCollider& crate = Box({0, 0.4f, 0}, One);
    thing.Owner().AddComponent<game::IgnoreGroundOverlaps>();
    world.Frame();
    EXPECT_TRUE(Physics::IsCollisionIgnored(thing, floor));
    EXPECT_FALSE(Physics::IsCollisionIgnored(thing, crate));
}
