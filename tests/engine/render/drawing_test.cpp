// What stands in the world must be on the picture, in its colours, and nothing else.
#include <gtest/gtest.h>

#include <filesystem>
#include <optional>

#include "engine/assets/assets.h"
#include "engine/render/batch.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/motion_blur.h"
#include "engine/render/particle_emitter.h"
#include "engine/render/render_target.h"
#include "engine/render/sprite_renderer.h"
#include "engine/render/trail.h"
#include "tests/engine/render/drawn.h"

using namespace engine;

// With a glow of 1 the colour shows without any lamp, so a test can compare plain letters. Tests
// about light set the glow back to 0.
static Material& Painting(Colour colour) {
    Material& material = Assets::New<Material>("paint");
    material.colour = colour;
    material.glow = 1;
    return material;
}
static const Colour red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};

// The size is the whole edge, so a box of 1 covers half a unit to each side of its place. Each box
// gets a material of its own, which a test may change without touching other boxes.
static MeshRenderer& AddBox(Vec3 at, Colour colour, float size = 1) {
    MeshRenderer& box = tests::Add<MeshRenderer>();
    box.shapes = {{.box = Vec3(size)}};
    box.material = Painting(colour);
    box.Owner().SetPosition(at);
    return box;
}

TEST(Drawing, ShowsEveryKindOfShapeWhereItStands) {
    tests::Drawn drawn;
    Mesh& mesh = Assets::New<Mesh>("triangle");
    mesh.positions = {{-0.5f, -0.5f, 0}, {0.5f, -0.5f, 0}, {0, 0.5f, 0}};
    // Clockwise as the camera sees it from negative z: lower left, top, lower right.
    mesh.triangles = {0, 2, 1};
    mesh.Changed();
    MeshRenderer& shapes = tests::Add<MeshRenderer>();
    shapes.material = Painting(red);
    shapes.shapes = {{.box = Vec3(1), .at = {-3, 0, 0}},
                     {.ball = Vec3(1), .at = {-1, 0, 0}},
                     {.tube = Vec3(1), .at = {1, 0, 0}},
                     {.rod = {0.5f, 2}, .at = {3, 0, 0}},
                     {.mesh = mesh, .at = {0, 2, 0}}};
    drawn.Draw();
    for (const float x : {-3.0f, -1.0f, 1.0f, 3.0f}) EXPECT_EQ(drawn.Seen(x, 0), "r") << x;
    EXPECT_EQ(drawn.Seen(0, 2), "r");
    // With a length of 2 the rod reaches from y -1 to 1; a rod only 1 long would end at 0.5 and
    // leave this point dark.
    EXPECT_EQ(drawn.Seen(3, 0.8f), "r");  // a rod is as long as it says
    for (const float x : {-2.0f, 0.0f, 2.0f}) EXPECT_EQ(drawn.Seen(x, 0), "") << x;

    // All of it follows the object.
    shapes.Owner().SetPlace({0, -1, 0}, Euler(0, 0, 90));
    // The rod at x 3 is scaled to 1.5, turned upwards to (0, 1.5) and moved down by 1, so it lands
    // at (0, 0.5), where the next check looks.
    shapes.Owner().SetLocalScale(Vec3(0.5f));
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0.5f), "r");
    EXPECT_EQ(drawn.Seen(3, 0), "");
}

TEST(Drawing, LeavesOutWhatIsHidden) {
    tests::Drawn drawn;
    MeshRenderer& seen = AddBox({0, 0, 0}, red);
    // The view ends at x 4, so this box is left out for its place alone, while the next two would
    // be in view.
    MeshRenderer& outside = AddBox({20, 0, 0}, red);
    MeshRenderer& disabled = AddBox({2, 0, 0}, red);
    MeshRenderer& otherLayer = AddBox({-2, 0, 0}, red);
    disabled.SetEnabled(false);
    otherLayer.Owner().SetLayer(7);
    drawn.camera->layers = ~LayerMask::Of(7);
    drawn.Draw();
    // IsSeen tells about the frame just drawn, so it is asked after Draw.
    EXPECT_TRUE(seen.IsSeen());
    EXPECT_EQ(drawn.Seen(0, 0), "r");
    for (const MeshRenderer* const hidden : {&outside, &disabled, &otherLayer}) EXPECT_FALSE(hidden->IsSeen());
    EXPECT_EQ(drawn.Seen(2, 0), "");
    EXPECT_EQ(drawn.Seen(-2, 0), "");
}

