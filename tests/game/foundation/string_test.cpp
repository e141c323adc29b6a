/*
 * Pins down the exact text and indices that the string helpers return, edge cases included. Short
 * tables of input and expected output go through Check, while cases with further arguments stand
 * as single expectations. Text is UTF-8, and several cases use letters of two bytes to show that
 * characters are counted rather than bytes. The tests share no state.
 */
#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "game/foundation/extensions/inflector.h"
#include "game/foundation/extensions/string_extensions.h"
#include "game/foundation/extensions/string_utils.h"

namespace game {

using namespace StringUtils;
using namespace StringExtensions;

struct Change {
    const char* from;
    const char* to;
};
// N is deduced from the braced list, so a table can be written inside the call. A wrong row is
// reported with its input and the remaining rows still run.
template <size_t N, class Operation>
void Check(const char* name, const Change (&changes)[N], Operation&& operation) {
    for (const Change& change : changes) EXPECT_EQ(operation(change.from), change.to) << name << " of " << change.from;
}

TEST(StringUtils, Titles) {
    // A space goes in where a small letter meets a capital, and this comes before other characters
    // are dropped. In "hello-World" the hyphen stands between o and W, so no space is added and
    // "HelloWorld" is left; dropping first would have given "Hello World".
    Check("Titelize",
          {{"", ""},
           {"TimeScaleManager", "Time Scale Manager"},
           {"two  spaced words", "Two Spaced Words"},
           {"_hello", "Hello"},
           {"snake_case_name", "Snakecasename"},
           {"hello-World", "HelloWorld"},
           {"XMLParser", "XMLParser"},
           {"Level2Boss", "Level2Boss"},
           {"game::PlayerManager", "GamePlayer Manager"},
           {"caféTable", "Caf Table"},
           {"a\u00A0b", "A B"}},
          Titelize);
    // The first character is é, two bytes long, so raising a single byte would miss it.
    Check("Capitalise", {{"éa B", "Éa B"}}, Capitalise);
    EXPECT_THROW(Capitalise(""), engine::IndexOutOfRangeError);
}

TEST(StringUtils, NumbersInWords) {
    // Groups of three digits are named in turn, with "and" before the tens and ones. Nothing above
    // a million has its own word: 2147 million is spelled as "two thousand one hundred and
    // forty-seven million". The smallest int has no positive counterpart in int, so plain negation
    // would overflow.
    const struct {
        int number;
        const char* name;
    } cases[] = {{0, "zero"},
                 {7, "seven"},
                 {-15, "negative fifteen"},
                 {21, "twenty-one"},
                 {100, "one hundred"},
                 {105, "one hundred and five"},
                 {1005, "one thousand and five"},
                 {2300, "two thousand three hundred"},
                 {1000000, "one million"},
                 {1234567, "one million two hundred and thirty-four thousand five hundred and sixty-seven"},
                 {std::numeric_limits<int>::min(),
                  "negative two thousand one hundred and forty-seven million four hundred and eighty-three thousand "
                  "six hundred and forty-eight"}};
    for (const auto& c : cases) EXPECT_EQ(GetNameOfInt(c.number), c.name);
}

TEST(StringUtils, ClockTimes) {
    // Times a hair below a full minute count as that minute: 59.9997 gives "01:00", not "00:60",
    // while 59.4 stays at 59. Hours appear from 3600 seconds on. Whole days are dropped: 90061 is
    // 86400 + 3661, which reads "01:01:01". Negative times read as zero.
    const struct {
        float seconds;
        const char* text;
    } cases[] = {{-1, "00:00"},       {5, "00:05"},       {59.4f, "00:59"},
                 {59.9997f, "01:00"}, {75, "01:15"},      {3599.9998f, "01:00:00"},
                 {3600, "01:00:00"},  {3725, "01:02:05"}, {90061, "01:01:01"}};
    for (const auto& c : cases) EXPECT_EQ(GetTimeString(c.seconds), c.text) << c.seconds;
}

TEST(StringUtils, Lines) {
    int lines = 0;
    // Words stay whole, so a line may run past the limit: "ab" is shorter than 4, "cdefg" crosses
    // it, and the break falls at the next space, after 8 characters. The third argument receives
    // the number of lines.
    EXPECT_EQ(SplitIntoLines("ab cdefg h ij", 4, lines), "ab cdefg\nh ij");
    EXPECT_EQ(lines, 2);
    EXPECT_EQ(SplitIntoLines("éé éé é", 5), "éé éé\né") << "counted in characters, not bytes";
    EXPECT_EQ(SplitIntoLines("a b\tc", 0), "a\nb\nc");
    // A null const char* has another type than nullptr, so both are passed to show that they print
    // alike.
    const char* const missing = nullptr;
    EXPECT_EQ(GetParameterList(true, 1, "two", 2.5f, nullptr, missing), "1, two, 2.5, null, null");
    EXPECT_EQ(GetNamedParameterList(false, "health", 3, "floor", 12), "health: 3\nfloor: 12");
    // Names and values go in pairs, and "floor" has no value.
    EXPECT_THROW(GetNamedParameterList(true, "health", 3, "floor"), engine::IndexOutOfRangeError);
}

TEST(StringUtils, Cleaning) {
    // The ellipsis grows into three dots and the low single quote becomes a comma. Letters such as
    // é are left alone.
    Check("ReplaceSmartCharacters", {{"“Don’t” – wait… é", "\"Don't\" - wait... é"}, {"—―‗‘‛′‚„″", "--_''',\"\""}},
          ReplaceSmartCharacters);
    // Marks go whether they are part of the letter, as in ñ, or follow it as a combining
    // character, as in e and U+0301. Unicode does not split ø into a letter and a mark, so it
    // stays.
    Check("ReplaceDiacritics", {{"Señor Ångström ø Việt e\u0301", "Senor Angstrom ø Viet e"}}, ReplaceDiacritics);
    Check("RemoveWhiteSpace", {{" a\t b\u2003c\n", "abc"}}, RemoveWhiteSpace);
    // With false and true, é becomes e while the space and "!" go. With true and false, the space
    // and "!" stay while é and the tab go.
    EXPECT_EQ(Santise("Café_no 1!", false, true), "Cafe_no1");
    EXPECT_EQ(Santise("Café\t no 1!", true, false), "Caf no 1!");
    EXPECT_EQ(Variableize("Big Boss!", true, true), "_bigBoss");
    // Nothing is left of "!" after cleaning, so there is no first character to work on.
    EXPECT_THROW(Variableize("!", true, false), engine::IndexOutOfRangeError);
    // Bytes that are not valid UTF-8 become U+FFFD: one for the lone FF, and one for each of the
    // two bytes of the cut-off sequence E2 82.
    EXPECT_EQ(ToUtf8(ToUtf16("a\xFFz \xE2\x82 \U0001F600")), "a\uFFFDz \uFFFD\uFFFD \U0001F600");
}

TEST(StringUtils, Inflection) {
    // Words that are already plural or have no separate plural come back unchanged. The lambda
    // fixes the call with one argument, since Pluralise also takes a count and a flag.
    Check("Pluralise",
          {{"cat", "cats"},
           {"person", "people"},
           {"Person", "People"},
           {"woman", "women"},
           {"human", "humen"},
           {"quiz", "quizzes"},
           {"mouse", "mice"},
           {"matrix", "matrices"},
           {"vertex", "vertices"},
           {"wife", "wives"},
           {"half", "halves"},
           {"city", "cities"},
           {"datum", "data"},
           {"octopus", "octopi"},
           {"sheep", "sheep"},
           {"Equipment", "Equipment"},
           {"wolves", "wolves"},
           {"bus", "buses"}},
          [](const char* word) { return Pluralise(word); });
    Check("Singularise",
          {{"wolves", "wolf"},
           {"knives", "knife"},
           {"movies", "movie"},
           {"crises", "crisis"},
           {"buses", "bus"},
           {"toes", "to"},
           {"glass", "glas"},
           {"cat", "cat"},
           {"s", "s"},
           {"oxen", "ox"}},
          Singularise);
    EXPECT_EQ(Pluralise("cat", 1, false), "cat");
    EXPECT_EQ(Pluralise("apple", 1, true), "an apple");
    // Zero takes the plural, and the flag then adds no article.
    EXPECT_EQ(Pluralise("cat", 0, true), "cats");
    EXPECT_EQ(AddArticle("hour"), "a hour");

    std::string ordinals;
    // 11, 12, 13 and 111 take "th" in spite of their last digit, while 21 and 101 follow theirs.
    for (const int n : {0, 1, 2, 3, 4, 11, 12, 13, 21, 22, 101, 111, -1}) ordinals += StringUtils::Ordinalize(n) + " ";
    EXPECT_EQ(ordinals, "0th 1st 2nd 3rd 4th 11th 12th 13th 21st 22nd 101st 111th -1th ");
    // The text form keeps its leading zeros.
    EXPECT_EQ(Inflector::Ordinalize("007"), "007th");
    for (const char* const wrong : {"7 ", "", "+", "+-7"})
        EXPECT_THROW(Inflector::Ordinalize(wrong), engine::FormatError) << wrong;
}

TEST(StringUtils, WaysOfWriting) {
    Check("Underscore", {{"TimeScaleManager", "time_scale_manager"}, {"XMLParser", "xml_parser"}, {"a-b c", "a_b_c"}},
          Inflector::Underscore);
    // A run of capitals is one word, so no underscore goes in. The length would exhaust the stack
    // of a matcher that recurses for each character.
    EXPECT_EQ(Inflector::Underscore(std::string(100000, 'A')), std::string(100000, 'a'));
    Check("Titleize", {{"TimeScaleManager", "Time Scale Manager"}, {"Level2Boss", "Level2 Boss"}}, Inflector::Titleize);
    Check("Humanize", {{"player_one_score", "Player one score"}}, Inflector::Humanize);
    // The character after an underscore is raised even if it is another underscore: in "a__b" the
    // second one is kept in that role, and b stays small.
    Check("Pascalize", {{"health_bar", "HealthBar"}, {"_a__b", "_a_b"}}, Inflector::Pascalize);
    Check("Camelize", {{"health_bar", "healthBar"}}, Inflector::Camelize);
    Check("Dasherize", {{"health_bar", "health-bar"}}, Inflector::Dasherize);
    EXPECT_THROW(Inflector::Humanize(""), engine::ArgumentOutOfRangeError);
}

TEST(StringExtensions, SearchesAndTrims) {
    EXPECT_EQ(Trim("xxabcxx", 'x'), "abc");
    EXPECT_EQ(Trim("xxx", 'x'), "");
    EXPECT_EQ(RemoveFromStart("abcab", "ab"), "cab");
    EXPECT_EQ(RemoveFromEnd("abcab", "ab"), "abc");
    EXPECT_EQ(RemoveFromEnd("abc", "x"), "abc");
    EXPECT_EQ(TrimFromLastIndexOF("a/b/c", '/'), "a/b");
    EXPECT_EQ(TrimFromLastIndexOF("a/b/c", "x"), "a/b/c");
    EXPECT_TRUE(StringExtensions::Contains("né", u'é'));
    // Counting moves past each match, so "aaaa" holds two. NthIndexOf lets matches overlap: they
    // start at 0, 1 and 2, so the second is at 1 and a fourth is missing. Its count starts from 1,
    // so 0 finds nothing.
    EXPECT_EQ(CountOccurencesOf("aaaa", "aa"), 2);
    EXPECT_EQ(CountOccurencesOf("aaaa", ""), 0);
    EXPECT_EQ(CountOccurencesOf("a.b.c", '.'), 2);
    EXPECT_EQ(NthIndexOf("aaaa", 2, "aa"), 1);
    // In bytes the second dot would be at 6.
    EXPECT_EQ(NthIndexOf("éa.é.", 2, '.'), 4);
    EXPECT_EQ(NthIndexOf("aaaa", 4, "aa"), -1);
    EXPECT_EQ(NthIndexOf("aaaa", 0, "aa"), -1);
    EXPECT_FALSE(IsNullOrEmpty(" "));
    std::string text = "old";
    Clear(text);
    AppendLine(text, 1, "a");
    AppenLine(text, nullptr, true, 'c');
    EXPECT_EQ(text, "1a\nnulltruec\n");
}

}  // namespace game
