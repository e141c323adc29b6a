/*
 * Colliders are set up at known places and then asked about by rays, sphere casts, overlaps,
 * penetration and closest points, mostly without running a frame, so queries have to see new and
 * changed colliders at once. The last test goes below the physics world and compares the nearest
 * spot of two bare shapes with a search by brute force. Most expected values follow from the
 * default sizes: boxes and spheres reach 0.5 from their centre, and an upright capsule reaches 1
 * up and down.
 */
#include <gtest/gtest.h>

#include "engine/physics/collider_shape.h"
#include "tests/engine/physics/figure.h"

using namespace engine;
using namespace tests;

namespace {

constexpr LayerMask all = LayerMask::All();

template <class T>
T& AddShape(Vec3 place) {
    T& collider = Add<T>("ColliderShape");
    collider.Owner().SetPosition(place);
    return collider;
}

TEST(Query, CastsAndRaysAgainstEveryShape) {
    Headless world(WithPhysics());
    AddShape<BoxCollider>({0, 0, 0});
    AddShape<SphereCollider>({10, 0, 0});
    AddShape<CapsuleCollider>({20, 0, 0}).SetAxis(0);
    std::vector<Vec3> corners;
    // The three lowest bits of i choose the signs of x, y and z: 5, or 101 in binary, gives (0.5,
    // -0.5, 0.5).
    for (int i = 0; i < 8; ++i) corners.push_back({i & 1 ? 0.5f : -0.5f, i & 2 ? 0.5f : -0.5f, i & 4 ? 0.5f : -0.5f});
    AddShape<MeshCollider>({30, 0, 0}).SetPoints(corners);
    AddShape<BoxCollider>({40, 0, 0}).Owner().SetLocalScale({1, 3, 1});
    struct Case {
        const char* rule;
        Vec3 from;
        float radius, distance;
        float height;  // where it hits; below 0: nowhere
    };
    // Shapes stand 10 apart, so each cast meets one at most. The hull is met 0.005 above its
    // points. "Too short" ends at 5 - 4.4 = 0.6, just above the box. "Past the edge" passes 0.3
    // beside the box with radius 0.5 and touches the edge when its centre is at 0.9. "From
    // touching" begins with its lowest point at 0.4, already in the box, and so finds nothing.
    const Case cases[] = {
        {"ray, box", {0.2f, 5, 0}, 0, 10, 0.5f},
        {"ray, sphere", {10, 5, 0}, 0, 10, 0.5f},
        {"ray beside the sphere", {10.51f, 5, 0}, 0, 10, -1},
        {"ray, capsule", {20.4f, 5, 0}, 0, 10, 0.5f},
        {"ray, hull", {30.2f, 5, 0}, 0, 10, 0.505f},
        {"ray, scaled box", {40, 5, 0}, 0, 10, 1.5f},
        {"too short", {0, 5, 0}, 0, 4.4f, -1},
        {"no distance", {0, 0.5f, 0}, 0, 0, -1},
        {"endless", {0, 5, 0}, 0, Infinity, 0.5f},
        {"ball, box", {0, 5, 0}, 1, 10, 0.5f},
        {"ball past the edge", {0.8f, 5, 0}, 0.5f, 10, 0.5f},
        {"ball, sphere", {10, 5, 0}, 1, 10, 0.5f},
        {"from inside", {0, 0, 0}, 0.1f, 10, -1},
        {"from touching", {0, 0.9f, 0}, 0.5f, 10, -1},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        const RayHit hit = c.radius > 0 ? Physics::SphereCast(c.from, c.radius, -Up, c.distance, all)
                                        : Physics::Raycast(c.from, -Up, c.distance, all);
        ASSERT_EQ(static_cast<bool>(hit), c.height >= 0);
        if (!hit) continue;
        EXPECT_NEAR(hit.point.y, c.height, 0.002f);
        // The distance is how far the centre travelled, so the centre must then be one radius from
        // the point hit. For a ray the radius is 0 and both coincide.
        EXPECT_NEAR(Distance(c.from - Up * hit.distance, hit.point), c.radius, 0.002f);
    }
    // All five shapes cross the line y = 0, z = 0, and each is reported once.
    EXPECT_EQ(Physics::RaycastAll({-5, 0, 0}, Right, 100, all).size(), 5u);
    // A zero direction is answered with no hit.
    EXPECT_FALSE(Physics::Raycast({0, 5, 0}, Zero, 10, all));
}

TEST(Query, CastsPassWhatTheyStartInAndSeeWhatIsBehind) {
    Headless world(WithPhysics());
    AddShape<BoxCollider>({0, 0, 0});
    const BoxCollider& behind = AddShape<BoxCollider>({0, -3, 0});
    // The ball starts inside the first box, which must neither be reported nor end the cast.
    EXPECT_EQ(Physics::SphereCast(Zero, 0.2f, -Up, 10, all).collider, &behind);
}

TEST(Query, OverlapsInOrderOfCreationOnAskedLayers) {
    Headless world(WithPhysics());
    std::vector<Collider*> made;
    for (int i = 0; i < 6; ++i) {
        // The places jump from side to side, so that an order by position would differ from the
        // order of creation.
        made.push_back(&AddShape<SphereCollider>({i % 2 ? -0.2f : 0.2f, 0, static_cast<float>(-i) * 0.1f}));
        made.back()->Owner().SetLayer(i % 3);
    }
    made[0]->SetTrigger(true);
    const auto find = [&](LayerMask layers, Triggers triggers) {
        const Found<Collider*> found = Physics::OverlapSphere(Zero, 0.3f, layers, triggers);
        return std::vector<Collider*>(found.begin(), found.end());
    };
    EXPECT_EQ(find(all, Triggers::Include), made);
    // Only the first sphere is a trigger, so the rest must come back in unchanged order.
    EXPECT_EQ(find(all, Triggers::Ignore), std::vector<Collider*>(made.begin() + 1, made.end()));
    // Layers run 0, 1, 2, 0, 1, 2, which leaves the second and the fifth sphere on layer 1.
    EXPECT_EQ(find(LayerMask::Of(1), Triggers::Include), (std::vector<Collider*>{made[1], made[4]}));
    // A box turned by 45 degrees reaches as far as its corner.
    EXPECT_TRUE(Physics::OverlapBox({0, 1.6f, 0}, One, Quat(1, 0, 0, 0), LayerMask::Of(1)).empty());
    // The size given is half of each side: upright, the box ends at 1.6 - 1 = 0.6, above the
    // spheres' top at 0.5. Turned, its corner comes down to 1.6 - 1.414 = 0.186.
    EXPECT_EQ(Physics::OverlapBox({0, 1.6f, 0}, One, AngleAxis(45, Forward), LayerMask::Of(1)).size(), 2u);
}

TEST(Query, FindsTheRestOfAFigureThatLosesAPart) {
    Headless world(WithPhysics());
    const Template figure(MakeFigure());
    SceneObject& one = figure.Copy();
    world.Frame();
    const auto count = [&](const SceneObject& part, float radius) {
        return Physics::OverlapSphere(part.GetComponent<Collider>()->GetBounds().centre, radius, all).size();
    };
    const SceneObject& head = *one.FindChild("Head");
    const size_t before = count(head, 3);
    ASSERT_EQ(count(head, 0.05f), 1u);
    // No frame follows, so the head must be gone from queries at once, and nothing but the head.
    head.GetComponent<Collider>()->SetEnabled(false);
    EXPECT_EQ(count(head, 0.05f), 0u);
    EXPECT_EQ(count(head, 3), before - 1);
}

TEST(Query, PenetrationAtGivenPlaces) {
    Headless world(WithPhysics());
    const BoxCollider& box = AddShape<BoxCollider>({100, 0, 0});
    const CapsuleCollider& capsule = AddShape<CapsuleCollider>({200, 0, 0});
    const Quat upright(1, 0, 0, 0), lying = AngleAxis(90, Forward);
    Vec3 way;
    // The places given count, not those of the objects, which are 100 apart. Lying, the capsule
    // reaches down to 1.1 - 0.5 = 0.6 and misses the box, whose top is at 0.5.
    EXPECT_FALSE(Physics::Penetrate({box, Zero, upright}, {capsule, {0, 1.1f, 0}, lying}));
    // Upright it reaches down to 0.1, which is 0.4 deep. The way out is that of the first shape,
    // so the box goes down.
    EXPECT_TRUE(Physics::Penetrate({box, Zero, upright}, {capsule, {0, 1.1f, 0}, upright}, &way));
    EXPECT_LT(Distance(way, {0, -0.4f, 0}), 1e-3f);
    EXPECT_LT(Distance(box.ClosestPoint({101, 0.2f, 0}), {100.5f, 0.2f, 0}), 1e-4f);
    // A point inside is its own closest point. Unlike the penetration above, this uses the
    // object's own place.
    EXPECT_EQ(box.ClosestPoint({100.1f, 0.2f, 0}), Vec3(100.1f, 0.2f, 0));
}

// A capsule's nearest spot must be the nearest of all points along its line.
TEST(ColliderShape, NearestSpotOfACapsule) {
    // A fixed seed gives the same 2000 pairs in every run, so the number in a failure's trace can
    // be found again.
    Random::Seed(3);
    for (int i = 0; i < 2000; ++i) {
        SCOPED_TRACE(i);
        const Vec3 half(0, 0, Random::Range(0.0f, 1.0f));
        const float radius = 0.1f;
        ColliderShape capsule = ColliderShape::MakeRound(half, radius);
        ColliderShape other =
            i % 2 ? ColliderShape::MakeRound({0, 0.7f, 0}, 0.3f) : ColliderShape::MakeBlock({0.2f, 1, 0.5f});
        for (ColliderShape* const shape : {&capsule, &other}) {
            const Vec3 place = Random::InsideUnitBall() * 2.5f;
            const Vec3 axis = Random::OnUnitSphere();
            shape->Place(place, glm::mat3_cast(AngleAxis(Random::Range(0.0f, 360.0f), axis)));
        }
        Spot nearest{.separation = Infinity};
        // 1001 points from one end of the capsule's line to the other, at most 0.002 apart, stand
        // in for the exact answer.
        for (int k = -500; k <= 500; ++k) {
            const Vec3 point = capsule.Position() + capsule.Axes() * half * (static_cast<float>(k) / 500);
            const Spot spot = NearestSpot(point, other);
            if (spot.separation < nearest.separation) nearest = spot;
        }
        const Spot found = NearestSpot(capsule, other);
        if (nearest.separation < 0.01f) {  // the line runs through the other: which way is out is open
            EXPECT_LT(found.separation, 0);
            continue;
        }
        // The points have no thickness, so the capsule's surface is closer by its radius.
        EXPECT_NEAR(found.separation, nearest.separation - radius, 0.001f);
        // 0.995 allows the two directions to differ by almost 6 degrees.
        EXPECT_GT(Dot(found.normal, nearest.normal), 0.995f);
    }
}

}  // namespace
