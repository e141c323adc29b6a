// What is drawn once more elsewhere must look like the thing itself.
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/assets/assets.h"
#include "engine/render/mesh_renderer.h"
#include "game/maths/debug/drawing_utils.h"
#include "tests/asked.h"
#include "tests/engine/render/drawn.h"

using namespace game;
using engine::Colour;
using engine::Graphics;
using engine::Image;
using engine::Material;
using engine::MeshRenderer;
using engine::SceneObject;
using engine::Vec3;

namespace {

// The place and turn used both for the object itself and for its copy. Turning about all three
// axes makes a wrong order or a lost rotation visible.
const Vec3 middle(0.5f, 0.5f, 0);
const engine::Quat turned = engine::Euler(20, 30, 10);

// One of each ready shape, in its renderer's material, one of its own and blended ones.
SceneObject& MakeToy() {
    Material& red = engine::Assets::New<Material>("red");
    Material& blue = engine::Assets::New<Material>("blue");
    red.colour = {1, 0.2f, 0.1f, 1};
    blue.colour = {0.1f, 0.3f, 1, 1};
    SceneObject& toy = SceneObject::Create("toy");
    MeshRenderer& body = toy.AddComponent<MeshRenderer>();
    body.material = red;
    body.stretch = {1.2f, 1, 1};
    // The ball and the rod name blue themselves and must keep it, while the box and the tube take
    // the renderer's red. The tube is also half transparent.
    body.shapes = {
        {.box = {2, 1, 1}, .at = {0, -1, 0}, .round = 0.2f, .top = 0.6f},
        {.ball = {1.5f, 1, 1}, .at = {0, 0.2f, 0}, .of = blue},
        {.tube = {0.8f, 1.2f, 0.8f}, .at = {-1.5f, 0.5f, 0}, .blend = {1, 1, 1, 0.5f}, .top = 0.5f},
        {.rod = {0.4f, 2}, .at = {1.5f, 0.5f, 0}, .turn = engine::Euler(0, 0, -20), .of = blue},
    };
    // The hat is a child with its own renderer and offset, so a copy is right only if children are
    // drawn relative to the toy.
    MeshRenderer& hat = SceneObject::Create("hat", &toy).AddComponent<MeshRenderer>();
    hat.material = blue;
    hat.shapes = {{.box = Vec3(0.7f)}};
    hat.Owner().SetLocalPosition({0, 1.2f, 0});
    return toy;
}

// The share of points that differ clearly.
float Difference(const Image& a, const Image& b) {
    // Both images must have the same size, since one index serves both. A point counts once as
    // soon as one of its three colour bytes is off by more than 40 of 255; the highest byte is
    // ignored. The bytes become signed before the subtraction, as unsigned ones would wrap around.
    int different = 0;
    for (size_t i = 0; i < a.pixels.size(); ++i)
        for (const int shift : {0, 8, 16})
            if (std::abs(static_cast<int>(a.pixels[i] >> shift & 255) - static_cast<int>(b.pixels[i] >> shift & 255)) >
                40) {
                ++different;
                break;
            }
    return static_cast<float>(different) / static_cast<float>(a.pixels.size());
}

TEST(DrawingUtils, DrawsAWholeObjectElsewhere) {
    tests::Drawn drawn;
    const Image nothing = Graphics::Capture();
    SceneObject& toy = MakeToy();
    toy.SetPlace(middle, turned);
    const Image itself = Graphics::Capture();
    // The toy must fill more than a twentieth of the picture, or the comparisons below would pass
    // with nothing to see.
    ASSERT_GT(Difference(nothing, itself), 0.05f);

    // Far enough away to be out of sight, which the next line proves. What shows up later can then
    // only come from the extra draw.
    toy.SetPlace({50, 0, 0}, engine::Quat(1, 0, 0, 0));
    EXPECT_EQ(Difference(nothing, Graphics::Capture()), 0);
    DrawingUtils::DrawGameObject(toy, middle, turned, engine::One, nullptr, 0);
    const Image again = Graphics::Capture();
    if (const std::string folder = tests::Asked("PICTURES"); !folder.empty()) {  // for people who want to look
        engine::WritePng(folder + "/itself.png", itself);
        engine::WritePng(folder + "/again.png", again);
    }
    // Up to 2% of the points may differ clearly, so the copy need not match point for point.
    EXPECT_LT(Difference(itself, again), 0.02f);
}

// Counts points that are strongly green with little in the two neighbouring bytes. Neither the red
// nor the blue of the toy passes, so a hit means the replacement material was used.
int GreenPoints(const Image& image) {
    return static_cast<int>(std::ranges::count_if(image.pixels, [](uint32_t pixel) {
        return (pixel >> 8 & 255) > 200 && (pixel & 255) < 100 && (pixel >> 16 & 255) < 100;
    }));
}

TEST(DrawingUtils, TakesAnotherMaterialForOneDraw) {
    tests::Drawn drawn;
    SceneObject& toy = MakeToy();
    toy.SetPosition({50, 0, 0});
    // Switched off to tell the two functions apart: the first leaves it out, the second draws it.
    toy.FindChild("hat")->SetActive(false);
    Material& green = engine::Assets::New<Material>("green");
    green.colour = {0, 1, 0, 1};
    green.glow = 1;
    int points[2];
    for (int i = 0; i < 2; ++i) {
        // DrawGameObject is overloaded. The cast picks the overload with the signature of the
        // other function, which also gives both branches one type.
        const auto draw = i == 0
                              ? static_cast<decltype(&DrawingUtils::DrawGameObjectBuffer)>(DrawingUtils::DrawGameObject)
                              : DrawingUtils::DrawGameObjectBuffer;
        draw(toy, middle, turned, engine::One, drawn.camera, &green, 0);
        points[i] = GreenPoints(Graphics::Capture());
        // Renders another frame without asking again, so the green must be gone.
        drawn.Draw();
        EXPECT_EQ(GreenPoints(Graphics::Capture()), 0) << "only for one frame";
    }
    EXPECT_GT(points[0], 300);
    // The margin of 20 points keeps a few stray ones from passing as the hat.
    EXPECT_GT(points[1], points[0] + 20) << "the inactive hat too";
}

}  // namespace
