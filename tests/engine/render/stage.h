// A stage for pictures and measurements: a hidden window, the kit, and the posed moments of gallery.json as live
// objects.
#pragma once

#include <array>
#include <fstream>
#include <sstream>
#include <string>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/assets/json.h"
#include "engine/core/errors.h"
#include "engine/render/camera.h"
#include "engine/render/environment.h"
#include "engine/render/figure/darker_when_far.h"
#include "engine/render/figure/floor_patch.h"
#include "engine/render/figure/hangs_loose.h"
#include "engine/render/graphics.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/writing.h"
#include "engine/text/font.h"
#include "engine/text/text.h"
#include "engine/window/window.h"
#include "tests/headless.h"

namespace tests {

// An empty body, tie, style or mood means what Dress derives from the look. Body and tie are
// colours as text that replace the colour of the look's material; they are not names of materials.
struct PosedFighter {
    DESIGNED(PosedFighter, look, body, tie, style, mood, plaster, emission, bodies)
    std::string look = "worker", body, tie, style, mood;
    bool plaster = false;
    // Used only when it holds exactly four numbers; otherwise the parts keep the emission of their
    // material.
    std::vector<float> emission;
    // In the order of Stage::bodies, and twelve are needed, as Pose throws on a missing one. The
    // places count from the storey's foot, the angles are in degrees.
    std::vector<std::array<float, 6>> bodies;  // place and angles
};
// The kind decides which fields count: "piece" uses piece and turn, "number" uses text, size, lean
// and colour, and the kinds in the table of Start use only the place. An unknown kind shows
// nothing.
struct PosedEffect {
    DESIGNED(PosedEffect, kind, at, piece, turn, text, size, lean, colour)
    std::string kind, piece, text, colour = "#ffffff";
    engine::Vec3 at{0, 0, 0}, turn{0, 0, 0};
    float size = 0.42f, lean = 0;
};
// The chapter is the name of an Environment; room and neighbours are names of templates without
// their leading "Sample ".
struct PosedScene {
    DESIGNED(PosedScene, name, chapter, room, neighbours, floor, open, glow, promotion, label, view, fighters, effects)
    std::string name, chapter, room, glow = "Elevator light", label;
    // Two are required. The first is placed at foot - 4, the second at foot + 4.
    std::vector<std::string> neighbours;  // above and below
    int floor = 5;
    // The share of the doors' way, from 0 to 1. At 0 the glow is not placed either.
    float open = 0;  // the elevator
    bool promotion = false;
    // The defaults show from -2.25 up to 6.15 with the eye at 3.3.
    std::vector<float> view{8.4f, -2.25f, 3.3f, 0};  // height, lower edge, eye, x; from the storey's floor
    std::vector<PosedFighter> fighters;
    std::vector<PosedEffect> effects;
};
struct PosedScenes {
    DESIGNED(PosedScenes, scenes)
    std::vector<PosedScene> scenes;
};

// Shows one scene at a time. Show or ShowCatalogue begins with Open, which clears away what was
// there, and then adds objects and texts; nothing is drawn until Draw runs frames, after which the
// picture can be captured. References to objects or texts of a scene must not be kept beyond the
// next Open.
class Stage {
public:
    // The order carries meaning: gallery.json lists its places in it, the first four have no side,
    // and from index 4 on even means left and odd means right. Pose relies on all of this.
    static constexpr const char* bodies[] = {"Torso",         "Spine 1",        "Spine 2",  "Head",
                                             "Left Shoulder", "Right Shoulder", "Left Arm", "Right Arm",
                                             "Left Thigh",    "Right Thigh",    "Left Leg", "Right Leg"};

