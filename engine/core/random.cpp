/*
 * A xor-shift generator with one state for the whole program. Each draw advances it by one step
 * through Next(), so the number of draws made so far decides what comes next.
 */
#include "engine/core/random.h"

namespace engine {

static Random::State state = {0x9E3779B9u, 0x243F6A88u, 0xB7E15162u, 0x6A09E667u};

const Random::State& Random::GetState() {
    return state;
}

void Random::SetState(const State& next) {
    state = next;
    if ((state[0] | state[1] | state[2] | state[3]) == 0) state[0] = 1;  // the one state that never changes
}

void Random::Seed(int32_t seed) {
    uint32_t x = static_cast<uint32_t>(seed);
    for (uint32_t& word : state) {  // neighbouring seeds must not begin alike
        x += 0x9E3779B9u;
        uint32_t z = x;
        z = (z ^ z >> 16) * 0x85EBCA6Bu;
        z = (z ^ z >> 13) * 0xC2B2AE35u;
        word = z ^ z >> 16;
    }
    SetState(state);
}

uint32_t Random::Next() {
    uint32_t t = state[0] ^ state[0] << 11;
    state[0] = state[1];
    state[1] = state[2];
    state[2] = state[3];
    state[3] ^= state[3] >> 19 ^ t ^ t >> 8;
    return state[3];
}

float Random::Unit() {
    // The upper 23 bits give 0 to 8388607, which a float holds exactly, so the largest draw is
    // exactly 1.
    return static_cast<float>(Next() >> 9) / 8388607.0f;
}

int Random::Range(int min, int max) {
    // In 64 bits, since max - min can overflow an int.
    const int64_t span = static_cast<int64_t>(max) - min;
    if (span == 0) return min;
    const uint64_t size = static_cast<uint64_t>(span < 0 ? -span : span);
    // The upper half of the product lies in 0 to size - 1: size 6 and a draw of 0x80000000 give 3.
    const int64_t offset = static_cast<int64_t>(Next() * size >> 32);
    return static_cast<int>(span < 0 ? min - offset : min + offset);
}

float Random::Range(float min, float max) {
    const float drawn = min + (max - min) * Unit();
    return min <= max ? Clamp(drawn, min, max) : Clamp(drawn, max, min);  // rounding can lead past the end
}

Vec3 Random::OnUnitSphere() {
    const float z = Range(-1.0f, 1.0f);
    const float angle = Range(0.0f, 2 * Pi);
    const float r = std::sqrt(std::max(0.0f, 1 - z * z));
    return {r * std::cos(angle), r * std::sin(angle), z};
}

Vec3 Random::InsideUnitBall() {
    const Vec3 direction = OnUnitSphere();
    // Volume grows with the cube of the radius; without the root, points would crowd at the
    // centre.
    return direction * std::cbrt(Unit());
}

Vec2 Random::InsideUnitDisc() {
    const float angle = Range(0.0f, 2 * Pi);
    const float r = std::sqrt(Unit());
    return {r * std::cos(angle), r * std::sin(angle)};
}

}  // namespace engine
