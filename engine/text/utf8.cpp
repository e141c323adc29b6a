/*
 * Reads and writes UTF-8, stepping forwards and backwards. Going back and counting both rest on
 * NextLetter, so they agree with it on where a letter begins, even in damaged text.
 */
#include "engine/text/utf8.h"

namespace engine {

static bool IsInside(char c) {
    return (static_cast<unsigned char>(c) & 0xc0u) == 0x80u;
}

// The place must lie before the end of the text, for the first byte is read unchecked. It moves by
// one byte on damage, else past the whole letter.
char32_t NextLetter(std::string_view text, size_t& at) {
    constexpr char32_t damaged = 0xfffd;
    const unsigned char first = static_cast<unsigned char>(text[at++]);
    if (first < 0x80) return first;
    const size_t more = first >= 0xf0 && first < 0xf5 ? 3 : first >= 0xe0 ? 2 : 1;
    if (first < 0xc2 || first >= 0xf5 || at + more > text.size()) return damaged;
    // The first byte keeps its low bits, and each further byte adds six: E2 82 AC gives 2, then
    // 0x82, then 0x20AC.
    char32_t letter = first & (0x3fu >> more);
    for (size_t i = 0; i < more; ++i) {
        if (!IsInside(text[at + i])) return damaged;
        letter = letter << 6 | (static_cast<unsigned char>(text[at + i]) & 0x3fu);
    }
    // A letter written with more bytes than it needs is damaged too: E0 80 80 would give 0, below
    // the 0x800 that three bytes start from.
    constexpr char32_t smallest[] = {0x80, 0x800, 0x10000};
    if (letter < smallest[more - 1] || letter > 0x10ffff || (letter >= 0xd800 && letter < 0xe000)) return damaged;
    at += more;
    return letter;
}

size_t PreviousLetter(std::string_view text, size_t at) {
    if (at == 0) return 0;
    size_t before = at - 1;
    while (before > 0 && at - before < 4 && IsInside(text[before])) --before;
    // Only a whole letter is left in one go: of damaged text, byte by byte.
    size_t end = before;
    NextLetter(text, end);
    return end == at ? before : at - 1;
}

size_t CountLetters(std::string_view text) {
    size_t count = 0;
    for (size_t at = 0; at < text.size(); ++count) NextLetter(text, at);
    return count;
}

void AppendLetter(std::string& text, char32_t letter) {
    const auto add = [&](char32_t byte) { text.push_back(static_cast<char>(byte)); };
    if (letter < 0x80) return add(letter);
    if (letter < 0x800) {
        add(0xc0 | letter >> 6);
    } else {
        if (letter < 0x10000) {
            add(0xe0 | letter >> 12);
        } else {
            add(0xf0 | letter >> 18);
            add(0x80 | (letter >> 12 & 0x3f));
        }
        add(0x80 | (letter >> 6 & 0x3f));
    }
    add(0x80 | (letter & 0x3f));
}

}  // namespace engine