    // `more` is for what lies over the picture; when it starts with assets of its own, the kit must be among them.
    explicit Stage(engine::Vec2Int size = {1280, 720}, engine::Program more = {})
        : _window({.title = "Gallery", .width = size.x, .height = size.y, .hidden = true}),
          _world(With(std::move(more)), {{"Stage", [] {}}}) {
        // The path is relative, as is that of the kit, so the tests must run from the folder that
        // holds both.
        std::ifstream file("tests/engine/render/gallery.json");
        std::stringstream text;
        text << file.rdbuf();
        engine::FromJson(text.str(), _posed);
    }

    const std::vector<PosedScene>& Scenes() const { return _posed.scenes; }
    // Names are compared exactly, and the first match wins.
    const PosedScene& Find(const std::string& name) const {
        for (const PosedScene& scene : _posed.scenes)
            if (scene.name == name) return scene;
        throw engine::KeyNotFoundError("No scene " + name);
    }
    Headless& World() { return _world; }

    // An empty scene with a camera that sees the storey as the game does.
    engine::Camera& Open(float foot, const std::vector<float>& view = PosedScene().view) {
        // The texts are held here and not by objects of the scene, so loading a scene would not
        // remove them.
        _texts.clear();
        engine::Storeys::Current() = {};
        // The only scene, given to _world with an empty start, so nothing but what is added
        // afterwards stands in it.
        engine::Scenes::Load(0);
        _world.Frame();
        engine::Camera& camera = Add<engine::Camera>("Camera");
        constexpr float distance = 18;
        camera.isMain = true;
        // The angle under which the wanted height fills the picture at this distance: 8.4 at 18
        // gives 2 * atan(4.2 / 18), about 26 degrees.
        camera.fieldOfView = 2 * std::atan(view[0] / 2 / distance) * engine::RadToDeg;
        // Moves the picture and not the eye, so upright lines stay upright. With the defaults the
        // middle lies at -2.25 + 4.2 = 1.95, which is 1.35 below the eye, so the shift is -0.075.
        camera.shift.y = (view[1] + view[0] / 2 - view[2]) / distance;
        camera.Owner().SetPosition({view[3], foot + view[2], -distance});
        camera.Owner().AddComponent<engine::FastMobileBloom>();
        return camera;
    }

    void Show(const PosedScene& scene) {
        // A storey is 4 high, so floor 5 stands at 20.
        const float foot = static_cast<float>(scene.floor) * 4;
        // Must come first, as it empties the scene; the environment and all objects belong to what
        // is built after it.
        Open(foot, scene.view);
        engine::Environment::Current() = engine::Assets::Get<engine::Environment>(scene.chapter);
        engine::SceneObject& room = Furnish(scene.room, foot);
        if (scene.open > 0) OpenElevator(room, scene);
        if (scene.promotion) OpenPromotion(room);
        Furnish(scene.neighbours.at(0), foot - 4);
        Furnish(scene.neighbours.at(1), foot + 4);
        for (const PosedFighter& fighter : scene.fighters) Pose(fighter, {0, foot, 0});
        for (const PosedEffect& effect : scene.effects) Start(effect, {0, foot, 0});
        Label(scene.label, foot);
    }

    // The floor's name on its front edge, as the game's own label will stand there.
    void Label(const std::string& text, float foot) {
        engine::FlatList& list = Text(text, {.tall = 0.17f, .colour = {1, 0.92f, 0.016f, 1}}, /*isOnTop*/ false);
        // Finds how far the text reaches to the left of its origin, so that its first letter
        // begins at -6.7 however long it is. With left = -0.5 the origin goes to -6.2.
        float left = 0;
        for (const engine::FlatBatch& batch : list.batches)
            for (const engine::FlatVertex& vertex : batch.vertices) left = std::min(left, vertex.position.x);
        list.toWorld = engine::TRS({-6.7f - left, foot - 0.165f, -1.3f}, engine::Euler(0, 0, 0), engine::One);
    }

