// Draws what the office can be furnished with, as its shop shows it, into assets/interface/office_sheet.png; the list
// beside it says which part is which. Needed again when one of these things has changed:
//     OFFICE_PICTURES=1 build/play/test_game_fight --gtest_filter=OfficePictures.*
//     zopflipng -y --lossy_transparent assets/interface/office_sheet.png assets/interface/office_sheet.png
#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/assets.h"
#include "engine/render/camera.h"
#include "engine/render/environment.h"
#include "engine/render/graphics.h"
#include "engine/render/mesh_renderer.h"
#include "engine/window/screen.h"
#include "game/save/data_manager.h"
#include "tests/game/app/played.h"

using namespace engine;

namespace {

constexpr int Size = 176, Finer = 4, Columns = 7;  // pixels of a picture; it is drawn so much larger
constexpr int Edge = 5;                            // of ink around it, as icons have

// Sums over the fine pixels that fall into one: the colours as seen on black, thus already
// multiplied with `cover`, which runs from 0 to 1.
struct Pixel {
    float r = 0, g = 0, b = 0, cover = 0;
};
using Drawing = std::vector<Pixel>;  // Size x Size

// One channel as 0 to 1; k = 0 is red, in the lowest byte.
float Part(uint32_t pixel, int k) {
    return static_cast<float>(pixel >> k * 8 & 255u) / 255;
}

// What is as bright on black as on white covers all; what is not lets the difference through.
Drawing Cut(const Image& onBlack, const Image& onWhite) {
    Drawing drawing(Size * Size);
    for (int y = 0; y < Size * Finer; ++y)
        for (int x = 0; x < Size * Finer; ++x) {
            const auto from = static_cast<size_t>(y * Size * Finer + x);
            const uint32_t dark = onBlack.pixels[from], light = onWhite.pixels[from];
            // Green alone decides. Where nothing is, it is 0 on black and 1 on white, so the cover
            // is 0; a solid grey is 0.5 on both, so 1; half-clear glass is 0.25 and 0.75, so 0.5,
            // and is dropped below.
            const float cover = 1 - (Part(light, 1) - Part(dark, 1));
            if (cover < 0.9f) continue;  // a shadow on the floor, or a lamp's shine
            // Sixteen fine pixels share one of the drawing, so an edge that fills eight of them
            // gets a cover of 0.5.
            Pixel& pixel = drawing[static_cast<size_t>(y / Finer * Size + x / Finer)];
            pixel.r += Part(dark, 0) / (Finer * Finer);
            pixel.g += Part(dark, 1) / (Finer * Finer);
            pixel.b += Part(dark, 2) / (Finer * Finer);
            pixel.cover += 1.0f / (Finer * Finer);
        }
    return drawing;
}

// Colours are still multiplied with their cover.
uint32_t Inked(const Drawing& drawing, int x, int y) {
    float edge = 0;
    for (int dy = -Edge; dy <= Edge; ++dy)
        for (int dx = -Edge; dx <= Edge; ++dx) {
            const int u = x + dx, v = y + dy;
            if (u < 0 || v < 0 || u >= Size || v >= Size) continue;
            // Full up to 4.5 pixels away, half at 5 and nothing from 5.5 on, which makes the
            // outline round and soft.
            const float reach = Clamp01(Edge + 0.5f - std::sqrt(static_cast<float>(dx * dx + dy * dy)));
            edge = std::max(edge, reach * drawing[static_cast<size_t>(v * Size + u)].cover);
        }
    const Pixel& pixel = drawing[static_cast<size_t>(y * Size + x)];
    // The ink lies behind the thing and fills what it leaves open: with a cover of 0.25 and full
    // ink, 0.75 is ink and the pixel is solid.
    const float ink = edge * (1 - pixel.cover), cover = pixel.cover + ink;
    // About one step of 255 or less counts as clear, which also keeps the division below away from
    // zero.
    if (cover < 0.004f) return 0;
    const auto byte = [cover](float part, float inked) {
        // Divides the cover out again, since PNG keeps colours unmultiplied.
        return static_cast<uint32_t>(RoundToInt(255 * Clamp01((part + inked) / cover)));
    };
    return byte(pixel.r, ink * 0.071f) | byte(pixel.g, ink * 0.078f) << 8 | byte(pixel.b, ink * 0.2f) << 16 |
           static_cast<uint32_t>(RoundToInt(255 * cover)) << 24;
}

}  // namespace

