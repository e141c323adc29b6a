// Operations on the elements of lists, arrays and maps that the standard library does not have in one call.
//
// A list is a std::vector that the operation may change; an array is anything whose length stays: a const vector, a
// std::array, a span. Where both exist, the list is changed and the array answered with a new one.
#pragma once

#include <array>
#include <concepts>
#include <ranges>
#include <span>
#include <unordered_set>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/errors.h"
#include "engine/core/random.h"
#include "game/foundation/containers/comparison.h"
#include "game/foundation/containers/indices.h"
#include "game/foundation/extensions/string_utils.h"

namespace game::CollectionExtensions {

// The element's type without const or reference: a span of const int gives int, so that new
// vectors of it can be filled.
template <class Range>
using ElementOf = std::ranges::range_value_t<Range>;
template <class Call, class T>
concept Predicate = std::predicate<Call, const T&>;

// An empty slot equals nothing, not even another.
template <class A, class B>
bool Matches(const A& slot, const B& element) {
    // Compiled only for slot types that Nullable accepts; the others need no comparison with
    // nullptr and go straight to ==.
    if constexpr (Nullable<A>)
        if (slot == nullptr) return false;
    return slot == element;
}

// ---- searching

template <class Range, class T>
bool Contains(const Range& collection, const T& element) {
    for (const auto& slot : collection) {
        // An argument that can be called with a slot is a filter, anything else a value to look
        // for. The choice falls at compile time, so only the branch that fits has to compile.
        if constexpr (Predicate<T, ElementOf<Range>>) {
            if (element(slot)) return true;
        } else {
            if (Matches(slot, element)) return true;
        }
    }
    return false;
}
template <class Range, class Other>
bool ContainsAny(const Range& collection, const Other& elements) {
    // The lambda makes the outer call take the filter branch, while the inner one looks the slot
    // up in elements. That can take as many comparisons as the product of both sizes; if either
    // side is empty, the answer is false.
    return Contains(collection, [&](const auto& slot) { return Contains(elements, slot); });
}
template <class A, class B>
bool ElementsAreEqual(const A& listA, const B& listB) {
    // Compares in order with plain ==, without the rule of Matches for empty slots. Different
    // lengths give false.
    return std::ranges::equal(listA, listB);
}
template <class List, class T>
int IndexOf(const List& list, const T& element) {  // -1 when there is none
    int index = 0;
    for (const auto& slot : list) {
        if (Matches(slot, element)) return index;
        ++index;
    }
    return -1;
}
// What stands at this place; none beyond either end.
template <class T>
T* GetAtOrNull(const std::vector<engine::Ref<T>>& list, int index) {
    // A negative index has to be ruled out before the cast, which would turn it into a huge
    // unsigned number.
    return index >= 0 && index < std::ssize(list) ? list[static_cast<size_t>(index)].Get() : nullptr;
}
template <class Collection>
bool IsEmpty(const Collection& collection) {
    return std::ranges::empty(collection);
}

// The component whose object is nearest; of equally near ones the first; nothing when none passes the filter.
template <class List, class Filter>
ElementOf<List> GetNearestWhen(const List& list, engine::Vec3 point, Filter&& filter) {
    ElementOf<List> nearest{};
    float best = engine::Infinity;
    for (const auto& component : list) {
        if (!component) throw engine::NullReferenceError("A list of components has an empty slot");
        // Squared distances have the same order as the distances themselves and need no square
        // root.
        const float distance = engine::LengthSquared(component->Owner().Position() - point);
        // The strict < keeps the first of equally near ones, and its negation also turns away a
        // distance that is NaN. The filter is asked only about a component nearer than the best so
        // far: with squared distances 9, 4, 4 and all accepted, the second wins and the third is
        // never passed to the filter.
        if (!(distance < best) || !filter(component)) continue;
        nearest = component;
        best = distance;
    }
    return nearest;
}
template <class List>
ElementOf<List> GetNearest(const List& list, engine::Vec3 point) {
    return GetNearestWhen(list, point, [](const auto&) { return true; });
}

// ---- adding and writing

template <class T>
void AddIfNotContained(std::vector<T>& list, const std::type_identity_t<T>& item) {
    if (std::find(list.begin(), list.end(), item) == list.end()) list.push_back(item);
}
// type_identity_t keeps the element out of the deduction of T, which then comes from the list
// alone; so a plain nullptr can be passed for a list of pointers. The list itself is returned, for
// chained calls.
template <class T>
std::vector<T>& AddIfNotNull(std::vector<T>& list, const std::type_identity_t<T>& element) {
    if (element) list.push_back(element);
    return list;
}

// To anything with push_back, Add or insert. A list may be added to itself.
template <class Collection, class List>
void AddRange(Collection& collection, const List& range, int startIndex, int count) {
    for (int i = 0; i < count; ++i) {
        // Checked element by element, so those before a bad place have already been added when
        // this throws: of 3 elements, startIndex 1 and count 3 add two and then throw. A count of
        // 0 or less adds nothing.
        if (startIndex + i < 0 || static_cast<size_t>(startIndex + i) >= range.size())
            throw engine::ArgumentOutOfRangeError("index");
        // Reading by index and copying first is what lets a list be added to itself: push_back may
        // move the storage, and iterators or references into it would no longer hold.
        ElementOf<List> element = range[static_cast<size_t>(startIndex + i)];
        if constexpr (requires { collection.push_back(element); })
            collection.push_back(std::move(element));
        else if constexpr (requires { collection.Add(element); })
            collection.Add(std::move(element));
        else
            collection.insert(std::move(element));
    }
}
template <class Collection, class List>
void AddRange(Collection& collection, const List& range) {
    // The size is taken once, before anything is added; so [1, 2] added to itself ends as [1, 2,
    // 1, 2] instead of growing on.
    AddRange(collection, range, 0, static_cast<int>(range.size()));
}
template <class Map, class Keys, class Values>
requires requires {
    typename Map::mapped_type;
}
void AddRange(Map& dict, const Keys& keys, const Values& values) {
    for (size_t i = 0; i < keys.size(); ++i) {
        if (i >= values.size()) throw engine::IndexOutOfRangeError("There are fewer values than keys");
        // emplace leaves an existing entry as it is and reports false. A repeated key therefore
        // throws, with the pairs before it already in the map. Values beyond the last key are
        // ignored.
        if (!dict.emplace(keys[i], values[i]).second)
            throw engine::ArgumentError("An item with the same key has already been added.", "key");
    }
}

template <class Array>
std::vector<ElementOf<Array>> WithInsertedElement(const Array& array, const ElementOf<Array>& element, int index) {
    // An index equal to the size is allowed and appends; WithAddedElement for arrays relies on
    // that.
    if (index < 0 || static_cast<size_t>(index) > array.size()) throw engine::ArgumentOutOfRangeError("index");
    std::vector<ElementOf<Array>> longer(array.begin(), array.end());
    longer.insert(longer.begin() + index, element);
    return longer;
}
template <class T>
std::vector<T>& WithAddedElement(std::vector<T>& list, const std::type_identity_t<T>& element) {
    list.push_back(element);
    return list;
}
template <class Array>
std::vector<ElementOf<Array>> WithAddedElement(const Array& array, const ElementOf<Array>& element) {
    return WithInsertedElement(array, element, static_cast<int>(array.size()));
}
template <class Array, class List>
std::vector<ElementOf<Array>> WithAddedRange(const Array& array, const List& range) {
    std::vector<ElementOf<Array>> joined(array.begin(), array.end());
    joined.insert(joined.end(), range.begin(), range.end());
    return joined;
}

template <class T>
void Fill(std::vector<T>& list, const std::type_identity_t<T>& value, int count, bool extend) {
    const T kept = value;  // it may be one of the list's own
    if (!extend) list.clear();
    // A count of 0 or less adds nothing, but without extend the list has been emptied all the
    // same.
    if (count > 0) list.insert(list.end(), static_cast<size_t>(count), kept);
}
template <class T>
void Resize(std::vector<T>& list, int size, const std::type_identity_t<T>& element) {
    if (size < 0) throw engine::ArgumentOutOfRangeError("size");
    // The element fills only the slots that are added; existing ones keep their values, and a
    // smaller size cuts off the end.
    list.resize(static_cast<size_t>(size), element);
}

template <class List>
void SetValues(List& list, const ElementOf<List>& value) {
    // Fills from a copy, since value may refer to one of the slots being overwritten.
    std::ranges::fill(list, ElementOf<List>(value));
}
template <class T>
void SetValues(std::vector<T>& list, const std::vector<T>& values) {  // too few: the first are written all the same
    // The length of the list decides: with 2 slots and 3 values, the third value is not used.
    for (size_t i = 0; i < list.size(); ++i) list[i] = values[CheckedIndex(values, static_cast<int>(i))];
}
template <class T, size_t N>
void SetValues(std::array<T, N>& array, std::span<const std::type_identity_t<T>> values) {  // too few: none is written
    if (values.size() < N) throw engine::ArgumentError("There are fewer values than slots", "values");
    std::copy_n(values.begin(), N, array.begin());
}
inline void SetBytes(std::span<uint8_t> byteArray, int startIndex, std::span<const uint8_t> bytes) {
    for (size_t i = 0; i < bytes.size(); ++i) {
        // Counted in 64 bits, so that a startIndex near the largest int cannot overflow. Bytes
        // before the first bad place are already written when this throws: 2 bytes put at 3 into
        // an array of 4 write one.
        const int64_t place = int64_t{startIndex} + static_cast<int64_t>(i);
        if (place < 0 || place >= static_cast<int64_t>(byteArray.size()))
            throw engine::IndexOutOfRangeError("The array has no byte " + std::to_string(place));
        byteArray[static_cast<size_t>(place)] = bytes[i];
    }
}

// ---- removing

template <class T>
void Remove(std::vector<T>& list, const std::vector<T>& elementsToRemove) {  // for each entry the first equal one
    // Walks a copy, because elementsToRemove may be the list itself, which erase changes. [1, 1,
    // 2] without [1] is [1, 2]; entries that are not found are passed over.
    for (const T& element : std::vector<T>(elementsToRemove)) {
        const auto found = std::find(list.begin(), list.end(), element);
        if (found != list.end()) list.erase(found);
    }
}
template <class Array>
bool Remove(const Array& array, const ElementOf<Array>& element, std::vector<ElementOf<Array>>& result) {
    // IndexOf compares through Matches, so an empty slot is never found and cannot be removed this
    // way.
    const int index = IndexOf(array, element);
    std::vector<ElementOf<Array>> shorter;
    if (index >= 0) {
        shorter.assign(array.begin(), array.end());
        shorter.erase(shorter.begin() + index);
    }
    // Assigned only after the shorter copy is complete, so result may be the very vector that was
    // passed as array.
    result = std::move(shorter);  // empty when nothing was found
    return index >= 0;
}
template <class T>
void FastRemoveAt(std::vector<T>& list, int index) {  // the last one takes its place
    T& slot = list[CheckedIndex(list, index)];
    // The last element is not moved onto itself, which could cost it its value before it is
    // dropped. The order is not kept: taking index 0 from [a, b, c] leaves [c, b], without
    // shifting the rest.
    if (&slot != &list.back()) slot = std::move(list.back());
    list.pop_back();
}
template <class T>
T Pop(std::vector<T>& list) {
    if (list.empty()) throw engine::ArgumentOutOfRangeError("index");
    // Moved out first, as pop_back destroys the slot.
    T last = std::move(list.back());
    list.pop_back();
    return last;
}
template <class List>
std::vector<ElementOf<List>> RemoveDuplicates(const List& list) {  // in a new list; the first of each stays
    using T = ElementOf<List>;
    std::vector<T> distinct;
    // A std::hash that is not provided for T cannot be default constructed, which is what this
    // asks. With a hash, each element takes one lookup in the set; without, AddIfNotContained
    // searches all the distinct ones found so far, so the time grows with the square of the
    // length.
    if constexpr (std::is_default_constructible_v<std::hash<T>>) {
        std::unordered_set<T> known;
        for (const T& element : list)
            if (known.insert(element).second) distinct.push_back(element);
    } else {  // references, for one
        for (const T& element : list) AddIfNotContained(distinct, element);
    }
    return distinct;
}

// ---- access and conversion

template <class List>
auto& GetWrapped(List& list, int index) {  // -1 is the last, the count the first again
    return list[WrappedIndex(index, static_cast<int64_t>(list.size()))];
}
template <class Array>
std::vector<ElementOf<Array>> SubArray(const Array& array, int startIndex, int length) {
    if (length < 0) throw engine::OverflowError("An array cannot have a length of " + std::to_string(length));
    // Widened before the addition, so that a large start and length cannot overflow an int. A
    // startIndex equal to the size is accepted with length 0 and gives an empty vector.
    if (startIndex < 0 || int64_t{startIndex} + length > static_cast<int64_t>(array.size()))
        throw engine::ArgumentError("The array does not hold all of that");
    return {array.begin() + startIndex, array.begin() + startIndex + length};
}
template <class T>
std::span<const T> AsReadOnly(const std::vector<T>& array) {  // later writes to the array show
    // The span is only a pointer and a length: it must not outlive the vector, nor be used after a
    // push_back that moved the storage.
    return array;
}

// The selector takes an element, or an element and its place.
template <class Range, class Selector>
auto SelectList(const Range& enumerable, Selector&& selector) {
    const auto select = [&](const auto& element, int index) {
        // The form with the place is tried first, so a selector that accepts both is given the
        // index.
        if constexpr (std::invocable<Selector, decltype(element), int>)
            return selector(element, index);
        else
            return selector(element);
    };
    // The element type is what the selector returns, without reference or const, so that a vector
    // can store it. The call inside decltype is never run, so an empty range is no problem here.
    std::vector<std::decay_t<decltype(select(*std::ranges::begin(enumerable), 0))>> selected;
    int index = 0;
    for (const auto& element : enumerable) selected.push_back(select(element, index++));
    return selected;
}
template <class Range, class Selector>
auto SelectArray(const Range& enumerable, Selector&& selector) {
    return SelectList(enumerable, std::forward<Selector>(selector));
}

// Copies each element anew whenever the result is walked.
template <class Range>
auto Clone(const Range& collection) {
    // A lazy view: nothing is cloned until an element is read, and reading it twice makes two
    // clones. Over a container it holds only a reference, so the container has to live as long as
    // the view; GetCollectionElements turns it into a vector that stands alone.
    return std::views::transform(collection, [](const auto& element) { return element.Clone(); });
}
template <class Range>
std::vector<ElementOf<Range>> GetCollectionElements(const Range& collection) {
    return {std::ranges::begin(collection), std::ranges::end(collection)};
}

template <class Range>
std::string GetElementsAsString(const Range& collection, bool oneLine) {
    const std::vector<std::string> texts = SelectList(collection, [](const auto& element) { return TextOf(element); });
    // An empty collection gives this fixed text, not an empty string.
    return texts.empty() ? "NO ELEMENTS" : StringUtils::Join(oneLine, texts);
}
template <class Range>
std::string GetElementNamesAsString(const Range& collection, bool oneLine) {
    return GetElementsAsString(SelectList(collection, [](const auto& element) { return element->Name(); }), oneLine);
}

// ---- maps, in the order in which they are walked

template <class Map>
typename Map::mapped_type GetValueOrNull(const Map& dictionary, const typename Map::key_type& key) {
    // A lookup with find adds no entry. A missing key gives a value-initialised result, such as 0
    // for an int, which looks the same as a stored 0.
    const auto found = dictionary.find(key);
    return found == dictionary.end() ? typename Map::mapped_type{} : found->second;
}
template <class Map>
std::vector<typename Map::key_type> GetKeys(const Map& dict) {
    return SelectList(dict, [](const auto& entry) { return entry.first; });
}
template <class Map>
std::vector<typename Map::mapped_type> GetValues(const Map& dict) {
    return SelectList(dict, [](const auto& entry) { return entry.second; });
}
template <class Map>
const auto& GetEntryAt(const Map& dict, int index, const char* what) {
    if (index < 0 || static_cast<size_t>(index) >= dict.size())
        throw engine::Error("Dictionary does not contain a " + std::string(what) + " at index " +
                            std::to_string(index));
    // Reaches the entry by steps from the beginning, which for a std::map takes time in proportion
    // to the index. The result refers into the map and holds only while that entry exists;
    // GetKeyAt and GetValueAt pass such references on.
    return *std::next(dict.begin(), index);
}
template <class Map>
const typename Map::key_type& GetKeyAt(const Map& dict, int index) {
    return GetEntryAt(dict, index, "key").first;
}
template <class Map>
const typename Map::mapped_type& GetValueAt(const Map& dict, int index) {
    return GetEntryAt(dict, index, "value").second;
}

// ---- random order

// Draws once for each element but the first, from the back: the same state of chance gives the same order everywhere.
template <class List>
void Shuffle(List& list) {
    for (int k = static_cast<int>(list.size()); k > 1; --k) {
        // The swap needs j within 0 to k - 1, the part not settled yet. That includes k - 1
        // itself, so an element may stay where it is. Slots from k on are final: 4 elements take
        // three draws, with k = 4, 3 and 2, while an empty list or a single element takes none.
        const int j = engine::Random::Range(0, k);
        std::swap(list[static_cast<size_t>(j)], list[static_cast<size_t>(k - 1)]);
    }
}
template <class List>
std::vector<ElementOf<List>> Shuffled(const List& list) {
    // Works on a copy, so the source may be const and keeps its order. The draws are those of
    // Shuffle: from the same state of chance, both give the same order.
    std::vector<ElementOf<List>> shuffled(list.begin(), list.end());
    Shuffle(shuffled);
    return shuffled;
}

}  // namespace game::CollectionExtensions
