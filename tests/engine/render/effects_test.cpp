// Particles, trails and the loose parts of figures, without any picture.
#include <gtest/gtest.h>

#include "engine/core/random.h"
#include "engine/render/figure/darker_when_far.h"
#include "engine/render/figure/hangs_loose.h"
#include "engine/render/figure/turns_to_viewer.h"
#include "engine/render/material.h"
#include "engine/render/particle_emitter.h"
#include "engine/render/trail.h"
#include "tests/headless.h"

using namespace engine;

// The first emission takes life and velocity from the emitter and begins at its place: after 0.5 s
// at speed 2 it has risen by 1, with x still 5.
TEST(ParticleEmitter, WhatAnEmissionLeavesOutIsTheEmitters) {
    tests::Headless world;
    // Taken before the first particle, so the comparison at the end covers both emissions and
    // every frame in between.
    const Random::State chance = Random::GetState();
    ParticleEmitter& emitter = tests::Add<ParticleEmitter>();
    emitter.Owner().SetPosition({5, 0, 0});
    emitter.life = 1;
    emitter.velocity = {0, 2, 0};
    emitter.Emit(1);
    world.Run(0.5f);
    EXPECT_NEAR(emitter.WorldBounds().centre.x, 5, 0.01f);
    EXPECT_NEAR(emitter.WorldBounds().centre.y, 1, 0.05f);
    // An explicit zero velocity counts as given and is not replaced by the emitter's 2. After 0.6
    // s more the first particle is 1.1 s old and past its life of 1, while this one has 2.4 s
    // left, so the bounds close around x = -5 alone.
    emitter.Emit({.position = Vec3(-5, 0, 0), .velocity = Vec3(0, 0, 0), .life = 3});
    world.Run(0.6f);
    EXPECT_EQ(emitter.Count(), 1u);  // the first is gone
    EXPECT_NEAR(emitter.WorldBounds().centre.x, -5, 0.01f);
    EXPECT_EQ(Random::GetState(), chance) << "looks must not change how the game goes on";
}

TEST(ParticleEmitter, TheShapeSpreadsWhereTheyBegin) {
    tests::Headless world;
    ParticleEmitter& emitter = tests::Add<ParticleEmitter>();
    // Extents are half sizes, so places spread up to 3 to either side give at most 3 plus the
    // particles' own size.
    emitter.shape = {3, 0, 0};
    Emission one{.position = Vec3(10, 0, 0)};
    for (int i = 0; i < 50; ++i) emitter.Emit(one);
    EXPECT_GT(emitter.WorldBounds().extents.x, 1);
    EXPECT_LT(emitter.WorldBounds().extents.x, 3.2f);
    // Without this the fifty spread particles would still widen the bounds of the fifty that begin
    // on one spot.
    emitter.Clear();
    one.shapeMovesPosition = false;
    for (int i = 0; i < 50; ++i) emitter.Emit(one);
    EXPECT_LT(emitter.WorldBounds().extents.x, 0.2f);
}

TEST(ParticleEmitter, RateAndMaximum) {
    tests::Headless world;
    ParticleEmitter& emitter = tests::Add<ParticleEmitter>();
    // Longer than the whole test, so no particle dies and the count shows only what was added: 20
    // a second for one second, give or take one.
    emitter.life = 100;
    emitter.rate = 20;
    world.Run(1);
    EXPECT_NEAR(static_cast<double>(emitter.Count()), 20, 1);
    // From here on only Emit can add particles. Of the nine asked for, five fit under the maximum.
    emitter.emitting = false;
    emitter.maximum = 5;
    emitter.Clear();
    emitter.Emit(9);
    EXPECT_EQ(emitter.Count(), 5u);
    world.Run(1);
    EXPECT_EQ(emitter.Count(), 5u);
}

TEST(Trail, PointsVanishInTheirOrder) {
    tests::Headless world;
    Trail& trail = tests::Add<Trail>();
    trail.time = 0.2f;
    for (int i = 0; i < 10; ++i) {
        trail.Owner().SetPosition({static_cast<float>(i), 0, 0});
        world.Frame();
    }
    EXPECT_EQ(trail.PointCount(), 10u);
    // No new points from here on. After 0.15 s the newest is still younger than 0.2 s while the
    // oldest have gone; after 0.25 s in all, none is left.
    trail.emitting = false;
    world.Run(0.15f);
    EXPECT_GT(trail.PointCount(), 0u);
    EXPECT_LT(trail.PointCount(), 10u);
    world.Run(0.1f);
    EXPECT_EQ(trail.PointCount(), 0u);
}

