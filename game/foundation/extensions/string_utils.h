// Texts for people: titles, numbers in words, clock times, clean characters.
//
// Texts are UTF-8. Where lengths and places count, they count 16-bit units.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/extensions/text_of.h"

namespace game::StringUtils {

// "TimeScaleManager" becomes "Time Scale Manager". Only ASCII letters and digits stay; words part at white space and
// where a capital follows a small letter.
std::string Titelize(std::string_view input);

std::string Capitalise(std::string_view word);  // throws for an empty word
std::string ToUpper(std::string_view text);
std::string GetNameOfInt(int value);    // "one hundred and five"
std::string GetTimeString(float time);  // seconds as 01:15, from an hour on 01:02:05; days are dropped

// Breaks at the first white space once a line has so many characters; a longer word stays whole.
std::string SplitIntoLines(std::string_view text, int maxCharsInLine, int& numLines);
std::string SplitIntoLines(std::string_view text, int maxCharsInLine);

// ---- the inflector's rules, with their few mistakes ("humen")

std::string Ordinalize(int number);  // 1st, 12th
std::string Pluralise(std::string_view word);
std::string Pluralise(std::string_view word, int count, bool includeArticle);  // the article for exactly one
std::string Singularise(std::string_view pluralWord);
std::string AddArticle(std::string_view word);  // by the first letter alone: "a hour"

// ---- cleaning

std::string RemoveWhiteSpace(std::string_view str);
std::string ReplaceSmartCharacters(std::string_view str);  // typographic quotes, dashes and dots by plain ones
std::string ReplaceDiacritics(std::string_view text);      // é by e; Latin letters

// Keeps ASCII letters, digits and "_", or all that ASCII can print.
std::string Santise(std::string_view input, bool allowPunctuationAndSpaces, bool replaceDiacritics);
std::string Variableize(std::string_view input, bool lowercaseFirstLetter, bool addUnderscorePrefix);

// ---- lists of values

std::string Join(bool oneLine, const std::vector<std::string>& texts);  // with ", " or a line break between two
std::string JoinPairs(bool oneLine, const std::vector<std::string>& texts);

template <class... Values>
std::string GetParameterList(bool oneLine, const Values&... values) {
    return Join(oneLine, {TextOf(values, "null")...});
}
// Name, value, name, value: "health: 3, floor: 12".
template <class... Values>
std::string GetNamedParameterList(bool oneLine, const Values&... namesAndValues) {
    return JoinPairs(oneLine, {TextOf(namesAndValues, "null")...});
}

// ---- characters and 16-bit units

// What is no UTF-8 becomes U+FFFD, and so does half a pair on the way back.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);

constexpr bool IsAsciiLetter(char16_t c) {
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
}
constexpr bool IsAsciiNumber(char16_t c) {
    return c >= '0' && c <= '9';
}
constexpr bool IsAsciiPunctuation(char16_t c) {
    return c > ' ' && c <= '~' && !IsAsciiLetter(c) && !IsAsciiNumber(c);
}
constexpr bool IsVowel(char16_t c) {
    return std::u16string_view(u"aeiouAEIOU").find(c) != std::u16string_view::npos;
}
bool IsWhiteSpace(char16_t c);  // the Unicode spaces, tabs and line breaks
bool IsUpper(char16_t c);
bool IsLower(char16_t c);
char16_t ToUpper(char16_t c);
char16_t ToLower(char16_t c);

}  // namespace game::StringUtils
