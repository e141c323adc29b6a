// A function of one number, drawn by a designer with a few keys. In data a list of keys, each one of
//     [time, value]                the curve runs smoothly through it and never beyond its neighbours' values
//     [time, value, "corner"]      it runs straight towards the next key and from the last one
//     [time, value, in, out]       it arrives and leaves with these slopes
#pragma once

#include <initializer_list>
#include <vector>

#include "engine/core/data.h"

namespace engine {

class Curve {
public:
    struct Key {
        float time = 0, value = 0;
        float in = 0, out = 0;  // slopes
    };

    Curve() : Curve{{0, 0}, {1, 1}} {}                      // the straight line
    Curve(std::initializer_list<std::pair<float, float>>);  // smooth through these times and values
    explicit Curve(std::vector<Key> keys);
    static Curve Constant(float value) { return Curve{{0, value}}; }

    float Evaluate(float time) const;  // before the first and after the last key: their values
    const std::vector<Key>& Keys() const { return _keys; }

private:
    std::vector<Key> _keys;  // by time; at least one
};

void ReadValue(const Data& data, Curve& value);

}  // namespace engine
