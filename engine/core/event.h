// A list of listeners. One that belongs to a destroyed object is passed over, so nobody has to remove itself.
#pragma once

#include <cstring>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/object.h"

namespace engine {

// A function that can be told from another: two are equal when owner and key are. The key of a member operation is the
// operation itself; a callback made without owner or key equals only its own copies.
template <class... A>
class Callback {
public:
    Callback() = default;
    Callback(std::function<void(A...)> call) : _call(std::move(call)), _key(UniqueKey()) {}
    Callback(Object* owner, std::function<void(A...)> call, std::string key = UniqueKey())
        : _owner(owner), _owned(owner != nullptr), _call(std::move(call)), _key(std::move(key)) {}
    template <class T>
    Callback(T* owner, void (T::*operation)(A...))
        : Callback(
              owner, [owner, operation](A... a) { (owner->*operation)(a...); },
              std::string(reinterpret_cast<const char*>(&operation), sizeof operation)) {}

    bool IsAlive() const { return _call && (!_owned || (_owner && !_owner->IsDying())); }
    const Ref<Object>& Owner() const { return _owner; }
    void operator()(A... a) const { _call(a...); }
    bool operator==(const Callback& other) const {
        return _key == other._key && _owned == other._owned && _owner == other._owner;
    }

private:
    static std::string UniqueKey() {
        static uint64_t last = 0;
        ++last;
        return std::string(reinterpret_cast<const char*>(&last), sizeof last) + "#";
    }

    Ref<Object> _owner;
    bool _owned = false;
    std::function<void(A...)> _call;
    std::string _key;
};

template <class... A>
class Event {
public:
    using Listener = Callback<A...>;

    void Add(Listener listener) {
        auto changed = std::make_shared<List>();
        for (const Listener& old : *_listeners)
            if (old.IsAlive()) changed->push_back(old);
        changed->push_back(std::move(listener));
        _listeners = std::move(changed);
    }
    template <class T>
    void Add(T* owner, void (T::*operation)(A...)) {
        Add(Listener(owner, operation));
    }
    void Add(Object* owner, std::function<void(A...)> call) { Add(Listener(owner, std::move(call))); }

    // The last equal one, when there is any.
    void Remove(const Listener& listener) {
        auto changed = std::make_shared<List>(*_listeners);
        for (size_t i = changed->size(); i-- > 0;)
            if ((*changed)[i] == listener) {
                changed->erase(changed->begin() + static_cast<std::ptrdiff_t>(i));
                break;
            }
        _listeners = std::move(changed);
    }
    template <class T>
    void Remove(T* owner, void (T::*operation)(A...)) {
        Remove(Listener(owner, operation));
    }
    void Clear() { _listeners = std::make_shared<List>(); }
    size_t Count() const { return _listeners->size(); }

    // In order of adding, those that were there at the start. What one throws leaves the event and skips the rest.
    void Raise(A... a) const {
        const std::shared_ptr<const List> listeners = _listeners;
        for (const Listener& listener : *listeners)
            if (listener.IsAlive()) listener(a...);
    }

private:
    using List = std::vector<Listener>;
    std::shared_ptr<const List> _listeners = std::make_shared<List>();
};

}  // namespace engine
