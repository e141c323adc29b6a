/*
 * Checks enumerations whose values are assets, the masks and dictionaries built on them, and the
 * objects that exist once per class. The values come from the JSON in shelf, added after a world
 * that knows the classes from WithTypes has been created. AddedAssets holds in its scope, and the
 * lists of values are built again when assets come or go. Failures take two forms, and the tests
 * tell them apart: some throw, and others are logged and fetched with TakeErrors.
 */
#include "game/foundation/scriptable_enum.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/core/errors.h"
#include "game/foundation/auto_singleton_prefab.h"
#include "game/foundation/project_settings_object.h"
#include "game/foundation/scriptable_enum_dictionary.h"
#include "game/foundation/scriptable_enum_mask.h"
#include "game/foundation/scriptable_object_singleton.h"
#include "tests/headless.h"

using namespace engine;
using tests::Headless;

namespace game {

// Abstract, so it has no values of its own; what it lists comes from the classes below it.
class Food : public ScriptableEnum {
    DESIGNED(Food)
public:
    virtual int Price() const = 0;
};
class Fruit : public Food {
    DESIGNED(Fruit, price)
public:
    int price = 1;
    int Price() const override { return price; }
    // The name is part of the template arguments, so each name has its own cache. The tests change
    // assets between worlds, and the value still has to be right then.
    static Fruit& Apple() { return Cached<Fruit, "Apple">(); }
};
class Berry : public Fruit {
    DESIGNED(Berry)
};
class Bread : public Food {
    DESIGNED(Bread)
public:
    int Price() const override { return 3; }
};
// Left out of WithTypes on purpose of the tests below: it stands for an enumeration with no values
// that the world does not list.
class Stone : public ScriptableEnum {
    DESIGNED(Stone)
};

class DeskLamps : public ScriptableObjectSingleton<DeskLamps> {
    DESIGNED(DeskLamps)
};
class WorldSettings : public ProjectSettingsObject<WorldSettings> {
    DESIGNED(WorldSettings)
};
struct SoundDesk : AutoSingletonPrefab<SoundDesk> {};

static Program WithTypes() {
    Program program;
    program.types.push_back(
        [](Types& types) { types.Add<Berry, Bread, DeskLamps, Food, Fruit, SoundDesk, WorldSettings>(); });
    return program;
}

// Berry comes before Fruit here, so the order of the file differs from the order in which Fruit
// lists its values. Only Cherry and Apple have a _guid, and only Apple sets a price; Pear keeps
// the default of 1.
static const char* const shelf = R"({ "family": "Food", "entries": {
    "Cherry": { "type": "Berry", "_guid": "c" },
    "Apple": { "type": "Fruit", "_guid": "a", "price": 2 },
    "Pear": { "type": "Fruit" },
    "Rye": { "type": "Bread" },
    "Roll": { "type": "Bread" }
} })";

// Joins the names in the order of GetValues, each with a space after it, so one comparison checks
// both content and order.
template <class T>
static std::string Names() {
    std::string names;
    for (const T* const value : ScriptableEnum::GetValues<T>()) names += value->Name() + " ";
    return names;
}
// Gives the message of the error, or an empty text if the call went through. Only the engine's own
// errors are caught; others go on to the test.
template <class Call>
static std::string Complaint(Call&& call) {
    try {
        call();
    } catch (const Error& error) {
        return error.what();
    }
    return "";
}

