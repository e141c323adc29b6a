/*
 * Checks the collection helpers: searching, adding, removing, converting, shuffling, ordered
 * insertion, moving and sorting, on vectors, arrays and maps. Most cases are plain calls on small
 * literals, and several run on one list in sequence, so each expectation depends on the calls
 * before it. Much of the weight lies on the edges: which error is thrown, and whether the target
 * has already been changed when it is. Tests that need components create a Headless world first,
 * since Add puts them there.
 */
#include <gtest/gtest.h>

#include <map>

#include "game/foundation/containers/ordered_map.h"
#include "game/foundation/extensions/collection_extensions_ordering.h"
#include "tests/headless.h"

using namespace engine;
using tests::Add;
using tests::Headless;

namespace game {

using namespace CollectionExtensions;
using Ints = std::vector<int>;

struct Thing : Component {};

TEST(CollectionExtensions, Searches) {
    const Ints list = {3, 1, 3};
    EXPECT_TRUE(Contains(list, 1));
    EXPECT_FALSE(Contains(Ints(), 1));
    EXPECT_TRUE(Contains(list, [](int i) { return i > 2; }));
    EXPECT_TRUE(ContainsAny(list, Ints{7, 1}));
    EXPECT_FALSE(ContainsAny(list, Ints{}));
    // Of the two 3s the first is reported; a missing value gives -1.
    EXPECT_EQ(IndexOf(list, 3), 0);
    EXPECT_EQ(IndexOf(list, 4), -1);
    EXPECT_TRUE(ElementsAreEqual(list, std::array{3, 1, 3}));
    // A shorter list with the same beginning isn't equal, so the lengths count too.
    EXPECT_FALSE(ElementsAreEqual(list, Ints{3, 1}));
}

TEST(CollectionExtensions, AnEmptySlotIsPassedOver) {
    Headless world;
    const Ref<Thing> a = Add<Thing>(), b = Add<Thing>();
    const std::vector<Ref<Thing>> slots = {nullptr, a};
    EXPECT_TRUE(Contains(slots, a));
    EXPECT_FALSE(Contains(slots, b));
    // An empty reference isn't found even though the first slot is empty as well: empty slots
    // never match here.
    EXPECT_FALSE(Contains(slots, Ref<Thing>()));
    // The first occurrence keeps its place, so b, a, b becomes b, a.
    EXPECT_EQ(RemoveDuplicates(std::vector<Ref<Thing>>{b, a, b}), (std::vector<Ref<Thing>>{b, a}));
}

TEST(CollectionExtensions, Nearest) {
    Headless world;
    std::vector<Ref<Thing>> things;
    // With nothing to choose from, the result is an empty reference and not an error.
    EXPECT_FALSE(GetNearest(things, Zero));
    for (const float x : {5.0f, 2.0f, -2.0f, 1.0f}) {
        things.push_back(Add<Thing>());
        things.back()->Owner().SetPosition({x, 0, 0});
    }
    int asked = 0;
    // Counts its calls, so the test can see which things the search asks about.
    const auto notTheLast = [&](const Ref<Thing>& thing) { return ++asked, thing != things[3]; };
    // The distances are 5, 2, 2 and 1. The thing at index 3 is nearest but refused, which leaves
    // the tie at 2 between indices 1 and 2.
    EXPECT_EQ(GetNearestWhen(things, Zero, notTheLast), things[1]) << "of equally near ones the first";
    // Index 2 is no nearer than index 1, so the condition is asked for indices 0, 1 and 3.
    EXPECT_EQ(asked, 3) << "not about the one that is no nearer";
    std::vector<Ref<Thing>> sorted = things;
    // Seen from x = 5 the distances are 0, 3, 7 and 4, which gives the order 0, 1, 3, 2.
    SortByDistance(sorted, Vec3(5, 0, 0));
    EXPECT_EQ(sorted, (std::vector<Ref<Thing>>{things[0], things[1], things[3], things[2]}));
}

TEST(CollectionExtensions, AddsAndWrites) {
    Ints list = {1, 2};
    AddIfNotContained(list, 2);
    // The list is its own source here, so the helper must cope with the source growing while it
    // appends.
    AddRange(list, list);
    EXPECT_EQ(list, (Ints{1, 2, 1, 2}));
    // Starts at index 1 and wants two elements. The 8 is appended, then index 2 is out of range.
    EXPECT_THROW(AddRange(list, Ints{7, 8}, 1, 2), ArgumentOutOfRangeError);
    EXPECT_EQ(list.back(), 8) << "what came before the error stays";
    // The value is a reference into the list being overwritten, and it must still read as 2
    // throughout. Without extend the five elements are cut to three.
    Fill(list, list[1], 3, /*extend*/ false);
    EXPECT_EQ(list, (Ints{2, 2, 2}));
    // Growing pads with the given 5, making 2, 2, 2, 5; shrinking to two then drops the tail
    // again.
    Resize(list, 4, 5);
    Resize(list, 2, 5);
    // A mutable list is changed in place and returned itself, while the const one below yields a
    // new list.
    EXPECT_EQ(&WithAddedElement(list, 3), &list);
    const Ints array = {1, 2};
    EXPECT_EQ(WithAddedElement(array, 3), (Ints{1, 2, 3}));
    EXPECT_EQ(WithInsertedElement(array, 3, 1), (Ints{1, 3, 2}));
    // Index 3 lies past the end of a list of two; the end itself would be index 2.
    EXPECT_THROW(WithInsertedElement(array, 3, 3), ArgumentOutOfRangeError);
    EXPECT_EQ(WithAddedRange(array, array), (Ints{1, 2, 1, 2}));
    // One value for three places: the 9 is written before the error, so the list ends as 9, 2, 3.
    EXPECT_THROW(SetValues(list, Ints{9}), ArgumentOutOfRangeError);
    EXPECT_EQ(list, (Ints{9, 2, 3}));
    std::array<int, 2> fixed = {1, 1};
    // A fixed array of another length is refused before anything is written, unlike the list
    // above.
    EXPECT_THROW(SetValues(fixed, Ints{9}), ArgumentError);
    EXPECT_EQ(fixed[0], 1);
    std::array<uint8_t, 4> bytes{};
    // Bytes 7 and 8 go to places 2 and 3; the third would need place 4, and the two written stay.
    EXPECT_THROW(SetBytes(bytes, 2, std::array<uint8_t, 3>{7, 8, 9}), IndexOutOfRangeError);
    EXPECT_EQ(bytes, (std::array<uint8_t, 4>{0, 0, 7, 8}));
}

TEST(CollectionExtensions, Removes) {
    Ints list = {1, 2, 1, 3, 1};
    // Each entry takes out one occurrence at most. The two 1s remove the first two 1s, and the
    // absent 7 is ignored.
    Remove(list, {1, 1, 7});
    EXPECT_EQ(list, (Ints{2, 3, 1}));
    // The last element fills the gap, so 2, 3, 1 becomes 1, 3. This is only fit for lists whose
    // order doesn't matter.
    FastRemoveAt(list, 0);
    EXPECT_EQ(list, (Ints{1, 3}));
    EXPECT_EQ(Pop(list), 3);
    FastRemoveAt(list, 0);
    EXPECT_THROW(Pop(list), ArgumentOutOfRangeError);
    EXPECT_THROW(FastRemoveAt(list, 0), ArgumentOutOfRangeError);
    Ints result = {7};
    // This form leaves its source alone and replaces what the result held, here the 7.
    EXPECT_TRUE(Remove(Ints{1, 2, 1}, 1, result));
    EXPECT_EQ(result, (Ints{2, 1}));
    // When the value isn't found the result is emptied; it doesn't receive a copy of the source.
    EXPECT_FALSE(Remove(Ints{1, 2, 1}, 5, result));
    EXPECT_EQ(result, Ints());
    EXPECT_EQ(RemoveDuplicates(Ints{2, 1, 2, 3, 1}), (Ints{2, 1, 3}));
}

TEST(CollectionExtensions, ReadsAndConverts) {
    const Ints list = {1, 2, 3};
    EXPECT_EQ(GetWrapped(list, -1), 3);
    EXPECT_EQ(GetWrapped(list, 3), 1);
    // -4 wraps more than once round three elements and lands on index 2.
    EXPECT_EQ(GetWrapped(list, -4), 3);
    EXPECT_THROW(GetWrapped(Ints() = {}, 0), ArgumentOutOfRangeError);
    EXPECT_EQ(SubArray(list, 1, 2), (Ints{2, 3}));
    EXPECT_THROW(SubArray(list, 2, 2), ArgumentError);
    // A negative length has an error of its own, different from a range that runs past the end.
    EXPECT_THROW(SubArray(list, 0, -1), OverflowError);
    EXPECT_EQ(SelectArray(list, [](int i) { return i * 2; }), (Ints{2, 4, 6}));
    // The second argument is the element's index: 1*0, 2*1, 3*2.
    EXPECT_EQ(SelectList(list, [](int i, int place) { return i * place; }), (Ints{0, 2, 6}));
    EXPECT_EQ(GetElementsAsString(list, true), "1, 2, 3");
    EXPECT_EQ(GetElementsAsString(list, false), "1\n2\n3");
    EXPECT_EQ(GetElementsAsString(Ints(), true), "NO ELEMENTS");
    // A single empty string is still an element, so the placeholder for an empty list must not
    // appear.
    EXPECT_EQ(GetElementsAsString(std::vector<std::string>{""}, true), "");
    struct Copied {
        int* copies;
        // Bumps the shared counter and returns a plain copy, which points to the same counter.
        Copied Clone() const { return ++*copies, *this; }
    };
    int copies = 0;
    const std::vector<Copied> things(2, {&copies});
    const auto clones = Clone(things);
    // Cloning is put off until the result is walked, and is repeated on each walk: two walks over
    // two things make four copies.
    EXPECT_EQ(copies, 0);
    for (int walk = 0; walk < 2; ++walk)
        for (const Copied& thing : clones) EXPECT_EQ(thing.copies, &copies);
    EXPECT_EQ(copies, 4);
}

TEST(CollectionExtensions, MapsByPlace) {
    // The keys come back in the order they were added, z before a, where a sorted map would swap
    // them.
    OrderedMap<std::string, int> map;
    AddRange(map, std::vector<std::string>{"z", "a"}, Ints{1, 2});
    // A key that is already there is an error and isn't overwritten, as the values checked next
    // show.
    EXPECT_THROW(AddRange(map, std::vector<std::string>{"a"}, Ints{3}), ArgumentError);
    EXPECT_EQ(GetKeys(map), (std::vector<std::string>{"z", "a"}));
    EXPECT_EQ(GetValues(map), (Ints{1, 2}));
    EXPECT_EQ(GetKeyAt(map, 1), "a");
    EXPECT_EQ(GetValueAt(map, 0), 1);
    try {
        GetKeyAt(map, 2);
        FAIL();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(), "Dictionary does not contain a key at index 2");
    }
    const std::map<int, const char*> names = {{1, "one"}};
    EXPECT_STREQ(GetValueOrNull(names, 1), "one");
    // For a missing key the pointer value comes back null, without an exception.
    EXPECT_EQ(GetValueOrNull(names, 2), nullptr);
}

