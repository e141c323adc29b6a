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

#include "engine/core/ref.h"
#include "game/foundation/containers/enumerator.h"
#include "game/foundation/containers/ordered_map.h"

namespace game {

template <class T, class... Interfaces>
class TypeInstanceCollection {
public:
    using Item = engine::Ref<T>;

    void Add(const Item& item) {
        for (const std::type_index type : FilingTypes(item)) {
            Items& items = _lists.emplace(type, {}).first->second;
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
            const auto list = _lists.find(type);
            if (list == _lists.end()) continue;
            Items& items = list->second;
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
        for (auto& [type, items] : _lists) items.clear();
        ++_version;
    }

    // With child types: what is filed under any class whose things are an E. Classes come in the order of their first
    // filing.
    template <class E>
    int GetCount(bool includeChildTypes) const {
        int count = 0;
        Visit<E>(includeChildTypes, [&](const Item&) { return ++count, true; });
        return count;
    }
    template <class E>
    bool HasAnyInstances(bool includeChildTypes) const {
        return GetFirstInstance<E>(includeChildTypes) != nullptr;
    }
    template <class E>
    E* GetFirstInstance(bool includeChildTypes) const {  // none when there is none
        E* first = nullptr;
        Visit<E>(includeChildTypes, [&](const Item& item) { return first = As<E>(item), false; });
        return first;
    }
    template <class E>
    std::vector<engine::Ref<E>> GetInstances(bool includeChildTypes) const {
        std::vector<engine::Ref<E>> instances;
        Visit<E>(includeChildTypes, [&](const Item& item) { return instances.push_back(As<E>(item)), true; });
        return instances;
    }

    // The same without a copy. More may be filed meanwhile under classes that are there; a class that comes or goes
    // ends the walk with an error.
    template <class E>
    Enumerator<engine::Ref<E>> GetEnumerator(bool includeChildTypes) const {
        const uint64_t version = _version;
        for (auto list = _lists.begin(); list != _lists.end(); ++list) {
            if (!IsAskedFor<E>(list->first, list->second, includeChildTypes)) continue;
            for (size_t i = 0; i < list->second.size(); ++i)
                if (list->second[i]) co_yield As<E>(list->second[i]);
            if (!includeChildTypes) co_return;
            CheckUnchanged(version, _version);
        }
    }
    Enumerator<Item> GetEnumerator() const {
        const uint64_t version = _version;
        for (auto list = _lists.begin(); list != _lists.end(); ++list) {
            for (size_t i = 0; i < list->second.size(); ++i)
                if (list->second[i]) co_yield list->second[i];
            CheckUnchanged(version, _version);
        }
    }
    auto begin() const { return GetEnumerator().begin(); }
    auto end() const { return std::default_sentinel; }

private:
    using Items = std::vector<Item>;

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

    template <class E>
    static E* As(const Item& item) {
        if constexpr (std::is_same_v<E, T>)
            return item.Get();
        else
            return dynamic_cast<E*>(item.Get());
    }

    template <class E>
    static bool IsAskedFor(std::type_index type, const Items& items, bool includeChildTypes) {
        if (type == typeid(E)) return true;
        if (!includeChildTypes) return false;
        if constexpr (sizeof...(Interfaces) == 0) {  // all of one list are of one class, so any of them can tell
            const auto alive = std::find_if(items.begin(), items.end(), [](const Item& item) { return bool(item); });
            return alive != items.end() && As<E>(*alive);
        } else {
            return ((type == typeid(Interfaces) && std::is_base_of_v<E, Interfaces>) || ...);
        }
    }

    template <class E, class Call>
    void Visit(bool includeChildTypes, Call&& call) const {  // until it answers false
        for (const auto& [type, items] : _lists) {
            if (!IsAskedFor<E>(type, items, includeChildTypes)) continue;
            for (const Item& item : items)
                if (item && !call(item)) return;
            if (!includeChildTypes) return;
        }
    }

    OrderedMap<std::type_index, Items> _lists;  // an empty one keeps its memory for the next
    uint64_t _version = 0;                      // changes when a class comes or goes
};

}  // namespace game
