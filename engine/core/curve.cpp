/*
 * Gives a value for a time by joining keys with cubic pieces that meet each key at its value and
 * slopes. Slopes are either given or worked out from the neighbouring keys by FindSlopes, before
 * anything is evaluated. Evaluate relies on at least one key and on keys in the order of time.
 */
#include "engine/core/curve.h"

#include <algorithm>
#include <cmath>

#include "engine/core/errors.h"

namespace engine {

namespace {

enum class Kind { Smooth, Corner, Given };  // how a key's slopes are found

// Two keys at the same time make a step; 0 stands in for its endless slope.
float SlopeBetween(const Curve::Key& a, const Curve::Key& b) {
    return b.time > a.time ? (b.value - a.value) / (b.time - a.time) : 0;
}

// Between neighbours on one side of it a key is a summit or a valley, and flat; elsewhere the harmonic mean of the two
// slopes is gentle enough that the curve never swings past a key (a volume stays above 0).
float SmoothSlope(const Curve::Key& before, const Curve::Key& key, const Curve::Key& after) {
    const float left = SlopeBetween(before, key), right = SlopeBetween(key, after);
    // Also keeps zero slopes out of the divisions below.
    if (left * right <= 0) return 0;
    const float leftTime = key.time - before.time, rightTime = after.time - key.time;
    // The weights allow for uneven spacing. Keys (0, 0), (1, 1), (3, 7) have slopes 1 and 3 and
    // weights 5 and 4: 9 / (5 / 1 + 4 / 3) is about 1.42, where the plain mean is 2.
    const float w1 = 2 * rightTime + leftTime, w2 = rightTime + 2 * leftTime;
    return (w1 + w2) / (w1 / left + w2 / right);
}

void FindSlopes(std::vector<Curve::Key>& keys, const std::vector<Kind>& kinds) {
    for (size_t i = 0; i < keys.size(); ++i) {
        if (kinds[i] == Kind::Given) continue;
        Curve::Key& key = keys[i];
        // The first and last keys are their own neighbours, which makes their outer slope 0.
        const Curve::Key& before = keys[i > 0 ? i - 1 : 0];
        const Curve::Key& after = keys[std::min(i + 1, keys.size() - 1)];
        key.in = SlopeBetween(before, key);
        key.out = SlopeBetween(key, after);
        if (kinds[i] == Kind::Smooth && i > 0 && i + 1 < keys.size())
            key.in = key.out = SmoothSlope(before, key, after);
    }
}

}  // namespace

Curve::Curve(std::initializer_list<std::pair<float, float>> points) {
    for (const auto& [time, value] : points) _keys.push_back({time, value});
    if (_keys.empty()) _keys.push_back({});
    FindSlopes(_keys, std::vector<Kind>(_keys.size(), Kind::Smooth));
}

Curve::Curve(std::vector<Key> keys) : _keys(std::move(keys)) {
    if (_keys.empty()) throw ArgumentError("A curve needs a key", "keys");
}

float Curve::Evaluate(float time) const {
    // Written as a negation so that a NaN time ends here too, instead of running past the keys
    // below.
    if (!(time > _keys.front().time)) return _keys.front().value;
    if (time >= _keys.back().time) return _keys.back().value;
    // Needs no bound, as time lies before the last key. Of keys at the same time the later one is
    // passed as well, so span is above 0.
    const Key* next = &_keys[1];
    while (next->time <= time) ++next;
    const Key& last = next[-1];
    const float span = next->time - last.time;
    const float t = (time - last.time) / span;
    const float u = 1 - t;
    // Slopes are per unit of time, hence the factor span. From (0, 0) to (2, 1) with both slopes
    // 0.5, time 0.5 gives t = 0.25 and 0.156 + 0.094 = 0.25, on the straight line.
    return last.value + (next->value - last.value) * t * t * (3 - 2 * t) + span * t * u * (u * last.out - t * next->in);
}

// Where the list is empty or a key has the wrong size, value keeps what it held before.
void ReadValue(const Data& data, Curve& value) {
    if (!data.ExpectList()) return;
    std::vector<Curve::Key> keys;
    std::vector<Kind> kinds;
    for (size_t i = 0; i < data.Size(); ++i) {
        const Data item = data.Item(i);
        const size_t size = item.IsList() ? item.Size() : 0;
        if (size < 2 || size > 4) {
            item.Complain("a key is [time, value], [time, value, \"corner\"] or [time, value, in, out]");
            return;
        }
        const auto number = [&](size_t at) { return item.Item(at).Float(0); };
        Curve::Key key;
        key.time = number(0);
        key.value = number(1);
        if (size == 4) {
            key.in = number(2);
            key.out = number(3);
        }
        if (size == 3 && item.Item(2).Text("") != "corner") item.Item(2).Complain("only \"corner\" can stand here");
        if (!keys.empty() && key.time < keys.back().time) item.Complain("the keys are not in the order of time");
        keys.push_back(key);
        kinds.push_back(size == 4 ? Kind::Given : size == 3 ? Kind::Corner : Kind::Smooth);
    }
    if (keys.empty()) {
        data.Complain("a curve needs a key");
        return;
    }
    FindSlopes(keys, kinds);
    value = Curve(std::move(keys));
}

}  // namespace engine
