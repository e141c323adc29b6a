#include "game/maths/math_utils.h"

namespace game::MathUtils {

// A division by zero would end the program, and an empty list of sounds could ask for one.
static int64_t Positive(int64_t number, const char* name) {
    if (number <= 0) throw engine::ArgumentOutOfRangeError(name);
    return number;
}

int Wrap(int value, int lowerBound, int upperBound) {
    const int64_t range = Positive(static_cast<int64_t>(upperBound) - lowerBound + 1, "upperBound");
    const int64_t above = (static_cast<int64_t>(value) - lowerBound) % range;
    return static_cast<int>(lowerBound + (above < 0 ? above + range : above));
}

int WrapIndex(int value, int numElements) {
    return Wrap(value, 0, static_cast<int>(Positive(numElements, "numElements")) - 1);
}

float PowerLerp(float a, float b, float t, float midpointValue) {
    return ExponentialLerp(a, b, t, std::log((midpointValue - a) / (b - a)) / std::log(0.5f));
}

static float Quotient(int value, int interval) {
    return static_cast<float>(value) / static_cast<float>(interval);
}
int RoundToNearest(int value, int interval) {
    return engine::RoundToInt(std::nearbyint(Quotient(value, interval)) * static_cast<float>(interval));
}
int FloorToNearest(int value, int interval) {
    return engine::RoundToInt(std::floor(Quotient(value, interval)) * static_cast<float>(interval));
}
int CeilToNearest(int value, int interval) {
    return engine::RoundToInt(std::ceil(Quotient(value, interval)) * static_cast<float>(interval));
}

int Get2DArrayXIndex(int index, int width) {
    return static_cast<int>(index % Positive(width, "width"));
}
int Get2DArrayYIndex(int index, int width) {
    return static_cast<int>(index / Positive(width, "width"));
}

}  // namespace game::MathUtils
