/*
 * Reads and writes single lines of comma-separated values. Split finds the commas outside quotes
 * and passes each raw piece to a callback, and ParseField trims and unquotes it. CreateLine goes
 * the other way and quotes only the values that need it. WithQuotes serves both directions,
 * halving doubled quotes or doubling single ones.
 */
#include "game/maths/csv.h"

#include <functional>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "game/foundation/extensions/string_extensions.h"

namespace game::CSV {

// Steps over a whole match at once, so four quotes become two when pairs are halved. `from` must
// not be empty, or the loop would not advance.
static std::string WithQuotes(std::string_view text, std::string_view from, std::string_view to) {
    std::string result;
    for (size_t i = 0; i < text.size();) {
        const bool isMatch = text.substr(i, from.size()) == from;
        result += isMatch ? to : text.substr(i, 1);
        i += isMatch ? from.size() : 1;
    }
    return result;
}

static Field ParseField(std::string_view text) {
    std::string field = StringExtensions::Trim(text);
    // Only an unquoted gap counts as nothing; a pair of quotes with nothing between gives an empty
    // string.
    if (field.empty()) return std::nullopt;
    if (field.front() == '"') {
        field.erase(0, 1);
        if (!field.empty() && field.back() == '"') field.pop_back();  // it may be missing in damaged text
    }
    return WithQuotes(field, "\"\"", "\"");
}

// Stops when `take` answers false.
static void Split(std::string_view line, const std::function<bool(std::string_view)>& take) {
    bool isOutside = true;
    size_t start = 0;
    for (size_t i = 0; i < line.size(); ++i) {
        // A doubled quote flips this twice and so changes nothing. In a,"b,c",d the comma after b
        // is inside, which leaves three fields.
        if (line[i] == '"') isOutside = !isOutside;
        if (line[i] == ',' && isOutside) {
            if (!take(line.substr(start, i - start))) return;
            start = i + 1;
        } else if (i + 1 == line.size()) {
            take(line.substr(start));
        }
    }
}

std::vector<Field> ParseLine(const std::string& line) {
    std::vector<Field> fields;
    Split(line, [&](std::string_view field) {
        fields.push_back(ParseField(field));
        return true;
    });
    return fields;
}

std::vector<Field> ParseLine(const std::string& line, int numColumns) {
    // Checked before the casts below, which would turn a negative number into a huge one.
    if (numColumns < 0) throw engine::OverflowError("A number of columns below 0");
    std::vector<Field> fields;
    Split(line, [&](std::string_view field) {
        // Stops at the first field too many, so the error is logged once per line.
        if (fields.size() == static_cast<size_t>(numColumns)) {
            engine::Log::Error("More fields than expected in CSV line.");
            return false;
        }
        fields.push_back(ParseField(field));
        return true;
    });
    // A short line is filled up with empty fields.
    fields.resize(static_cast<size_t>(numColumns));
    return fields;
}

std::string CreateLine(const std::vector<std::string>& fields) {
    std::string line;
    for (const std::string& field : fields) {
        // Compares addresses, not texts, so a later value equal to the first still gets its comma.
        if (&field != &fields.front()) line += ',';
        if (field.find_first_of(",\"") == std::string::npos)
            line += StringExtensions::Trim(field);
        else
            line += '"' + WithQuotes(field, "\"", "\"\"") + '"';
    }
    return line;
}

}  // namespace game::CSV