// A hit turns one figure white without touching the material that it shares with others.
TEST(Drawing, EmissionOverridesAndOwnCopiesConcernOneRenderer) {
    tests::Drawn drawn;
    MeshRenderer& first = AddBox({-2, 0, 0}, red);
    MeshRenderer& second = AddBox({2, 0, 0}, red);
    // From here both boxes share one material; without that, the checks on the second box would
    // prove nothing.
    second.SetMaterial(first.GetMaterial());

    // The override lights all three channels, so a red box turns white although its material stays
    // red.
    first.SetEmissionOverride({1.3f, 1.3f, 1.3f, 1.3f});
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(-2, 0), "rgb");
    EXPECT_EQ(drawn.Seen(2, 0), "r");
    first.ClearEmissionOverride();
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(-2, 0), "r");

    Material& own = first.OwnMaterial();
    // The first call makes the copy and later calls return the same one, so changes made through
    // it add up.
    EXPECT_EQ(&own, &first.OwnMaterial());
    own.SetColour("_Color", green);
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(-2, 0), "g");
    EXPECT_EQ(drawn.Seen(2, 0), "r");
    // Setting a shared material ends the use of the own copy: the green is gone and the box is red
    // again.
    first.SetMaterial(second.GetMaterial());
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(-2, 0), "r");
}

TEST(Drawing, AnotherMaterialTakesThePlaceOfOneThatTheModelNames) {
    tests::Drawn drawn;
    Material& paint = Painting(red);
    Model& model = Assets::New<Model>("lamp");
    model.shapes = {{.box = Vec3(1), .of = paint}};
    // The glow names the same material as the box, so one replacement has to reach both.
    model.glows = {{.star = 1, .at = {2, 0, 0}, .of = paint}};
    MeshRenderer& lamp = tests::Add<MeshRenderer>();
    lamp.model = model;
    lamp.SetMaterial(Painting(green), 1);
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "g");
    EXPECT_EQ(drawn.Seen(2, 0), "g") << "what glows in it too";
    // Switching the object off and on must not bring back the material that the model names.
    lamp.Owner().SetActive(false);
    lamp.Owner().SetActive(true);
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "g") << "it stays";
}

TEST(Drawing, APaletteRepaintsWhatIsBelowIt) {
    tests::Drawn drawn;
    Material& wall = Painting(red);
    Palette& palette = Assets::New<Palette>("chapter");
    palette.paints = {{.of = wall, .colour = green, .glow = 1}};
    // The palette is filled in code and not read from a file, so OnLoad is called by hand once its
    // paints are in place.
    palette.OnLoad();
    SceneObject& storey = SceneObject::Create("storey");
    storey.AddComponent<Painted>().palette = palette;
    MeshRenderer& inside = tests::Add<MeshRenderer>("inside", &storey);
    MeshRenderer& outside = tests::Add<MeshRenderer>("outside");
    // Both boxes name the same material. Only the one whose parent carries Painted may turn green,
    // so the repainting cannot have changed the material itself.
    inside.shapes = outside.shapes = {{.box = Vec3(1), .of = wall}};
    outside.Owner().SetPosition({2, 0, 0});
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "g");
    EXPECT_EQ(drawn.Seen(2, 0), "r");
}

