/*
 * Checks the helpers for constraints, steering, colliders, cameras, particles, text and animation
 * clips against small scenes built in code. Each test first creates a Headless world and then adds
 * objects to it, so the world has to stand before AddBody or Add is called. Tests with bodies or
 * colliders start it from WithPhysics, the one for text lists the text types, and the others take
 * an empty program. Results are read right after the call, except in the alignment loop, which
 * lets frames pass.
 */
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/core/errors.h"
#include "engine/render/mesh_renderer.h"
#include "engine/text/text.h"
#include "game/foundation/extensions/game_object_extensions.h"
#include "game/foundation/extensions/misc_extensions_camera.h"
#include "game/foundation/extensions/misc_extensions_constraints.h"
#include "game/foundation/extensions/misc_extensions_physics.h"
#include "game/foundation/scene_utils.h"
#include "tests/headless.h"

using namespace engine;
using tests::Add;
using tests::Headless;

namespace game {

using namespace MiscExtensions;

// Passes on the two functions without calling them; the Headless made from this program gets both
// the physics types and the system that works with them.
static Program WithPhysics() {
    Program program;
    program.types.push_back(ListPhysicsTypes);
    program.systems.push_back(MakePhysics);
    return program;
}
// Needs a living world, as the object is created straight into it. Gravity is off so that a body's
// velocity changes through the tested helpers alone and can be compared exactly.
static RigidBody& AddBody(Vec3 position) {
    SceneObject& object = SceneObject::Create("body");
    object.SetPosition(position);
    object.AddComponent<BoxCollider>();
    RigidBody& body = object.AddComponent<RigidBody>();
    body.SetUseGravity(false);
    return body;
}

TEST(MiscExtensions, ConstraintsLeaveOthersAlone) {
    Headless world(WithPhysics());
    RigidBody& body = AddBody(Zero);
    SetConstraint(body, Freeze::RotationX, true);
    SetConstraint(body, Freeze::Position, true);
    EXPECT_EQ(body.Constraints(), Freeze::Position | Freeze::RotationX);
    EXPECT_TRUE(GetConstraint(body, Freeze::PositionY | Freeze::RotationY)) << "any of them";
    // RotationY was not set, so clearing it has to be harmless, while clearing PositionX takes one
    // axis out of the combined Position and leaves Y and Z frozen.
    SetConstraint(body, Freeze::PositionX | Freeze::RotationY, false);
    EXPECT_EQ(body.Constraints(), Freeze::PositionY | Freeze::PositionZ | Freeze::RotationX);
    EXPECT_FALSE(GetConstraint(body, Freeze::PositionX));
}

TEST(MiscExtensions, SteersBodies) {
    Headless world(WithPhysics());
    RigidBody& body = AddBody(Zero);
    // The target is 10 away and the factor is 1, so the wanted velocity is 10. A limit of 2 stops
    // the change at 2 and the result is false; with a limit of 100 the velocity gets to 10 and the
    // result is true. No frame runs in between, so the body is still at the origin for each call.
    EXPECT_FALSE(LerpTowards(body, {10, 0, 0}, 1, 2));
    EXPECT_EQ(body.Velocity(), Vec3(2, 0, 0)) << "no faster change than that";
    EXPECT_TRUE(LerpTowards(body, {10, 0, 0}, 1, 100));
    EXPECT_EQ(body.Velocity(), Vec3(10, 0, 0));
    EXPECT_TRUE(LerpTowards(body, Zero, 1, 100)) << "it is there";
    EXPECT_EQ(body.Velocity(), Zero);

    // A zero direction has no heading to turn to, so the body must get no spin from it.
    AddAlignmentTorque(body, Zero, 1, ForceMode::VelocityChange);
    EXPECT_EQ(body.AngularVelocity(), Zero);
    // Torque alone would swing the body past its target and back. Taking a tenth off the spin in
    // each of the 300 frames lets it settle, to within 3 degrees of Right.
    for (int i = 0; i < 300; ++i) {
        AddAlignmentTorque(body, Right, 50, ForceMode::Force);
        body.SetAngularVelocity(body.AngularVelocity() * 0.9f);
        world.Frame();
    }
    EXPECT_LT(Angle(body.Owner().ForwardAxis(), Right), 3);
    // The body already faces Forward and is only rolled by 60 degrees, so what is left to correct
    // is the roll; a negative z spin lowers that angle.
    body.Owner().SetRotation(Euler(0, 0, 60));
    body.SetAngularVelocity(Zero);
    AddAlignmentTorque(body, Forward, 0, 1, ForceMode::Impulse);
    EXPECT_LT(body.AngularVelocity().z, 0) << "rolls back";
    // Goes through 36 headings with a pitch of 20 degrees. The target is the body's own right
    // axis, so the angle to cover is 90 degrees each time and the torque may not vanish at any of
    // these headings.
    for (int degrees = 0; degrees < 360; degrees += 10) {
        body.Owner().SetRotation(Euler(20, static_cast<float>(degrees), 0));
        body.SetAngularVelocity(Zero);
        AddAlignmentTorque(body, body.Owner().RightAxis(), 1, ForceMode::VelocityChange);
        EXPECT_GT(Length(body.AngularVelocity()), 0) << "a quarter turn away, from " << degrees;
    }
}

TEST(MiscExtensions, CollidersContainAndTouch) {
    Headless world(WithPhysics());
    SceneObject& object = SceneObject::Create("thing");
    // The scale of 2 makes the box reach from -1 to 1 on each axis: 0.9 is inside, 1.1 is outside,
    // and the volume further down is 2 * 2 * 2 = 8.
    object.SetLocalScale({2, 2, 2});
    BoxCollider& box = object.AddComponent<BoxCollider>();
    SphereCollider& sphere = Add<SphereCollider>();
    MeshCollider& wedge = Add<MeshCollider>();
    wedge.SetPoints({{0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, 0, 1}});
    EXPECT_TRUE(ContainsPoint(box, {0.9f, 0.9f, 0.9f}));
    EXPECT_FALSE(ContainsPoint(box, {1.1f, 0, 0}));
    // The first point is about 0.35 from the centre and the second about 0.69, so the sphere's
    // surface lies between them.
    EXPECT_TRUE(ContainsPoint(sphere, {0.2f, 0.2f, 0.2f}));
    EXPECT_FALSE(ContainsPoint(sphere, {0.4f, 0.4f, 0.4f}));
    // The slanted face of the wedge is where x + y + z = 1. The first point adds up to 0.6 and is
    // inside; the second adds up to 2.4, though each coordinate is below 1.
    EXPECT_TRUE(ContainsPoint(wedge, {0.2f, 0.2f, 0.2f}));
    EXPECT_FALSE(ContainsPoint(wedge, {0.8f, 0.8f, 0.8f})) << "within its bounds only";
    EXPECT_TRUE(IsColliding(box, sphere));
    sphere.Owner().SetPosition({3, 0, 0});
    EXPECT_FALSE(IsColliding(box, sphere));
    // Pairs each collider of the list with the wedge, but not the listed ones with each other: box
    // and sphere go on colliding.
    IgnoreCollisions({&box, &sphere}, wedge, true);
    EXPECT_TRUE(Physics::IsCollisionIgnored(sphere, wedge));
    EXPECT_FALSE(Physics::IsCollisionIgnored(sphere, box));

    const Bounds bounds = GameObjectExtensions::GetBounds(object, /*includeColliders*/ true);
    EXPECT_NEAR(GetVolume(bounds), 8, 1e-3f);
    // Without colliders only renderers count, and the object has none yet, so the bounds are
    // empty. A renderer with a shape gives them a volume, and switching it off takes that away
    // again.
    EXPECT_EQ(GetVolume(GameObjectExtensions::GetBounds(object, false)), 0) << "nothing is shown";
    MeshRenderer& shown = object.AddComponent<MeshRenderer>();
    shown.shapes.push_back({.box = One});
    // The shapes are a plain public list, so the renderer is told of the change by hand before its
    // bounds are asked for.
    shown.ShapesChanged();
    EXPECT_GT(GetVolume(GameObjectExtensions::GetBounds(object, false)), 0);
    shown.SetEnabled(false);
    EXPECT_EQ(GetVolume(GameObjectExtensions::GetBounds(object, false)), 0);
}

TEST(MiscExtensions, CamerasAndWhatTheySee) {
    Headless world;
    EXPECT_FALSE(SceneUtils::MainCamera());
    Camera& camera = Add<Camera>("eye");
    camera.isMain = camera.orthographic = true;
    // The size is half the height of the view, which is therefore 10 units high and 10 * width /
    // height wide. The ray through the upper edge starts at y = 5.
    camera.size = 5;
    Camera& second = Add<Camera>("second eye");
    EXPECT_EQ(SceneUtils::MainCamera(), &camera);
    const Vec2 pixels(camera.PixelSize());
    EXPECT_FLOAT_EQ(WorldspaceDimensions(camera).x, 10 * pixels.x / pixels.y);
    EXPECT_LT(Distance(GetForwardRay(camera).direction, Forward), 1e-5f);
    EXPECT_NEAR(NormalizedScreenPointToRay(camera, {0.5f, 1}).origin.y, 5, 1e-4f);
    // World y from 2 to 5 covers the upper 3 of 10 units. Counted from the top, the rectangle
    // starts at 0 and is 0.3 of the screen high.
    const Rect rect = GetScreenspaceRect(camera, {-1, 2, 10}, {1, 5, 10});
    EXPECT_NEAR(rect.y, 0, 1e-2f) << "from the upper edge";
    EXPECT_NEAR(rect.height, pixels.y * 0.3f, 1e-2f);
    second.isMain = true;
    // Both cameras are marked as main now, so the second is found only because a disabled one is
    // passed over.
    camera.SetEnabled(false);
    EXPECT_EQ(SceneUtils::MainCamera(), &second);

    ParticleEmitter& sparks = Add<ParticleEmitter>();
    Emit(sparks, {1, 2, 3}, Euler(0, 90, 0));
    EXPECT_EQ(sparks.Count(), 1u);
    DisableEmission(sparks);
    EXPECT_FALSE(sparks.emitting);
}

TEST(MiscExtensions, RoomForWriting) {
    Headless world({.types = {ListTextTypes}});
    const AddedAssets fonts(
        R"({ "family": "Font", "entries": { "Sign": { "face": "Bebas Neue", "style": "Bold" } } })");
    Font& font = Assets::Get<Font>("Sign");
    TextInWorld& sign = Add<TextInWorld>("sign");
    sign.SetFont(font);
    sign.SetFontSize(10);
    EXPECT_EQ(GetDimensions(sign), Vec2(0, 0));
    // Measures are taken from the font itself, so the expected sizes below follow its letters. One
    // line of plain text is 1.5 times its tallest letter high, while widths are added up as they
    // are.
    const float capital = Height(font.Find('H')), foot = Height(font.Find('.')), usual = font.LineHeight();
    // A spacing of usual * 100 doubles a line, from capital * 1.5 to capital * 3. With a negative
    // spacing the letters' heights no longer matter: two lines at half of usual * 1.5 each make
    // usual * 1.5.
    const struct {
        const char *rule, *text;
        float lineSpacing;
        Vec2 room;
    } cases[] = {
        {"the tallest letter of a line counts", ".H", 0, {font.Find('.').width + font.Find('H').width, capital * 1.5f}},
        {"lines add up, the widest counts", "HH\n.", 0, {2 * font.Find('H').width, (capital + foot) * 1.5f}},
        {"wide lines", "H", usual * 100, {font.Find('H').width, capital * 3}},
        {"narrow lines go by the font", "H\n.", usual * -50, {font.Find('H').width, usual * 1.5f}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.rule);
        sign.SetText(c.text);
        sign.SetLineSpacing(c.lineSpacing);
        EXPECT_LT(Distance(GetDimensions(sign), c.room), 1e-4f);
    }
}

TEST(MiscExtensions, ClipsByName) {
    Headless world;
    AnimationClip wave, walk;
    wave.SetName("Wave");
    walk.SetName("Walk");
    Animator& animator = Add<Animator>();
    animator.clips = {wave, walk};
    // Names are matched with their case, and a name that is not there gives null. The addresses
    // show that the animator refers to these very clips, so renaming one later is seen through it.
    EXPECT_EQ(GetClip(animator, "Walk"), &walk);
    EXPECT_EQ(GetClip(animator, "walk"), nullptr);
    // Sorted by name, Walk would come first; the dictionary keeps the order of the clips.
    EXPECT_EQ(GetClipDictionary(animator).begin()->second, &wave);
    // Two clips of one name cannot both be keys, so building the dictionary throws.
    walk.SetName("Wave");
    EXPECT_THROW(GetClipDictionary(animator), ArgumentError);
}

}  // namespace game
