// A hash map that is walked in the order in which its keys came. The standard library's go by the hash, on which
// neither what people see nor what two devices do may depend.
#pragma once

#include <cstddef>
#include <cstdint>
#include <list>
#include <unordered_map>

namespace game {

template <class Key, class Value, class Hash = std::hash<Key>>
class OrderedMap {
public:
    using key_type = Key;
    using mapped_type = Value;
    using value_type = std::pair<const Key, Value>;
    using Entries = std::list<value_type>;
    using iterator = typename Entries::iterator;
    using const_iterator = typename Entries::const_iterator;

    OrderedMap() = default;
    OrderedMap(const OrderedMap& other) {
        for (const auto& [key, value] : other) emplace(key, value);
    }
    OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept {
        Swap(other);
        return *this;
    }

    // A value stays where it is until its key is erased.
    iterator find(const Key& key) {
        const auto found = _places.find(key);
        return found == _places.end() ? _entries.end() : found->second;
    }
    const_iterator find(const Key& key) const { return const_cast<OrderedMap*>(this)->find(key); }
    bool contains(const Key& key) const { return _places.contains(key); }
    std::pair<iterator, bool> emplace(const Key& key, Value value) {  // changes nothing when the key is there
        const auto [place, isNew] = _places.try_emplace(key, _entries.end());
        if (isNew) {
            place->second = _entries.emplace(_entries.end(), key, std::move(value));
            ++_version;
        }
        return {place->second, isNew};
    }
    size_t erase(const Key& key) {
        const auto found = _places.find(key);
        if (found == _places.end()) return 0;
        _entries.erase(found->second);
        _places.erase(found);
        ++_version;
        return 1;
    }
    void clear() {
        _entries.clear();
        _places.clear();
        ++_version;
    }

    size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }
    iterator begin() { return _entries.begin(); }
    iterator end() { return _entries.end(); }
    const_iterator begin() const { return _entries.begin(); }
    const_iterator end() const { return _entries.end(); }

    // Changes whenever a key comes or goes, for walks that must notice.
    uint64_t Version() const { return _version; }

private:
    void Swap(OrderedMap& other) {
        _entries.swap(other._entries);
        _places.swap(other._places);
        ++_version;
        ++other._version;
    }

    Entries _entries;
    std::unordered_map<Key, iterator, Hash> _places;
    uint64_t _version = 0;
};

}  // namespace game