TEST(Drawing, CamerasDrawInTheirOrderAndIntoTargets) {
    tests::Drawn drawn;
    AddBox({0, 0, 0}, red);
    // The small box is inside the big one: its front is at z -0.25, the red one's at -0.5. It
    // would be hidden if both cameras shared their depths.
    AddBox({0, 0, 0}, green, 0.5f).Owner().SetLayer(3);
    drawn.camera->layers = ~LayerMask::Of(3);
    Camera& effects = tests::Add<Camera>();  // what it sees lies over the first picture, nearer or not
    effects.Owner().SetPosition({0, 0, -10});
    effects.orthographic = true;
    effects.size = 4;
    effects.depth = 1;
    // Without clearing, the second camera keeps the first one's colours where it draws nothing, as
    // at (0.4, 0.4), which is beyond the small box's 0.25 but within the big one's 0.5.
    effects.clears = false;
    effects.layers = LayerMask::Of(3);
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "g");
    EXPECT_EQ(drawn.Seen(0.4f, 0.4f), "r");

    effects.clears = true;
    effects.showsSky = false;
    effects.background = blue;
    effects.SetTarget(std::make_shared<RenderTarget>(Vec2Int(80, 40)));
    effects.Draw();
    const Image image = effects.Target()->Read();
    EXPECT_EQ(image.size, Vec2Int(80, 40));
    // Pixels hold red in the lowest byte and alpha in the highest, so this is opaque blue: the
    // corner shows only the background.
    EXPECT_EQ(image.pixels.front(), 0xffff0000u);
    // Row 20, column 40 is the middle of the 80 x 40 picture, where the green box stands; the mask
    // looks at the green byte alone.
    EXPECT_EQ(image.pixels[20 * 80 + 40] & 0xff00u, 0xff00u);
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "r");  // the screen no longer shows it

    // A mirror must be drawn before what it hangs in.
    for (Event<Camera*>* const event : {&Camera::BeforeCull(), &Camera::BeforeDraw()}) {
        // The handler draws a second camera while the first is in the middle of its own drawing,
        // which must then go on into the screen and not into the target. It answers only for the
        // main camera, so that the nested draw cannot start another one.
        event->Add(drawn.camera, [&](Camera* camera) {
            if (camera == drawn.camera) effects.Draw();
        });
        drawn.Draw();
        EXPECT_EQ(drawn.Seen(0, 0), "r");
        // The handler holds references to locals of this test, and without Clear the one of the
        // first round would still run in the second.
        event->Clear();
    }
}

// The target is kept outside the loop, while the window and its world end with each round. The
// second round therefore draws into a target first used in a window that is gone.
TEST(Drawing, TargetsOutliveTheirWindow) {
    std::shared_ptr<RenderTarget> target;
    for (int window = 0; window < 2; ++window) {
        tests::Drawn drawn;
        if (!target) target = std::make_shared<RenderTarget>(Vec2Int(4, 4));
        // Another colour in each round, so that what is left from the first window cannot pass for
        // a new drawing.
        drawn.camera->background = window == 0 ? red : green;
        drawn.camera->SetTarget(target);
        drawn.camera->Draw();
        EXPECT_EQ(target->Read().pixels.front(), window == 0 ? 0xff0000ffu : 0xff00ff00u);
    }
}

TEST(Drawing, SpritesAreSlicedAndMasked) {
    tests::Drawn drawn;
    // 3 x 3 pixels: red corners, green edges, a blue middle.
    const uint32_t r = 0xff0000ff, g = 0xff00ff00, b = 0xffff0000;
    Picture& picture = Assets::New<Picture>("frame");
    picture.Change(Image{{3, 3}, {r, g, r, g, b, g, r, g, r}});
    // One pixel of border on each side at one pixel per unit makes corners of 1 x 1 units. At 7 x
    // 5 the left corners span x -3.5 to -2.5 and the upper ones y 1.5 to 2.5; the blue middle
    // stretches over what is left between the edges.
    picture.border = Vec4(1);
    picture.pixelsPerUnit = 1;
    picture.hardPixels = true;
    SpriteRenderer& sprite = tests::Add<SpriteRenderer>();
    sprite.picture = picture;
    sprite.draw = SpriteRenderer::Draw::Sliced;
    sprite.size = {7, 5};
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(-3.2f, 2.2f), "r");  // corners keep their size
    EXPECT_EQ(drawn.Seen(-2, 2.2f), "g");
    EXPECT_EQ(drawn.Seen(2, 1), "b");
    EXPECT_EQ(drawn.Seen(3.8f, 0), "");

    SpriteMask& mask = tests::Add<SpriteMask>();
    // Standing at y 1 with a height of 2, the mask lets y 0 to 2 through: the blue at 1 and the
    // corner at 1.9 stay, and the blue at -1 goes.
    mask.size = {20, 2};
    mask.Owner().SetPosition({0, 1, 0});
    sprite.mask = mask;
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(2, 1), "b");
    EXPECT_EQ(drawn.Seen(-3.2f, 1.9f), "r");
    EXPECT_EQ(drawn.Seen(2, -1), "");

    // Now the mask covers the whole sprite, so only the alpha of 0 can be what hides it.
    mask.size = {20, 20};
    sprite.colour = {1, 1, 1, 0};
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(2, 1), "");
}

