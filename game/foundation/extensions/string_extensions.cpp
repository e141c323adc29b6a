/*
 * Searches and trims UTF-8 texts. Single characters are first encoded by Text, so that their
 * overloads can search bytes as those for strings do; only trimming white space and finding the
 * nth place go through 16-bit units.
 */
#include "game/foundation/extensions/string_extensions.h"

#include "game/foundation/extensions/string_utils.h"

namespace game::StringExtensions {

static std::string Text(char16_t c) {
    return StringUtils::ToUtf8({&c, 1});
}

bool Contains(std::string_view s, char16_t c) {
    return s.find(Text(c)) != std::string_view::npos;
}

std::string Trim(std::string_view s, char16_t trimCharacter) {
    // Must not be empty, or the loops below would never end.
    const std::string edge = Text(trimCharacter);
    while (s.starts_with(edge)) s.remove_prefix(edge.size());
    while (s.ends_with(edge)) s.remove_suffix(edge.size());
    return std::string(s);
}

std::string Trim(std::string_view s) {
    std::u16string text = StringUtils::ToUtf16(s);
    // Cuts the end first; in a text of nothing but white space this already removes all, and the
    // second cut finds nothing to do.
    text.erase(std::find_if_not(text.rbegin(), text.rend(), StringUtils::IsWhiteSpace).base(), text.end());
    text.erase(text.begin(), std::find_if_not(text.begin(), text.end(), StringUtils::IsWhiteSpace));
    return StringUtils::ToUtf8(text);
}

std::string RemoveFromStart(std::string_view s, std::string_view substring) {
    // Takes off one occurrence at most: "a" from "aab" leaves "ab".
    return std::string(s.starts_with(substring) ? s.substr(substring.size()) : s);
}
std::string RemoveFromEnd(std::string_view s, std::string_view substring) {
    return std::string(s.ends_with(substring) ? s.substr(0, s.size() - substring.size()) : s);
}

std::string TrimFromLastIndexOF(std::string_view s, char16_t c) {
    return TrimFromLastIndexOF(s, Text(c));
}
std::string TrimFromLastIndexOF(std::string_view s, std::string_view substring) {
    return std::string(s.substr(0, s.rfind(substring)));
}

int CountOccurencesOf(std::string_view s, std::string_view substring) {
    // An empty text is found at every place and would not move the search on, so the loop would
    // not end.
    if (substring.empty()) return 0;
    int count = 0;
    for (size_t at = s.find(substring); at != s.npos; at = s.find(substring, at + substring.size())) ++count;
    return count;
}
int CountOccurencesOf(std::string_view s, char16_t c) {
    return CountOccurencesOf(s, Text(c));
}

int NthIndexOf(std::string_view s, int n, std::string_view match) {
    const std::u16string text = StringUtils::ToUtf16(s), wanted = StringUtils::ToUtf16(match);
    size_t at = text.npos;
    for (int i = 0; i < n; ++i) {
        // Moves on by one unit, not by the length of the match: the second "aa" in "aaa" is at 1.
        at = text.find(wanted, i == 0 ? 0 : at + 1);
        if (at == text.npos) return -1;
    }
    return n < 1 ? -1 : static_cast<int>(at);
}
int NthIndexOf(std::string_view s, int n, char16_t c) {
    return NthIndexOf(s, n, Text(c));
}

}  // namespace game::StringExtensions
