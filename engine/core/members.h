// What an object has below it or on it, in order. A loop may destroy, move away or add members while it walks: each is
// visited once, and none is missed.
#pragma once

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <vector>

namespace engine {

template <class T>
class Members {
public:
    class Iterator {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = T*;
        using difference_type = std::ptrdiff_t;
        using pointer = T* const*;
        using reference = T*;

        Iterator() = default;
        Iterator(const std::vector<T*>& all, size_t index) : _all(&all), _index(index) { Look(); }

        T* operator*() const { return _at; }
        Iterator& operator++() {
            const std::vector<T*>& all = *_all;
            if (_index < all.size() && all[_index] == _at) {
                ++_index;
            } else if (const auto found = std::find(all.begin(), all.end(), _at); found == all.end()) {
                // It has left, and the next one has taken its place.
            } else if (all.size() < _size) {  // others before it have left
                _index = static_cast<size_t>(found - all.begin()) + 1;
            } else {  // it was put elsewhere in the order
                ++_index;
            }
            Look();
            return *this;
        }
        Iterator operator++(int) {
            const Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator& other) const { return _at == other._at; }

    private:
        void Look() {
            _size = _all->size();
            _at = _index < _size ? (*_all)[_index] : nullptr;
        }

        const std::vector<T*>* _all = nullptr;
        size_t _index = 0, _size = 0;
        T* _at = nullptr;
    };

    explicit Members(const std::vector<T*>& all) : _all(&all) {}
    Iterator begin() const { return {*_all, 0}; }
    Iterator end() const { return {}; }
    size_t size() const { return _all->size(); }
    bool empty() const { return _all->empty(); }
    T* operator[](size_t index) const { return (*_all)[index]; }
    T* front() const { return _all->front(); }
    T* back() const { return _all->back(); }

private:
    const std::vector<T*>* _all;
};

}  // namespace engine
