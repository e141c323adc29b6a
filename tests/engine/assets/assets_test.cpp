/*
 * Loads assets from JSON text and plain files, and checks both what comes out and what is told
 * about faults. The text is either written to a temporary folder for Assets::Load or handed over
 * as a string through AddedAssets, which throws instead of returning a list of problems. The small
 * types at the top give the reader one field of each kind to fill: numbers, records, lists, and
 * references to assets, objects and components. They have to be registered in a world before
 * anything is loaded, so the tests build their world from WithTypes.
 */
#include "engine/assets/assets.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/assets/layer_settings.h"
#include "engine/assets/scene_asset.h"
#include "engine/assets/text_asset.h"
#include "engine/core/errors.h"
#include "tests/headless.h"

using namespace engine;
using tests::Headless;

namespace {

// The value names double as the words used in the JSON: "Leg" is read as Source::Leg, and "Head"
// is a fault that names the type Source.
enum class Source { Arm, Leg };
ENUM_NAMES(Source, Arm, Leg)

struct Push {
    // The fields listed here are those a text may set; another one, such as "when", is a fault. A
    // field the text leaves out keeps its initial value, so { "time": 2 } leaves force at zero and
    // {} leaves time at 1.
    DESIGNED(Push, force, time)
    Vec3 force = Zero;
    float time = 1;
};

// Can come from a .wav file, which gives the path, or from a record in JSON, which gives the
// volume. The path is not among the designed fields, so a text can't set it.
class Sound : public Asset {
    DESIGNED(Sound, volume)
public:
    Sound() = default;
    explicit Sound(std::string path) : file(std::move(path)) {}
    float volume = 1;
    std::string file;
};

class Attack : public Asset {
    DESIGNED(Attack, damage, source, push, pushes, sounds, next, hits)
public:
    int damage = 1;
    Source source = Source::Arm;
    Push push;
    std::vector<Push> pushes;
    std::vector<Ref<Sound>> sounds;
    Ref<Attack> next;
    LayerMask hits;
    int loads = 0;
    // Counts the calls, so that a test can tell a second load that kept the object from one that
    // replaced it.
    void OnLoad() override { ++loads; }
};

// Has a class of its own inside the family of Attack, to show that an entry may name a derived
// type and that its heirs get that type too.
class Throw : public Attack {
    DESIGNED(Throw, thing)
public:
    Ref<Template> thing;
};

// Holds references that JSON writes as names or paths of objects. For Ref<Body> the object named
// must also have a Body.
class Body : public Component {
    DESIGNED(Body, mass, target, joint, joints)
public:
    float mass = 1;
    Ref<SceneObject> target;
    Ref<Body> joint;
    std::vector<Ref<Body>> joints;
};

// Can't be made, because Do has no body. It is registered all the same, so that an entry asking
// for it meets the fault about a class that can't be made and not the one about an unknown kind.
class Abstract : public Attack {
    DESIGNED(Abstract)
public:
    virtual void Do() = 0;
};

// Push is left out of the registered types on purpose of the fault table below: it has designed
// fields but is no asset, so "type": "Push" must be refused. The file kind ties the ending .wav to
// Sound.
Program WithTypes() {
    return {.types = {[](Types& types) {
                types.Add<Abstract, Attack, Body, Sound, Throw>();
                Assets::AddFileKind<Sound>({".wav"});
            }}};
}

// A folder of files that goes with the test.
class Folder {
public:
    Folder(std::initializer_list<std::pair<std::string, std::string>> files) {
        // Together with the process id this gives every folder a path of its own, so neither two
        // folders in one test run nor two runs side by side see each other's files.
        static int count = 0;
        path = std::filesystem::temp_directory_path() /
               ("assets_test_" + std::to_string(::getpid()) + "_" + std::to_string(++count));
        for (const auto& [name, text] : files) {
            // A name may contain folders, as "sounds/a/Hit.wav" does, and opening a stream for
            // writing doesn't create them.
            std::filesystem::create_directories((path / name).parent_path());
            // The stream is a temporary and closes at the end of the statement, so the text is on
            // disk before anybody loads the folder.
            std::ofstream(path / name) << text;
        }
    }
    ~Folder() { std::filesystem::remove_all(path); }
    std::filesystem::path path;
};

TEST(Assets, ReadFilesAndFamilies) {
    Headless world(WithTypes());
    const Folder folder{
        {"moves/Uppercut.json", R"(// A comment
            { "type": "Attack", "damage": 7, "source": "Leg", "push": { "force": [1, 2, 3] },
              "pushes": [{ "time": 2 }, {}], "sounds": ["b/Hit", "Swish"], "next": "Jab" })"},
        {"moves/all.json", R"({ "family": "Attack", "entries": {
            "Jab": { "next": "Uppercut", "sounds": [{ "volume": 0.5 }] },  /* circular is fine */
            "Jab 2": { "base": "Jab", "damage": 3 },
            "Chair": { "type": "Throw", "damage": 4, "next": null },
            "Chair 2": { "base": "Chair" } } })"},
        {"Story.txt", "Once upon a time"},
        {"sounds/a/Hit.wav", ""},
        {"sounds/b/Hit.wav", ""},
        {"sounds/Swish.wav", ""},
        {"sounds/sounds.json", R"({ "family": "Sound", "entries": { "Swish": { "volume": 0.25 } } })"},
    };
    // The returned list holds the problems, so an empty one means that everything was read. The
    // test stops here otherwise, because the lines below follow references that would then be
    // missing.
    ASSERT_EQ(Assets::Load(folder.path), std::vector<std::string>());

    const Attack& uppercut = Assets::Get<Attack>("Uppercut");
    EXPECT_EQ(uppercut.damage, 7);
    EXPECT_EQ(uppercut.source, Source::Leg);
    EXPECT_EQ(uppercut.push.force, Vec3(1, 2, 3));
    EXPECT_EQ(uppercut.push.time, 1);
    ASSERT_EQ(uppercut.pushes.size(), 2u);
    EXPECT_EQ(uppercut.pushes[0].time, 2);
    // Goes round the circle: Uppercut's next is Jab, which stands in another file and names
    // Uppercut as its own next.
    EXPECT_EQ(uppercut.next->next, &uppercut);
    // Two files are called Hit.wav. The end of the path, "b/Hit", picks the one that is meant.
    EXPECT_EQ(uppercut.sounds[0]->file, folder.path / "sounds/b/Hit.wav");
    // Swish has both a .wav file and an entry in sounds.json; the volume comes from the entry.
    EXPECT_EQ(uppercut.sounds[1]->volume, 0.25f);
    // Jab 2 states only its damage. Its next and its sounds come from its base, Jab, including the
    // sound written there as a record without a name.
    const Attack& jab = Assets::Get<Attack>("Jab 2");
    EXPECT_EQ(jab.damage, 3);
    EXPECT_EQ(jab.next, &uppercut);
    EXPECT_EQ(jab.sounds[0]->volume, 0.5f);
    // The family says Attack and Chair 2 names no type, yet it is a Throw because Chair is one.
    EXPECT_EQ(Assets::Get<Throw>("Chair 2").damage, 4) << "of its base's class";

    EXPECT_EQ(Assets::Get<TextAsset>("Story").Text(), "Once upon a time");

    std::string names;
    // Uppercut comes first because "moves/Uppercut.json" sorts before "moves/all.json", capitals
    // coming before small letters. The entries of one file keep their written order, so Chair
    // stands after Jab 2.
    for (const Attack* const attack : Assets::All<Attack>()) names += attack->GetName() + ", ";
    EXPECT_EQ(names, "Uppercut, Jab, Jab 2, Chair, Chair 2, ") << "by path, then as written";
    // There are sounds called Hit, but a name is looked up within the type asked for. Find answers
    // null; Get throws, here because Jab is an Attack and no Throw.
    EXPECT_EQ(Assets::Find<Attack>("Hit"), nullptr);
    EXPECT_THROW(Assets::Get<Throw>("Jab"), KeyNotFoundError);

    EXPECT_EQ(uppercut.loads, 1);
    // Loading the same folder again keeps the object at its address, so references to it stay
    // good, and calls OnLoad a second time.
    EXPECT_TRUE(Assets::Load(folder.path).empty());
    EXPECT_EQ(&Assets::Get<Attack>("Uppercut"), &uppercut) << "read once";
    EXPECT_EQ(uppercut.loads, 2);
}

