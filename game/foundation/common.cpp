/*
 * Builds a text from a pattern in one pass: plain characters are copied, doubled braces become
 * single ones, and a number in braces is replaced by the value at that index.
 */
#include "game/foundation/common.h"

#include <charconv>

namespace game {

std::string Common::Fill(const std::string& format, const std::vector<std::string>& values) {
    std::string text;
    for (size_t i = 0; i < format.size(); ++i) {
        const char c = format[i];
        if (c != '{' && c != '}') {
            text += c;
            continue;
        }
        // "{{0}}" becomes "{0}" and takes no value.
        if (i + 1 < format.size() && format[i + 1] == c) {
            text += c;
            ++i;
            continue;
        }
        size_t index = values.size();
        const char* const end = format.data() + format.size();
        const auto number = std::from_chars(format.data() + i + 1, end, index);
        // The test for the end must come before the character there is read.
        if (c == '}' || number.ec != std::errc() || number.ptr == end || *number.ptr != '}' || index >= values.size())
            throw engine::FormatError("Not a format for " + std::to_string(values.size()) + " values: " + format);
        text += values[index];
        // Now at the closing brace, which the loop's own step passes.
        i = static_cast<size_t>(number.ptr - format.data());
    }
    return text;
}

}  // namespace game
