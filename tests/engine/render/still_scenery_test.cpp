// What rests may come from an old picture, but nobody must see that it does.
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "engine/window/screen.h"
#include "tests/engine/render/drawn.h"

using namespace engine;

namespace {

struct Rested : tests::Drawn {
    Rested() {
        camera->orthographic = false;
        camera->fieldOfView = 2 * std::atan(0.4f) * RadToDeg;  // as large as the others see the plane of the fight
        left = &AddBox({-2, 0, 0}, {1, 0, 0, 1});
        right = &AddBox({2, 0, 0}, {0, 1, 0, 1});
        for (int i = 0; i < 40; ++i) Draw();
    }
    static MeshRenderer& AddBox(Vec3 at, Colour colour) {
        MeshRenderer& box = tests::Add<MeshRenderer>();
        Material& paint = Assets::New<Material>("paint");
        paint.colour = colour;
        paint.glow = 1;
        box.shapes = {{.box = Vec3(1, 1, 0.1f)}};
        box.material = paint;
        box.Owner().SetPosition(at);
        return box;
    }
    MeshRenderer *left, *right;
};

}  // namespace

TEST(StillScenery, IsDrawnOnlyOnceWithoutAChip) {
    Rested drawn;
    EXPECT_EQ(drawn.Seen(-2, 0) + drawn.Seen(2, 0), "rg");
    EXPECT_EQ(Graphics::LastCost().triangles > 0, Graphics::HasChip());
}

// What nobody saw before has rested as well: it takes no second and third picture.
TEST(StillScenery, IsDrawnOnlyOnceWhereTheCameraComes) {
    Rested drawn;
    Rested::AddBox({20, 0, 0}, {0, 0, 1, 1});
    for (int i = 0; i < 10; ++i) drawn.Draw();
    drawn.camera->Owner().SetPosition({20, 0, -10});
    drawn.Draw();
    EXPECT_GT(Graphics::LastCost().triangles, 0);
    for (int i = 0; i < 10; ++i) {
        drawn.Draw();
        EXPECT_EQ(Graphics::LastCost().triangles > 0, Graphics::HasChip()) << i;
    }
}

// Blows shake it at the edge of a picture: the next one is to last.
TEST(StillScenery, LastsWhileTheCameraShakes) {
    Rested drawn;
    int count = 0;
    for (int i = 0; i < 100; ++i) {
        drawn.camera->Owner().SetPosition({0.8f + std::sin(static_cast<float>(i) * 2.4f), 0, -10});
        drawn.Draw();
        count += Graphics::LastCost().triangles > 0;
    }
    if (!Graphics::HasChip()) {
        EXPECT_LE(count, 3);
    }
}

// On its way, the next picture is drawn in several frames, and one may go between any two of them.
TEST(StillScenery, NeverShowsAPartOfWhatHasGone) {
    for (int frames = 24; frames < 30; ++frames) {
        SCOPED_TRACE(frames);
        Rested drawn;
        drawn.left->shapes = {{.box = Vec3(7, 1, 0.1f)}};
        drawn.left->ShapesChanged();
        for (int i = 0; i < 40; ++i) drawn.Draw();
        float x = 0;
        const auto goOn = [&] {
            drawn.camera->Owner().SetPosition({x += 0.04f, 0, -10});
            drawn.Draw();
        };
        for (int i = 0; i < frames; ++i) {
            goOn();
            for (const float at : {-2.0f, -0.5f, 1.0f}) EXPECT_EQ(drawn.Seen(at - x, 0).substr(0, 1), "r") << at;
        }
        drawn.left->Owner().SetPosition({-2, 2, 0});
        for (int i = 0; i < 2; ++i) goOn();
        for (int i = 0; i < 6; ++i) {
            for (const float at : {-2.0f, -0.5f, 1.0f}) EXPECT_EQ(drawn.Seen(at - x, 0), "") << at;
            goOn();
        }
    }
}

