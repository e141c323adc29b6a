/*
 * Changes English words by tables of regular expressions and rewrites identifiers between naming
 * styles. Pluralize and Singularize both go through ApplyRules, which looks at the uncountable
 * words first and then tries the rules from last to first until one matches. The tables live in
 * one static object, filled on first use; the Add functions append to it, so callers must keep
 * additions apart from lookups on other threads. The naming functions build on each other:
 * Titleize runs Underscore, then Humanize, and Camelize runs Pascalize.
 */
#ifdef __SANITIZE_ADDRESS__
#pragma GCC optimize("O0")  // else g++ 12 warns of its own std::regex
#endif

#include "game/foundation/extensions/inflector.h"

#include <algorithm>
#include <charconv>
#include <regex>

#include "engine/core/errors.h"
#include "game/foundation/extensions/string_utils.h"

namespace game::StringUtils::Inflector {

// Defined here so that the header needs no regex include. The shared pointer made in the
// constructor remembers how to delete it, and copies of a Rule share one compiled pattern.
struct Rule::Expression {
    std::regex pattern;
};

Rule::Rule(const std::string& pattern, std::string replacement)
    : _regex(new Expression{std::regex(pattern, std::regex::ECMAScript | std::regex::icase)}),
      _replacement(std::move(replacement)) {}

std::optional<std::string> Rule::Apply(const std::string& word) const {
    // The search comes first because a replacement may give back the same word. "cars" matches
    // "s$" and stays "cars", which must count as a hit, or the later "$" would make it "carss".
    if (!std::regex_search(word, _regex->pattern)) return std::nullopt;
    return std::regex_replace(word, _regex->pattern, _replacement);
}

namespace {
struct Rules {
    std::vector<Rule> _plurals, _singulars;
    std::vector<std::string> _uncountables;