TEST(Drawing, PicturesSeenFromFarAreTheMeanOfTheirPixels) {
    tests::Drawn drawn;
    const std::string file = (std::filesystem::temp_directory_path() / "drawing_test.png").string();
    Image stripes{{63, 64}, {}};  // an odd size too
    // The division gives the row, so even rows are blue and odd ones red. Sampling single pixels
    // would give one pure colour, while the mean has half of each.
    for (int i = 0; i < 63 * 64; ++i) stripes.pixels.push_back(i / 63 % 2 ? 0xff0000ffu : 0xffff0000u);
    WritePng(file, stripes);
    Picture picture(file);
    // The picture goes through a real file here, and OnLoad is called by hand before the sprite
    // uses it.
    picture.OnLoad();
    SpriteRenderer& sprite = tests::Add<SpriteRenderer>();
    sprite.picture = picture;
    picture.pixelsPerUnit = 80;  // eight of its pixels to one of the screen
    drawn.Draw();
    EXPECT_NEAR(drawn.At(0, 0).r, 0.5f, 0.02f);
    EXPECT_NEAR(drawn.At(0, 0).b, 0.5f, 0.02f);
}

// A rectangle of two triangles, its corners also serving as picture coordinates from 0 to 1. On an
// overlay the area counts in pixels from the lower left of the screen; on a canvas in the world it
// counts in the canvas's own units.
static FlatBatch Sheet(Rect area, uint32_t colour) {
    FlatBatch sheet;
    for (const Vec2& at : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)})
        sheet.vertices.push_back({Vec3(area.x + at.x * area.width, area.y + at.y * area.height, 0), at, colour});
    sheet.indices = {0, 1, 2, 0, 2, 3};
    return sheet;
}

TEST(Drawing, CanvasesLieOverThePictureInTheirOrder) {
    tests::Drawn drawn;
    FlatList lower, upper;
    lower.batches = {Sheet({0, 0, 80, 80}, 0xff0000ff)};   // all red
    upper.batches = {Sheet({40, 0, 40, 80}, 0xff00ff00)};  // green on the right
    // The upper list is added first on purpose: the sorting order decides what lies on top, not
    // the order of adding.
    upper.sortingOrder = 1;
    FlatLists::Add(upper);
    FlatLists::Add(lower);
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(-1, 0), "r");
    EXPECT_EQ(drawn.Seen(1, 0), "g");

    // What changes without a new version costs no upload, and is not seen; a tint is.
    upper.batches[0].vertices[0].colour = 0;
    // Green at 0.2 over red leaves about 0.8 of red and 0.2 of green, which reads as "r". The tint
    // works without a new version, unlike the vertices.
    upper.tint = {1, 1, 1, 0.2f};
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(1, 0), "r");
    upper.tint = {};
    upper.batches = {Sheet({0, 0, 80, 80}, 0xffff0000)};
    // The version tells the drawing that the batches are new; raise it after each change to them
    // that should be seen.
    ++upper.version;
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(-1, 0), "b");

    FlatLists::Remove(upper);
    FlatLists::Remove(lower);
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "");
}

