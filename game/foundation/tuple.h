// Two, three or four values together, each under two names: First is X, Second is Y and so on.
#pragma once

#include "engine/core/designed.h"
#include "engine/core/scene_object.h"

namespace game {

// Declared but not defined, so a Tuple of one value or of five does not compile; the
// specialisations below cover two, three and four.
template <class... T>
class Tuple;

// The larger tuples derive from this one, so it holds their first two values as well. Both names
// of a value share one field: after SetX(5), First() gives 5 too.
template <class T1, class T2>
class Tuple<T1, T2> {
public:
    Tuple() = default;
    // The values come by copy and are moved on, so handing over a temporary string or vector
    // copies no contents.
    Tuple(T1 first, T2 second) : _first(std::move(first)), _second(std::move(second)) {}

    // A reference into the tuple: it shows later changes and must not be kept longer than the
    // tuple lives.
    const T1& First() const { return _first; }
    const T1& X() const { return _first; }
    const T2& Second() const { return _second; }
    const T2& Y() const { return _second; }
    void SetFirst(T1 first) { _first = std::move(first); }
    void SetX(T1 first) { _first = std::move(first); }
    void SetSecond(T2 second) { _second = std::move(second); }
    void SetY(T2 second) { _second = std::move(second); }

private:
    // The braces make a number zero and a pointer null in a tuple made without values.
    T1 _first{};
    T2 _second{};
};

// Adds the third value to an inherited pair. Copying it into a plain Tuple<T1, T2> keeps the first
// two and drops the third.
template <class T1, class T2, class T3>
class Tuple<T1, T2, T3> : public Tuple<T1, T2> {
public:
    Tuple() = default;
    Tuple(T1 first, T2 second, T3 third)
        : Tuple<T1, T2>(std::move(first), std::move(second)), _third(std::move(third)) {}

    const T3& Third() const { return _third; }
    const T3& Z() const { return _third; }
    void SetThird(T3 third) { _third = std::move(third); }
    void SetZ(T3 third) { _third = std::move(third); }

private:
    // Private like the first two, so the tuple of four reaches it through Third and SetThird.
    T3 _third{};
};

template <class T1, class T2, class T3, class T4>
class Tuple<T1, T2, T3, T4> : public Tuple<T1, T2, T3> {
public:
    Tuple() = default;
    Tuple(T1 first, T2 second, T3 third, T4 fourth)
        : Tuple<T1, T2, T3>(std::move(first), std::move(second), std::move(third)), _fourth(std::move(fourth)) {}

    const T4& Fourth() const { return _fourth; }
    const T4& W() const { return _fourth; }
    void SetFourth(T4 fourth) { _fourth = std::move(fourth); }
    void SetW(T4 fourth) { _fourth = std::move(fourth); }

private:
    T4 _fourth{};
};

// A number that designer data attaches to a scene object.
template <class N>
class GameObjectNumberPair {
    DESIGNED(GameObjectNumberPair, _gameObject, _number)
public:
    GameObjectNumberPair() = default;
    GameObjectNumberPair(engine::Ref<engine::SceneObject> gameObject, N number)
        : _gameObject(std::move(gameObject)), _number(number) {}

    const engine::Ref<engine::SceneObject>& GameObject() const { return _gameObject; }
    void SetGameObject(engine::Ref<engine::SceneObject> gameObject) { _gameObject = std::move(gameObject); }
    N Number() const { return _number; }
    void SetNumber(N number) { _number = number; }

private:
    engine::Ref<engine::SceneObject> _gameObject;
    // A pair made without values counts 0 instead of holding an undefined number.
    N _number = 0;
};
using GameObjectFloatPair = GameObjectNumberPair<float>;
using GameObjectIntPair = GameObjectNumberPair<int>;

}  // namespace game