TEST(ScriptableEnum, ValuesCountForTheirBasesToo) {
    Headless world(WithTypes());
    const AddedAssets assets(shelf);
    EXPECT_EQ(Names<Fruit>(), "Apple Pear Cherry ") << "its own first";
    EXPECT_EQ(Names<Food>(), "Cherry Apple Pear Rye Roll ");
    EXPECT_EQ(Names<Stone>(), "");
    // A class comes after those derived from it: Berry before Fruit, and Fruit and Bread before
    // Food.
    EXPECT_EQ(ScriptableEnum::GetAllTypes(),
              (std::vector<const Type*>{&TypeOf<Berry>(), &TypeOf<Fruit>(), &TypeOf<Bread>(), &TypeOf<Food>()}));
    EXPECT_EQ(ScriptableEnum::GetValue<Food>("Rye").Price(), 3);
    EXPECT_EQ(Fruit::Apple().price, 2);
    EXPECT_EQ(&ScriptableEnum::GetValueFromGUID("a"), &Fruit::Apple());
    // Rye has no _guid, so its class and name joined by a slash stand in for one.
    EXPECT_EQ(ScriptableEnum::GetValueFromGUID("Bread/Rye").Name(), "Rye") << "without one in the data";
    // Position 2 among the fruits is Cherry, but Index counts within the value's own class, where
    // it is the first.
    EXPECT_EQ(ScriptableEnum::GetValue<Fruit>(2).Index(), 0) << "among the berries";
    EXPECT_EQ(ScriptableEnum::GetValue<Fruit>(1).Index(), 1);

    // Rye does exist, but as a Bread, so a search among the fruits must not find it.
    EXPECT_EQ(Complaint([] { ScriptableEnum::GetValue<Fruit>("Rye"); }), "No ScriptableEnum value with name: Rye");
    EXPECT_EQ(Complaint([] { ScriptableEnum::GetValue<Stone>(0); }), "No ScriptableEnum values of type: game::Stone");
    EXPECT_EQ(Complaint([] { ScriptableEnum::GetRandomValue<Stone>(); }), "No ScriptableEnums of Type: game::Stone");
    EXPECT_THROW(ScriptableEnum::GetValue<Fruit>(3), ArgumentOutOfRangeError);
    EXPECT_THROW(ScriptableEnum::GetValueFromGUID("x"), KeyNotFoundError);
}

TEST(ScriptableEnum, RuntimeValuesLastUntilTheNextReload) {
    Headless world(WithTypes());
    const AddedAssets assets(shelf);
    // The new value is appended to Fruit and to its base, but only Fruit can find it by name. Its
    // index is 3, after Apple, Pear and Cherry.
    Fruit& plum = ScriptableEnum::CreateRuntimeValue<Fruit>("Plum");
    EXPECT_EQ(&ScriptableEnum::GetValue<Fruit>("Plum"), &plum);
    EXPECT_EQ(Names<Food>(), "Cherry Apple Pear Rye Roll Plum ");
    EXPECT_THROW(ScriptableEnum::GetValue<Food>("Plum"), KeyNotFoundError) << "the base's names stay";
    EXPECT_EQ(plum.Index(), 3);
    // The reload keeps only what comes from assets, so Plum is gone and the others have their old
    // places.
    ScriptableEnum::MarkAssetsForReload();
    EXPECT_EQ(Names<Fruit>(), "Apple Pear Cherry ");
    EXPECT_EQ(Fruit::Apple().Index(), 0);
    const AddedAssets more(R"({ "family": "Bread", "entries": { "Bun": {} } })");
    EXPECT_EQ(Names<Bread>(), "Rye Roll Bun ") << "new assets are noticed";

    // Created directly and not through the enumeration, so it is in no list and has no index to
    // give.
    Stone& loose = Assets::New<Stone>("Pebble");
    EXPECT_EQ(Complaint([&] { loose.Index(); }),
              "No ScriptableEnum value in asset list for type: game::Stone, with value: Pebble");
    EXPECT_THROW(ScriptableEnum::GetRandomValue<Stone>(), ArgumentError) << "asking did not make it an enumeration";
}

TEST(ScriptableEnum, DoublesAreToldOf) {
    Headless world(WithTypes());
    const AddedAssets assets(shelf);
    {
        // The inner scope takes this Bread away again before the second part. Its name clashes
        // with the fruit: the price is 2 and not a Bread's 3, so the first holds the name, and the
        // clash is logged instead of thrown.
        const AddedAssets twice(R"({ "family": "Bread", "entries": { "Apple": {} } })");
        EXPECT_EQ(ScriptableEnum::GetValue<Food>("Apple").Price(), 2) << "the first keeps the name";
        EXPECT_EQ(world.TakeErrors(),
                  std::vector<std::string>{"Duplicate ScriptableEnum name: Apple (game::Bread) (Apple)"});
    }
    const AddedAssets twice(R"({ "family": "Bread", "entries": { "Bun": { "_guid": "a" } } })");
    // Two values with one _guid throw. Asking twice shows that the failed first attempt does not
    // leave a half-built list that the second would accept.
    for (int i = 0; i < 2; ++i) EXPECT_THROW(ScriptableEnum::GetCount<Bread>(), ArgumentError);
}