// Without a graphics chip each of these is drawn in a way of its own.
TEST(Drawing, PicturesOnCanvasesKeepTheirColours) {
    struct Case {
        const char* rule;
        int side;  // pixels of the picture: seen on 40
        uint32_t paint, tint;
        Colour expected;
    };
    // Colours are packed with alpha first and red last: 0xff3366cc is red 0.8, green 0.4, blue
    // 0.2. The tint 0xff00ff80 multiplies them by 0.5, 1 and 0, which gives 0.4, 0.4 and 0. Half
    // seen through, the colours are halved over the dark background.
    const Case cases[] = {
        {"in its own colours", 40, 0xff3366cc, 0xffffffff, {0.8f, 0.4f, 0.2f, 1}},
        {"much smaller than it is", 400, 0xff3366cc, 0xffffffff, {0.8f, 0.4f, 0.2f, 1}},
        {"tinted", 40, 0xff3366cc, 0xff00ff80, {0.4f, 0.4f, 0, 1}},
        {"half seen through", 40, 0xff3366cc, 0x80ffffff, {0.4f, 0.2f, 0.1f, 1}},
        {"white, tinted and half seen through", 40, 0xffffffff, 0x803366cc, {0.4f, 0.2f, 0.1f, 1}},
    };
    tests::Drawn drawn;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        // Picture and list live for one round only, so each case begins with nothing left of the
        // one before.
        Picture picture(Image{{c.side, c.side}, std::vector<uint32_t>(size_t(c.side * c.side), c.paint)});
        picture.OnLoad();
        FlatList list;
        list.batches = {Sheet({0, 0, 40, 40}, c.tint)};
        list.batches[0].picture = picture;
        FlatLists::Add(list);
        drawn.Draw();
        // The sheet covers the lower left 40 x 40 pixels, and (-2, -2) is its middle, away from
        // edges that might be smoothed.
        const Colour seen = drawn.At(-2, -2);
        EXPECT_NEAR(seen.r, c.expected.r, 0.01f);
        EXPECT_NEAR(seen.g, c.expected.g, 0.01f);
        EXPECT_NEAR(seen.b, c.expected.b, 0.01f);
    }
}

TEST(Drawing, OnlyTheWhiteOfAPictureIsDrawnWithoutIt) {
    tests::Drawn drawn;
    Image half{{40, 40}, {}};  // white above, red below
    // The first 20 rows are white. Sheet puts picture coordinate 0 at its lower edge, so these
    // rows come out at the bottom of the screen and the red ones above them.
    for (int i = 0; i < 40 * 40; ++i) half.pixels.push_back(i < 20 * 40 ? 0xffffffff : 0xff0000ff);
    Picture picture(half);
    picture.OnLoad();
    FlatList list;
    list.batches = {Sheet({0, 0, 40, 40}, 0xffffffff)};
    list.batches[0].picture = picture;
    FlatLists::Add(list);
    drawn.Draw();
    // This point is 5 pixels above the sheet's lower edge, in the white half; the next is 35 above
    // it, in the red half. Drawing the whole sheet plain because part of it is white would fail
    // there.
    EXPECT_EQ(drawn.Seen(-2, -3.5f), "rgb");
    EXPECT_EQ(drawn.Seen(-2, -0.5f), "r");
}

TEST(Drawing, NothingIsSeenOfWhatIsGone) {
    tests::Drawn drawn;
    std::optional<FlatList> list(std::in_place);
    list->batches = {Sheet({0, 0, 80, 80}, 0xff0000ff)};
    FlatLists::Add(*list);
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "r");
    // emplace destroys the old list and builds the new one in the same storage. The old one must
    // drop out of the drawing by its own end, since Remove is not called for it.
    list.emplace().batches = {Sheet({0, 0, 80, 80}, 0xff00ff00)};
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "") << "the new one was never added";
    FlatLists::Add(*list);
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "g") << "at the same address, as large and of the same version as the old one";

    std::optional<Picture> black(std::in_place, Image{{1, 1}, {0xff000000}});
    // Black times the sheet's green is dark. Once the picture is destroyed the batch has none, and
    // its own green shows again.
    list->batches[0].picture = *black;
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "");
    black.reset();
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "g") << "plain";
    // The green sheet covers the whole screen and would hide the mesh below.
    FlatLists::Remove(*list);

    auto mesh = std::make_unique<Mesh>();
    mesh->positions = {{-1, -1, 0}, {1, -1, 0}, {0, 1, 0}};
    mesh->triangles = {0, 2, 1};
    mesh->Changed();
    MeshRenderer& flag = tests::Add<MeshRenderer>();
    flag.shapes = {{.mesh = *mesh}};
    flag.material = Painting(red);
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "r");
    // The mesh is now asked for twice, by the renderer and by this call, and goes before the next
    // frame. Both must then draw nothing, and without reporting an error.
    Graphics::DrawMesh(*mesh, Mat4(1), *flag.material);
    mesh.reset();
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "");
    EXPECT_EQ(drawn.TakeErrors(), std::vector<std::string>());
}

