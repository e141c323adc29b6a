// Ref<T>: the one way to hold on to a scene object, a component or an asset. It is empty once the thing is destroyed.
#pragma once

#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <utility>

namespace engine {

class Object;

// Outlives its object for as long as somebody refers to it. The program's references live on the main thread.
struct LifeLine {
    Object* object;
    uint32_t holders;
};

[[noreturn]] void ThrowEmptyReference(const char* typeName);
LifeLine* LifeLineOf(const Object* object);

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* thing) { Set(thing); }
    Ref(T& thing) { Set(&thing); }
    Ref(const Ref& other) : _thing(other._thing), _life(other._life) { Hold(); }
    Ref(Ref&& other) noexcept
        : _thing(std::exchange(other._thing, nullptr)), _life(std::exchange(other._life, nullptr)) {}
    template <class U>
    requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>) Ref(const Ref<U>& other) { Set(other.Get()); }
    ~Ref() { Release(); }

    Ref& operator=(Ref other) noexcept {
        std::swap(_thing, other._thing);
        std::swap(_life, other._life);
        return *this;
    }

    T* Get() const { return _life && _life->object ? _thing : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        T* const thing = Get();
        if (!thing) ThrowEmptyReference(__PRETTY_FUNCTION__);
        return *thing;
    }

    // Identity; an empty reference equals one to a destroyed thing.
    template <class U>
    friend bool operator==(const Ref& a, const Ref<U>& b) {
        return a.Get() == b.Get();
    }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a.Get(); }

private:
    void Set(T* thing) {
        if (!thing) return;
        // An interface is reached through the object that implements it.
        if constexpr (std::is_base_of_v<Object, std::remove_const_t<T>>)
            _life = LifeLineOf(thing);
        else
            _life = LifeLineOf(dynamic_cast<const Object*>(thing));
        if (_life) _thing = thing;
        Hold();
    }
    void Hold() {
        if (_life) ++_life->holders;
    }
    void Release() {
        if (_life && --_life->holders == 0 && !_life->object) delete _life;
    }

    T* _thing = nullptr;
    LifeLine* _life = nullptr;
};

}  // namespace engine