TEST(OfficePictures, AreDrawnFromTheThingsThemselves) {
    if (!tests::IsAsked("OFFICE_PICTURES")) GTEST_SKIP() << "set OFFICE_PICTURES";
    tests::Played game("MenuSceneQuillmoor", {.screenshot = "hidden"});
    game.Run(0.2f);
    for (SceneObject* const root : std::vector(Scenes::Active()->Roots())) root->SetActive(false);
    // Cut() reads each capture as a square of exactly this size, 704 x 704; with another width its
    // rows would shift.
    Screen::SetSize({Size * Finer, Size * Finer});
    Graphics::SetLevel(Graphics::Level::High);
    Storeys::Current().height = 0;
    Environment::Current().haze.a = 0;
    Environment::Current().ambientIntensity = 1.9f;  // as bright as icons are
    SceneObject& office = Assets::Get<Template>("Player Office").Copy();
    // Stays switched off and serves as a store of things to copy, so that each is alone in its
    // picture.
    office.SetActive(false);
    Camera& eye = SceneObject::Create("Eye").AddComponent<Camera>();
    eye.isMain = true;
    eye.showsSky = false;
    eye.fieldOfView = 14;

    const char* const groups[] = {"Desk", "Computer", "Floor", "Wall", "Printer", "Coffee", "Break", "Shelf", "Safety"};
    const int count = 3 * static_cast<int>(std::size(groups));
    // 27 pictures in rows of 7 need 4 rows, as the division rounds up.
    Image sheet{{Columns * Size, (count + Columns - 1) / Columns * Size}, {}};
    sheet.pixels.resize(static_cast<size_t>(sheet.size.x * sheet.size.y));
    std::ofstream list("assets/interface/office_things.json");
    list << "// Written by tests/game/meta/office/office_pictures_test.cpp.\n{\n    \"family\": \"Picture\",\n"
         << "    \"entries\": {\n";
    for (int i = 0; i < count; ++i) {
        const std::string name = std::string(groups[i / 3]) + " " + std::to_string(i % 3);
        SceneObject& thing = office.FindBelow(name)->Copy();
        thing.SetActive(true);
        const bool isFloor = i / 3 == 2;  // a rug of it
        thing.SetLocalScale(isFloor ? Vec3(0.3f, 1, 1) : One);
        // A frame comes first, so that the bounds below are those of the thing at its new scale.
        game.Frame();
        std::optional<Bounds> bounds;
        for (const MeshRenderer* const shown : thing.GetComponentsInChildren<MeshRenderer>())
            bounds ? bounds->Encapsulate(shown->WorldBounds()) : void(bounds = shown->WorldBounds());
        ASSERT_TRUE(bounds) << name;
        const Vec3 way = Normalized({-0.35f, isFloor ? -1.2f : -0.38f, 1});
        const float radius = Length(bounds->extents);
        // The eye stands where a ball around the thing just fits the view, with 2 percent to
        // spare: at 14 degrees that is 1.02 / sin(7 degrees), about 8.4 radii away.
        eye.Owner().SetPlace(bounds->centre - way * (radius / std::sin(eye.fieldOfView / 2 * DegToRad) * 1.02f),
                             LookRotation(way));
        Image pictures[2];
        for (int light = 0; light < 2; ++light) {
            eye.background = light ? Colour{1, 1, 1, 1} : Colour{0, 0, 0, 1};
            // The frames last a millisecond each, so that next to nothing moves between the black
            // and the white capture; a difference that is not the background's would be taken for
            // transparency.
            for (int frame = 0; frame < 3; ++frame) game.Frame(0.001f);
            pictures[light] = Graphics::Capture();
        }
        const Drawing drawing = Cut(pictures[0], pictures[1]);
        const int left = i % Columns * Size, top = i / Columns * Size;
        for (int y = 0; y < Size; ++y)
            for (int x = 0; x < Size; ++x)
                sheet.pixels[static_cast<size_t>((top + y) * sheet.size.x + left + x)] = Inked(drawing, x, y);
        list << "        \"" << name << "\": {\"sheet\": \"office_sheet\", \"region\": [" << left << ", " << top << ", "
             << Size << ", " << Size << "], \"pixelsPerUnit\": 70}" << (i + 1 < count ? "," : "") << "\n";
        // Otherwise it would stand in the pictures of the things that follow.
        thing.SetActive(false);
    }
    list << "    }\n}\n";
    WritePng("assets/interface/office_sheet.png", sheet);
}
