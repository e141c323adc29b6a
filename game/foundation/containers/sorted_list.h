// A list that puts each new element where it belongs. std::multiset keeps an order too, but cannot be read by place.
#pragma once

#include <algorithm>
#include <vector>

#include "game/foundation/containers/comparison.h"
#include "game/foundation/containers/elements.h"
#include "game/foundation/containers/enumerator.h"
#include "game/foundation/containers/indices.h"

namespace game {

// Keeps its elements in the comparer's order: Insert, which Add and Enqueue call, finds the place
// by binary search and so relies on the order already holding. Contains and Remove scan from the
// front and go by == instead. Changes to the contents raise _version, which makes a walk already
// under way throw at its next step.
template <class T>
class SortedList {
public:
    SortedList() : _comparer(CompareTo<T>) {}
    explicit SortedList(Comparison<T> comparer) : _comparer(std::move(comparer)) {}

    int Count() const { return static_cast<int>(_elements.size()); }
    bool IsReadOnly() const { return false; }
    const T& operator[](int index) const { return _elements[CheckedIndex(_elements, index)]; }

    void Insert(T item) {
        // The search stops at whichever tie it meets, so equals keep no order of arrival: a 5 put
        // into {5, 5, 5} meets index 1 first and lands there.
        const std::ptrdiff_t place = FindPlace(_elements, item, _comparer);
        _elements.insert(_elements.begin() + place, std::move(item));
        ++_version;
    }
    void Add(T item) { Insert(std::move(item)); }
    void Enqueue(T item) { Insert(std::move(item)); }
    T Dequeue() {
        // Copied before RemoveAt destroys it; an empty list throws here, still unchanged.
        T first = (*this)[0];
        RemoveAt(0);
        return first;
    }

    // After elements changed in a way that counts for their order.
    void Resort() {
        // Ties keep their present order. Until this has run, Insert may search the wrong half.
        std::stable_sort(_elements.begin(), _elements.end(),
                         [this](const T& a, const T& b) { return _comparer(a, b) < 0; });
        ++_version;
    }

    bool Contains(const T& item) const {
        return std::find(_elements.begin(), _elements.end(), item) != _elements.end();
    }
    bool Remove(const T& item) {
        const auto found = std::find(_elements.begin(), _elements.end(), item);
        if (found == _elements.end()) return false;
        _elements.erase(found);
        ++_version;
        return true;
    }
    void RemoveAt(int index) {
        _elements.erase(_elements.begin() + static_cast<std::ptrdiff_t>(CheckedIndex(_elements, index)));
        ++_version;
    }
    void Clear() {
        _elements.clear();
        ++_version;
    }
    void CopyTo(std::span<T> array, int arrayIndex) const { CopyElements(_elements, array, arrayIndex); }
    std::vector<T> ToArray() const { return {_elements.begin(), _elements.end()}; }

    // The walk refers to this list's own elements and version, so the list must outlive it.
    Enumerator<T> GetEnumerator() const { return WalkUnchanged(_elements, _version); }
    auto begin() const { return GetEnumerator().begin(); }
    auto end() const { return std::default_sentinel; }

private:
    Elements<T> _elements;
    Comparison<T> _comparer;
    uint64_t _version = 0;
};

}  // namespace game