    // The pieces of the kit with their names, as many on a page as can be read. False when there is no such page.
    bool ShowCatalogue(size_t page) {
        using namespace engine;
        std::vector<Model*> pieces = Assets::All<Model>();
        // Leaves out models without shapes, the storey itself, and the parts of figures, which
        // mean little on their own.
        std::erase_if(pieces, [](const Model* model) {
            return model->shapes.empty() || model->GetName() == "Storey" || IsPartOfFigure(*model);
        });
        constexpr size_t columns = 13, rows = 5;
        constexpr float seen = 8.4f, width = 14.5f / columns, height = seen / rows;
        // A page holds 65 pieces. With 70 of them, page 1 shows 65 to 69 and page 2 begins past
        // the end.
        const size_t first = page * columns * rows, end = std::min(first + columns * rows, pieces.size());
        // Returns before Open, so asking for a page too many leaves the last scene as it was.
        if (first >= end) return false;

        Camera& camera = Open(4, {seen, -2.4f, 3, 0});
        camera.showsSky = false;
        camera.background = {0.12f, 0.29f, 0.38f, 1};
        // After Open, which resets the storeys.
        Storeys::Current().height = 0;
        Environment::Current() = Assets::Get<Environment>("office");
        for (size_t i = first; i < end; ++i) {
            Model* const model = pieces[i];
            MeshRenderer& piece = Add<MeshRenderer>(model->GetName());
            piece.model = model;
            // The model was only just set, and the bounds below must be those of its shapes. They
            // are measured at the origin and unscaled, which the placing further down counts on.
            piece.ShapesChanged();
            const Bounds size = piece.WorldBounds();
            // The tightest of width, height and a limit of 1.25, so small pieces are not blown up.
            // A cell leaves about 0.96 by 1.28: a piece 2 wide and 1 high is scaled by 0.48.
            const float scale = std::min({(width - 0.16f) / size.Size().x, (height - 0.4f) / size.Size().y, 1.25f});
            const size_t place = i - first;
            // The middle of the cell across and its lower edge in height, where the name goes; the
            // first row is on top.
            const Vec3 at(-7.25f + width * (static_cast<float>(place % columns) + 0.5f),
                          10.07f - height * static_cast<float>(place / columns + 1), 0);
            piece.Owner().SetLocalScale(Vec3(scale));
            // Takes off the scaled bounds, so that each piece is centred, stands 0.22 above the
            // edge and has its front at z = 0, wherever its own origin lies.
            piece.Owner().SetPosition(at + Vec3(0, 0.22f, 0) - Vec3(size.centre.x, size.Min().y, size.Min().z) * scale);
            Text(model->GetName(), {.tall = 0.08f, .border = {0.16f, 0.1f, 0.22f, 1}}, /*isOnTop*/ true).toWorld =
                TRS(at + Vec3(0, 0.1f, -0.2f), Euler(0, 0, 0), One);
        }
        return true;
    }
    // Looks through the templates first, with their inactive parts. The names are needed besides,
    // because Dress puts in faces and hair that no template need contain.
    static bool IsPartOfFigure(const engine::Model& model) {  // those that hang on a fighter's bodies
        for (const engine::Template* const look : engine::Assets::All<engine::Template>())
            if (look->GetName().ends_with(" look"))
                for (const engine::MeshRenderer* const part :
                     look->Root().GetComponentsInChildren<engine::MeshRenderer>(/*includeInactive*/ true))
                    if (part->model == &model) return true;
        const std::string& name = model.GetName();
        if (name.starts_with("Face ") || name.starts_with("Hair ") || name.find(" body ") != std::string::npos)
            return true;
        return std::ranges::any_of(std::array{" head", " hand", " leg"},
                                   [&](const char* limb) { return name.ends_with(limb); });
    }

    engine::SceneObject& Furnish(const std::string& room, float foot) {
        return engine::Assets::Get<engine::Template>("Sample " + room)
            .Copy({.parent = nullptr, .position = {0, foot, 0}});
    }