TEST(StillScenery, NeverShowsWhatIsNoLongerSo) {
    struct Case {
        const char* what;
        std::function<void(Rested&)> happens;
        std::string above, left, middle, right;  // what is seen there then
    };
    const Case cases[] = {
        {"nothing", [](Rested&) {}, "", "r", "", "g"},
        {"one moves",
         [](Rested& r) {
             r.left->Owner().SetPosition({0, 0, 0});
         },
         "", "", "r", "g"},
        {"one is repainted",
         [](Rested& r) {
             r.left->OwnMaterial().colour = {0, 0, 1, 1};
         },
         "", "b", "", "g"},
        {"one goes", [](Rested& r) { Destroy(&r.right->Owner()); }, "", "r", "", ""},
        {"one is switched off", [](Rested& r) { r.right->SetEnabled(false); }, "", "r", "", ""},
        {"one comes",
         [](Rested&) {
             Rested::AddBox({0, 0, 0}, {0, 0, 1, 1});
         },
         "", "r", "b", "g"},
        {"one comes before it",
         [](Rested&) {
             Rested::AddBox({2, 0, -0.2f}, {0, 0, 1, 1});
         },
         "", "r", "", "b"},
        {"one comes behind it",
         [](Rested&) {
             Rested::AddBox({2, 0, 0.2f}, {0, 0, 1, 1});
         },
         "", "r", "", "g"},
        {"the camera sways",
         [](Rested& r) {
             r.camera->Owner().SetPosition({0, -0.9f, -10});
         },
         "r", "", "", ""},
        {"the camera goes",
         [](Rested& r) {
             r.camera->Owner().SetPosition({2, 0, -10});
         },
         "", "", "g", ""},
        {"the camera comes nearer",
         [](Rested& r) {
             r.camera->Owner().SetPosition({0, 0, -5});
         },
         "", "", "", ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Rested drawn;
        c.happens(drawn);
        for (int i = 0; i < 2; ++i) drawn.Draw();
        EXPECT_EQ(drawn.Seen(-2, 1.2f), c.above);
        EXPECT_EQ(drawn.Seen(-2, 0), c.left);
        EXPECT_EQ(drawn.Seen(0, 0), c.middle);
        EXPECT_EQ(drawn.Seen(2, 0), c.right);
    }
}

// As in the first picture of a scene. It stood on its head.
TEST(StillScenery, MayBeEmptyWhileTheCameraGoesOn) {
    Rested drawn;
    Destroy(&drawn.right->Owner());
    for (int i = 0; i < 40; ++i) {
        const float x = 0.1f * static_cast<float>(i);
        drawn.camera->Owner().SetPosition({x, 0, -10});
        drawn.left->Owner().SetPosition({x, 2, 0});
        drawn.Draw();
        EXPECT_EQ(drawn.Seen(0, 2) + drawn.Seen(0, -2), "r") << i;
    }
}

TEST(StillScenery, FollowsTheWindow) {
    Rested drawn;
    Screen::SetSize({160, 160});  // all lies twice as far from the upper left corner
    drawn.Draw();
    EXPECT_EQ(drawn.Seen(0, -4), "r");
    EXPECT_EQ(drawn.Seen(4, -4), "");
    EXPECT_EQ(drawn.Seen(8, -4), "g");
}

TEST(StillScenery, GrowsDarkWithItsLamp) {
    Rested drawn;
    MeshRenderer& wall = Rested::AddBox({0, 0, 0}, {0.3f, 0.3f, 0.3f, 1});
    wall.OwnMaterial().glow = 0;
    Light& lamp = tests::Add<Light>();
    lamp.kind = Light::Kind::Point;
    lamp.range = 5;
    lamp.intensity = 2;
    lamp.Owner().SetPosition({0, 0, -1});
    for (int i = 0; i < 40; ++i) drawn.Draw();
    const float lit = drawn.At(0, 0).r;
    for (int i = 0; i < 30; ++i) {
        lamp.intensity = std::max(lamp.intensity - 0.1f, 0.0f);
        drawn.Draw();
    }
    const float dark = drawn.At(0, 0).r;
    EXPECT_GT(lit, dark + 0.1f);
    wall.SetEnabled(false);
    wall.SetEnabled(true);  // from here on it is drawn anew in every frame
    drawn.Draw();
    EXPECT_NEAR(drawn.At(0, 0).r, dark, 0.02f);
}

// The camera stops while the next picture is half drawn, and goes on when the light of an explosion has long gone.
TEST(StillScenery, KeepsNoLightForLater) {
    for (int frames = 30; frames < 36; ++frames) {
        SCOPED_TRACE(frames);
        Rested drawn;
        MeshRenderer& wall = Rested::AddBox({0, 0, 0}, {0.3f, 0.3f, 0.3f, 1});
        wall.shapes = {{.box = Vec3(30, 30, 0.1f)}};
        wall.OwnMaterial().glow = 0;
        Light& flash = tests::Add<Light>();
        flash.kind = Light::Kind::Point;
        flash.range = 9;
        flash.Owner().SetPosition({0, 0, -1});
        float x = 0, brightest = 0;
        const auto watch = [&](int count, float step, float intensity) {
            flash.intensity = intensity;
            brightest = 0;
            for (int i = 0; i < count; ++i) {
                drawn.camera->Owner().SetPosition({x += step, 0, -10});
                drawn.Draw();
                brightest = std::max(brightest, drawn.At(0, 2).r);
            }
        };
        watch(40, 0, 0);
        const float dark = brightest;
        watch(frames, 0.04f, 0);
        watch(3, 0.02f, 3);
        watch(60, 0, 0);
        watch(60, 0.03f, 0);
        EXPECT_LT(brightest, dark + 0.03f);
    }
}

// The wall is in the old picture with the shadow of what rests before it; what moves throws its own, on both.
TEST(StillScenery, LiesInTheShadowOfWhatMoves) {
    Rested drawn;
    Graphics::GetSwitches().shadows = true;
    for (MeshRenderer* const box : {drawn.left, drawn.right}) box->SetEnabled(false);
    const auto add = [](Vec3 at, Vec3 size) -> MeshRenderer& {
        MeshRenderer& box = Rested::AddBox(at, {0.6f, 0.6f, 0.6f, 1});
        box.shapes = {{.box = size}};
        box.ShapesChanged();
        box.OwnMaterial().glow = 0;
        return box;
    };
    const auto before = [](Vec2 shadow, float far) {  // who throws his shadow there, so far before the wall
        return Vec3(shadow, 2) - Environment::Current().sunWay * (far / Environment::Current().sunWay.z);
    };
    const Vec2 ofBoth(-1, 0), ofMoving(1.5f, 0), ofNone(-3, 0);
    add({0, 0, 2.05f}, {12, 12, 0.1f});
    add(before(ofBoth, 1), {0.8f, 0.8f, 0.1f});
    MeshRenderer* const moving[] = {&add(before(ofBoth, 1.6f), {0.8f, 0.8f, 0.1f}),
                                    &add(before(ofMoving, 1.6f), {0.8f, 0.8f, 0.1f})};
    for (int i = 0; i < 40; ++i) {
        for (MeshRenderer* const one : moving)
            one->Owner().SetPosition(one->Owner().Position() + Vec3(i % 2 ? 0.001f : -0.001f, 0, 0));
        drawn.Draw();
    }
    const auto light = [&](Vec2 place) { return drawn.At(place.x / 1.2f, place.y / 1.2f).g; };  // it is farther away
    EXPECT_LT(light(ofMoving), light(ofNone) - 0.05f);
    EXPECT_NEAR(light(ofBoth), light(ofMoving), 0.01f) << "no darker where both fall";
}
