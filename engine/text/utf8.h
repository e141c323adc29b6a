// UTF-8 text, letter by letter.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

// The letter that begins at this byte, which moves on to the next one. A damaged byte counts as one letter, U+FFFD.
char32_t NextLetter(std::string_view text, size_t& at);
size_t PreviousLetter(std::string_view text, size_t at);  // where the letter before this byte begins
size_t CountLetters(std::string_view text);
void AppendLetter(std::string& text, char32_t letter);

}  // namespace engine
