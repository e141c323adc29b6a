/*
 * Takes one button, built from a JSON template, through pointing, pressing and pointing away, and
 * reads the material's colour and the glyphs' amplitude on the way. The steps build on each other,
 * because the mouse position and button state fed to Input carry over into later frames.
 */
#include "game/ui/widgets/button_3d.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "tests/game/app/duel.h"

using namespace engine;

TEST(Button3D, ShowsThatItIsPointedAtAndPressed) {
    tests::Duel room;
    const AddedAssets assets(R"({ "type": "Template", "name": "Letters",
        "components": { "BoxCollider": {}, "MeshRenderer": { "material": "ink" }, "AnimGlyphs": {},
                        "Button3D": { "_buttonRenderers": ["."], "_animGlyphs": "." } } })",
                             "Letters.json");
    const Vec3 place{2, 1.5f, -3};
    const SceneObject& button = Assets::Get<Template>("Letters").Copy(Placement{.position = place});
    const auto colour = [&] { return button.GetComponent<MeshRenderer>()->GetMaterial()->colour; };
    const auto pointAt = [&](Vec3 world) {
        // The main camera must exist by now, as it turns the world point into a mouse position.
        Input::FeedMouse(Vec2(Camera::Main()->WorldToScreen(world)));
        room.Frame();
    };
    pointAt(place);
    EXPECT_EQ(colour(), (Colour{0, 1, 0, 1})) << "it flashes";
    room.Frame();
    EXPECT_EQ(colour(), (Colour{0.5f, 0.5f, 0.5f, 1}));
    EXPECT_FLOAT_EQ(button.GetComponent<game::AnimGlyphs>()->Amplitude, 0.05f);
    Input::FeedMouseButton(0, true);
    room.Frame();
    EXPECT_EQ(colour(), (Colour{0, 1, 0, 1}));
    room.Run(0.15f);
    EXPECT_EQ(colour(), (Colour{0.5f, 0.5f, 0.5f, 1}));
    // Three units aside is off the button, and the mouse button is still held, since no release
    // was fed.
    pointAt(place + Vec3(3, 0, 0));
    EXPECT_EQ(colour(), Colour());
    EXPECT_EQ(button.GetComponent<game::AnimGlyphs>()->Amplitude, 0);
}