    engine::SceneObject& Pose(const PosedFighter& posed, engine::Vec3 at) {
        using namespace engine;
        SceneObject& fighter = SceneObject::Create(posed.look);
        const bool isHero = posed.look == "hero" || posed.look == "second";
        const bool isBoss = posed.look == "boss";
        std::array<SceneObject*, 12> body{};
        // All twelve must exist before the looks are added, as a limb refers to bodies that come
        // later in the list.
        for (size_t i = 0; i < body.size(); ++i) {
            const std::string name = bodies[i];
            body[i] = &SceneObject::Create(name, &fighter);
            const std::array<float, 6>& place = posed.bodies.at(i);
            // Set after the body has its parent, as a place in the world and not relative to the
            // fighter.
            body[i]->SetPlace(Vec3(place[0], place[1], place[2]) + at, Euler(place[3], place[4], place[5]));
            if (isBoss) body[i]->SetLocalScale(Vec3(1.35f));
        }
        for (size_t i = 0; i < body.size(); ++i) {
            std::string part = bodies[i];
            // Limbs drop their side, so "Left Arm" and "Right Arm" both use "Arm look"; the first
            // four keep the whole name, as in "Spine 1".
            if (i >= 4) part = part.substr(part.find(' ') + 1);
            std::string look = part + " look";
            // A hero's own look has a small first letter after the prefix, "Hero arm look", and is
            // used only where the kit has one.
            const std::string own = "Hero " + std::string(1, static_cast<char>(std::tolower(look[0]))) + look.substr(1);
            if (isHero && Assets::Find<Template>(own)) look = own;
            SceneObject& shown = Assets::Get<Template>(look).Copy(body[i]);
            if (i >= 4) {
                // Each limb, arms included, is compared by the thighs: an even index gets body 8
                // with twin 9, an odd one the reverse. The templates of limbs must therefore carry
                // this component at their root.
                DarkerWhenFar& limb = *shown.GetComponent<DarkerWhenFar>();
                limb.limb = body[8 + i % 2];
                limb.twin = body[9 - i % 2];
            }
            if (FloorPatch* const patch = shown.GetComponentInChildren<FloorPatch>()) patch->end = body[3];
            // Torso and both spines only, widened on top of the 1.35 that scales every body of the
            // boss; the height is left alone.
            if (isBoss && (i == 0 || i == 1 || i == 2))
                for (MeshRenderer* const trunk : shown.GetComponentsInChildren<MeshRenderer>())
                    trunk->stretch = {1.7f, 1, 1.7f};
        }
        // Last, since it searches the fighter for all the parts copied above. It also announces
        // the stretch set there.
        Dress(fighter, posed);
        return fighter;
    }

    void Draw(int frames = 1) {
        // A fixed step, so that a picture does not depend on how fast the machine draws.
        for (int i = 0; i < frames; ++i) _world.Frame(1 / 60.0f);
    }

private:
    // Static because it runs while _world is still being built. The kit is loaded only if the
    // program brings no start of its own, and the reset of Graphics comes after whatever is
    // loaded.
    static engine::Program With(engine::Program program) {
        program.types.insert(program.types.end(), {engine::ListRenderTypes, engine::ListTextTypes});
        program.systems.push_back(engine::MakeDrawing);
        if (program.start.empty()) program.start.push_back(engine::LoadAssets("assets/kit"));
        program.start.push_back({engine::Program::Step::BeforeAnyScene, engine::Graphics::Reset});
        return program;
    }

    // Null when the kit has neither.
    static engine::Ref<engine::Material> Colour(const std::string& name, const std::string& otherwise) {
        engine::Material* const found = engine::Assets::Find<engine::Material>(name);
        return found ? found : engine::Assets::Find<engine::Material>(otherwise);
    }