TEST(CollectionExtensions, ShufflesByTheSharedChance) {
    Random::Seed(5);
    // The state is saved so that the same draws can be replayed by hand below.
    const Random::State before = Random::GetState();
    Ints list = {1, 2, 3, 4, 5};
    const Ints shuffled = Shuffled(list);
    const Random::State after = Random::GetState();
    Random::SetState(before);
    // One draw for each k from the list's size down to 2, swapped into place k - 1. Changing the
    // number or order of draws would shift what later users of the shared generator get, so the
    // end state is compared too.
    for (const int k : {5, 4, 3, 2})
        std::swap(list[static_cast<size_t>(Random::Range(0, k))], list[static_cast<size_t>(k - 1)]);
    EXPECT_EQ(shuffled, list);
    EXPECT_EQ(Random::GetState(), after);
    Ints one = {1};
    Shuffle(one);
    EXPECT_EQ(Random::GetState(), after) << "nothing to draw for";
}

TEST(CollectionOrdering, InsertsSorted) {
    const struct {
        Ints list;
        int item;
        Ints expected;
    } cases[] = {
        {{}, 4, {4}}, {{1, 3, 5}, 4, {1, 3, 4, 5}}, {{1, 3, 5}, 0, {0, 1, 3, 5}}, {{1, 3, 5}, 6, {1, 3, 5, 6}}};
    for (const auto& c : cases) {
        Ints list = c.list;
        InsertSorted(list, c.item);
        EXPECT_EQ(list, c.expected);
        // Turns the result round and takes the item out again, which leaves the starting list in
        // descending order for the reversed comparison.
        std::reverse(list.begin(), list.end());
        std::erase(list, c.item);
        InsertSorted(list, c.item, [](int a, int b) { return b - a; });
        EXPECT_EQ(list, Ints(c.expected.rbegin(), c.expected.rend()));
    }
    using Named = std::pair<int, char>;
    const auto byNumber = [](const Named& a, const Named& b) { return a.first - b.first; };
    // An item that ties with the last element goes behind it, and one that ties with the first
    // goes in front of it, so the insertion isn't stable.
    std::vector<Named> ties = {{1, 'a'}, {3, 'a'}};
    InsertSorted(ties, {3, 'b'}, byNumber);
    InsertSorted(ties, {1, 'b'}, byNumber);
    EXPECT_EQ(ties, (std::vector<Named>{{1, 'b'}, {1, 'a'}, {3, 'a'}, {3, 'b'}}));
}

