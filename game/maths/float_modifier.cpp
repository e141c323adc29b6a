/*
 * Applies one operation to a number, with an operand that is fixed or comes from a range, and
 * writes the same settings as a short or a long label. Process settles the operand first, then its
 * percentage, then the operation; the labels share FormatValue and FormatRange.
 */
#include "game/maths/float_modifier.h"

#include <cmath>

#include "game/foundation/extensions/text_of.h"

namespace game {

float FloatModifier::Process(float input) const {
    // Also stays the operand for a variation that is neither of the ranges.
    float operand = _fixed;
    if (_variation == VariationType::FloatRange)
        operand = _alwaysRandomise ? _floatRange.ChooseRandom() : _floatRange.ChosenValue();
    else if (_variation == VariationType::IntRange)
        operand = static_cast<float>(_alwaysRandomise ? _intRange.ChooseRandom() : _intRange.ChosenValue());
    // A percentage is taken of the input before the operation. With an input of 200 and an operand
    // of 10 it is 20, so Add gives 220 and Subtract 180.
    if (_operand == OperandType::Percentage) operand = operand * 0.01f * input;
    switch (_operation) {
        case OperationType::Add:
            return input + operand;
        case OperationType::Subtract:
            return input - operand;
        case OperationType::Multiply:
            return input * operand;
        case OperationType::Divide:
            return input / operand;
        case OperationType::RaiseToPower:
            return std::pow(input, operand);
    }
    // An operation outside the known ones leaves the input as it was.
    return input;
}

// Percentages are cut off at 1e15, so that their hundredths still fit into 64 bits.
std::string FloatModifier::FormatValue(float value) const {
    if (_operand != OperandType::Percentage) return value == 0 ? "0" : TextOf(value);
    // Settled early, because the digits below leave out a whole part of 0.
    if (value == 0) return "0%";
    // At most two decimals, and nothing that can be left out: .5% and 12.25%
    const int64_t hundredths = std::llround(engine::Clamp(std::fabs(value), 0.0f, 1e15f) * 100.0);
    std::string digits = hundredths < 100 ? "" : std::to_string(hundredths / 100);
    // The added 100 keeps a leading zero: for 12.05 the rest is 5, which becomes 105 and then
    // "05".
    if (hundredths % 100 != 0) digits += "." + std::to_string(100 + hundredths % 100).substr(1);
    // 12.50 loses its last zero. Whole numbers are excepted, or 10 would become 1.
    if (hundredths % 10 == 0 && hundredths % 100 != 0) digits.pop_back();
    return (value < 0 && !digits.empty() ? "-" : "") + digits + "%";
}

std::string FloatModifier::FormatRange() const {
    // Whatever is not a float range is read as an int range, so the callers check the variation
    // first.
    const bool isFloat = _variation == VariationType::FloatRange;
    const float min = isFloat ? _floatRange.Min() : static_cast<float>(_intRange.Min());
    const float max = isFloat ? _floatRange.Max() : static_cast<float>(_intRange.Max());
    return "(" + FormatValue(min) + " - " + FormatValue(max) + ")";
}

std::string FloatModifier::GetShortLabel() const {
    // Picked by the number of the operation, so the order must follow that of OperationType. A
    // number beyond the end gets no sign.
    static const char* const signs[] = {"+ ", "- ", "X ", "\u00F7 ", "^ "};
    const size_t operation = static_cast<size_t>(_operation);
    const std::string sign = operation < std::size(signs) ? signs[operation] : "";
    switch (_variation) {
        case VariationType::FixedValue:
            return sign + FormatValue(_fixed);
        case VariationType::FloatRange:
            // A range that is not drawn anew each time shows the value that Process will use. The
            // long label shows both ends in either case.
            return sign + (_alwaysRandomise ? FormatRange() : FormatValue(_floatRange.ChosenValue()));
        case VariationType::IntRange:
            return sign + (_alwaysRandomise ? FormatRange() : FormatValue(static_cast<float>(_intRange.ChosenValue())));
    }
    return sign;
}

std::string FloatModifier::GetLongLabel() const {
    // Multiply and Divide need a "by" before the value; the power brings its own words.
    std::string words = _operation == OperationType::RaiseToPower ? "Raise to the power of " : TextOf(_operation) + " ";
    if (_operation == OperationType::Multiply || _operation == OperationType::Divide) words += "by ";
    if (_variation == VariationType::FixedValue) return words + FormatValue(_fixed);
    if (_variation == VariationType::FloatRange || _variation == VariationType::IntRange) return words + FormatRange();
    return words;
}

}  // namespace game