TEST(Trail, BeginsWhereItsThingDid) {
    // Moves its thing within the very first frame, so a trail that began only at the end of the
    // frame would miss the starting place and hold one point.
    struct Shot : Component {
        void OnPhysicsStep() override { Owner().SetPosition({5, 0, 0}); }
    };
    tests::Headless world;
    Trail& trail = tests::Add<Trail>();
    trail.Owner().AddComponent<Shot>();
    world.Frame(0.02f);
    EXPECT_EQ(trail.PointCount(), 2u) << "who is hit at once is hit by something that one sees";
}

TEST(FigureLooks, AHeadTurnsPartOfTheWayToTheViewer) {
    tests::Headless world;
    SceneObject& body = SceneObject::Create("head");
    SceneObject& look = tests::Add<TurnsToViewer>("look", &body).Owner();
    // The viewer is towards negative z. From either side the look must turn that way by more than
    // 0.4, yet keep over 0.6 of the body's own direction; the product of the two x values makes
    // one check serve both sides.
    for (const float facing : {90.0f, -90.0f}) {
        body.SetRotation(Euler(0, facing, 0));
        world.Frame();
        EXPECT_LT(look.ForwardAxis().z, -0.4f);
        EXPECT_GT(look.ForwardAxis().x * body.ForwardAxis().x, 0.6f);
    }
    body.SetRotation(Euler(0, 180, 0));
    world.Frame();
    EXPECT_NEAR(look.ForwardAxis().z, -1, 0.01f);
}

TEST(FigureLooks, ATieTrailsBehindAndComesToRest) {
    tests::Headless world;
    SceneObject& neck = SceneObject::Create("neck");
    HangsLoose& tie = tests::Add<HangsLoose>("tie", &neck);
    tie.rest = {0, -1, 0};
    world.Run(0.1f);
    // The neck moves 1.5 to the right in fifteen frames. The tie's up axis then leans to the
    // right, which puts its lower end on the left.
    for (int i = 0; i < 15; ++i) {
        neck.SetPosition(neck.Position() + Vec3(0.1f, 0, 0));
        world.Frame();
    }
    EXPECT_GT(tie.Owner().UpAxis().x, 0.4f);  // its foot lags behind
    // With the neck still, the tie must settle opposite to rest: an up axis of 0.98 is within
    // about 12 degrees of upright.
    world.Run(3);
    EXPECT_GT(tie.Owner().UpAxis().y, 0.98f);
}

TEST(Material, PropertiesByTheNamesThatEffectsKnow) {
    Material material;
    material.colour = {0.5f, 0.5f, 0.5f, 1};
    material.glow = 0.4f;
    EXPECT_TRUE(material.HasProperty("_Color"));
    EXPECT_TRUE(material.HasProperty("_EmissionColor"));
    EXPECT_FALSE(material.HasProperty("_ChannelFactor"));
    EXPECT_FALSE(material.HasProperty("_Gloss"));

    // A glow is part of the emission, and whoever sets that sets all of it.
    EXPECT_NEAR(material.GetColour("_EmissionColor").r, 0.1f, 0.001f);
    // Values above 1 are kept as they are, and the glow's share is not added again on reading.
    material.SetColour("_EmissionColor", {2.4f, 0, 0, 1});
    EXPECT_EQ(material.GetColour("_EmissionColor"), (Colour{2.4f, 0, 0, 1}));
    material.SetEmissionOn(false);
    EXPECT_EQ(material.Emission(), (Colour{0, 0, 0, 0}));

    // Only a material with channels has the factor. It weighs the red, green and blue channels
    // into 0.25, 0.5, 0.25; the grey colour set above takes no part, and alpha is 1 although the
    // factor's last number is 0.
    material.channels = {{1, 0, 0, 1}, {0, 1, 0, 1}, {0, 0, 1, 1}};
    EXPECT_TRUE(material.HasProperty("_ChannelFactor"));
    material.SetVector("_ChannelFactor", {0.25f, 0.5f, 0.25f, 0});
    EXPECT_EQ(material.SurfaceColour(), (Colour{0.25f, 0.5f, 0.25f, 1}));
}
