/*
 * Checks how strong a shake is at a distance and how it runs over time. In the second test the
 * shaken object is the child of a rig, so its offset from the rig is the shake itself. That offset
 * is followed frame by frame while the time scale is 0.
 */
#include "game/combat/effects/camera_shake.h"

#include <gtest/gtest.h>

#include "engine/core/time.h"
#include "tests/headless.h"

using namespace engine;
using game::CameraShake;

TEST(CameraShake, ReachesAsFarAsItIsSeen) {
    struct Case {
        Vec3 place;
        float strength;
    };
    // Full strength at 13, half at 20, nothing at 27, which fits a straight fall: (27 - 20) / 14 =
    // 0.5. The last case shows that height does not count.
    const Case cases[] = {{{13, 0, 0}, 1}, {{-20, 0, 0}, 0.5f}, {{27, 0, 0}, 0}, {{0, 40, 0}, 1}};
    for (const Case& c : cases)
        EXPECT_NEAR(CameraShake::CalculateDistanceM(c.place, Zero), c.strength, 1e-4f) << c.place.x;
}

TEST(CameraShake, RunsOnRealTimeAndEndsWhereItBegan) {
    struct Case {
        const char* rule;
        void (*start)(CameraShake& shake);
        float lasts;
        bool sideways;
        float firstWay;  // up or down; 0: by chance
    };
    // The fourth row asks for 0.1 s but expects about 0.3: its lower bound of 0.15 s already fails
    // a bounce that keeps to the time asked.
    const Case cases[] = {
        {"a rumble", [](CameraShake& s) { s.ShakeRumble(0.3f, 1, 1); }, 0.3f, true, 0},
        {"a bounce", [](CameraShake& s) { s.ShakeY(0.5f, 1, 1, false); }, 0.5f, false, 1},
        {"a bounce that begins downwards", [](CameraShake& s) { s.ShakeY(0.5f, 1, 1, true); }, 0.5f, false, -1},
        {"a bounce takes its time", [](CameraShake& s) { s.ShakeY(0.1f, 1, 1, false); }, 0.3f, false, 1},
        {"nothing from far away",
         [](CameraShake& s) {
             s.ShakeY({60, 0, 0}, 0.5f, 1);
         },
         0, false, 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Program program;
        program.types.push_back([](Types& types) { types.Add<CameraShake>(); });
        tests::Headless world(program);
        SceneObject& rig = SceneObject::Create("rig");
        // Away from the origin, so that a shake which ends at zero instead of at the rig is
        // noticed.
        rig.SetPosition({5, 2, 0});
        CameraShake& shake = tests::Add<CameraShake>("shake", &rig);
        world.Frame();
        Time::SetScale(0);  // a hit-stop
        c.start(shake);
        float side = 0, lastMoved = 0, firstWay = 0;
        for (float t = 0.01f; t < 1.5f; t += 0.01f) {
            world.Frame();
            const Vec3 offset = shake.Owner().Position() - rig.Position();
            side = std::max(side, std::fabs(offset.x));
            if (firstWay == 0) firstWay = offset.y;
            if (Length(offset) > 0.01f) lastMoved = t;
        }
        EXPECT_EQ(side > 0.01f, c.sideways);
        // The product is negative only if the first move went the wrong way. A firstWay of 0 in
        // the case accepts either.
        EXPECT_GE(firstWay * c.firstWay, 0);
        EXPECT_LE(lastMoved, c.lasts + 0.3f);
        EXPECT_GE(lastMoved, c.lasts * 0.5f);
        EXPECT_LT(Distance(shake.Owner().Position(), rig.Position()), 0.001f);
    }
}
