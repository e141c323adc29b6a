// What an object has below it or on it, in order. A loop over them may destroy, move away, reorder and add some: each
// that stays is visited once.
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
        explicit Iterator(const std::vector<T*>& all) : _all(&all) { Look(); }

        T* operator*() const { return _at; }
        Iterator& operator++() {
            const std::vector<T*>& all = *_all;
            const auto placeOf = [&](T* member) {
                return static_cast<size_t>(std::find(all.begin(), all.end(), member) - all.begin());
            };
            const bool isAsBefore = all.size() == _size && all[_index] == _at;
            if (isAsBefore) {
                ++_index;
            } else if (const size_t next = placeOf(_next); next < all.size()) {
                _index = next;
            } else if (const size_t own = placeOf(_at); own < all.size() && own >= _index) {
                _index = own + 1;
            } else if (!_next) {  // it was the last one
                _index = all.size();
            }  // else both have left, and the one after them has taken the place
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
            _next = _index + 1 < _size ? (*_all)[_index + 1] : nullptr;
        }

        const std::vector<T*>* _all = nullptr;
        size_t _index = 0, _size = 0;
        T* _at = nullptr;
        T* _next = nullptr;
    };

    explicit Members(const std::vector<T*>& all) : _all(&all) {}
    Iterator begin() const { return Iterator(*_all); }
    Iterator end() const { return {}; }
    size_t size() const { return _all->size(); }
    T* operator[](size_t index) const { return (*_all)[index]; }

private:
    const std::vector<T*>* _all;
};

}  // namespace engine
