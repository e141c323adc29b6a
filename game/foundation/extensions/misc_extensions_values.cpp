/*
 * Writes identifiers as text and searches text without regard to case.
 */
#include "game/foundation/extensions/misc_extensions_values.h"

#include "game/foundation/extensions/string_utils.h"

namespace game::MiscExtensions {

std::string ToStringUnformatted(const std::array<uint8_t, 16>& guid) {
    std::string text;
    for (const uint8_t byte : guid) {
        // High half first: 0xAF becomes af.
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

bool ContainsCaseInsensitive(std::string_view s, std::string_view substring) {
    const std::u16string text = StringUtils::ToUtf16(s), wanted = StringUtils::ToUtf16(substring);
    const auto same = [](char16_t a, char16_t b) { return StringUtils::ToUpper(a) == StringUtils::ToUpper(b); };
    // The search returns an empty range both for no match and for an empty pattern, so the latter
    // is asked first.
    return wanted.empty() || !std::ranges::search(text, wanted, same).empty();
}

}  // namespace game::MiscExtensions
