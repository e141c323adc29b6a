// More of CollectionExtensions: keeping lists in order, and orders made of several criteria or of a list.
#pragma once

#include <algorithm>
#include <queue>
#include <stack>

#include "game/foundation/containers/enumerator.h"
#include "game/foundation/extensions/collection_extensions.h"

namespace game {

// Orders by the places in a list, from its END: what stands later there comes first. What is not in it comes last, an
// empty value before all.
template <class T>
class ExplicitOrderComparer {
public:
    explicit ExplicitOrderComparer(const std::vector<T>& order) : Order(&order) {}
    const std::vector<T>* Order;  // held, not copied: changes count at once

    int Compare(const T& a, const T& b) const {
        if constexpr (Nullable<T>)
            if (a == nullptr || b == nullptr) return (b == nullptr) - (a == nullptr);
        if (!Order) throw engine::NullReferenceError("There is no order to compare by");
        return -CompareTo(CollectionExtensions::IndexOf(*Order, a), CollectionExtensions::IndexOf(*Order, b));
    }
    int operator()(const T& a, const T& b) const { return Compare(a, b); }
};

namespace CollectionExtensions {

// Into a sorted list. What equals the last goes after it, what equals the first before it.
template <class T, class Comparer>
void InsertSorted(std::vector<T>& list, const std::type_identity_t<T>& item, Comparer&& comparer) {
    std::ptrdiff_t place = 0;
    if (list.empty() || comparer(list.back(), item) <= 0)
        place = static_cast<std::ptrdiff_t>(list.size());
    else if (comparer(list.front(), item) < 0)
        place = FindPlace(list, item, comparer);
    list.insert(list.begin() + place, T(item));
}
template <class T>
void InsertSorted(std::vector<T>& list, const std::type_identity_t<T>& item) {
    InsertSorted(list, item, CompareTo<T>);
}

template <class T, class Range>
void PushInOrder(std::stack<T>& queue, const Range& collection) {  // the last one ends on top
    for (const auto& element : collection) queue.push(element);
}
template <class T, class Range>
void EnqueInOrder(std::queue<T>& queue, const Range& collection) {
    for (const auto& element : collection) queue.push(element);
}

// newIndex counts in the list as it was before the move.
template <class T>
void Move(std::vector<T>& list, int oldIndex, int newIndex) {
    const auto from = list.begin() + static_cast<std::ptrdiff_t>(CheckedIndex(list, oldIndex));
    if (newIndex < 0 || static_cast<size_t>(newIndex) > list.size()) throw engine::ArgumentOutOfRangeError("newIndex");
    const auto to = list.begin() + newIndex;
    if (from < to)
        std::rotate(from, from + 1, to);
    else
        std::rotate(to, from, from + 1);
}
template <class T>
requires(!std::same_as<T, int>) void Move(std::vector<T>& list, const std::type_identity_t<T>& element, int newIndex) {
    const auto found = std::find(list.begin(), list.end(), element);
    Move(list, found == list.end() ? -1 : static_cast<int>(found - list.begin()), newIndex);
}

template <class List>
List& Reverse(List& list) {
    std::ranges::reverse(list);
    return list;
}

// ---- by keys: sorted when it is walked; what one key leaves equal the next decides, then the source's order

template <class T>
class OrderedSequence {
public:
    explicit OrderedSequence(std::function<std::vector<T>()> source) : _source(std::move(source)) {}

    template <class Selector>
    OrderedSequence ThenBy(Selector selector, bool ascending) const {
        OrderedSequence more = *this;
        more._keys.push_back([selector, ascending](const T& a, const T& b) {
            const int order = CompareTo(selector(a), selector(b));
            return ascending ? order : -order;
        });
        return more;
    }
    std::vector<T> ToArray() const {
        std::vector<T> sorted = _source();
        std::stable_sort(sorted.begin(), sorted.end(), [this](const T& a, const T& b) {
            for (const Comparison<T>& key : _keys)
                if (const int order = key(a, b)) return order < 0;
            return false;
        });
        return sorted;
    }
    auto begin() const { return Walk(ToArray()).begin(); }
    auto end() const { return std::default_sentinel; }

private:
    static Enumerator<T> Walk(std::vector<T> sorted) {
        for (const T& element : sorted) co_yield element;
    }

    std::function<std::vector<T>()> _source;
    std::vector<Comparison<T>> _keys;
};

template <class Range, class Selector>
auto Order(const Range& source, Selector selector, bool ascending) {  // the source must outlive the result
    using T = ElementOf<Range>;
    return OrderedSequence<T>([&source] { return GetCollectionElements(source); }).ThenBy(selector, ascending);
}
template <class T, class Selector>
OrderedSequence<T> ThenBy(const OrderedSequence<T>& source, Selector selector, bool ascending) {
    return source.ThenBy(selector, ascending);
}

// ---- sorting in place. Comparers that contradict themselves give some order, but do no harm.

template <class T, class Comparer>
void Sort(std::vector<T>& list, Comparer&& comparer) {
    std::stable_sort(list.begin(), list.end(), [&](const T& a, const T& b) { return comparer(a, b) < 0; });
}
template <class T>
void SortByDistance(std::vector<T>& list, engine::Vec3 point) {  // of components, nearest first
    const auto distance = [&](const T& component) {
        if (!component) throw engine::InvalidOperationError("An empty slot has no distance");
        return engine::LengthSquared(component->Owner().Position() - point);
    };
    Sort(list, [&](const T& a, const T& b) { return CompareTo(distance(a), distance(b)); });
}
template <class T>
void SortByMultipleCriteria(std::vector<T>& list, const std::vector<Comparison<std::type_identity_t<T>>>& comparers,
                            bool ascending) {
    if (comparers.empty()) return;
    Sort(list, [&](const T& a, const T& b) {
        for (const auto& comparer : comparers)
            if (const int order = comparer(a, b)) return ascending ? order : -order;
        return 0;
    });
}

}  // namespace CollectionExtensions
}  // namespace game
