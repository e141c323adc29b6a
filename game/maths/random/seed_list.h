// Random numbers that are drawn when they are first asked for and stay the same from then on.
#pragma once

#include <vector>

#include "engine/core/random.h"
#include "game/foundation/containers/indices.h"

namespace game {

// Keeps its numbers in one vector without gaps: asking for an index first draws all the missing
// ones before it, so index 3 of an empty list costs four draws from the shared generator. A number
// stays until it is overwritten through the reference, randomized or cut off.
class SeedList {
public:
    explicit SeedList(float seedRange) : _seedRange(seedRange) {}  // each from 0 to this

    float GetValue(int index) { return (*this)[index]; }
    // The reference holds only until the list next grows.
    float& operator[](int index) {
        if (index < 0) throw engine::ArgumentOutOfRangeError("index");
        EnsureCount(index + 1);
        return _seeds[static_cast<size_t>(index)];
    }
    int Count() const { return static_cast<int>(_seeds.size()); }
    void SetCount(int count) {
        if (count < 0) throw engine::ArgumentOutOfRangeError("count");
        // Numbers cut off here are gone; growing again draws new ones.
        if (count < Count()) _seeds.resize(static_cast<size_t>(count));
        EnsureCount(count);
    }
    void EnsureCount(int count) {
        while (Count() < count) _seeds.push_back(engine::Random::Unit() * _seedRange);
    }
    void Randomize() {
        for (float& seed : _seeds) seed = engine::Random::Unit() * _seedRange;
    }
    void Clear() { _seeds.clear(); }
    void CopyTo(std::span<float> array, int arrayIndex) const { CopyElements(_seeds, array, arrayIndex); }
    static bool IsReadOnly() { return false; }
    auto begin() const { return _seeds.begin(); }
    auto end() const { return _seeds.end(); }

private:
    std::vector<float> _seeds;
    float _seedRange;
};

}  // namespace game