// The target is a gap counted before the element is taken out. Moving index 0 to gap 2 in abcd
// puts a in front of c, giving bacd; gap 4 is the end, and gaps 1 and 2 both leave index 1 where
// it is.
TEST(CollectionOrdering, Moves) {
    const struct {
        int from, to;
        const char* expected;
    } cases[] = {{0, 2, "bacd"}, {0, 4, "bcda"}, {3, 0, "dabc"}, {2, 0, "cabd"}, {1, 1, "abcd"}, {1, 2, "abcd"}};
    for (const auto& c : cases) {
        std::vector<char> list = {'a', 'b', 'c', 'd'}, byElement = list;
        Move(list, c.from, c.to);
        EXPECT_EQ(std::string(list.begin(), list.end()), c.expected);
        // Naming the element instead of its index must give the same result.
        Move(byElement, static_cast<char>('a' + c.from), c.to);
        EXPECT_EQ(byElement, list);
    }
    Ints list = {1, 2};
    // Both the gap and the index are checked before the list is touched: gap 3 and index 2 don't
    // exist in a list of two.
    EXPECT_THROW(Move(list, 0, 3), ArgumentOutOfRangeError);
    EXPECT_THROW(Move(list, 2, 0), ArgumentOutOfRangeError);
    EXPECT_EQ(list, (Ints{1, 2}));
}