TEST(Assets, EveryFaultIsToldWithItsPlace) {
    // The text becomes x.json and second becomes y.json. By default y.json is an empty family,
    // which adds no problem of its own.
    struct Case {
        const char* text;
        std::vector<std::string> problems;
        const char* second = R"({ "family": "Attack", "entries": {} })";
    };
    const Case cases[] = {
        {R"({ "type": "Atack" })", {"x.json:1: type: there is no kind of asset called \"Atack\""}},
        {R"({ "type": "Push" })", {"x.json:1: type: there is no kind of asset called \"Push\""}},
        {R"({ "damage": 1 })", {"x.json:1: a file is a record with a \"type\" or a \"family\""}},
        {"{ \"type\": \"Attack\",\n\"damge\": 1,\n\"push\": { \"when\": 1 } }",
         {"x.json:2: damge: there is no such field", "x.json:3: when: there is no such field"}},
        {R"({ "type": "Attack", "damage": "much", "source": "Head", "push": 3, "pushes": {}, "hits": ["Wall"] })",
         {"x.json:1: damage: a whole number belongs here, not \"much\"",
          "x.json:1: source: there is no Source \"Head\"", "x.json:1: push: a record belongs here, not a number",
          "x.json:1: pushes: a list belongs here, not a record", "x.json:1: there is no layer called \"Wall\""}},
        {R"({ "type": "Attack", "damage": 1.5, "source": 1, "push": { "force": [1, 2], "time": true } })",
         {"x.json:1: damage: a whole number belongs here",
          "x.json:1: source: the name of a Source belongs here, not a number",
          "x.json:1: force: a list of 3 belongs here, not a list of 2",
          "x.json:1: time: a number belongs here, not true"}},
        {R"({ "type": "Attack", "next": "Kick", "sounds": [7] })",
         {"x.json:1: next: there is no Attack \"Kick\"",
          "x.json:1: the name of a Sound belongs here, or a record of its fields"}},
        {R"({ "family": "Attack", "entries": { "A": { "base": "B" }, "B": { "base": "C" }, "C": { "base": "A" } } })",
         {"x.json:1: base: \"A\" is itself made from this"}},
        {R"({ "family": "Template", "entries": { "A": { "children": [{ "base": "B" }] }, "B": { "base": "A" } } })",
         {"x.json:1: base: \"A\" is itself made from this"}},
        {R"({ "family": "Attack", "entries": { "A": {}, "A ": {}, "B": { "type": "Abstract" }, "A": {} } })",
         {"x.json:1: A: stands here twice", "x.json:1: B: needs the \"type\" of a class that can be made"}},
        {R"({ "family": "Attack", "entries": { "Jab": {}, "y": {} } })",
         {"y.json:1: \"y\" stands in x/y too"},
         R"({ "type": "Attack" })"},
        {R"({ "family": "Attack", "entry": {} })",
         {"x.json:1: entry: there is no such field", "x.json:1: a family has a record called \"entries\""}},
        {"{ \"type\": \"Attack\",\n\"damage\": 1\n\"source\": \"Arm\" }",
         {"x.json:3: this is no JSON: syntax error while parsing object - unexpected string literal; expected '}'"}},
        {R"({ "type": "Template", "components": { "Bdy": {}, "Body": { "mass": [], "target": "Hand", "joint": "." } },
              "children": [{ "name": "Arm", "remove": true }, { "bones": 1 }, { "layer": 32 }] })",
         {"x.json:1: Bdy: there is no such component", "x.json:2: there is no such child to remove",
          "x.json:2: bones: there is no such field", "x.json:2: layer: the number is out of range: 0 to 31",
          "x.json:1: mass: a number belongs here, not a list of 0",
          "x.json:1: target: there is no object \"Hand\" here"}},
        {R"({ "type": "Template", "components": { "Attack": {}, "Body": { "joint": "Arm" } },
              "children": [{ "name": "Arm" }] })",
         {"x.json:1: Attack: Attack is no component", "x.json:1: joint: the object \"Arm\" has no Body"}},
        {R"({ "type": "LayerSettings", "layers": [{ "layer": 32, "name": "Sky" }] })",
         {"x.json:1: layer: the number is out of range: 0 to 31"}},
        {R"({ "type": "Scene", "objects": [{ "base": "Office" }] })",
         {"x.json:1: base: there is no Template \"Office\""}},
        {R"({ "type": "Template", "with": "Office", "children": [{ "with": "Office" }] })",
         {"x.json:1: only a whole template can have the changes of another one",
          "x.json:1: with: there is no such template among these files"}},
        {R"({ "type": "Template", "with": ["y"] })",
         {"y.json:2: mas: there is no such field", "y.json:2: mas: there is no such field"},
         "{ \"type\": \"Template\", \"components\": { \"Body\": {\n\"mas\": 1 } } }"},
    };
    // One world serves all the cases, so a load must give its problems unaffected by the loads
    // before it.
    Headless world(WithTypes());
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text);
        const Folder folder{{"x.json", c.text}, {"y.json", c.second}};
        std::vector<std::string> problems = Assets::Load(folder.path);
        // Cuts off the folder's path and the separator after it, which leaves "x.json:1: ..."
        // whatever the temporary folder is called.
        for (std::string& problem : problems) problem.erase(0, folder.path.string().size() + 1);
        EXPECT_EQ(problems, c.problems);
    }
    // A folder that isn't there is told in the same list, with the system's own words, and throws
    // nothing.
    EXPECT_EQ(Assets::Load("no/such/folder"), std::vector<std::string>{"no/such/folder: No such file or directory"});
}