TEST(Drawing, AnErrorDoesNotEndThePicture) {
    tests::Drawn drawn;
    AddBox({0, 0, 0}, red);
    // The handler runs in the middle of drawing a camera. Its exception has to be caught and kept
    // as an error, while the rest of that camera's picture is still drawn.
    Camera::BeforeDraw().Add(drawn.camera, [](Camera*) { throw std::runtime_error("no good"); });
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "r");
    EXPECT_EQ(drawn.TakeErrors().front(), "no good (Camera)");
}

TEST(Drawing, SoftLettersFadeInwards) {
    tests::Drawn drawn;
    // Distances to an edge that stands in the middle of the screen, as the letters have them.
    Picture edge({80, 1}, Picture::Kind::Distance);
    std::vector<uint8_t> distances;
    // The values rise evenly from 0 at the left to 255 at the right, so the edge of the letter, at
    // one half, falls between columns 39 and 40.
    for (int i = 0; i < 80; ++i) distances.push_back(static_cast<uint8_t>(i * 255 / 79));
    edge.Change({0, 0}, {80, 1}, distances);
    FlatList list;
    list.batches = {Sheet({0, 0, 80, 80}, 0xffffffff)};
    FlatBatch& text = list.batches[0];
    text.kind = FlatBatch::Kind::Text;
    text.picture = edge;
    // The letter is white and its outline red, so green in the picture comes from the letter
    // alone.
    for (FlatVertex& corner : text.vertices) corner.outline = 0xff0000ff;
    FlatLists::Add(list);
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(-0.5f, 0), "");
    EXPECT_GT(drawn.At(0.5f, 0).g, 0.95f);
    // The outline widens the letter from 0.5 out to 0.25. At x -1 the distance is 30 / 79, or
    // 0.38, and so red; at -2.5 it is 0.19 and stays dark.
    text.outlineWidth = 0.25f;
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(-1, 0), "r");
    EXPECT_EQ(drawn.Seen(-2.5f, 0), "");
    // The fade now runs inwards from the outer edge, from 0.25 to 0.75. At x -1 this gives (0.38 -
    // 0.25) / 0.5, about a quarter; at x 1 the distance is 0.63, which gives about three quarters.
    text.softness = 0.5f;
    drawn.Draw();
    EXPECT_NEAR(drawn.At(-1, 0).r, 0.25f, 0.03f) << "a quarter of the way from the outer edge";
    EXPECT_NEAR(drawn.At(1, 0).g, 0.75f, 0.03f);
    EXPECT_GT(drawn.At(2.5f, 0).g, 0.95f);
}

// Phones have less of OpenGL, and are strict about its language.
TEST(Drawing, WorksAsOnPhones) {
    tests::Drawn drawn(/*asOnPhones*/ true);
    Graphics::SetLevel(Graphics::Level::High);
    // Drawn sets the height to 0, which lights everything; with a height the storeys are told
    // apart, and that way of drawing is tried here too.
    Storeys::Current().height = 4;
    drawn.camera->showsSky = true;
    drawn.camera->Owner().AddComponent<FastMobileBloom>();
    drawn.camera->Owner().AddComponent<MotionBlur>();
    AddBox({-2, 2, 0}, red).outlined = true;
    AddBox({0, 2, 0}, green);
    AddBox({0, -2, 0}, blue);
    MeshRenderer& shown = AddBox({2, 2, 0}, {1, 1, 1, 1});
    // Without a glow this box depends on the light and on its picture. The check below therefore
    // compares red with green, as the brightness is not fixed.
    shown.GetMaterial()->glow = 0;
    shown.GetMaterial()->picture = Assets::New<Picture>("red");
    shown.GetMaterial()->picture->Change(Image{{1, 1}, {0xff0000ff}});
    tests::Add<Light>().Owner().SetPosition({0, 2, -2});
    FlatList list;
    // Ten pixels are one unit, so this sheet fills the lower left corner up to -3, and (-3.5,
    // -3.5) is its middle.
    list.batches = {Sheet({0, 0, 10, 10}, 0xff00ff00)};
    FlatLists::Add(list);
    drawn.Draw();
    EXPECT_NE(Graphics::ApiName().find("OpenGL ES"), std::string::npos) << Graphics::ApiName();
    EXPECT_EQ(drawn.Seen(-2, 2), "r");
    EXPECT_EQ(drawn.Seen(0, 2), "g");
    EXPECT_GT(drawn.At(2, 2).r, drawn.At(2, 2).g + 0.2f);
    EXPECT_EQ(drawn.Seen(-3.5f, -3.5f), "g");
    EXPECT_EQ(drawn.TakeErrors(), std::vector<std::string>());
}