    void Dress(engine::SceneObject& fighter, const PosedFighter& posed) {
        using namespace engine;
        const bool isHero = posed.look == "hero" || posed.look == "second";
        struct Look {
            const char* name;
            const char* hair;
            const char* body;
        };
        static const Look looks[] = {{"second", "short", "hero body"},     {"bystander", "glasses", "bystander body"},
                                     {"inmate", "beanie", "enemy body 3"}, {"guard", "cap", "enemy body 6"},
                                     {"thug", "mohawk", "enemy body 4"},   {"agent", "shades", "enemy body 8"},
                                     {"boss", "quiff", "boss body"}};
        // Three steps, the later ones winning: these defaults, then the row of the table for the
        // look, then the style that the scene asks for. A worker, who has no row, gets "short" and
        // "worker body".
        std::string style = "short", worn = posed.look + " body", mood = posed.mood;
        for (const Look& look : looks)
            if (posed.look == look.name) style = look.hair, worn = look.body;
        if (!posed.style.empty()) style = posed.style;
        Ref<Material> body = Colour(worn, ""), tie = Colour(posed.look + " tie", "ink");
        // Changes a copy, because the material of the kit is shared by every fighter that wears
        // it. Text that is no colour leaves the material as it was.
        const auto own = [&](const std::string& hex, Ref<Material>& of) {
            engine::Colour colour;
            if (hex.empty() || !ParseColour(hex, colour)) return;
            Material& changed = Assets::New<Material>(hex);
            changed.Take(*of);
            changed.colour = colour;
            of = &changed;
        };
        own(posed.body, body);
        own(posed.tie, tie);
        if (mood.empty()) mood = posed.look == "bystander" ? "scared" : "angry";
        // Asks the kit again, as the tie found above falls back to ink and so does not tell
        // whether the look has one.
        const bool hasTie = isHero || Assets::Find<Material>(posed.look + " tie");
        // Inactive parts are included, or those that are switched on below could never be found.
        for (MeshRenderer* const part : fighter.GetComponentsInChildren<MeshRenderer>(/*includeInactive*/ true)) {
            const std::string& name = part->Owner().GetName();
            const std::string& tag = part->Owner().Tag();
            // Tags are asked before names: a part without a tag is body, whatever it is called, so
            // belts, shoes and faces need a tag of some kind to reach their own branch.
            if (tag == "Decoration") {
                part->material = tie;
                part->Owner().SetActive(hasTie);
            } else if (tag.empty()) {
                part->material = body;
                if (posed.emission.size() == 4)
                    part->SetEmissionOverride(
                        {posed.emission[0], posed.emission[1], posed.emission[2], posed.emission[3]});
            } else if (name == "Belt") {
                part->material = isHero ? tie : Colour(posed.look + " belt", posed.look + " tie");
            } else if (name == "Shoe") {
                part->material = isHero ? tie : Colour("ink", "");
            } else if (name == "Face" || name == "Hair") {
                part->material = Colour(posed.look + " hair", "ink");
                // Heroes have faces of their own for each mood but "out", which all share. Their
                // hair stays as the template has it; others get the model of their style.
                if (name == "Face")
                    part->model = Assets::Get<Model>(isHero && mood != "out" ? "Face hero " + mood : "Face " + mood);
                else if (!isHero)
                    part->model = Assets::Get<Model>("Hair " + style);
            } else if (name == "Collar") {
                // The collar shows only for looks that have a material for it.
                part->Owner().SetActive(Assets::Find<Material>(posed.look + " collar"));
            } else if (name == "Badge") {
                part->Owner().SetActive(posed.look == "worker");
            } else if (name == "Plaster") {
                part->Owner().SetActive(posed.plaster);
            }
            // Told for every part, after model and material are settled.
            part->ShapesChanged();
        }
    }

