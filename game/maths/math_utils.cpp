/*
 * Wraps whole numbers, bends an interpolation, rounds to multiples and splits a list index into
 * column and row. Rounding goes through a float quotient.
 */
#include "game/maths/math_utils.h"

#include "game/foundation/containers/indices.h"

namespace game::MathUtils {

int Wrap(int value, int lowerBound, int upperBound) {
    // The 1 counts the upper bound in: 7 in 1 to 6 is 6 above, wraps to 0 and gives 1. 64 bits
    // keep wide bounds from overflowing.
    const size_t above = WrappedIndex(int64_t{value} - lowerBound, int64_t{upperBound} - lowerBound + 1);
    return static_cast<int>(lowerBound + static_cast<int64_t>(above));
}

int WrapIndex(int value, int numElements) {
    return static_cast<int>(WrappedIndex(value, numElements));
}

float PowerLerp(float a, float b, float t, float midpointValue) {
    // Solves 0.5^exponent = the midpoint's share: 2.5 between 0 and 10 gives exponent 2. The
    // midpoint must lie strictly between a and b.
    return ExponentialLerp(a, b, t, std::log((midpointValue - a) / (b - a)) / std::log(0.5f));
}

static float Quotient(int value, int interval) {
    return static_cast<float>(value) / static_cast<float>(interval);
}
int RoundToNearest(int value, int interval) {
    return engine::RoundToInt(std::nearbyint(Quotient(value, interval)) * static_cast<float>(interval));
}
int FloorToNearest(int value, int interval) {
    // Goes down for negatives too: -3 by 2 gives -4.
    return engine::RoundToInt(std::floor(Quotient(value, interval)) * static_cast<float>(interval));
}
int CeilToNearest(int value, int interval) {
    return engine::RoundToInt(std::ceil(Quotient(value, interval)) * static_cast<float>(interval));
}

static int Positive(int width) {  // a division by zero would end the program
    if (width <= 0) throw engine::ArgumentOutOfRangeError("width");
    return width;
}
int Get2DArrayXIndex(int index, int width) {
    // At width 4, index 6 is column 2 of row 1.
    return index % Positive(width);
}
int Get2DArrayYIndex(int index, int width) {
    return index / Positive(width);
}

}  // namespace game::MathUtils