TEST(Drawing, WhatMovesLeavesATraceOfItself) {
    tests::Drawn drawn;
    drawn.camera->Owner().AddComponent<FastMobileBloom>();
    MotionBlur& blur = drawn.camera->Owner().AddComponent<MotionBlur>();
    blur.strength = 0.8f;
    MeshRenderer& box = AddBox({-2, 0, 0}, red);
    for (int i = 0; i < 3; ++i) drawn.Draw();  // the first ones of a scene have nothing before them
    // Two frames at rest let the trace of an earlier move fade, so what is seen after the third
    // comes from this jump alone.
    const auto jump = [&](float x) {
        drawn.Draw();
        drawn.Draw();
        box.Owner().SetPosition({x, 0, 0});
        drawn.Draw();
    };
    jump(2);
    // The box has left this point, so the red here can only be its trace.
    EXPECT_GT(drawn.At(-2, 0).r, 0.3f);
    EXPECT_GT(drawn.At(2, 0).r, 0.1f);
    drawn.Draw();
    SceneObject& eye = drawn.camera->Owner();
    // A move of half the screen's height in one frame counts as a cut. The box slides out of the
    // middle, and blending with the frame before would leave red at (2, 0).
    eye.SetPosition(eye.Position() + Up * 4.0f);
    drawn.Draw();
    EXPECT_LT(drawn.At(2, 0).r, 0.05f) << "but not after a cut";
    eye.SetPosition(eye.Position() - Up * 4.0f);
    // The same jump without the blur leaves nothing behind, so the traces above came from it.
    blur.SetEnabled(false);
    jump(-2);
    EXPECT_LT(drawn.At(2, 0).r, 0.05f);
}

TEST(Drawing, CanvasesInTheWorldAreHiddenByWhatStandsBefore) {
    tests::Drawn drawn;
    AddBox({0, 0, 0}, red, 2);
    FlatList list;
    // This canvas stands in the world, so the area is in units: it reaches 2 to each side, while
    // the box before it reaches only 1. At 1.5 the canvas is therefore free.
    list.batches = {Sheet({-2, -2, 4, 4}, 0xff00ff00)};
    list.isOverlay = false;
    list.toWorld = TRS({0, 0, 3}, Quat(1, 0, 0, 0), One);
    FlatLists::Add(list);
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "r");
    EXPECT_EQ(drawn.Seen(1.5f, 0), "g");
    // On top, the canvas is seen through the box although it still stands behind it.
    list.isOnTop = true;
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "g");
    FlatLists::Remove(list);
}

TEST(Drawing, ParticlesAndTrailsAreSeen) {
    tests::Drawn drawn;
    ParticleEmitter& emitter = tests::Add<ParticleEmitter>();
    emitter.form = ParticleEmitter::Form::Flat;
    emitter.size = Vec3(1);
    // Particles and trail last 10 s, far longer than the two frames of 0.01 s, so nothing fades
    // before it is looked at.
    emitter.life = 10;
    emitter.Emit({.position = Vec3(2, 0, 0), .colour = green});
    emitter.Emit({.position = Vec3(-2, 0, 0), .colour = blue});
    Trail& trail = tests::Add<Trail>();
    trail.time = 10;
    trail.width = 1;
    trail.widthAlong = Curve::Constant(1);
    trail.colour = trail.endColour = red;
    trail.Owner().SetPosition({-3, 3, 0});
    // The trail must be drawn once at its first place; the move then stretches it from x -3 to 3,
    // and (0, 3) is in its middle.
    drawn.Draw();
    trail.Owner().SetPosition({3, 3, 0});
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(2, 0), "g");
    EXPECT_EQ(drawn.Seen(-2, 0), "b");
    EXPECT_EQ(drawn.Seen(0, 3), "r");
}

