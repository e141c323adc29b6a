// English words changed by rules: plurals and singulars, ordinals, and identifiers from one way of writing to another.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game::StringUtils::Inflector {

std::string Pluralize(const std::string& word);
std::string Singularize(const std::string& word);

std::string Ordinalize(int number);
std::string Ordinalize(const std::string& numberString);  // keeps its form: "007th"
std::string Ordanize(int number, const std::string& numberString);

std::string Titleize(const std::string& word);                          // "TimeScale" to "Time Scale"
std::string Humanize(const std::string& lowercaseAndUnderscoredWord);   // "time_scale" to "Time scale"
std::string Pascalize(const std::string& lowercaseAndUnderscoredWord);  // to "TimeScale"
std::string Camelize(const std::string& lowercaseAndUnderscoredWord);   // to "timeScale"
std::string Underscore(const std::string& pascalCasedWord);             // back to "time_scale"
std::string Dasherize(const std::string& underscoredWord);              // to "time-scale"
std::string Capitalize(const std::string& word);                        // the rest becomes small
std::string Uncapitalize(const std::string& word);

// Replaces every match of a pattern, whatever its case; $1 stands for the first group.
class Rule {
public:
    Rule(const std::string& pattern, std::string replacement);
    std::optional<std::string> Apply(const std::string& word) const;  // nothing when there is no match

private:
    struct Expression;
    std::shared_ptr<const Expression> _regex;
    std::string _replacement;
};

// The rule added last goes first.
std::optional<std::string> ApplyRules(const std::vector<Rule>& rules, const std::string& word);
void AddPlural(const std::string& rule, const std::string& replacement);
void AddSingular(const std::string& rule, const std::string& replacement);
void AddIrregular(const std::string& singular, const std::string& plural);
void AddUncountable(const std::string& word);

}  // namespace game::StringUtils::Inflector
