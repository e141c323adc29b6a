/*
 * Checks a collection that files references by class and can be asked for one class alone or
 * together with the classes derived from it; the bool argument of the queries makes that choice.
 * The tests cover double entries, destroyed objects, changes during a walk, memory use once warm,
 * and filing by interface. Components are made with Add inside a Headless world.
 */
#include "game/foundation/containers/type_instance_collection.h"

#include <gtest/gtest.h>

#include "tests/count_allocations.h"
#include "tests/headless.h"

using namespace engine;
using tests::Add;
using tests::Headless;

namespace game {

struct Base : Component {};
struct Mid : Base {};
struct Leaf : Mid {};
struct Other : Base {};

TEST(TypeInstanceCollection, CountsByClass) {
    Headless world;
    TypeInstanceCollection<Base> things;
    EXPECT_EQ(things.GetCount<Base>(true), 0);
    EXPECT_FALSE(things.HasAnyInstances<Base>(true));
    EXPECT_EQ(things.GetFirstInstance<Mid>(true), nullptr);
    EXPECT_EQ(things.begin(), things.end());

    Mid& mid = Add<Mid>();
    Leaf &leaf = Add<Leaf>(), &second = Add<Leaf>();
    things.AddRange(std::vector<Ref<Base>>{mid, leaf, second});
    EXPECT_EQ(things.GetCount<Mid>(false), 1);
    EXPECT_EQ(things.GetCount<Mid>(true), 3);
    EXPECT_EQ(things.GetCount<Leaf>(true), 2);
    // Nothing was added that is a plain Base, so the exact count is 0 while the wide one is 3.
    EXPECT_EQ(things.GetCount<Base>(false), 0);
    EXPECT_EQ(things.GetCount<Base>(true), 3);
    EXPECT_FALSE(things.HasAnyInstances<Base>(false));
    EXPECT_TRUE(things.HasAnyInstances<Base>(true));
    EXPECT_EQ(things.GetFirstInstance<Mid>(true), &mid);
    EXPECT_EQ(things.GetFirstInstance<Base>(false), nullptr);
    EXPECT_EQ(things.GetInstances<Mid>(true), (std::vector<Ref<Mid>>{mid, leaf, second}));

    things.Add(mid);
    EXPECT_EQ(things.GetCount<Mid>(false), 2) << "filed twice";
    // Each call takes out one entry, so the third finds nothing and returns false.
    EXPECT_TRUE(things.Remove(mid));
    EXPECT_TRUE(things.Remove(mid));
    EXPECT_FALSE(things.Remove(mid));
    EXPECT_EQ(things.GetCount<Mid>(true), 2);
    // The leaf is not removed from the collection, so its entry now points to a destroyed
    // component.
    Destroy(&leaf);
    world.Frame();
    EXPECT_EQ(things.GetFirstInstance<Base>(true), &second) << "the destroyed are passed over";
    EXPECT_THROW(things.Add(nullptr), NullReferenceError);
}

TEST(TypeInstanceCollection, WalksWhileItGrows) {
    Headless world;
    TypeInstanceCollection<Base> things;
    things.Add(Add<Mid>());
    things.Add(Add<Leaf>());
    int count = 0;
    for (const Ref<Base>& thing : things) {
        EXPECT_TRUE(thing);
        // Entries added to a known class are still reached by the running walk: two at the start
        // plus three added here make the five below.
        if (++count < 4) things.Add(Add<Leaf>());  // of a class that is there
    }
    EXPECT_EQ(count, 5);
    // The first Other brings a new class into the collection. Even a walk over Mid, to which Other
    // does not belong, then throws.
    const auto addNewClass = [&] {
        for (const Ref<Mid>& thing : things.GetEnumerator<Mid>(true)) {
            EXPECT_TRUE(thing);
            things.Add(Add<Other>());
        }
    };
    EXPECT_THROW(addNewClass(), InvalidOperationError);
    // The entry being visited may be removed during the walk.
    for (const Ref<Mid>& only : things.GetEnumerator<Mid>(false)) things.Remove(Ref<Base>(only));
    EXPECT_EQ(things.GetCount<Mid>(false), 0);
}

TEST(TypeInstanceCollection, AsksForNoMemoryOnceWarm) {
    Headless world;
    TypeInstanceCollection<Base> idle;
    // Made before the counting starts, so creating the components does not weigh in.
    const std::vector<Ref<Base>> things = {Add<Mid>(), Add<Leaf>(), Add<Other>(), Add<Leaf>()};
    int allocations = 0;
    // The first round must allocate, which proves that the counter works. The variable is
    // overwritten in each round, so the check after the loop sees the third alone.
    for (int round = 0; round < 3; ++round) {
        const int before = tests::allocations;
        for (const Ref<Base>& thing : things) idle.Add(thing);
        while (Mid* const taken = idle.GetFirstInstance<Mid>(true)) idle.Remove(Ref<Base>(taken));
        // Other is not a Mid, so the loop above leaves it behind; without this line the collection
        // would grow from round to round.
        idle.Remove(things[2]);
        allocations = tests::allocations - before;
        EXPECT_TRUE(round > 0 || allocations > 0) << "nothing is counted";
    }
    EXPECT_EQ(allocations, 0);
}

struct IUsable {
    // Makes the interface polymorphic, which run-time type queries need.
    virtual ~IUsable() = default;
};
struct IWeapon : IUsable {};
struct Chair : Component, IWeapon {};

TEST(TypeInstanceCollection, FilesByInterface) {
    Headless world;
    // The interfaces to file under are listed after the element type. A Chair is both, so one Add
    // makes two entries: the wide count for IUsable is 2 and the exact one 1.
    TypeInstanceCollection<IUsable, IUsable, IWeapon> things;
    Chair& chair = Add<Chair>();
    things.Add(Ref<IUsable>(&chair));
    EXPECT_EQ(things.GetCount<IUsable>(false), 1);
    EXPECT_EQ(things.GetCount<IUsable>(true), 2);
    EXPECT_EQ(things.GetCount<IWeapon>(true), 1);
    // One call clears the entries under both interfaces.
    EXPECT_TRUE(things.Remove(Ref<IUsable>(&chair)));
    EXPECT_EQ(things.begin(), things.end());
}

}  // namespace game