TEST(CollectionOrdering, SortsBySeveralCriteria) {
    struct Desk {
        int floor;
        std::string name;
        bool operator==(const Desk&) const = default;
    };
    const std::vector<Desk> desks = {{2, "b"}, {1, "b"}, {2, "a"}, {1, "a"}};
    const std::vector<Desk> sorted = {{1, "a"}, {1, "b"}, {2, "a"}, {2, "b"}};
    std::vector<Desk> list = desks;
    // The earlier criterion weighs more: names decide only between desks on the same floor.
    const std::vector<Comparison<Desk>> criteria = {
        [](const Desk& a, const Desk& b) { return CompareTo(a.floor, b.floor); },
        [](const Desk& a, const Desk& b) { return CompareTo(a.name, b.name); }};
    SortByMultipleCriteria(list, criteria, true);
    EXPECT_EQ(list, sorted);
    // Descending order turns round both criteria, so reversing the list gives the ascending order
    // again.
    SortByMultipleCriteria(list, criteria, false);
    EXPECT_EQ(Reverse(list), sorted);

    const auto floor = [](const Desk& desk) { return desk.floor; };
    const auto name = [](const Desk& desk) { return desk.name; };
    EXPECT_EQ(ThenBy(Order(desks, floor, true), name, true).ToArray(), sorted);
    std::string names;
    for (const Desk& desk : Order(desks, name, false)) names += desk.name + std::to_string(desk.floor);
    EXPECT_EQ(names, "b2b1a2a1") << "ties keep their order";

    // Z isn't in the given order and goes last, while Y and X come out in the reverse of that
    // order.
    std::vector<char> letters = {'Z', 'X', 'Y'};
    const std::vector<char> order = {'X', 'Y'};
    Sort(letters, ExplicitOrderComparer<char>(order));
    EXPECT_EQ(letters, (std::vector<char>{'Y', 'X', 'Z'})) << "from the order's end; the absent last";

    std::stack<int> stack;
    std::queue<int> queue;
    // Both are filled from the list's beginning, so the stack shows the last element and the queue
    // the first.
    PushInOrder(stack, Ints{1, 2, 3});
    EnqueInOrder(queue, Ints{1, 2, 3});
    EXPECT_EQ(stack.top(), 3);
    EXPECT_EQ(queue.front(), 1);
}

}  // namespace game
