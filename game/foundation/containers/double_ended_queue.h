// A queue with two ends that is a list too. Its own class beside std::deque for its errors: that one does not notice a
// pop from an empty queue, nor a change during a walk.
#pragma once

#include <deque>
#include <vector>

#include "game/foundation/containers/enumerator.h"
#include "game/foundation/containers/indices.h"
#include "game/foundation/extensions/text_of.h"

namespace game {

template <class T>
class DoubleEndedQueue {
public:
    int Count() const { return static_cast<int>(_elements.size()); }
    bool IsReadOnly() const { return false; }

    void PushFront(T item) { Insert(0, std::move(item)); }
    void PushBack(T item) { Insert(Count(), std::move(item)); }
    void Add(T item) { PushFront(std::move(item)); }  // to the front
    const T& PeekFront() const { return (*this)[0]; }
    const T& PeekBack() const { return (*this)[Count() - 1]; }
    T PopFront() { return Take(0); }
    T PopBack() { return Take(Count() - 1); }

    // ---- as a list, from the front

    const T& operator[](int index) const { return _elements[CheckedIndex(_elements, index)]; }
    void Set(int index, T value) {
        _elements[CheckedIndex(_elements, index)] = std::move(value);
        ++_version;
    }
    int IndexOf(const T& item) const {  // -1 when there is none
        const auto found = std::find(_elements.begin(), _elements.end(), item);
        return found == _elements.end() ? -1 : static_cast<int>(found - _elements.begin());
    }
    bool Contains(const T& item) const { return IndexOf(item) >= 0; }
    void Insert(int index, T item) {
        if (index < 0 || index > Count()) throw engine::ArgumentOutOfRangeError("index");
        _elements.insert(_elements.begin() + index, std::move(item));
        ++_version;
    }
    void RemoveAt(int index) { Take(index); }
    bool Remove(const T& item) {  // the first one
        const int index = IndexOf(item);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }
    void Clear() {
        _elements.clear();
        ++_version;
    }
    void CopyTo(std::span<T> array, int arrayIndex) const { CopyElements(_elements, array, arrayIndex); }
    std::vector<T> ToArray() const { return {_elements.begin(), _elements.end()}; }

    Enumerator<T> GetEnumerator() const { return WalkUnchanged(_elements, _version); }
    auto begin() const { return GetEnumerator().begin(); }
    auto end() const { return std::default_sentinel; }

    std::string ToString() const {
        std::string text = "Double-ended Queue (" + std::to_string(Count()) + "): ";
        for (const T& element : _elements) text += TextOf(element) + " ";
        return text;
    }

private:
    T Take(int index) {
        const auto place = _elements.begin() + static_cast<std::ptrdiff_t>(CheckedIndex(_elements, index));
        T item = std::move(*place);
        _elements.erase(place);
        ++_version;
        return item;
    }

    std::deque<T> _elements;
    uint64_t _version = 0;
};

}  // namespace game
