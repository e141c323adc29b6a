/*
 * Checks the game's own containers: ring buffer, double-ended queue, auto-filling dictionary,
 * priority queue, sorted list and ordered map. Each is filled with a few values and then read by
 * index, by walking or by taking elements out, which pins down its order. The tests also hold the
 * containers to their errors, and three of them must notice a change made during a walk.
 */
#include <gtest/gtest.h>

#include "game/foundation/containers/auto_dictionary.h"
#include "game/foundation/containers/double_ended_queue.h"
#include "game/foundation/containers/priority_queue.h"
#include "game/foundation/containers/ring_buffer.h"
#include "game/foundation/containers/sorted_list.h"

namespace game {

using namespace engine;
using Ints = std::vector<int>;

// Gathers what a walk yields, in its order. Elements are turned into int, which lets the same
// helper serve containers of bools.
template <class Container>
static Ints All(const Container& container) {
    Ints all;
    for (const int element : container) all.push_back(element);
    return all;
}
// Swapping the arguments turns ascending order into descending.
static int Reversed(const int& a, const int& b) {
    return CompareTo(b, a);
}

TEST(RingBuffer, KeepsTheLastOnes) {
    RingBuffer<int> buffer(3);
    EXPECT_THROW(buffer.Peek(), ArgumentOutOfRangeError);
    for (const int i : {1, 2}) buffer.Push(i);
    EXPECT_EQ(buffer.PeekBottom(), 1);
    // Index 0 is the newest element. With two held, index 2 wraps round to it.
    EXPECT_EQ(buffer[2], 2) << "round by the count, not by the capacity";
    for (const int i : {3, 4}) buffer.Push(i);
    // The fourth push drives out the 1, and the walk goes from newest to oldest.
    EXPECT_EQ(All(buffer), (Ints{4, 3, 2}));
    EXPECT_EQ(buffer[3], 4);
    // Negative indices wrap too, so -1 is the oldest.
    EXPECT_EQ(buffer[-1], 2);
    EXPECT_FALSE(buffer.Contains(1));
    // Replaces the newest element, the 4, without pushing another out.
    buffer.SetTop(9);
    Ints array(5);
    buffer.CopyTo(array, 1);
    EXPECT_EQ(array, (Ints{0, 9, 3, 2, 0}));
    // Three elements from place 3 on don't fit into an array of five.
    EXPECT_THROW(buffer.CopyTo(array, 3), ArgumentError);
    buffer.Clear();
    buffer.Push(5);
    EXPECT_EQ(All(buffer), Ints{5});
    EXPECT_EQ(buffer.Capacity(), 3);
    // A buffer without room can be made, but pushing into it fails; a negative capacity is refused
    // at once.
    EXPECT_THROW(RingBuffer<int>(0).Push(1), IndexOutOfRangeError);
    EXPECT_THROW(RingBuffer<int>(-1), OverflowError);
}

TEST(DoubleEndedQueue, HasTwoEnds) {
    DoubleEndedQueue<int> queue;
    EXPECT_THROW(queue.PopFront(), ArgumentOutOfRangeError);
    EXPECT_THROW(queue.PeekBack(), ArgumentOutOfRangeError);
    queue.PushBack(1);
    queue.PushBack(2);
    queue.PushFront(0);
    EXPECT_EQ(All(queue), (Ints{0, 1, 2}));
    EXPECT_EQ(queue.PopFront(), 0);
    EXPECT_EQ(queue.ToString(), "Double-ended Queue (2): 1 2 ");
    // Add puts the element at the front, and inserting at the count, here 3, puts it at the back.
    queue.Add(5);
    queue.Insert(3, 5);
    EXPECT_EQ(queue.ToArray(), (Ints{5, 1, 2, 5}));
    // Takes out the 5 at the front; the other one remains at index 2.
    EXPECT_TRUE(queue.Remove(5));
    EXPECT_EQ(queue.IndexOf(5), 2);
    EXPECT_EQ(queue.IndexOf(7), -1);
    EXPECT_THROW(queue.Insert(4, 0), ArgumentOutOfRangeError);
    EXPECT_THROW(
        {
            for (const int i : queue) queue.Set(0, i);
        },
        InvalidOperationError);
}

TEST(AutoDictionary, MakesWhatIsRead) {
    AutoDictionary<std::string, Ints> lists;
    lists["b"].push_back(1);
    lists["b"].push_back(2);
    EXPECT_EQ(lists["b"], (Ints{1, 2}));
    Ints value = {7};
    // Asking this way creates no entry, as the count shows, and it resets the value passed in.
    EXPECT_FALSE(lists.TryGetValue("a", value));
    EXPECT_EQ(value, Ints());
    EXPECT_EQ(lists.Count(), 1);

    AutoDictionary<std::string, int> counts;
    // A new word starts from zero, so it can be counted without adding it first.
    for (const char* const word : {"z", "a", "m", "a"}) ++counts[word];
    std::string all;
    for (const auto& [word, count] : counts) all += word + std::to_string(count);
    EXPECT_EQ(all, "z1a2m1") << "in the order of their coming";
    std::vector<std::pair<std::string, int>> array(2);
    counts.CopyTo(array, 0);
    EXPECT_EQ(array[1].first, "a");
    EXPECT_THROW(counts.CopyTo(array, 2), IndexOutOfRangeError);
    EXPECT_THROW(counts.Add("a", 1), ArgumentError);
    // Contains compares the value as well as the key, while Remove below goes by the key alone.
    EXPECT_FALSE(counts.Contains({"a", 5}));
    EXPECT_TRUE(counts.Remove(std::pair<std::string, int>("a", 5))) << "whatever its value";
    EXPECT_FALSE(counts.ContainsKey("a"));
    EXPECT_THROW(
        {
            for (const std::string& word : counts.Keys()) counts[word + "!"];
        },
        InvalidOperationError);
}

TEST(PriorityQueue, GivesTheFirstInOrder) {
    PriorityQueue<int> queue;
    PriorityQueue<int> reversed(Reversed);
    for (const int i : {5, 3, 8, 1}) {
        queue.Enqueue(i);
        reversed.Enqueue(i);
    }
    Ints storage(4);
    queue.CopyTo(storage, 0);
    // The copy shows the heap's inner layout and not the sorted order: enqueuing the 1 last lifts
    // it past 5 and then past 3.
    EXPECT_EQ(storage, (Ints{1, 3, 8, 5}));
    EXPECT_TRUE(queue.Contains(8));
    EXPECT_FALSE(queue.Contains(4));
    for (const int expected : {1, 3, 5, 8}) {
        EXPECT_EQ(queue.Peek(), expected);
        EXPECT_EQ(queue.Dequeue(), expected);
    }
    EXPECT_THROW(queue.Dequeue(), ArgumentOutOfRangeError);
    for (const int expected : {8, 5, 3, 1}) EXPECT_EQ(reversed.Dequeue(), expected);

    using Named = std::pair<int, char>;
    PriorityQueue<Named> ties([](const Named& a, const Named& b) { return a.first - b.first; });
    // The three have equal priority; the one that came first must be in front.
    for (const char name : {'a', 'b', 'c'}) ties.Enqueue({1, name});
    EXPECT_EQ(ties.Peek().second, 'a');
}

TEST(SortedList, InsertsWhereItBelongs) {
    SortedList<int> list, reversed(Reversed);
    for (const int i : {5, 1, 3}) {
        list.Add(i);
        reversed.Add(i);
    }
    EXPECT_EQ(All(list), (Ints{1, 3, 5}));
    EXPECT_EQ(All(reversed), (Ints{5, 3, 1}));
    EXPECT_EQ(list.Dequeue(), 1);
    EXPECT_FALSE(list.Remove(1));
    EXPECT_TRUE(list.Remove(5));
    // After the 1 and the 5 are gone a single element is left, so index 1 is out of range.
    EXPECT_THROW(list[1], ArgumentOutOfRangeError);
    EXPECT_THROW(
        {
            for (const int i : list) list.Insert(i);
        },
        InvalidOperationError);

    using Named = std::pair<int, char>;
    // The list holds shared pointers, so a test can change an element's key from outside.
    SortedList<std::shared_ptr<Named>> named(
        [](const auto& a, const auto& b) { return CompareTo(a->first, b->first); });
    std::shared_ptr<Named> x;
    // After the loop x points to the last one inserted, whose key 3 ties with three others.
    for (const Named& each : {Named(1, 'a'), {3, 'b'}, {3, 'c'}, {3, 'd'}, {5, 'e'}, {3, 'x'}})
        named.Insert(x = std::make_shared<Named>(each));
    EXPECT_EQ(named[2], x) << "before the tie that the search meets first";
    // Changing the key moves nothing by itself; Resort must be called, and it brings the 9 to the
    // end.
    x->first = 9;
    named.Resort();
    EXPECT_EQ(named[5], x);
}

// They hand out references, which a vector of bools has none of.
TEST(Containers, HoldBools) {
    RingBuffer<bool> lastThree(3);
    SortedList<bool> sorted;
    PriorityQueue<bool> queue;
    for (const bool each : {true, false, true, true}) {
        lastThree.Push(each);
        sorted.Add(each);
        queue.Enqueue(each);
    }
    // The newest three of true, false, true, true, read from the newest back.
    EXPECT_EQ(All(lastThree), (Ints{1, 1, 0}));
    EXPECT_EQ(All(sorted), (Ints{0, 1, 1, 1}));
    EXPECT_FALSE(queue.Peek());
}

TEST(OrderedMap, CopiesAreTheirOwn) {
    OrderedMap<int, int> map;
    for (const int i : {3, 1, 2}) map.emplace(i, i * i);
    OrderedMap<int, int> copy = map;
    // The copy must keep its entry for 1, so it can't share its lookup with the original.
    map.erase(1);
    EXPECT_EQ(copy.find(1)->second, 1);
    copy = std::move(map);
    EXPECT_EQ(copy.size(), 2u);
    EXPECT_EQ(copy.begin()->first, 3);
    // Move assignment replaces the old contents, including the 1 that the copy still had.
    EXPECT_EQ(copy.find(1), copy.end());
}

}  // namespace game