TEST(Assets, AProgramWithWrongDataEndsAtOnce) {
    // Both files are faulty, one as JSON and one in its fields, to show that the first fault
    // doesn't hide the second.
    const Folder folder{{"x.json", "{"}, {"y.json", R"({ "type": "Attack", "x": 1 })"}};
    Program program = WithTypes();
    program.start.push_back(LoadAssets(folder.path));
    // Stands after the loading step and must never be reached, as the failed load ends the
    // program.
    program.start.push_back({Program::Step::BeforeFirstScene, [] { FAIL() << "the program went on"; }});
    Headless world(program);
    const std::vector<std::string> errors = world.TakeErrors();
    // All the problems arrive in one error. Its text also holds the folder's path, so only the
    // parts are searched for.
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("x.json:1: "), std::string::npos) << errors[0];
    EXPECT_NE(errors[0].find("y.json:1: x: "), std::string::npos) << errors[0];
    EXPECT_TRUE(World::IsQuitting());
}

TEST(Assets, Templates) {
    Headless world(WithTypes());
    // A key such as "Body 2" means the second Body of an object, and "Arm#2" the second Body of
    // Arm as a target. References may point to what is written later, as Fat Enemy does with
    // Crown. A derived template states only differences: children and components are matched by
    // name, changed, added or removed.
    const AddedAssets assets(R"({ "family": "Template", "entries": {
        "Enemy": {
            "tag": "Foe", "layer": 10,
            "components": { "Body": { "mass": 5, "joints": ["Arm", "Arm#2", "Torso/Arm/Hand"] }, "Body 2": {} },
            "children": [
                { "name": "Torso", "position": [0, 1, 0], "rotation": [0, 90, 0], "components": { "Body": { "joint": "." } },
                  "children": [{ "name": "Arm", "components": { "Body": {}, "Body 2": { "enabled": false } },
                                 "children": [{ "name": "Hand", "components": { "Body": { "target": "Enemy" } } }] }] },
                { "name": "Hat", "active": false },
                { "name": "Hat", "scale": [2, 2, 2] }] },
        "Fat Enemy": {
            "base": "Enemy", "scale": [2, 1, 1],
            "components": { "Body": { "remove": true }, "Body 2": { "mass": 9, "target": "Torso" } },
            "children": [
                { "name": "Hat", "base": "Crown" },
                { "name": "Hat", "remove": true },
                { "name": "Torso", "children": [{ "name": "Arm", "position": [3, 0, 0] }] },
                { "base": "Crown", "position": [0, 3, 0] }] },
        "Tall Enemy": { "base": "Enemy", "scale": [1, 3, 1], "children": [{ "name": "Torso", "tag": "Long" }] },
        "Tall Fat Enemy": { "base": "Fat Enemy", "with": "Tall Enemy" },
        "Tall Fat Heavy Enemy": { "base": "Fat Enemy", "with": ["Tall Enemy", "Heavy Enemy"] },
        "Heavy Enemy": { "base": "Enemy", "components": { "Body": { "mass": 40 } } },
        "Crown": { "components": { "Body": { "target": "Crown" } } } } })");

    const SceneObject& enemy = Assets::Get<Template>("Enemy").Copy();
    SceneObject& arm = *enemy.FindChild("Torso/Arm");
    const std::vector<Body*> bodies = enemy.GetComponents<Body>();
    EXPECT_EQ(enemy.Tag(), "Foe");
    EXPECT_EQ(enemy.Layer(), 10);
    EXPECT_EQ(bodies[0]->joints[0], arm.GetComponents<Body>()[0]);
    EXPECT_EQ(bodies[0]->joints[1], arm.GetComponents<Body>()[1]);
    // "Torso/Arm/Hand" leads to Hand's Body, whose target "Enemy" is the root of the copy and not
    // the template.
    EXPECT_EQ(bodies[0]->joints[2]->target, &enemy);
    // "." stands for the root of the template, though it is written two levels down in Torso's
    // Body.
    EXPECT_EQ(enemy.FindChild("Torso")->GetComponent<Body>()->joint, bodies[0]);
    EXPECT_FALSE(arm.GetComponents<Body>()[1]->IsEnabled());
    // A quarter turn about y takes the forward axis to the right. The sine and cosine are rounded,
    // hence a distance and no equality.
    EXPECT_LT(Distance(enemy.FindChild("Torso")->ForwardAxis(), Right), 1e-6f);

    const SceneObject& fat = Assets::Get<Template>("Fat Enemy").Copy();
    EXPECT_EQ(fat.GetName(), "Fat Enemy");
    EXPECT_EQ(fat.Tag(), "Foe");
    // The first Body is removed, so the one left is the former "Body 2", with the mass of 9 given
    // to it here.
    ASSERT_EQ(fat.GetComponents<Body>().size(), 1u);
    EXPECT_EQ(fat.GetComponent<Body>()->mass, 9);
    EXPECT_EQ(fat.GetComponent<Body>()->target, fat.FindChild("Torso"));
    EXPECT_EQ(fat.FindChild("Torso/Arm")->LocalPosition(), Vec3(3, 0, 0));
    // The base wrote "Enemy", but the reference goes to the root of this copy, which is called Fat
    // Enemy.
    EXPECT_EQ(fat.FindChild("Torso/Arm/Hand")->GetComponent<Body>()->target, &fat);
    EXPECT_FALSE(fat.FindChild("Torso")->GetComponent<Body>()->joint) << "what was removed is nobody's, from the start";
    std::string children;
    for (const SceneObject* const child : fat.Children()) children += child->GetName() + " ";
    // One of the two Hats is left, and the child written without a name is called after its base,
    // Crown.
    EXPECT_EQ(children, "Torso Hat Crown ");
    // Crown's Body targets "Crown", and in the Hat made from it that is the Hat itself.
    EXPECT_EQ(fat.Child(1).GetComponent<Body>()->target, &fat.Child(1)) << "what a template names is in itself";
    // The changes of Fat Enemy, which removed this Body, leave copies of its base alone.
    EXPECT_EQ(enemy.GetComponent<Body>()->mass, 5);

    // "with" lays the differences of Tall Enemy over Fat Enemy: the height of 3 and the tag come
    // from the first, the mass of 9 stays from the second.
    const SceneObject& both = Assets::Get<Template>("Tall Fat Enemy").Copy();
    EXPECT_EQ(both.GetName(), "Tall Fat Enemy");
    EXPECT_EQ(both.LocalScale().y, 3);
    EXPECT_EQ(both.FindChild("Torso")->Tag(), "Long");
    EXPECT_EQ(both.GetComponent<Body>()->mass, 9);

    const SceneObject& all = Assets::Get<Template>("Tall Fat Heavy Enemy").Copy();
    EXPECT_EQ(all.LocalScale().y, 3);
    // Fat Enemy has removed the first Body, but Heavy Enemy, laid over it, states a mass for that
    // Body, and 40 is what is found first.
    EXPECT_EQ(all.GetComponent<Body>()->mass, 40);
}

