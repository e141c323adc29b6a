// The last so many values, newest first. Pushing into a full one loses the oldest, and never allocates.
#pragma once

#include "game/foundation/containers/elements.h"
#include "game/foundation/containers/enumerator.h"
#include "game/foundation/containers/indices.h"

namespace game {

template <class T>
class RingBuffer {
public:
    explicit RingBuffer(int capacity) {
        if (capacity < 0) throw engine::OverflowError("A buffer cannot hold " + std::to_string(capacity) + " values");
        _elements.resize(static_cast<size_t>(capacity));
    }

    int Count() const { return _count; }
    int Capacity() const { return static_cast<int>(_elements.size()); }

    void Push(T item) {
        if (_elements.empty()) throw engine::IndexOutOfRangeError("The buffer has no room at all");
        if (_count < Capacity())
            _startIndex = _count++;
        else
            _startIndex = (_startIndex + 1) % _count;
        _elements[static_cast<size_t>(_startIndex)] = std::move(item);
    }

    // 0 is the newest. The index goes round by the count: -1 is the oldest. An empty buffer throws.
    const T& operator[](int index) const { return _elements[Slot(index)]; }
    const T& Peek() const { return (*this)[0]; }
    const T& PeekBottom() const { return (*this)[-1]; }
    void SetTop(T item) { _elements[Slot(0)] = std::move(item); }

    bool Contains(const T& item) const {
        return std::find(_elements.begin(), _elements.begin() + _count, item) != _elements.begin() + _count;
    }
    void Clear() {
        _elements.assign(_elements.size(), T());
        _count = _startIndex = 0;
    }
    void CopyTo(std::span<T> array, int arrayIndex) const {
        Elements<T> elements;
        for (int i = 0; i < _count; ++i) elements.push_back((*this)[i]);
        CopyElements(elements, array, arrayIndex);
    }

    Enumerator<T> GetEnumerator() const {  // changes meanwhile are seen
        for (int i = 0; i < _count; ++i) co_yield (*this)[i];
    }
    auto begin() const { return GetEnumerator().begin(); }
    auto end() const { return std::default_sentinel; }

private:
    size_t Slot(int index) const { return WrappedIndex(int64_t{_startIndex} - index, _count); }

    Elements<T> _elements;
    int _count = 0;
    int _startIndex = 0;  // of the newest
};

}  // namespace game
