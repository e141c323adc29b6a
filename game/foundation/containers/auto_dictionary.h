// A map that makes the value of a missing key when it is read, for counting and gathering by key. Its own class beside
// std::unordered_map for its order, that of the keys' coming, and because it notices a change during a walk.
#pragma once

#include <span>

#include "game/foundation/containers/enumerator.h"
#include "game/foundation/containers/ordered_map.h"

namespace game {

template <class Key, class Value>
class AutoDictionary {
public:
    using Pair = std::pair<Key, Value>;

    Value& operator[](const Key& key) {  // also to write
        const auto found = _dictionary.find(key);
        return found == _dictionary.end() ? _dictionary.emplace(key, Value()).first->second : found->second;
    }
    bool TryGetValue(const Key& key, Value& value) const {  // adds nothing
        const auto found = _dictionary.find(key);
        value = found == _dictionary.end() ? Value() : found->second;
        return found != _dictionary.end();
    }
    bool ContainsKey(const Key& key) const { return _dictionary.contains(key); }
    bool Contains(const Pair& item) const {
        const auto found = _dictionary.find(item.first);
        return found != _dictionary.end() && item.second == found->second;
    }

    int Count() const { return static_cast<int>(_dictionary.size()); }
    bool IsReadOnly() const { return false; }
    void Add(const Key& key, Value value) {
        if (!_dictionary.emplace(key, std::move(value)).second)
            throw engine::ArgumentError("An item with the same key has already been added.", "key");
    }
    void Add(const Pair& item) { Add(item.first, item.second); }
    bool Remove(const Key& key) { return _dictionary.erase(key) > 0; }
    bool Remove(const Pair& item) { return Remove(item.first); }  // whatever its value
    void Clear() { _dictionary.clear(); }

    // Pairs that do not fit are left out.
    void CopyTo(std::span<Pair> array, int arrayIndex) const {
        for (const auto& [key, value] : _dictionary) {
            if (arrayIndex < 0 || static_cast<size_t>(arrayIndex) >= array.size())
                throw engine::IndexOutOfRangeError("The array has no place " + std::to_string(arrayIndex));
            array[static_cast<size_t>(arrayIndex++)] = Pair(key, value);
            if (static_cast<size_t>(arrayIndex) == array.size()) return;
        }
    }

    Enumerator<Pair> GetEnumerator() const {
        const uint64_t version = _dictionary.Version();
        for (const auto& [key, value] : _dictionary) {
            co_yield Pair(key, value);
            CheckUnchanged(version, _dictionary.Version());
        }
    }
    auto begin() const { return GetEnumerator().begin(); }
    auto end() const { return std::default_sentinel; }
    Enumerator<Key> Keys() const {
        for (const Pair& pair : *this) co_yield pair.first;
    }
    Enumerator<Value> Values() const {
        for (const Pair& pair : *this) co_yield pair.second;
    }

private:
    OrderedMap<Key, Value> _dictionary;
};

}  // namespace game
