/*
 * Knocks crowds of jointed figures about and checks that joints stay shut, bodies stay in the
 * room, equal runs end equally and the fallen get up. Most tests build a Brawl, call Step in a
 * loop with a Knock now and then, and read the bodies and joints back from it. A step lasts as
 * long as Time says, so 6000 steps are sixty seconds at a step of 0.01. The last test builds its
 * own world, to set one figure above another.
 */
#include <gtest/gtest.h>

#include "tests/engine/physics/figure.h"

using namespace engine;
using tests::Brawl;
using tests::Headless;

namespace {

// Figure by figure and body by body, so that two runs can be compared place by place.
std::vector<Vec3> PlacesIn(const Brawl& brawl) {
    std::vector<Vec3> places;
    for (const std::vector<RigidBody*>& bodies : brawl.Figures())
        for (const RigidBody* const body : bodies) places.push_back(body->Owner().Position());
    return places;
}

TEST(Brawl, SixtySecondsOfKnocksBreakNothing) {
    Brawl brawl({.figures = 30});
    // For each joint, the number of steps in a row that it has been open; closing sets it back to
    // 0, and the eleventh step in a row fails.
    std::vector<int> openFor(brawl.Joints().size());
    for (int step = 0; step < 6000; ++step) {
        if (step % 50 == 0) brawl.Knock(15);
        brawl.Step();
        // Comes before the gaps: a distance that is no number is not greater than 0.1, so such a
        // joint would pass as shut.
        ASSERT_EQ(brawl.Lost(), 0) << "at step " << step;
        for (size_t i = 0; i < openFor.size(); ++i) {
            const Joint& joint = *brawl.Joints()[i];
            const bool isOpen = Distance(joint.WorldAnchor(), joint.WorldConnectedAnchor()) > 0.1f;
            openFor[i] = isOpen ? openFor[i] + 1 : 0;
            ASSERT_LE(openFor[i], 10) << joint.Name() << " at step " << step;
        }
        for (const std::vector<RigidBody*>& bodies : brawl.Figures())
            for (const RigidBody* const body : bodies)
                ASSERT_GT(body->WorldCentreOfMass().y, -0.1f) << body->Name() << " at step " << step;
    }
}

TEST(Brawl, GoesTheSameWayTwice) {
    const auto run = [] {
        Brawl brawl({.figures = 10, .width = 12, .seed = 7});
        for (int step = 0; step < 500; ++step) {
            if (step % 50 == 0) brawl.Knock(15);
            brawl.Step();
        }
        return PlacesIn(brawl);
    };
    const std::vector<Vec3> once = run();
    EXPECT_EQ(run(), once);  // to the last bit
}

// Corpses are corrected fewer times: their contacts too, which would only pull the joints open again.
TEST(Brawl, WhatTheBodiesSayAboutIterationsHoldsForAllOfAHeap) {
    const auto fall = [](int ofTheWorld, int ofEachBody) {
        // No crates, since only the figures' bodies are given a number below: crates would follow
        // the world's 30 in one run and its 5 in the other.
        Brawl brawl({.figures = 9, .crates = 0, .isHeap = true});
        Physics::SetSolverIterations(ofTheWorld);
        for (const std::vector<RigidBody*>& bodies : brawl.Figures())
            for (RigidBody* const body : bodies) body->SetSolverIterations(ofEachBody);
        for (int step = 0; step < 150; ++step) brawl.Step();
        return PlacesIn(brawl);
    };
    // A body's own 5 outweighs the world's 30, and 0 leaves the choice to the world, so both heaps
    // are solved with 5.
    EXPECT_EQ(fall(30, 5), fall(5, 0));
}

// Slow motion shortens the step in the middle of a fight, and lets it grow again.
TEST(Brawl, StandsWhileTheStepChanges) {
    Brawl brawl({.figures = 3, .crates = 2});
    const SceneObject& torso = brawl.Figures().front().front()->Owner();
    // The third step is twenty times as long as the second; the torso has to keep its standing
    // height of 0.82 through each change.
    for (const float step : {0.01f, 0.001f, 0.02f, 0.004f, 0.01f}) {
        Time::SetStep(step);
        for (int i = 0; i < 100; ++i) {
            brawl.Step();
            ASSERT_NEAR(torso.Position().y, 0.82f, 0.02f) << "with steps of " << step;
            ASSERT_LT(brawl.LargestGap(), 0.002f);
        }
    }
}

TEST(Brawl, AMisprintedNumberOfIterationsDoesNotStopTheGame) {
    Brawl brawl({.figures = 10, .width = 5});
    // Nothing is expected afterwards: coming to the end of the loop is the test.
    Physics::SetSolverIterations(std::numeric_limits<int>::max());
    for (int step = 0; step < 100; ++step) {
        if (step % 50 == 0) brawl.Knock(15);
        brawl.Step();
    }
}

TEST(Brawl, WhoWasKnockedStandsAgain) {
    Brawl brawl({.figures = 8, .crates = 2});
    for (int step = 0; step < 700; ++step) {
        // The last knock falls at step 150, which leaves 550 steps for getting up.
        if (step < 200 && step % 50 == 0) brawl.Knock(15);
        brawl.Step();
    }
    for (const std::vector<RigidBody*>& bodies : brawl.Figures()) {
        const SceneObject& torso = bodies.front()->Owner();
        // Other tests take the first body for the torso too, so the order is checked here.
        EXPECT_EQ(torso.GetName(), "Torso");
        EXPECT_GT(torso.UpAxis().y, 0.95f);
        EXPECT_NEAR(torso.Position().y, 0.82f, 0.06f);
    }
}

// A crowd that presses into a corner of the room, and is hit there.
TEST(Brawl, SixtyFitIntoOneCorner) {
    Brawl brawl({.figures = 60, .crates = 0, .width = 20});
    for (int step = 0; step < 200; ++step) {
        if (step == 100) brawl.Knock(15);
        // Pushed anew in each step. A figure weighs 13 in all, so 400 speeds it up by about 31 a
        // second, more than its weight would.
        for (const std::vector<RigidBody*>& bodies : brawl.Figures())
            bodies.front()->AddForce({400, 0, 0}, ForceMode::Force);
        brawl.Step();
    }
    EXPECT_LT(brawl.LargestGap(), 0.1f);
    for (const std::vector<RigidBody*>& bodies : brawl.Figures())
        for (const RigidBody* const body : bodies) {
            const Vec3 place = body->WorldCentreOfMass();
            // The walls' inner faces are at x 10 and z 2 and the ceiling is at 8, so a centre of
            // mass may be 0.1 past them.
            EXPECT_TRUE(place.y > -0.1f && place.y < 8.1f && place.x < 10.1f && std::fabs(place.z) < 2.1f)
                << body->Name();
        }
}

// Feet touch everybody, or no kick would land; the rest of enemies passes through one another.
TEST(Brawl, NobodyStaysOnAnothersHead) {
    for (const float beside : {0.0f, 0.03f, 0.06f, -0.05f}) {
        SCOPED_TRACE(beside);
        Headless world(tests::WithPhysics());
        tests::AddBox({0, -0.5f, 0}, {20, 1, 8});
        // Only bodies pass through bodies: feet are on a layer of their own and still land on a
        // head.
        Physics::SetLayersCollide(tests::Fighters, tests::Fighters, false);
        const Template figure(tests::MakeFigure());
        figure.Copy();
        // The first figure's head ends at 1.9, so the second one's soles start 0.2 above it.
        const SceneObject& torso = *figure.Copy({.position = Vec3(beside, 2.1f, 0)}).FindBelow("Torso");
        world.Run(2);
        EXPECT_NEAR(torso.Position().y, 0.82f, 0.1f);
        EXPECT_GT(torso.UpAxis().y, 0.9f);
    }
}

}  // namespace
