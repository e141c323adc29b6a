// Keeps things filed by their class, so that those of one class, or of it and all below it, are at hand:
//
//   TypeInstanceCollection<SoundInstance> idle;
//   idle.Add(sound);
//   EffectSoundInstance* free = idle.GetFirstInstance<EffectSoundInstance>(/*includeChildTypes*/ true);
//
// What is destroyed is passed over by every question. Where T is an interface, things are filed by interface instead:
// name T and those that extend it, as in TypeInstanceCollection<IUsable, IUsable, IWeapon>. Who implements two of them
// is filed, and counted, twice.
#pragma once

#include <algorithm>
#include <array>
#include <typeindex>
#include <vector>

#include "engine/core/type.h"
#include "game/foundation/containers/enumerator.h"

namespace game {

template <class T, class... Interfaces>
class TypeInstanceCollection {
public:
    using Item = engine::Ref<T>;

    void Add(const Item& item) {
        for (const std::type_index type : FilingTypes(item)) {
            Items& items = ListOf(type);
            if (items.empty()) ++_version;
            items.push_back(item);
        }
    }
    template <class Range>
    void AddRange(const Range& items) {
        for (const auto& item : items) Add(item);
    }
    bool Remove(const Item& item) {  // one filing of it
        bool removed = false;
        for (const std::type_index type : FilingTypes(item)) {
            Items& items = ListOf(type);
            const auto found = std::find(items.begin(), items.end(), item);
            if (found == items.end()) continue;
            items.erase(found);
            if (items.empty()) ++_version;
            removed = true;
        }
        return removed;
    }
    template <class Range>
    void RemoveRange(const Range& items) {
        for (const auto& item : items) Remove(item);
    }
    void Clear() {
        for (Filed& filed : _lists) filed.items.clear();
        ++_version;
    }

    // With child types: what is filed under any class whose things are an E. Classes come in the order of their first
    // filing.
    template <class E>
    int GetCount(bool includeChildTypes) const {
        std::ptrdiff_t count = 0;
        for (const Filed& filed : _lists)
            if (IsAskedFor<E>(filed, includeChildTypes))
                count += std::count_if(filed.items.begin(), filed.items.end(), IsAlive);
        return static_cast<int>(count);
    }
    template <class E>
    bool HasAnyInstances(bool includeChildTypes) const {
        return GetFirstInstance<E>(includeChildTypes) != nullptr;
    }
    template <class E>
    E* GetFirstInstance(bool includeChildTypes) const {  // none when there is none
        for (const Filed& filed : _lists)
            if (IsAskedFor<E>(filed, includeChildTypes))
                for (const Item& item : filed.items)
                    if (item) return As<E>(item);
        return nullptr;
    }
    template <class E>
    std::vector<engine::Ref<E>> GetInstances(bool includeChildTypes) const {
        std::vector<engine::Ref<E>> instances;
        for (const Filed& filed : _lists)
            if (IsAskedFor<E>(filed, includeChildTypes))
                for (const Item& item : filed.items)
                    if (item) instances.push_back(As<E>(item));
        return instances;
    }

    // The same without a copy. More may be filed meanwhile under classes that are there; a class that comes or goes
    // ends the walk with an error.
    template <class E>
    Enumerator<engine::Ref<E>> GetEnumerator(bool includeChildTypes) const {
        const uint64_t version = _version;
        for (size_t list = 0; list < _lists.size(); ++list) {
            if (!IsAskedFor<E>(_lists[list], includeChildTypes)) continue;
            for (size_t i = 0; i < _lists[list].items.size(); ++i)
                if (const Item item = _lists[list].items[i]) co_yield As<E>(item);
            if (!includeChildTypes) co_return;
            CheckUnchanged(version, _version);
        }
    }
    Enumerator<Item> GetEnumerator() const {
        const uint64_t version = _version;
        for (size_t list = 0; list < _lists.size(); ++list) {
            for (size_t i = 0; i < _lists[list].items.size(); ++i)
                if (const Item item = _lists[list].items[i]) co_yield item;
            CheckUnchanged(version, _version);
        }
    }
    auto begin() const { return GetEnumerator().begin(); }
    auto end() const { return std::default_sentinel; }

private:
    using Items = std::vector<Item>;
    struct Filed {
        std::type_index type;
        Items items;
    };

    Items& ListOf(std::type_index type) {
        for (Filed& filed : _lists)
            if (filed.type == type) return filed.items;
        return _lists.emplace_back(Filed{type, {}}).items;
    }

    static auto FilingTypes(const Item& item) {  // throws for nothing
        const std::type_index own = typeid(*item);
        if constexpr (sizeof...(Interfaces) == 0) {
            return std::array{own};
        } else {
            std::vector<std::type_index> types;
            ((dynamic_cast<Interfaces*>(item.Get()) ? types.push_back(typeid(Interfaces)) : void()), ...);
            return types;
        }
    }

    static bool IsAlive(const Item& item) { return static_cast<bool>(item); }
    template <class E>
    static E* As(const Item& item) {
        if constexpr (std::is_same_v<E, T>)
            return item.Get();
        else if constexpr (std::is_base_of_v<engine::Object, T>)
            return engine::Type::Cast<E>(item.Get());
        else
            return dynamic_cast<E*>(item.Get());
    }

    template <class E>
    static bool IsAskedFor(const Filed& filed, bool includeChildTypes) {
        if (filed.type == typeid(E)) return true;
        if (!includeChildTypes) return false;
        if constexpr (sizeof...(Interfaces) == 0) {  // all of one list are of one class, so any of them can tell
            const auto alive = std::find_if(filed.items.begin(), filed.items.end(), IsAlive);
            return alive != filed.items.end() && As<E>(*alive);
        } else {
            return ((filed.type == typeid(Interfaces) && std::is_base_of_v<E, Interfaces>) || ...);
        }
    }

    std::vector<Filed> _lists;  // there are few classes; an empty list keeps its memory for the next thing
    uint64_t _version = 0;      // changes when a class comes or goes
};

}  // namespace game
