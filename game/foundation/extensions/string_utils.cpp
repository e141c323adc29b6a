/*
 * Rewrites texts for names, labels and lists: casing, numbers and times in words or digits, line
 * breaks, cleaning and joining. UTF-8 comes in and goes out; where single characters beyond ASCII
 * matter, ToUtf16 splits the text into 16-bit units and ToUtf8 puts it together again. Variableize
 * builds on Santise, which can build on ReplaceDiacritics, and JoinPairs on Join. The map of plain
 * letters and the locale are made once, at first use, and then shared.
 */
#include "game/foundation/extensions/string_utils.h"

#include <algorithm>
#include <clocale>
#include <cmath>
#include <cwctype>
#include <unordered_map>

#include "engine/core/errors.h"
#include "engine/text/utf8.h"
#include "game/foundation/extensions/inflector.h"

namespace game::StringUtils {

std::string Titelize(std::string_view input) {
    std::string title;
    char16_t before = 0;  // the raw character before, kept or not
    for (const char16_t c : ToUtf16(input)) {
        if (IsAsciiLetter(c) || IsAsciiNumber(c)) {
            // A word starts after white space, and a blank also goes between a small letter and a
            // capital. helloWorld becomes Hello World, while HTMLParser stays whole, as its P
            // follows another capital.
            const bool startsWord = title.empty() || IsWhiteSpace(before);
            if (!title.empty() && (startsWord || (IsUpper(c) && IsLower(before)))) title += ' ';
            title += static_cast<char>(startsWord ? ToUpper(c) : c);
        }
        // Dropped characters are remembered too, or a blank, itself never copied, could not start
        // the next word.
        before = c;
    }
    return title;
}

std::string Capitalise(std::string_view word) {
    std::u16string units = ToUtf16(word);
    if (units.empty()) throw engine::IndexOutOfRangeError("An empty word cannot be capitalised");
    units[0] = ToUpper(units[0]);
    return ToUtf8(units);
}

static std::string NameOf(int64_t value) {
    static const char* const _namesOfUnits[] = {
        "zero", "one",    "two",    "three",    "four",     "five",    "six",     "seven",     "eight",    "nine",
        "ten",  "eleven", "twelve", "thirteen", "fourteen", "fifteen", "sixteen", "seventeen", "eighteen", "nineteen"};
    static const char* const _namesOfTens[] = {"zero",  "ten",   "twenty",  "thirty", "forty",
                                               "fifty", "sixty", "seventy", "eighty", "ninety"};
    if (value == 0) return _namesOfUnits[0];
    if (value < 0) return "negative " + NameOf(-value);
    std::string name;
    // Goes from the largest group down and names each count by calling itself, so 2147483647
    // starts with two thousand one hundred and forty-seven million. What remains is below 100.
    for (const auto& [size, group] : {std::pair(1000000, " million"), {1000, " thousand"}, {100, " hundred"}}) {
        if (value < size) continue;
        name += (name.empty() ? "" : " ") + NameOf(value / size) + group;
        value %= size;
    }
    if (value == 0) return name;
    // Joins only a rest below 100: 1234 is one thousand two hundred and thirty-four, while 1200
    // has no "and".
    if (!name.empty()) name += " and ";
    if (value < 20) return name + _namesOfUnits[value];
    name += _namesOfTens[value / 10];
    return value % 10 == 0 ? name : name + "-" + _namesOfUnits[value % 10];
}
std::string GetNameOfInt(int value) {
    return NameOf(value);  // in 64 bits, which hold the opposite of every int
}

std::string GetTimeString(float time) {
    // Written this way round so that NaN ends up here as well.
    if (!(time > 0)) return "00:00";
    // Keeps the product below within 64 bits: 1e15 s are 1e18 ms, and the limit is about 9.2e18.
    // Infinity throws too.
    if (time > 1e15f) throw engine::OverflowError("Too long for a clock: " + TextOf(time) + " s");
    const int64_t seconds = std::llrint(time * 1000.0) / 1000;  // 59.9997 s is a minute
    const auto digits = [](int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    const std::string minutes = digits(seconds / 60 % 60) + ":" + digits(seconds % 60);
    // 125 s is 02:05, without hours; 3725 s is 01:02:05.
    return seconds < 3600 ? minutes : digits(seconds / 3600 % 24) + ":" + minutes;
}

std::string SplitIntoLines(std::string_view text, int maxCharsInLine, int& numLines) {
    std::u16string units = ToUtf16(text);
    int inLine = 0;
    numLines = 1;
    for (char16_t& c : units) {
        // Breaks only at white space, at or after the limit, so no word is cut and lines can be
        // longer than asked. With 5, "aaa bbb ccc" becomes "aaa bbb" and "ccc", since the limit
        // falls inside bbb.
        if (inLine >= maxCharsInLine && IsWhiteSpace(c)) {
            c = '\n';
            inLine = 0;
            ++numLines;
        } else {
            ++inLine;
        }
    }
    return ToUtf8(units);
}
std::string SplitIntoLines(std::string_view text, int maxCharsInLine) {
    int numLines;
    return SplitIntoLines(text, maxCharsInLine, numLines);
}

// ---- inflection

std::string Ordinalize(int number) {
    return Inflector::Ordinalize(number);
}
std::string Pluralise(std::string_view word) {
    return Inflector::Pluralize(std::string(word));
}
std::string Pluralise(std::string_view word, int count, bool includeArticle) {
    // Only exactly 1 keeps the word; 0 and negative counts take the plural, which gets no article.
    if (count != 1) return Pluralise(word);
    return includeArticle ? AddArticle(word) : std::string(word);
}
std::string Singularise(std::string_view pluralWord) {
    return Inflector::Singularize(std::string(pluralWord));
}
std::string AddArticle(std::string_view word) {
    if (word.empty()) throw engine::IndexOutOfRangeError("An empty word has no article");
    // The choice goes by the first byte as written, not by the sound of the word.
    return (IsVowel(static_cast<unsigned char>(word[0])) ? "an " : "a ") + std::string(word);
}

// ---- cleaning

std::string RemoveWhiteSpace(std::string_view str) {
    std::u16string units = ToUtf16(str);
    std::erase_if(units, IsWhiteSpace);
    return ToUtf8(units);
}

std::string ReplaceSmartCharacters(std::string_view str) {
    static constexpr std::pair<std::u16string_view, std::u16string_view> replacements[] = {
        {u"\u2013\u2014\u2015", u"-"},         // dashes and the horizontal bar
        {u"\u2017", u"_"},                     // double low line
        {u"\u2018\u2019\u201B\u2032", u"'"},   // single quotation marks and the prime
        {u"\u201A", u","},                     // single low quotation mark
        {u"\u201C\u201D\u201E\u2033", u"\""},  // double quotation marks and the double prime
        {u"\u2026", u"..."},                   // ellipsis
    };
    std::u16string text;
    for (const char16_t c : ToUtf16(str)) {
        const auto found =
            std::ranges::find_if(replacements, [c](const auto& each) { return each.first.find(c) != each.first.npos; });
        // The view of c is valid just for this round, which is enough, as its unit is copied at
        // once. One unit can become several: the ellipsis turns into three full stops.
        text += found == std::end(replacements) ? std::u16string_view(&c, 1) : found->second;
    }
    return ToUtf8(text);
}

// clang-format off
static const struct {
    // Stands in for each unit of marked, one for one. Letters without an entry stay as they are: ł
    // has none, and ø counts as a plain letter of its own.
    char16_t plain;
    std::u16string_view marked;
} latinLetters[] = {
    {u'A', u"ÀÁÂÃÄÅĀĂĄǍǞǠǺȀȂȦḀẠẢẤẦẨẪẬẮẰẲẴẶ"},
    {u'B', u"ḂḄḆ"},
    {u'C', u"ÇĆĈĊČḈ"},
    {u'D', u"ĎḊḌḎḐḒ"},
    {u'E', u"ÈÉÊËĒĔĖĘĚȄȆȨḔḖḘḚḜẸẺẼẾỀỂỄỆ"},
    {u'F', u"Ḟ"},
    {u'G', u"ĜĞĠĢǦǴḠ"},
    {u'H', u"ĤȞḢḤḦḨḪ"},
    {u'I', u"ÌÍÎÏĨĪĬĮİǏȈȊḬḮỈỊ"},
    {u'J', u"Ĵ"},
    {u'K', u"ĶǨḰḲḴ"},
    {u'L', u"ĹĻĽḶḸḺḼ"},
    {u'M', u"ḾṀṂ"},
    {u'N', u"ÑŃŅŇǸṄṆṈṊ"},
    {u'O', u"ÒÓÔÕÖŌŎŐƠǑǪǬȌȎȪȬȮȰṌṎṐṒỌỎỐỒỔỖỘỚỜỞỠỢ"},
    {u'P', u"ṔṖ"},
    {u'R', u"ŔŖŘȐȒṘṚṜṞ"},
    {u'S', u"ŚŜŞŠȘṠṢṤṦṨ"},
    {u'T', u"ŢŤȚṪṬṮṰ"},
    {u'U', u"ÙÚÛÜŨŪŬŮŰŲƯǓǕǗǙǛȔȖṲṴṶṸṺỤỦỨỪỬỮỰ"},
    {u'V', u"ṼṾ"},
    {u'W', u"ŴẀẂẄẆẈ"},
    {u'X', u"ẊẌ"},
    {u'Y', u"ÝŶŸȲẎỲỴỶỸ"},
    {u'Z', u"ŹŻŽẐẒẔ"},
    {u'a', u"àáâãäåāăąǎǟǡǻȁȃȧḁạảấầẩẫậắằẳẵặ"},
    {u'b', u"ḃḅḇ"},
    {u'c', u"çćĉċčḉ"},
    {u'd', u"ďḋḍḏḑḓ"},
    {u'e', u"èéêëēĕėęěȅȇȩḕḗḙḛḝẹẻẽếềểễệ"},
    {u'f', u"ḟ"},
    {u'g', u"ĝğġģǧǵḡ"},
    {u'h', u"ĥȟḣḥḧḩḫẖ"},
    {u'i', u"ìíîïĩīĭįǐȉȋḭḯỉị"},
    {u'j', u"ĵǰ"},
    {u'k', u"ķǩḱḳḵ"},
    {u'l', u"ĺļľḷḹḻḽ"},
    {u'm', u"ḿṁṃ"},
    {u'n', u"ñńņňǹṅṇṉṋ"},
    {u'o', u"òóôõöōŏőơǒǫǭȍȏȫȭȯȱṍṏṑṓọỏốồổỗộớờởỡợ"},
    {u'p', u"ṕṗ"},
    {u'r', u"ŕŗřȑȓṙṛṝṟ"},
    {u's', u"śŝşšșṡṣṥṧṩ"},
    {u't', u"ţťțṫṭṯṱẗ"},
    {u'u', u"ùúûüũūŭůűųưǔǖǘǚǜȕȗṳṵṷṹṻụủứừửữự"},
    {u'v', u"ṽṿ"},
    {u'w', u"ŵẁẃẅẇẉẘ"},
    {u'x', u"ẋẍ"},
    {u'y', u"ýÿŷȳẏẙỳỵỷỹ"},
    {u'z', u"źżžẑẓẕ"},
    {u'Æ', u"ǢǼ"},
    {u'Ø', u"Ǿ"},
    {u'æ', u"ǣǽ"},
    {u'ø', u"ǿ"},
    {u'ſ', u"ẛ"},
    {u'Ʒ', u"Ǯ"},
    {u'ʒ', u"ǯ"},
};
// clang-format on

std::string ReplaceDiacritics(std::string_view text) {
    static const auto plainLetters = [] {
        std::unordered_map<char16_t, char16_t> letters;
        for (const auto& [plain, marked] : latinLetters)
            for (const char16_t c : marked) letters[c] = plain;
        return letters;
    }();
    std::u16string units = ToUtf16(text);
    // For letters written as a plain one followed by a mark: e and U+0301 leave e. The table deals
    // with those that are a single unit.
    std::erase_if(units, [](char16_t c) { return c >= 0x0300 && c < 0x0370; });  // marks that stand by themselves
    for (char16_t& c : units)
        if (const auto found = plainLetters.find(c); found != plainLetters.end()) c = found->second;
    return ToUtf8(units);
}

std::string Santise(std::string_view input, bool allowPunctuationAndSpaces, bool replaceDiacritics) {
    std::string text = replaceDiacritics ? ReplaceDiacritics(input) : std::string(input);
    std::erase_if(text, [&](char signedC) {
        // A plain char can be negative for bytes above 127; the tests get 0 to 255.
        const unsigned char c = static_cast<unsigned char>(signedC);
        if (IsAsciiLetter(c) || IsAsciiNumber(c)) return false;
        // True means erase. Without punctuation, the underscore is the one further character that
        // stays: "my_var 1!" becomes "my_var1".
        return allowPunctuationAndSpaces ? c != ' ' && !IsAsciiPunctuation(c) : c != '_';
    });
    return text;
}

std::string Variableize(std::string_view input, bool lowercaseFirstLetter, bool addUnderscorePrefix) {
    // Blanks and punctuation vanish without a trace: "My Var-1" with both options becomes
    // "_myVar1".
    std::string name = Santise(input, /*allowPunctuationAndSpaces*/ false, /*replaceDiacritics*/ false);
    if (lowercaseFirstLetter) {
        // Only lower-casing needs a first character; without it, an input with nothing usable
        // gives an empty name or a lone underscore.
        if (name.empty()) throw engine::IndexOutOfRangeError("Nothing is left for a name of: " + std::string(input));
        name[0] = static_cast<char>(ToLower(static_cast<unsigned char>(name[0])));
    }
    return addUnderscorePrefix ? "_" + name : name;
}

// ---- lists of values

std::string Join(bool oneLine, const std::vector<std::string>& texts) {
    std::string list;
    // The separator goes before every text but the first, so none trails.
    for (size_t i = 0; i < texts.size(); ++i) list += (i == 0 ? "" : oneLine ? ", " : "\n") + texts[i];
    return list;
}
std::string JoinPairs(bool oneLine, const std::vector<std::string>& texts) {
    std::vector<std::string> pairs;
    // Texts come as name, value, name, value; an odd count throws at the last name.
    for (size_t i = 0; i < texts.size(); i += 2) {
        if (i + 1 == texts.size()) throw engine::IndexOutOfRangeError("There is no value for " + texts[i]);
        pairs.push_back(texts[i] + ": " + texts[i + 1]);
    }
    return Join(oneLine, pairs);
}

// ---- characters and 16-bit units

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    // Enough at once, as valid UTF-8 never has fewer bytes than UTF-16 has units.
    units.reserve(text.size());
    for (size_t at = 0; at < text.size();) {
        const char32_t c = engine::NextLetter(text, at);
        if (c < 0x10000) {
            units += static_cast<char16_t>(c);
        } else {
            // 0xD7C0 is 0xD800 less 0x10000 >> 10, which saves taking 0x10000 off first. U+1F600
            // gives 0xD83D and 0xDE00.
            units += static_cast<char16_t>(0xD7C0 + (c >> 10));
            units += static_cast<char16_t>(0xDC00 + (c & 0x3FF));
        }
    }
    return units;
}

std::string ToUtf8(std::u16string_view units) {
    std::string text;
    text.reserve(units.size());
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t c = units[i];
        if (c >= 0xD800 && c < 0xE000) {
            const bool isPair = c < 0xDC00 && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000;
            // Undoes the split of ToUtf16 and uses up the second half by ++i. A half without its
            // partner has no valid UTF-8 form and becomes the replacement character U+FFFD.
            c = isPair ? ((c - 0xD7C0) << 10) + (units[++i] - 0xDC00u) : 0xFFFD;
        }
        engine::AppendLetter(text, c);
    }
    return text;
}

