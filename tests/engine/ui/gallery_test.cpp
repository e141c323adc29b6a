// Four screens of the game in every shape that a screen can have.
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <set>

#include "engine/core/random.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text_in_world.h"
#include "engine/window/window.h"
#include "tests/asked.h"
#include "tests/engine/ui/sheet.h"

using namespace engine;

namespace {

// Two tests cross this list with the shapes below, so each of them goes through 4 x 4 = 16
// pictures; a name added here must also be a template in the gallery's assets.
constexpr const char* screens[] = {"Fight", "Menu", "Promotion", "Revive"};
constexpr std::pair<const char*, Vec2Int> shapes[] = {
    {"16 to 9", {960, 540}}, {"4 to 3", {960, 720}}, {"21 to 9", {1260, 540}}, {"upright", {540, 960}}};

// Each control becomes a rectangle on the screen and is held against those gathered before it in
// the same pass, so every pair is compared once.
TEST(Gallery, ControlsNeverMeet) {
    tests::Sheet sheet;
    const AddedAssets assets(tests::GalleryScreens(), "gallery.json");
    for (const char* const name : screens)
        for (const auto& [shape, size] : shapes) {
            SCOPED_TRACE(std::string(name) + ", " + shape);
            Screen::SetSize(size);
            const SceneObject& screen = Assets::Get<Template>(name).Copy();
            // The frame runs after the new size and the copy are in place, and before any corner
            // is read.
            sheet.Frame();
            std::vector<std::pair<std::string, Rect>> controls;
            for (const Control* const control : screen.GetComponentsInChildren<Control>()) {
                const std::array<Vec3, 4> corners = control->GetComponent<RectTransform>()->WorldCorners();
                // Two opposite corners give the whole rectangle, which only describes a control
                // that is not turned.
                const Rect rect{corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
                EXPECT_TRUE(rect.x >= 0 && rect.y >= 0 && rect.XMax() <= static_cast<float>(size.x) &&
                            rect.YMax() <= static_cast<float>(size.y))
                    << control->Name() << " leaves the screen";
                // The comparisons are strict, so neighbours may share an edge: one from x 0 to 100
                // and one from 100 to 200 pass, since 100 < 100 is false.
                for (const auto& [other, place] : controls)
                    EXPECT_FALSE(rect.x < place.XMax() && place.x < rect.XMax() && rect.y < place.YMax() &&
                                 place.y < rect.YMax())
                        << control->Name() << " lies on " << other;
                controls.emplace_back(control->Name(), rect);
            }
            // Without this, a screen on which no control was found would pass, as the loop above
            // would have checked nothing.
            EXPECT_FALSE(controls.empty());
            // The copy has to go before the next pass, or two screens would stand at once.
            Destroy(const_cast<SceneObject*>(&screen));
        }
    EXPECT_EQ(sheet.TakeErrors(), std::vector<std::string>());
}

// Whoever plays hits anything at any time, and what he hits may hide, switch off or end anything, itself too.
TEST(Gallery, SurvivesEverythingAtOnce) {
    tests::Sheet sheet;
    const AddedAssets assets(tests::GalleryScreens(), "gallery.json");
    // The result must stay below count, since it serves as an index further down.
    const auto below = [](int count) { return Random::Range(0, count); };
    Input::PlugController(0);
    // A fixed seed repeats the same draws on every run, so that a failure can be played again.
    Random::Seed(3);
    for (const char* const name : {"Fight", "Menu", "Promotion", "Revive", "Settings"}) {
        // A Ref can be asked whether its object still exists, which meddle and the end of the pass
        // both do before they touch the screen.
        const Ref<SceneObject> screen = Assets::Get<Template>(name).Copy();
        const auto meddle = [&] {
            if (!screen) return;
            // Fetched anew on each call, because an earlier call may have destroyed or added
            // objects.
            const std::vector<RectTransform*> all = screen->GetComponentsInChildren<RectTransform>(true);
            SceneObject& object = all[static_cast<size_t>(below(static_cast<int>(all.size())))]->Owner();
            const int how = below(12);
            // The root is spared here so that one draw doesn't end the whole pass, yet the next
            // line may still switch it off.
            if (how == 0 && &object != screen.Get()) Destroy(&object);
            if (how == 1) object.SetActive(!object.IsActive());
            if (how == 2) EventSystem::Select(&object);
            if (how == 3) Assets::Get<Template>("Gold Button").Copy(&object);
            // This follows whatever was done above: draws 0 to 4 lock the control and 5 to 11 free
            // it. After a draw of 0 it still reads the object, so it relies on Destroy leaving it
            // usable until the call is over.
            if (Control* const control = object.GetComponent<Control>()) control->SetInteractable(how > 4);
        };
        // A click can thus destroy the very button that is calling. Gold buttons copied in later
        // by meddle are not hooked up.
        for (Button* const button : screen->GetComponentsInChildren<Button>()) button->Clicked().Add(button, meddle);
        for (int frame = 0; frame < 600; ++frame) {
            const Vec2 place(static_cast<float>(below(1280)), static_cast<float>(below(720)));
            const bool down = below(2) == 0;
            // Draws 0 to 4 have a case each, and 5 to 7 fall to the mouse, which so gets three
            // frames in eight.
            switch (below(8)) {
                case 0:
                    Input::FeedTouch(below(3), place, down);
                    break;
                case 1:
                    // Skips the value 0 and stops short of Count: were Count 100, below(99) would
                    // give 0 to 98 and the key 1 to 99.
                    Input::FeedKey(static_cast<Key>(1 + below(static_cast<int>(Key::Count) - 1)), down);
                    break;
                case 2:
                    Input::FeedController(0, static_cast<ControllerButton>(below(16)), down);
                    break;
                case 3:
                    Input::FeedWheel(down ? 1 : -1);
                    break;
                case 4:
                    Input::FeedText("x");
                    break;
                default:
                    Input::FeedMouse(place);
                    Input::FeedMouseButton(0, down);
            }
            // Sides run from 200 to 1999, about ten times in 600 frames, while the places above
            // stay within 1280 by 720; some hits therefore land outside the screen.
            if (below(60) == 0) Screen::SetSize({200 + below(1800), 200 + below(1800)});
            if (below(10) == 0) meddle();
            sheet.Frame();
        }
        // The hooked callbacks hold references to screen and below, so the screen is destroyed and
        // a last frame run before this pass gives up its locals.
        if (screen) Destroy(screen.Get());
        Screen::SetSize({1280, 720});
        sheet.Frame();
    }
    EXPECT_EQ(sheet.TakeErrors(), std::vector<std::string>());
}

// A board on a wall, turned away from the eye, numbers of hits before it, and a canvas that fills the camera's view.
void FillWorld() {
    Camera& camera = tests::Add<Camera>("Camera");
    camera.isMain = true;
    camera.background = {0.3f, 0.4f, 0.5f, 1};
    camera.Owner().SetPosition({0, 0, -10});
    ui::Canvas& board = tests::Add<ui::Canvas>("Board");
    board.mode = ui::Canvas::Mode::World;
    board.Owner().SetPlace({-2, 0, 1}, Euler(0, -40, 0));
    // Brings the card's measures down to the world's: 100 units across become 1.2.
    board.Owner().SetLocalScale(Vec3(0.012f));
    // The label must be a direct child, while the icon may sit at any depth; the template must
    // have both, as neither lookup is checked.
    const auto fill = [](SceneObject& object, const char* label, const char* text, const char* picture) {
        object.FindChild(label)->GetComponent<Label>()->SetText(text);
        object.FindBelow("Icon")->GetComponent<ui::Image>()->SetPicture(Assets::Find<Picture>(picture));
    };
    fill(Assets::Get<Template>("Promotion Card").Copy(&board.Owner()), "Name", "BOARD", "trophy");
    for (int i = 0; i < 3; ++i) {
        TextInWorld& number = tests::Add<TextInWorld>("Number");
        number.Owner().SetPlace({1 + static_cast<float>(i) * 1.5f, static_cast<float>(i) - 1, 0}, Euler(0, 0, 8));
        number.SetFontSize(10);
        // The texts come out as 9, 14 and the words, stepping from (1, -1) over (2.5, 0) to (4,
        // 1).
        number.SetText(i == 2 ? "1Punch 1Kill" : std::to_string(9 + 5 * i));
        number.SetColour(i == 0 ? Colour() : Colour{1, 0.82f, 0.1f, 1});
        number.SetOutline(0.25f, {0.07f, 0.08f, 0.2f, 1});
        number.isOnTop = true;
    }
    ui::Canvas& view = tests::Add<ui::Canvas>("View");
    view.mode = ui::Canvas::Mode::Camera;
    view.scaling = ui::Canvas::Scaling::Expand;
    SceneObject& corner = Assets::Get<Template>("Pill").Copy(&view.Owner());
    // Anchors and pivot share the upper left corner, so the position below is simply the gap to
    // the edges: 28 to the right and 28 down.
    corner.GetComponent<RectTransform>()->SetAnchors({{0, 1}, {0, 1}});
    corner.GetComponent<RectTransform>()->SetPivot({0, 1});
    corner.GetComponent<RectTransform>()->SetAnchoredPosition({28, -28});
    fill(corner, "Text", "CAMERA", "display");
}

// The pause menu while somebody writes his name and another one is about to press.
void FillSettings(tests::Headless& world) {
    SceneObject& screen = Assets::Get<Template>("Settings").Copy();
    InputField& name = *screen.FindBelow("Name")->GetComponent<InputField>();
    name.SetText("Grimsby & Daught");
    world.Frame();
    name.Edit();
    world.Frame();
    Input::FeedText("ers");
    Input::FeedKey(Key::LeftShift, true);
    // With shift down the arrow may only mark letters, never change them, which is why the text
    // expected below is still whole.
    Input::FeedKey(Key::LeftArrow, true);
    world.Frame();
    Input::FeedKey(Key::LeftArrow, true);  // held
    world.Frame();
    EXPECT_EQ(name.Text(), "Grimsby & Daughters");
    // The selection moves to another control first, and only then does the name take up editing
    // again, so that both show in one picture.
    EventSystem::Select(screen.FindBelow("Resume"));
    name.Edit();
    const Button* const pressed = screen.FindBelow("Graphics")->GetComponentInChildren<Button>();
    // The finger is never lifted, so the button is still held down when the caller saves the
    // picture.
    Input::FeedTouch(0, Vec2(pressed->Owner().Position()), true);
    world.Frame();
}

// Pictures to look at. They land in the folder that GALLERY names, then as large as they are played; else in the
// system's folder for passing files.
TEST(Gallery, Draws) {
    const std::filesystem::path folder = tests::Asked("GALLERY", std::filesystem::temp_directory_path() / "gallery");
    std::filesystem::create_directories(folder);
    // Declared before the world, so it is destroyed after it.
    const Window window({.title = "Gallery", .width = 960, .height = 540, .hidden = true});
    tests::Headless world({.types = {ListRenderTypes, ListTextTypes, ListUiTypes},
                           .systems = {MakeInput, MakeUi, MakeDrawing},
                           .start = {LoadAssets("assets/interface")}});
    const AddedAssets assets(tests::GalleryScreens(), "gallery.json");
    for (const char* const name : screens)
        for (const auto& [shape, size] : shapes) {
            // Each picture starts from a freshly loaded scene, with a frame run before anything is
            // built in it.
            Scenes::Load(0);
            world.Frame();
            Screen::SetSize(size * (tests::IsAsked("GALLERY") ? 2 : 1));
            SceneObject& behind = SceneObject::Create("Behind");
            // Sorted below the screen's own canvas, so the backdrop stays behind it.
            behind.AddComponent<ui::Canvas>().sortingOrder = -1;
            Assets::Get<Template>("Backdrop").Copy(&behind);
            Assets::Get<Template>(name).Copy();
            world.Frame();
            const Image picture = Graphics::Capture();
            WritePng((folder / (std::string(name) + ", " + shape + ".png")).string(), picture);
            // A blank or nearly plain picture has few distinct colours and fails here; 1001 is the
            // least that passes.
            const std::set<uint32_t> colours(picture.pixels.begin(), picture.pixels.end());
            EXPECT_GT(colours.size(), 1000u) << name << ", " << shape;
        }
    Scenes::Load(0);
    world.Frame();
    Screen::SetSize({1280, 720});
    FillWorld();
    world.Frame();
    world.Frame();
    Graphics::SaveCapture((folder / "World.png").string());
    Scenes::Load(0);
    world.Frame();
    Screen::SetSize({1920, 1080});
    FillSettings(world);
    // No frame is needed in between, as FillSettings ends with one. This picture and the world's
    // have no colour count, only the check for errors below.
    Graphics::SaveCapture((folder / "Settings.png").string());
    EXPECT_EQ(world.TakeErrors(), std::vector<std::string>());
}

}  // namespace
