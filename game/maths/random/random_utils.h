// Choices, chances and random places. All draw from the game's one generator; the order of the draws is part of what
// each of them does.
#pragma once

#include <optional>
#include <string>

#include "game/foundation/containers/indices.h"
#include "game/foundation/extensions/collection_extensions.h"
#include "game/maths/random/shuffle_bag.h"

namespace game::RandomUtils {

using engine::Bounds;
using engine::Quat;
using engine::Random;
using engine::Vec2;
using engine::Vec3;
using engine::Vec4;

template <class Range>
using ElementOf = std::ranges::range_value_t<Range>;

// The place of one by weight. Negative weights become 0 in the caller's list: give a copy of a designer's. Throws when
// none is left.
int ChooseIndex(std::span<float> weights, int numChoices);

// ---- choosing; an empty list throws

template <class Range>
ElementOf<Range> Choose(const Range& choices) {
    return choices[CheckedIndex(choices, Random::Range(0, static_cast<int>(std::size(choices))))];
}
template <class Range>
ElementOf<Range> ChooseOne(const Range& choices) {
    return Choose(choices);
}
template <class Range, class Excluded>
ElementOf<Range> ChooseExluding(const Range& choices, const Excluded& excludedChoices) {
    const auto isExcluded = [&](const auto& choice) { return CollectionExtensions::Contains(excludedChoices, choice); };
    if (std::size(choices) > 0 && std::all_of(std::begin(choices), std::end(choices), isExcluded))
        throw engine::Error("Error choosing value: All choices are excluded.");
    for (;;)
        if (ElementOf<Range> choice = Choose(choices); !isExcluded(choice)) return choice;
}
template <class Range>
ElementOf<Range> Choose(const Range& choices, std::vector<float>& weights) {
    return choices[static_cast<size_t>(ChooseIndex(weights, static_cast<int>(std::size(choices))))];
}
template <class Range>
std::vector<ElementOf<Range>> Choose(int numChoices, const Range& choices) {  // none again before all have come
    if (numChoices < 0) throw engine::OverflowError("The number of choices is negative");
    ShuffleBag<ElementOf<Range>> bag({std::begin(choices), std::end(choices)});
    std::vector<ElementOf<Range>> chosen;
    while (static_cast<int>(chosen.size()) < numChoices) chosen.push_back(bag.GetNext());
    return chosen;
}
template <class Range>
std::vector<ElementOf<Range>> ChooseSet(int numberOfChoices, const Range& choices) {  // from different places
    if (numberOfChoices < 0) throw engine::OverflowError("The number of choices is negative");
    std::vector<ElementOf<Range>> left(std::begin(choices), std::end(choices)), chosen;
    while (static_cast<int>(chosen.size()) < numberOfChoices) {
        const size_t index = CheckedIndex(left, Random::Range(0, static_cast<int>(left.size())));
        chosen.push_back(std::move(left[index]));
        left.erase(left.begin() + static_cast<std::ptrdiff_t>(index));
    }
    return chosen;
}

template <class T>
T ChooseEnumValue() {
    return Choose(EnumValuesInOrder<T>());
}
template <class T>
T ChooseEnumValue(std::vector<float>& weights) {  // by the values' numbers
    return Choose(EnumValuesInOrder<T>(), weights);
}
template <class T>
T ChooseEnumValueExluding(std::span<const T> excludedChoices) {
    std::vector<T> values = EnumValuesInOrder<T>();
    for (const T excluded : excludedChoices)
        if (const auto found = std::ranges::find(values, excluded); found != values.end()) values.erase(found);
    return Choose(values);
}

// ---- chances, texts, vectors

inline bool CoinToss() {
    return Random::Unit() < 0.5f;
}
inline int DiceRoll() {
    return Random::Range(1, 7);
}
inline bool Chance(float probability) {
    return Random::Unit() < engine::Clamp01(probability);
}
// No text when no kind of character is allowed.
std::optional<std::string> GetRandomCharacters(int numChars, bool allowNumbers, bool allowLowercaseLetters,
                                               bool allowUppercaseLetters);
Vec2 GetRandomVector2();  // components 0 to 1
Vec3 GetRandomVector3();
Vec4 GetRandomVector4();
Quat GetRandomYRotation();

// ---- normally distributed numbers

float GetGassianValue(float mean, float standardDeviation);
float GetGaussianRange(float min, float max, float mean, float standardDeviation);  // the mean when hardly any fits

// ---- places. In a circle they gather at the centre: its radius is drawn evenly, not its area

Vec3 OnUnitCircleOnPlane(Vec3 normal);
Vec3 InsideUnitCircleOnPlane(Vec3 normal);
Vec3 InsideCircle(Vec3 center, float radius, Vec3 normal);
Vec3 OnCircle(Vec3 center, float radius, Vec3 normal);
Vec3 OnUnitSphereCap(Vec3 coneDirection, float coneAngle);  // within half the angle of the direction
Vec3 InsideBounds(const Bounds& bounds);

// ---- the generator

void RandomizeSeed();  // by the clock
Random::State GetNewRandomStateFromSeed(int seed);

}  // namespace game::RandomUtils