TEST(ScriptableEnumMask, HoldsSomeOrEverything) {
    Headless world(WithTypes());
    const AddedAssets assets(shelf);
    ScriptableEnumMask<Fruit> mask;
    Fruit &apple = Fruit::Apple(), &pear = ScriptableEnum::GetValue<Fruit>("Pear");
    EXPECT_TRUE(mask.IsNothing());
    EXPECT_EQ(mask.GetBitMask(), 0);
    // The mask keeps the order of adding and takes each value once, so Pear is first and the count
    // is 2. Apple is bit 0 and Pear bit 1, which makes 1 + 2 = 3.
    mask.Add(pear);
    mask.Add(apple);
    mask.Add(pear);
    EXPECT_EQ(mask.Count(), 2);
    EXPECT_EQ(&mask[0], &pear);
    EXPECT_THROW(mask[2], ArgumentOutOfRangeError);
    EXPECT_EQ(mask.GetBitMask(), 3);
    mask.SetFromBitMask(3);
    EXPECT_EQ(&mask[0], &apple) << "in the enumeration's order";
    mask.Remove(apple);
    EXPECT_FALSE(mask.Contains(apple));
    // 7 sets the bits of the three fruits there are, and that turns the mask into "everything".
    // Removing a single value no longer has an effect then.
    mask.SetFromBitMask(7);
    EXPECT_TRUE(mask.IsEverything());
    mask.Remove(apple);
    EXPECT_TRUE(mask.Contains(apple)) << "everything stays everything";
    EXPECT_EQ(mask.Count(), 3);
    EXPECT_EQ(mask.GetRawValues().size(), 3u);
    EXPECT_EQ(FieldsOf<ScriptableEnumMask<Fruit>>().size(), 2u);

    // Adds 30 values to the three, 33 in total. The last has index 32, which wraps round to bit 0
    // in 32 bits, so setting that bit brings in two values.
    for (int i = 3; i < 33; ++i) ScriptableEnum::CreateRuntimeValue<Fruit>("Fruit " + std::to_string(i));
    mask.SetFromBitMask(1);
    EXPECT_EQ(mask.Count(), 2) << "the first and the 33rd share a bit";

    // Has an entry for each Bread from the start, so the count is 2 after one assignment. Rye at 0
    // is still false, Roll at 1 is true.
    ScriptableEnumDictionary<Bread, bool> eaten;
    Bread& roll = ScriptableEnum::GetValue<Bread>("Roll");
    eaten[roll] = true;
    EXPECT_EQ(eaten.Count(), 2);
    EXPECT_TRUE(!eaten[0] && eaten[1]);
    EXPECT_THROW(eaten[2], ArgumentOutOfRangeError);
}

TEST(ScriptableObjectSingleton, IsFoundByItsClass) {
    Headless world(WithTypes());
    // Without an asset the result is empty and an error is logged. That is not remembered: the
    // same calls succeed once the assets are added.
    EXPECT_FALSE(DeskLamps::Instance());
    EXPECT_FALSE(WorldSettings::Instance());
    EXPECT_EQ(world.TakeErrors(), (std::vector<std::string>{
                                      "Could not load ScriptableObjectSingleton: game::DeskLamps - Make sure it exists "
                                      "in a Resources directory.",
                                      "Settings asset for WorldSettings not found at: Assets/Resources/World "
                                      "Settings.asset"}));
    // Other is listed first, but the entry named like the class is chosen. WorldSettings is found
    // by its file name, the class name split into words.
    const AddedAssets lamps(R"({ "family": "DeskLamps", "entries": { "Other": {}, "DeskLamps": {} } })");
    const AddedAssets settings(R"({ "type": "WorldSettings" })", "World Settings.json");
    EXPECT_EQ(DeskLamps::Instance()->Name(), "DeskLamps");
    EXPECT_TRUE(WorldSettings::Instance());
    EXPECT_TRUE(DeskLamps::HasInstance());
}

TEST(AutoSingletonPrefab, IsACopyOfItsTemplate) {
    Headless world(WithTypes());
    EXPECT_FALSE(SoundDesk::Instance());
    EXPECT_EQ(world.TakeErrors().size(), 1u);
    // The template is inactive and so is its copy, which is why the test switches it on itself.
    const AddedAssets assets(R"({ "type": "Template", "active": false, "components": { "SoundDesk": {} } })",
                             "Sound Desk.json");
    const Ref<SoundDesk> desk = SoundDesk::Instance();
    // Stops here if there is no copy, since the next lines use it.
    ASSERT_TRUE(desk);
    desk->Owner().SetActive(true);
    world.Frame();
    EXPECT_EQ(desk->Name(), "game::SoundDesk");
    EXPECT_EQ(SoundDesk::Instance(), desk);
    // A second one does not replace the first; after a frame only one is left.
    tests::Add<SoundDesk>("second");
    world.Frame();
    EXPECT_EQ(Scenes::FindAll<SoundDesk>().size(), 1u);
}

}  // namespace game
