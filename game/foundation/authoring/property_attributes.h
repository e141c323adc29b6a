// Notes on designer fields for tools that show them: limits, lists to choose from, when to hide one. They only carry
// data; nothing in the running game enforces them.
//
//   Annotate<Lamp>("brightness", ClampAttribute(0, 2));
//   MiscExtensions::GetAttribute<ClampAttribute>(engine::TypeOf<Lamp>(), "brightness", /*inherit*/ true)
#pragma once

#include <any>
#include <memory>

#include "engine/core/component.h"
#include "engine/core/errors.h"
#include "game/foundation/containers/comparison.h"

namespace game {

class PropertyAttribute {
public:
    virtual ~PropertyAttribute() = default;
};

class ClampAttribute : public PropertyAttribute {
public:
    ClampAttribute() = default;
    ClampAttribute(float min, float max) : _min(min), _max(max) {}
    float MinFloat() const { return _min; }
    float MaxFloat() const { return _max; }
    int MinInt() const { return GetInt(_min); }
    int MaxInt() const { return GetInt(_max); }
    static int GetInt(float value) { return engine::RoundToInt(value); }  // infinity becomes the last int

private:
    float _min = 0, _max = 1;
};

class MinValueAttribute : public ClampAttribute {
public:
    explicit MinValueAttribute(float value) : ClampAttribute(value, engine::Infinity) {}
};

class MinMaxRangeAttribute : public PropertyAttribute {  // a pair of values within these
public:
    MinMaxRangeAttribute(float minimum, float maximum) : min(minimum), max(maximum) {}
    float min, max;
};

class EnumAttribute : public PropertyAttribute {
public:
    explicit EnumAttribute(const engine::Type& type) : _type(&type) {}
    const engine::Type& Type() const { return *_type; }

private:
    const engine::Type* _type;
};
class EnumIndexedAttribute : public EnumAttribute {  // a list with an element for each value
    using EnumAttribute::EnumAttribute;
};
class EnumMaskAttribute : public EnumAttribute {  // a number whose bits are the values
    using EnumAttribute::EnumAttribute;
};

class HideFieldAttribute : public PropertyAttribute {};

class NotEditableAttribute : public PropertyAttribute {
public:
    explicit NotEditableAttribute(bool onlyShowInPlayMode) : OnlyShowInPlayMode(onlyShowInPlayMode) {}
    bool OnlyShowInPlayMode;
};

class PrefabDropdownAttribute : public PropertyAttribute {  // a choice of the templates that have such a component
public:
    explicit PrefabDropdownAttribute(bool allowNull) : _allowNull(allowNull) {}
    PrefabDropdownAttribute(const engine::Type& type, bool allowNull) : _type(&type), _allowNull(allowNull) {
        // A class does not say what it is, but one of its objects does.
        const std::unique_ptr<engine::Object> one(type.IsAbstract() ? nullptr : type.New());
        if (one && !dynamic_cast<const engine::Component*>(one.get()))
            throw engine::ArgumentError("Type is not a component type: " + std::string(type.Name()));
    }
    const engine::Type* Type() const { return _type; }  // none: any template
    bool AllowNull() const { return _allowNull; }

private:
    const engine::Type* _type = nullptr;
    bool _allowNull = true;
};

// Shown only while another field of the same object has a certain value.
class ExposeIfAttribute : public PropertyAttribute {
public:
    explicit ExposeIfAttribute(std::string fieldName) : ExposeIfAttribute(std::move(fieldName), true) {}
    template <class Value>
    ExposeIfAttribute(std::string fieldName, Value value) : _fieldName(std::move(fieldName)) {
        if constexpr (std::is_convertible_v<Value, std::string> && !std::is_same_v<Value, std::nullptr_t>)
            _value = std::string(value);
        else if constexpr (!std::is_same_v<Value, std::nullptr_t>)
            _value = std::move(value);
    }

    template <class T>
    bool EvaluateCondition(const T& obj) const {  // true when there is no such field
        Search<T> search{*this, obj};
        DescribeFields(search, static_cast<T*>(nullptr), engine::AskedBy<void>{});
        return search.isMet;
    }

private:
    template <class T>
    struct Search {
        const ExposeIfAttribute& attribute;
        const T& obj;
        bool isMet = true;

        template <class>
        void Enter() {}
        template <auto Member>
        void Add(std::string_view name) {
            if (name == attribute._fieldName) isMet = attribute.Expects(obj.*Member);
        }
    };
    template <class Value>
    bool Expects(const Value& value) const {
        if constexpr (Nullable<Value>)
            if (value == nullptr) return !_value.has_value();
        const Value* const expected = std::any_cast<Value>(&_value);
        if constexpr (std::equality_comparable<Value>)
            return expected && value == *expected;
        else
            return false;
    }

    std::string _fieldName;
    std::any _value;  // empty: nothing at all
};

// ---- the notes of a class's fields

struct FieldNote {
    const engine::Type* type;
    std::string fieldName;
    std::shared_ptr<const PropertyAttribute> attribute;
};
inline std::vector<FieldNote>& FieldNotes() {
    static std::vector<FieldNote> notes;
    return notes;
}
template <class T, class Attribute>
void Annotate(std::string fieldName, Attribute attribute) {
    FieldNotes().push_back(
        {&engine::TypeOf<T>(), std::move(fieldName), std::make_shared<const Attribute>(std::move(attribute))});
}

namespace MiscExtensions {
// The first one of that kind, of the class itself or, when inherited ones count, of one above; none when there is none.
template <class Attribute>
const Attribute* GetAttribute(const engine::Type& type, std::string_view fieldName, bool inherit) {
    for (const engine::Type* const each : type.Chain()) {
        for (const FieldNote& note : FieldNotes())
            if (note.type == each && note.fieldName == fieldName)
                if (const auto* const found = dynamic_cast<const Attribute*>(note.attribute.get())) return found;
        if (!inherit) break;
    }
    return nullptr;
}
}  // namespace MiscExtensions

}  // namespace game
