// Gives back first what orders first. Of two that tie at the front, the earlier one stays there: std::priority_queue
// promises nothing of the kind, and cannot be searched or copied.
#pragma once

#include <algorithm>

#include "game/foundation/containers/comparison.h"
#include "game/foundation/containers/elements.h"
#include "game/foundation/containers/indices.h"

namespace game {

template <class T>
class PriorityQueue {
public:
    PriorityQueue() : _comparer(CompareTo<T>) {}
    explicit PriorityQueue(Comparison<T> comparer) : _comparer(std::move(comparer)) {}

    int Count() const { return static_cast<int>(_elements.size()); }
    bool IsReadOnly() const { return false; }
    const T& Peek() const { return _elements[CheckedIndex(_elements, 0)]; }
    void Clear() { _elements.clear(); }

    void Enqueue(T item) {
        _elements.push_back(std::move(item));
        for (size_t child = _elements.size() - 1; child > 0;) {
            const size_t parent = (child - 1) / 2;
            if (_comparer(_elements[child], _elements[parent]) >= 0) return;
            std::swap(_elements[child], _elements[parent]);
            child = parent;
        }
    }

    T Dequeue() {
        T front = std::move(_elements[CheckedIndex(_elements, 0)]);
        if (_elements.size() > 1) _elements.front() = std::move(_elements.back());
        _elements.pop_back();
        for (size_t parent = 0, child; (child = 2 * parent + 1) < _elements.size(); parent = child) {
            if (child + 1 < _elements.size() && _comparer(_elements[child + 1], _elements[child]) < 0) ++child;
            if (_comparer(_elements[parent], _elements[child]) <= 0) break;
            std::swap(_elements[parent], _elements[child]);
        }
        return front;
    }

    bool Contains(const T& item) const {  // equal, and level with it in the order
        return std::any_of(_elements.begin(), _elements.end(),
                           [&](const T& element) { return _comparer(item, element) == 0 && item == element; });
    }
    void CopyTo(std::span<T> array, int startIndex) const {  // in storage order
        CopyElements(_elements, array, startIndex);
    }

private:
    Elements<T> _elements;  // the children of i are at 2i + 1 and 2i + 2, and neither orders before it
    Comparison<T> _comparer;
};

}  // namespace game
