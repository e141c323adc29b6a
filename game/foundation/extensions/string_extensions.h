// Small searches and trims on texts, and appending of whatever has a text form. Places count 16-bit units.
#pragma once

#include <string_view>

#include "game/foundation/extensions/text_of.h"

namespace game::StringExtensions {

inline bool IsNullOrEmpty(std::string_view s) {
    return s.empty();
}

bool Contains(std::string_view s, char16_t c);
std::string Trim(std::string_view s, char16_t trimCharacter);
std::string Trim(std::string_view s);  // of white space
std::string RemoveFromStart(std::string_view s, std::string_view substring);
std::string RemoveFromEnd(std::string_view s, std::string_view substring);
// What stands before the last one; all of it when there is none.
std::string TrimFromLastIndexOF(std::string_view s, char16_t c);
std::string TrimFromLastIndexOF(std::string_view s, std::string_view substring);

int CountOccurencesOf(std::string_view s, std::string_view substring);  // side by side; none of an empty text
int CountOccurencesOf(std::string_view s, char16_t c);
int NthIndexOf(std::string_view s, int n, std::string_view match);  // the first is 1; they may overlap; -1: fewer
int NthIndexOf(std::string_view s, int n, char16_t c);

// ---- a text that is being built

inline void Clear(std::string& stringBuilder) {
    stringBuilder.clear();
}
template <class... Objects>
void Append(std::string& stringBuilder, const Objects&... objects) {
    ((stringBuilder += TextOf(objects, "null")), ...);
}
template <class A, class B>
void AppendLine(std::string& stringBuilder, const A& obj1, const B& obj2) {
    Append(stringBuilder, obj1, obj2, "\n");
}
template <class A, class B, class C>
void AppenLine(std::string& stringBuilder, const A& obj1, const B& obj2, const C& obj3) {
    Append(stringBuilder, obj1, obj2, obj3, "\n");
}

}  // namespace game::StringExtensions