TEST(Drawing, LampsLightWhatIsNear) {
    tests::Drawn drawn;
    Atmosphere& air = Environment::Current();
    // All other light is black and the haze is off, so what is seen on the wall comes from the
    // lamp.
    air.skyLight = air.groundLight = air.sunLight = air.lampLight = {0, 0, 0, 1};
    air.haze.a = 0;
    MeshRenderer& wall = AddBox({0, 0, 2}, {1, 1, 1, 1}, 1);
    wall.GetMaterial()->glow = 0;
    wall.shapes = {{.box = {8, 8, 0.1f}}};
    // The shapes were replaced after the box was made, so the renderer is told of it.
    wall.ShapesChanged();
    Light& lamp = tests::Add<Light>();
    lamp.colour = red;
    lamp.intensity = 4;
    // The wall's front is about 2 behind the lamp. At x -2 it is within the range, but at x 3 it
    // is 5.4 away and stays dark.
    lamp.range = 3.5f;
    lamp.Owner().SetPosition({-2, 0, 0});
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(-2, 0), "r");
    EXPECT_EQ(drawn.Seen(3, 0), "");
    lamp.intensity = 0;
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(-2, 0), "");
}

TEST(Drawing, ALevelMayTakeAnotherShareOfAPlacesLight) {
    tests::Drawn drawn;
    Environment::Current().haze.a = 0;
    MeshRenderer& wall = AddBox({0, 0, 0}, {1, 1, 1, 1}, 4);
    wall.GetMaterial()->glow = 0;
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "rgb");
    // The shares multiply the light of the place, so green ones leave only green on a white wall.
    Graphics::GetSwitches().light = {.side = green, .sun = green};
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "g");
    // Setting a level also sets the switches anew, so the shares given by hand are gone and the
    // wall is white again.
    Graphics::SetLevel(Graphics::Level::Low);
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "rgb");
}

TEST(Drawing, APlaceCanTakeTheColourOutOfThePicture) {
    tests::Drawn drawn;
    drawn.camera->Owner().AddComponent<FastMobileBloom>();
    AddBox({0, 0, 0}, red, 4);
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, 0), "r");
    Environment::Current().saturation = 0;
    drawn.Draw();
    const Colour grey = drawn.At(0, 0);
    // Equal channels alone would also fit a black picture, so some brightness must be left.
    EXPECT_GT(grey.r, 0.1f);
    EXPECT_NEAR(grey.r, grey.g, 0.02f);
    EXPECT_NEAR(grey.r, grey.b, 0.02f);
}

// When the fight moves on, the light follows within 0.3 s, in both storeys at once.
TEST(Drawing, TheStoreyWithTheFightIsLit) {
    tests::Drawn drawn;
    Storeys::Current().height = 4;
    drawn.camera->size = 4;
    AddBox({0, -2, 0}, {0.8f, 0.8f, 0.8f, 1});
    AddBox({0, 2, 0}, {0.8f, 0.8f, 0.8f, 1});
    // The storeys meet at y 0, so 0.1 above it lights the upper one. Ten frames of 0.1 s give the
    // light time to settle.
    drawn.camera->Owner().SetPosition({0, 0.1f, -10});
    for (int i = 0; i < 10; ++i) drawn.Draw(0.1f);
    const float lit = drawn.At(0, 2).r, asleep = drawn.At(0, -2).r;
    EXPECT_GT(lit, asleep * 1.5f);
    // The eye crosses into the lower storey but moves only 0.2, two pixels, so the same points
    // still lie on the boxes.
    drawn.camera->Owner().SetPosition({0, -0.1f, -10});
    // At 0.15 of 0.3 s the light is half way. The next 0.2 s bring it to 0.35 s, past the end, and
    // the two boxes have changed places.
    drawn.Draw(0.15f);
    const float between = drawn.At(0, 2).r;
    EXPECT_LT(between, lit - 0.05f);
    EXPECT_GT(between, asleep + 0.05f);
    drawn.Draw(0.2f);
    EXPECT_NEAR(drawn.At(0, 2).r, asleep, 0.1f);
    EXPECT_NEAR(drawn.At(0, -2).r, lit, 0.1f);
}
