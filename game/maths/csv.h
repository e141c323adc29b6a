// Lines of values with commas between them. A value with a comma or a quote stands in quotes, its own quotes doubled.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/foundation/extensions/text_of.h"

namespace game::CSV {

using Field = std::optional<std::string>;  // nothing for an empty one

std::vector<Field> ParseLine(const std::string& line);                  // a comma at the end begins no further field
std::vector<Field> ParseLine(const std::string& line, int numColumns);  // exactly so many; further ones are logged

std::string CreateLine(const std::vector<std::string>& fields);  // line breaks in a value would end the line
template <class Value>
std::string CreateLine(const std::vector<Value>& fields) {  // what ParseLine gave back, too
    std::vector<std::string> texts;
    for (const Value& field : fields) texts.push_back(TextOf(field));
    return CreateLine(texts);
}
template <class... Values>
std::string CreateLine(const Values&... values) {
    return CreateLine(std::vector<std::string>{TextOf(values)...});
}

}  // namespace game::CSV