TEST(Assets, ScenesOpenByTheirList) {
    const Folder folder{
        {"Scenes.json", R"({ "type": "SceneList", "scenes": ["Menu", "Fight"] })"},
        {"Fight.json", R"({ "type": "Scene", "objects": [
            { "name": "One", "components": { "Body": { "target": "Two", "joint": "Two" } } },
            { "name": "Two", "components": { "Body": { "target": "One" } } }] })"},
        {"Menu.json", R"({ "type": "Scene", "objects": [] })"},
    };
    Program program = WithTypes();
    program.start.push_back(LoadAssets(folder.path));
    program.start.push_back({Program::Step::BeforeFirstScene, [] { Scenes::Load("Fight"); }});
    World world(program);
    world.Start();
    ASSERT_EQ(Scenes::List().size(), 2u);
    // The list puts Menu first, so Fight has index 1, although Fight.json comes first by name.
    EXPECT_EQ(Scenes::Active()->Index(), 1);
    const std::vector<Body*> bodies = Scenes::FindAll<Body>();
    ASSERT_EQ(bodies.size(), 2u);
    // One names Two before Two is written, so references are tied only when the objects of the
    // scene exist.
    EXPECT_EQ(bodies[0]->joint, bodies[1]);
    EXPECT_EQ(bodies[1]->target, &bodies[0]->Owner());
}

