// A static value that is as new for the next program, which may run in the same process, as every test's does:
//
//   inline static PerProgram<int> bossesDefeated;
//   inline static PerProgram<GameState> gameState;
//
// It is used like the plain value. Where a template must see the type of a number, write *bossesDefeated.
#pragma once

#include <type_traits>
#include <utility>

namespace engine {

class ProgramEnd {
public:
    using Call = void (*)(void* value);
    ProgramEnd(void* value, Call call) : _value(value), _call(call), _next(std::exchange(_first, this)) {}
    ProgramEnd(const ProgramEnd&) = delete;
    ProgramEnd& operator=(const ProgramEnd&) = delete;

private:
    friend class World;
    static void CallAll() {
        for (const ProgramEnd* one = _first; one; one = one->_next) one->_call(one->_value);
    }

    inline static constinit ProgramEnd* _first = nullptr;
    void* _value;
    Call _call;
    ProgramEnd* _next;
};

template <class T>
class PerProgram {  // a number, a flag, an enumeration or a pointer
public:
    PerProgram(T first = {}) : _first(first), _value(first) {}

    PerProgram& operator=(T value) {
        _value = value;
        return *this;
    }
    T& operator+=(T more) { return _value += more; }
    T& operator-=(T less) { return _value -= less; }
    operator T&() { return _value; }
    operator const T&() const { return _value; }
    T& operator*() { return _value; }

private:
    const T _first;
    T _value;
    ProgramEnd _end{this, [](void* self) {
                        PerProgram& me = *static_cast<PerProgram*>(self);
                        me._value = me._first;
                    }};
};

template <class T>
requires std::is_class_v<T>
class PerProgram<T> : public T {
public:
    PerProgram() = default;
    using T::operator=;

private:
    ProgramEnd _end{this, [](void* self) { static_cast<T&>(*static_cast<PerProgram*>(self)) = T(); }};
};

}  // namespace engine
