/*
 * A float is formatted as a float, so 0.1f gives "0.1" and not the longer digits of its double
 * value.
 */
#include "game/foundation/extensions/text_of.h"

#include <charconv>
#include <cmath>

namespace game {

template <class Number>
static std::string ShortestText(Number number) {
    const Number size = std::abs(number);
    // Sizes from 0.00001 to just below 1e15 are written out; beyond them 1e20 gives "1e+20".
    const bool isPlain = size == 0 || (size >= Number(1e-5) && size < Number(1e15));
    char text[64];
    const auto end = std::to_chars(text, text + sizeof text, number,
                                   isPlain ? std::chars_format::fixed : std::chars_format::general);
    return std::string(text, end.ptr);
}
std::string TextOfNumber(double number) {
    return ShortestText(number);
}
std::string TextOfNumber(float number) {
    return ShortestText(number);
}

}  // namespace game