TEST(Assets, AListOfScenesHasNoGaps) {
    Headless world(WithTypes());
    // An Attack may have "next": null, but an empty place in a list of scenes is refused.
    EXPECT_THROW(AddedAssets(R"({ "type": "SceneList", "scenes": [null] })"), FormatError);
}

TEST(Assets, LayersHaveNames) {
    Headless world(WithTypes());
    const AddedAssets layers(R"({ "type": "LayerSettings", "layers": [
        { "layer": 0, "name": "Default", "collidesWith": ["Default", "Ground"] }, { "layer": 8, "name": "Ground" },
        { "layer": 9, "name": "Player", "collidesWith": [8] }] })");
    // "test" is the name an added text goes by when none is given.
    const LayerSettings& settings = Assets::Get<LayerSettings>("test");
    EXPECT_EQ(settings.NameOf(9), "Player");
    // Ground's row lists nothing. Its mask comes from rows 0 and 9, which name it once as "Ground"
    // and once as 8.
    EXPECT_EQ(settings.CollidesWith(8), LayerMask::Of(0) | LayerMask::Of(9)) << "named in either row";
    // Has to come after the layers, and while they are still held, because "hits" finds its names
    // in them. Names and numbers may be mixed, and a single name needs no list.
    const AddedAssets attacks(R"({ "family": "Attack", "entries": {
        "A": { "hits": ["Ground", 3] }, "B": { "hits": "Everything" }, "C": { "hits": "Player" }, "D": { "hits": [] } } })");
    EXPECT_EQ(Assets::Get<Attack>("A").hits, LayerMask::Of(8) | LayerMask::Of(3));
    EXPECT_EQ(Assets::Get<Attack>("B").hits, LayerMask::All());
    EXPECT_EQ(Assets::Get<Attack>("C").hits, LayerMask::Of(9));
    EXPECT_EQ(Assets::Get<Attack>("D").hits, LayerMask());
}

TEST(Assets, ATestCanAddItsOwn) {
    Headless world(WithTypes());
    const AddedAssets first(R"({ "type": "Attack", "damage": 2 })", "Jab.json");
    Ref<Attack> held;
    {
        // Has the same name as the first and takes its place until the end of this block, when the
        // first is found again.
        const AddedAssets second(R"({ "type": "Attack", "damage": 3 })", "Jab.json");
        held = Assets::Find<Attack>("Jab");
        EXPECT_EQ(held->damage, 3);
        // A faulty text throws and leaves nothing behind: Kick isn't found afterwards.
        EXPECT_THROW(AddedAssets(R"({ "type": "Attack", "damage": "" })", "Kick.json"), FormatError);
    }
    EXPECT_EQ(Assets::Get<Attack>("Jab").damage, 2);
    EXPECT_EQ(held->damage, 3) << "who still holds it may go on";
    EXPECT_EQ(Assets::Find<Attack>("Kick"), nullptr);
    // New gives an asset its name without adding it to those that Find looks through.
    EXPECT_EQ(Assets::New<Attack>("made").GetName(), "made");
    EXPECT_EQ(Assets::Find<Attack>("made"), nullptr);
}

}  // namespace
