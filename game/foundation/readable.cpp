/*
 * Cleans typed text letter by letter: each one is decoded from UTF-8, then dropped or written
 * back, until the limit is reached or the text ends.
 */
#include "game/foundation/readable.h"

#include "engine/assets/assets.h"
#include "engine/text/font.h"
#include "engine/text/utf8.h"
#include "game/foundation/extensions/string_extensions.h"

namespace game {

// Nobody sees these, but some turn the line round. The last one stands for damaged bytes.
static bool IsHidden(char32_t letter) {
    constexpr std::pair<char32_t, char32_t> ranges[] = {{0, 0x1F},        {0x7F, 0x9F},     {0xAD, 0xAD},
                                                        {0x200B, 0x200F}, {0x2028, 0x202E}, {0x2060, 0x206F},
                                                        {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xFFFD, 0xFFFD}};
    return std::any_of(std::begin(ranges), std::end(ranges),
                       [letter](const auto& range) { return letter >= range.first && letter <= range.second; });
}

std::string Readable(const std::string& typed, size_t longest) {
    const engine::Font* const font = engine::Assets::Find<engine::Font>("Fonts & Materials/Oswald Bold SDF");
    std::string clean;
    // Two counts run here: `at` is a place in bytes, which NextLetter moves on, and `letters`
    // counts what was kept.
    for (size_t at = 0, letters = 0; at < typed.size() && letters < longest;) {
        const char32_t letter = engine::NextLetter(typed, at);
        // Without the font nothing is judged by it, and only hidden letters go.
        const bool isWritten = !font || font->Find(letter).number != 0;  // a name full of empty boxes is none
        // Skipped before the count, so dropped letters use up none of the limit.
        if (IsHidden(letter) || !isWritten) continue;
        engine::AppendLetter(clean, letter);
        ++letters;
    }
    // Trimming comes after the count, so the result can be shorter than the limit even for a long
    // text.
    return StringExtensions::Trim(clean);
}

}  // namespace game