bool IsWhiteSpace(char16_t c) {
    // No-break spaces count; the zero-width space U+200B does not.
    return (c >= 0x09 && c <= 0x0D) || c == 0x20 || c == 0x85 || c == 0xA0 || c == 0x1680 ||
           (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
}

// The same letters whatever the player's system is set to.
static locale_t Letters() {
    // Made on the first call and kept for the whole run; ASCII letters are answered without it.
    static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return letters;
}
bool IsUpper(char16_t c) {
    return c < 0x80 ? c >= 'A' && c <= 'Z' : iswupper_l(c, Letters()) != 0;
}
bool IsLower(char16_t c) {
    return c < 0x80 ? c >= 'a' && c <= 'z' : iswlower_l(c, Letters()) != 0;
}
char16_t ToUpper(char16_t c) {
    return static_cast<char16_t>(c < 0x80 ? (IsLower(c) ? c - 32 : c) : towupper_l(c, Letters()));
}
std::string ToUpper(std::string_view text) {
    std::u16string units = ToUtf16(text);
    // Maps unit by unit, so the number of units stays the same, though the number of bytes may
    // not.
    for (char16_t& c : units) c = ToUpper(c);
    return ToUtf8(units);
}
char16_t ToLower(char16_t c) {
    // Capital and small ASCII letters lie 32 apart: A is 65, a is 97.
    return static_cast<char16_t>(c < 0x80 ? (IsUpper(c) ? c + 32 : c) : towlower_l(c, Letters()));
}

}  // namespace game::StringUtils