    // Adds one rule to each table. The patterns are tied only to the end of the word, so man and
    // men also turn "woman" into "women". Neither word may be empty, as substr(1) would throw.
    void AddIrregular(const std::string& singular, const std::string& plural) {
        // The first letter is kept as it is written: Person, People.
        _plurals.emplace_back("(" + singular.substr(0, 1) + ")" + singular.substr(1) + "$", "$1" + plural.substr(1));
        _singulars.emplace_back("(" + plural.substr(0, 1) + ")" + plural.substr(1) + "$", "$1" + singular.substr(1));
    }
};

// clang-format off
const char* const plurals[][2] = {
    {"$", "s"},
    {"s$", "s"},
    {"(ax|test)is$", "$1es"},
    {"(octop|vir|alumn|fung)us$", "$1i"},
    {"(alias|status)$", "$1es"},
    {"(bu)s$", "$1ses"},
    {"(buffal|tomat|volcan)o$", "$1oes"},
    {"([ti])um$", "$1a"},
    {"sis$", "ses"},
    {"(?:([^f])fe|([lr])f)$", "$1$2ves"},
    {"(hive)$", "$1s"},
    {"([^aeiouy]|qu)y$", "$1ies"},
    {"(x|ch|ss|sh)$", "$1es"},
    {"(matr|vert|ind)ix|ex$", "$1ices"},
    {"([m|l])ouse$", "$1ice"},
    {"^(ox)$", "$1en"},
    {"(quiz)$", "$1zes"},
};
// General rules stand above special ones, because the table is tried from its end. "wolves" meets
// "([lr])ves$" first and becomes "wolf"; "([^f])ves$" further up would make it "wolfe".
const char* const singulars[][2] = {
    {"s$", ""},
    {"(n)ews$", "$1ews"},
    {"([ti])a$", "$1um"},
    {"((a)naly|(b)a|(d)iagno|(p)arenthe|(p)rogno|(s)ynop|(t)he)ses$", "$1$2sis"},
    {"(^analy)ses$", "$1sis"},
    {"([^f])ves$", "$1fe"},
    {"(hive)s$", "$1"},
    {"(tive)s$", "$1"},
    {"([lr])ves$", "$1f"},
    {"([^aeiouy]|qu)ies$", "$1y"},
    {"(s)eries$", "$1eries"},
    {"(m)ovies$", "$1ovie"},
    {"(x|ch|ss|sh)es$", "$1"},
    {"([m|l])ice$", "$1ouse"},
    {"(bus)es$", "$1"},
    {"(o)es$", "$1"},
    {"(shoe)s$", "$1"},
    {"(cris|ax|test)es$", "$1is"},
    {"(octop|vir|alumn|fung|cact)i$", "$1us"},
    {"(alias|status)es$", "$1"},
    {"^(ox)en", "$1"},
    {"(vert|ind)ices$", "$1ex"},
    {"(matr)ices$", "$1ix"},
    {"(quiz)zes$", "$1"},
};
// These are added after both tables and so are tried before them. Without its pair here, "moves"
// would fall to "([^f])ves$" and become "mofe".
const char* const irregulars[][2] = {
    {"person", "people"}, {"man", "men"},     {"child", "children"}, {"sex", "sexes"},
    {"move", "moves"},    {"goose", "geese"}, {"alumna", "alumnae"},
};
// clang-format on

Rules& AllRules() {
    // Built on the first call, so it is ready even for a caller that runs during static
    // initialization. The lambda fills its own object; calling AddPlural here would enter this
    // same initialization again.
    static Rules all = [] {
        Rules rules;
        for (const auto& [pattern, replacement] : plurals) rules._plurals.emplace_back(pattern, replacement);
        for (const auto& [pattern, replacement] : singulars) rules._singulars.emplace_back(pattern, replacement);
        for (const auto& [singular, plural] : irregulars) rules.AddIrregular(singular, plural);
        // Must be written in small letters, since ApplyRules compares them with the lowered word.
        rules._uncountables = {"equipment", "information", "rice",  "food", "money",   "species",
                               "series",    "fish",        "sheep", "deer", "aircraft"};
        return rules;
    }();
    return all;
}

// Works on UTF-16 units so that a change of case does not cut into the bytes of a UTF-8 letter.
// The check for an empty word protects units[0] in the callbacks, and therefore Humanize, Titleize
// and Camelize throw on an empty word too.
template <class Change>
std::string ChangeUnits(const std::string& word, Change&& change) {
    std::u16string units = ToUtf16(word);
    if (units.empty()) throw engine::ArgumentOutOfRangeError("word", "An empty word has no first letter");
    change(units);
    return ToUtf8(units);
}
}  // namespace

void AddPlural(const std::string& rule, const std::string& replacement) {
    AllRules()._plurals.emplace_back(rule, replacement);
}
void AddSingular(const std::string& rule, const std::string& replacement) {
    AllRules()._singulars.emplace_back(rule, replacement);
}
void AddIrregular(const std::string& singular, const std::string& plural) {
    AllRules().AddIrregular(singular, plural);
}

static std::string Lowered(const std::string& word) {
    std::u16string units = ToUtf16(word);
    std::transform(units.begin(), units.end(), units.begin(), ToLower);
    return ToUtf8(units);
}
void AddUncountable(const std::string& word) {
    AllRules()._uncountables.push_back(Lowered(word));
}

std::optional<std::string> ApplyRules(const std::vector<Rule>& rules, const std::string& word) {
    const std::vector<std::string>& same = AllRules()._uncountables;
    // Only the whole word counts: "Fish" comes back as written, while "goldfish" goes on to the
    // rules and becomes "goldfishes". This list applies whichever rules are passed in.
    if (std::find(same.begin(), same.end(), Lowered(word)) != same.end()) return word;
    for (auto rule = rules.rbegin(); rule != rules.rend(); ++rule)
        if (const std::optional<std::string> changed = rule->Apply(word)) return changed;
    return std::nullopt;
}

std::string Pluralize(const std::string& word) {
    return ApplyRules(AllRules()._plurals, word).value_or(word);
}

std::string Singularize(const std::string& word) {
    const std::string singular = ApplyRules(AllRules()._singulars, word).value_or("");
    // A word that no rule matches comes back unchanged. So does a bare "s", which the rule "s$"
    // would reduce to nothing.
    return singular.empty() ? word : singular;
}

std::string Ordinalize(int number) {
    return Ordanize(number, std::to_string(number));
}

std::string Ordinalize(const std::string& numberString) {
    int number = 0;
    // from_chars takes a minus but no plus, so the plus is stepped over by hand. That would let
    // "+-5" through as -5, hence the extra test below. A number too large for an int fails there
    // as well.
    const bool hasPlus = numberString.starts_with('+');
    const char* const begin = numberString.data() + (hasPlus ? 1 : 0);
    const char* const end = numberString.data() + numberString.size();
    const auto read = std::from_chars(begin, end, number);
    if (read.ec != std::errc() || read.ptr != end || (hasPlus && *begin == '-'))
        throw engine::FormatError("No whole number: " + numberString);
    return Ordanize(number, numberString);
}

std::string Ordanize(int number, const std::string& numberString) {
    // The teens are judged by the last two digits, before the last one is looked at: 112 leaves 12
    // and gives "112th", while 122 leaves 22 and gives "122nd".
    const int tens = number % 100, units = number % 10;
    const bool isTeen = tens >= 11 && tens <= 13;
    return numberString + (isTeen ? "th" : units == 1 ? "st" : units == 2 ? "nd" : units == 3 ? "rd" : "th");
}

// ---- ways of writing

std::string Titleize(const std::string& word) {
    std::string title = Humanize(Underscore(word));
    char before = ' ';
    for (char& c : title) {
        // Where char is signed, a negative one is a byte of a non-ASCII letter. It counts as part
        // of the word, so that a letter following it is not made a capital.
        const bool isInWord = IsAsciiLetter(static_cast<unsigned char>(before)) || before == '_' ||
                              IsAsciiNumber(static_cast<unsigned char>(before)) || before < 0;
        before = c;
        if (!isInWord && c >= 'a' && c <= 'z') c = static_cast<char>(c - 32);
    }
    return title;
}

std::string Humanize(const std::string& lowercaseAndUnderscoredWord) {
    std::string words = lowercaseAndUnderscoredWord;
    std::replace(words.begin(), words.end(), '_', ' ');
    return Capitalize(words);
}

std::string Pascalize(const std::string& lowercaseAndUnderscoredWord) {
    std::u16string pascal;
    const std::u16string word = ToUtf16(lowercaseAndUnderscoredWord);
    for (size_t i = 0; i < word.size(); ++i) {
        // An underscore is dropped only when something follows it, and the next unit is raised in
        // its place. A last one stays: "time_scale_" gives "TimeScale_".
        const bool joins = i > 0 && word[i] == '_' && i + 1 < word.size();
        if (joins) ++i;
        pascal += joins || i == 0 ? ToUpper(word[i]) : word[i];
    }
    return ToUtf8(pascal);
}

std::string Camelize(const std::string& lowercaseAndUnderscoredWord) {
    return Uncapitalize(Pascalize(lowercaseAndUnderscoredWord));
}

std::string Underscore(const std::string& pascalCasedWord) {
    // No "([A-Z]+)": std::regex calls itself for each letter of it, until the stack is full.
    static const std::regex afterCapitals("([A-Z])([A-Z][a-z])"), beforeCapital("([a-z\\d])([A-Z])"), gap("[-\\s]");
    // Splits a run of capitals from the word after it, which the next step cannot do: "HTTPServer"
    // becomes "HTTP_Server" here, while "TimeScale" is split only by the second pattern.
    std::string word = std::regex_replace(pascalCasedWord, afterCapitals, "$1_$2");
    word = std::regex_replace(word, beforeCapital, "$1_$2");
    return Lowered(std::regex_replace(word, gap, "_"));
}

std::string Dasherize(const std::string& underscoredWord) {
    std::string word = underscoredWord;
    std::replace(word.begin(), word.end(), '_', '-');
    return word;
}

std::string Capitalize(const std::string& word) {
    return ChangeUnits(word, [](std::u16string& units) {
        // Everything is lowered before the first unit is raised; the other way round the capital
        // would be lost.
        std::transform(units.begin(), units.end(), units.begin(), ToLower);
        units[0] = ToUpper(units[0]);
    });
}

std::string Uncapitalize(const std::string& word) {
    return ChangeUnits(word, [](std::u16string& units) { units[0] = ToLower(units[0]); });
}

}  // namespace game::StringUtils::Inflector
