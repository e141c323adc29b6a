/*
 * Puts commas, line breaks and indents around the values of a JSON text. Every value and name
 * passes through Put, which decides from two flags and the depth what must come before it.
 */
#include "engine/assets/json_writer.h"

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

namespace engine {

void JsonWriter::NewLine() {
    _text += '\n';
    _text.append(static_cast<size_t>(_depth) * 4, ' ');
}

void JsonWriter::Put(std::string_view value) {
    if (!_isAfterName && _depth > 0) {
        if (!_isFirst) _text += ',';
        NewLine();
    }
    _text += value;
    _isFirst = _isAfterName = false;
}

void JsonWriter::Begin(char bracket) {
    Put(std::string_view(&bracket, 1));
    ++_depth;
    _isFirst = true;
}

void JsonWriter::End(char bracket) {
    --_depth;
    // An empty record or list still has `_isFirst` set and closes at once, as {}.
    if (!_isFirst) NewLine();
    _text += bracket;
    _isFirst = false;
}

void JsonWriter::Member(std::string_view name) {
    Write(std::string(name));
    _text += ": ";
    _isAfterName = true;
}

void JsonWriter::Write(const std::string& value) {
    constexpr auto replaceBadLetters = nlohmann::json::error_handler_t::replace;
    // The library adds quotes and escapes. Bytes that are not valid UTF-8 are replaced, where its
    // default would throw.
    Put(nlohmann::json(value).dump(-1, ' ', false, replaceBadLetters));
}

void JsonWriter::Write(double value) {
    char digits[32];
    if (!std::isfinite(value)) value = 0;
    Put(std::string_view(digits, std::to_chars(digits, std::end(digits), value).ptr));
}

void JsonWriter::Write(float value) {
    // One place is kept free for the zero that strtod needs.
    char digits[32];
    if (!std::isfinite(value)) value = 0;
    *std::to_chars(digits, std::end(digits) - 1, value).ptr = 0;
    // Readers go through a double, and rounding twice can miss the number by a hair: then it needs all its digits.
    if (static_cast<float>(std::strtod(digits, nullptr)) == value)
        Put(digits);
    else
        Write(static_cast<double>(value));
}

}  // namespace engine
