// One change to a number, as designers set it: plus 5, minus 20 %, times something between 1 and 3.
#pragma once

#include <string>

#include "game/maths/float_range.h"
#include "game/maths/int_range.h"

namespace game {

class FloatModifier {
    DESIGNED(FloatModifier, _operation, _operand, _variation, _fixed, _floatRange, _intRange, _alwaysRandomise)
public:
    enum class OperationType { Add, Subtract, Multiply, Divide, RaiseToPower };
    enum class OperandType { Constant, Percentage };
    enum class VariationType { FixedValue, FloatRange, IntRange };

    FloatModifier() = default;
    FloatModifier(OperationType operation, OperandType operand, float value)
        : _operation(operation), _operand(operand), _fixed(value) {}

    OperationType Operation() const { return _operation; }
    OperandType Operand() const { return _operand; }
    VariationType Variation() const { return _variation; }
    void SetOperation(OperationType value) { _operation = value; }
    void SetOperand(OperandType value) { _operand = value; }
    void SetVariation(VariationType value) { _variation = value; }

    // A percentage is always that share of the input first, also for the higher operations: 10 times 50 % is 10
    // times 5.
    float Process(float input) const;

    std::string GetShortLabel() const;  // "X 5"
    std::string GetLongLabel() const;   // "Multiply by 5"
    std::string FormatValue(float value) const;

private:
    std::string FormatRange() const;

    OperationType _operation = OperationType::Add;
    OperandType _operand = OperandType::Constant;
    VariationType _variation = VariationType::FixedValue;
    float _fixed = 0;
    game::FloatRange _floatRange;
    game::IntRange _intRange;
    bool _alwaysRandomise = false;  // else the ranges' chosen values count
};

ENUM_NAMES(FloatModifier::OperationType, Add, Subtract, Multiply, Divide, RaiseToPower)
ENUM_NAMES(FloatModifier::OperandType, Constant, Percentage)
ENUM_NAMES(FloatModifier::VariationType, FixedValue, FloatRange, IntRange)

}  // namespace game