    void OpenElevator(engine::SceneObject& room, const PosedScene& scene) {
        using namespace engine;
        SceneObject* elevator = nullptr;
        std::vector<SceneObject*> doors;
        // Collects first, since the doors are judged by where the elevator is and may come before
        // it among the children.
        for (SceneObject* const child : room.Children()) {
            if (child->GetName() == "Elevator") elevator = child;
            if (child->GetName() == "Elevator door") doors.push_back(child);
        }
        for (SceneObject* const door : doors) {
            // Each door slides away from the middle of the elevator: half open moves the left one
            // by -0.65 and the right one by 0.65.
            const float side = door->LocalPosition().x < elevator->LocalPosition().x ? -1.0f : 1.0f;
            door->SetLocalPosition(door->LocalPosition() + Vec3(side * 1.3f * scene.open, 0, 0));
        }
        // Not every room has a cage. Where there is one it slides to one side, by 2.6 when fully
        // open.
        if (SceneObject* const cage = room.FindChild("Cage door"))
            cage->SetLocalPosition(cage->LocalPosition() + Vec3(2.6f * scene.open, 0, 0));
        Put(scene.glow, elevator->Position(), Zero);
    }

    void OpenPromotion(engine::SceneObject& room) {
        using namespace engine;
        // The room must have both the leaf and the door by these names, as neither is checked.
        SceneObject& leaf = *room.FindChild("Promotion leaf");
        leaf.SetLocal(leaf.LocalPosition() - Vec3(0, 0, 0.09f), Euler(0, 120, 0));
        Put("Promotion light", room.FindChild("Promotion door")->Position(), Zero);
    }

    engine::SceneObject& Put(const std::string& model, engine::Vec3 at, engine::Vec3 turn) {
        engine::MeshRenderer& thing = Add<engine::MeshRenderer>(model);
        thing.model = engine::Assets::Get<engine::Model>(model);
        thing.Owner().SetPlace(at, engine::Euler(turn));
        thing.ShapesChanged();
        return thing.Owner();
    }

    void Start(const PosedEffect& effect, engine::Vec3 at) {
        static const std::pair<const char*, const char*> effects[] = {
            {"hit", "Hit"}, {"dust", "Dust"}, {"paper", "Paper"}, {"chips", "Planks"}};
        if (effect.kind == "piece") Put(effect.piece, effect.at + at, effect.turn);
        if (effect.kind == "number") {
            engine::Writing writing{.tall = effect.size, .border = {0.165f, 0.1f, 0.227f, 1}};
            engine::ParseColour(effect.colour, writing.colour);
            Text(effect.text, writing, /*isOnTop*/ true).toWorld =
                engine::TRS(effect.at + at, engine::Euler(0, 0, effect.lean), engine::One);
        }
        // The kind in the scene and the template need not share a name: "chips" copies "Planks".
        // The copies get a place but no turn.
        for (const auto& [kind, name] : effects)
            if (effect.kind == kind)
                engine::Assets::Get<engine::Template>(name).Copy({.parent = nullptr, .position = effect.at + at});
    }

    engine::FlatList& Text(const std::string& text, engine::Writing writing, bool isOnTop) {
        // Held by pointer so that its address stays the same while _texts grows, for it is handed
        // to FlatLists and returned to the caller.
        engine::FlatList& list = *_texts.emplace_back(std::make_unique<engine::FlatList>());
        writing.font = engine::Assets::Find<engine::Font>("Signs");
        list.isOverlay = false;
        list.isOnTop = isOnTop;
        list.layer = 0;
        if (isOnTop) list.batches.emplace_back().outlineWidth = 0.28f;
        // Either way the list gets just one batch; the one on top was made above to have its
        // outline. The letters are written around the origin, and the caller moves them through
        // toWorld.
        engine::Write(isOnTop ? list.batches[0] : list.batches.emplace_back(), text, writing, engine::Mat4(1));
        engine::FlatLists::Add(list);
        return list;
    }

    // Members are built in this order, so the window is there before the world and its drawing
    // start, and it is the last to go.
    engine::Window _window;
    Headless _world;
    PosedScenes _posed;
    std::vector<std::unique_ptr<engine::FlatList>> _texts;
};

}  // namespace tests
