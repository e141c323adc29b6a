// The one generator of chance. Written by hand, since every device must draw the same numbers from the same state; the
// order of draws is part of behaviour, so no two draws stand in one list of arguments.
#pragma once

#include <array>
#include <cstdint>

#include "engine/core/maths.h"

namespace engine {

class Random {
public:
    using State = std::array<uint32_t, 4>;  // xor-shift, 128 bits
    static const State& GetState();
    static void SetState(const State& state);
    static void Seed(int32_t seed);

    static float Unit();                       // 0 to 1, both possible
    static int Range(int min, int max);        // min to max - 1; min when they are equal; above max when reversed
    static float Range(float min, float max);  // both ends possible
    static Vec3 InsideUnitBall();              // three draws
    static Vec3 OnUnitSphere();                // two draws
    static Vec2 InsideUnitDisc();              // two draws

private:
    static uint32_t Next();
};

}  // namespace engine
