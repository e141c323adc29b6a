// How a class tells what designer data may set and call.
//
//   class MaintainHeight : public engine::Component {
//       DESIGNED(MaintainHeight, height, force1)             // fields, the base's included
//       OPERATIONS(MaintainHeight, Release)                  // called by name: no argument or one
//   ...
//   enum class DamageType { None, Melee };
//   ENUM_NAMES(DamageType, None, Melee)                      // beside the enumeration, in its namespace
//
// A folder's types.cpp then lists its classes with types.Add<...>().
#pragma once

#include <array>
#include <bit>
#include <cstddef>

#include "engine/core/data.h"
#include "engine/core/type.h"

// Calls macro(Type, item) for each item. The first 16 cost nothing to speak of; further ones, up to 340, are found by
// expanding everything over and over, which takes the compiler longer than the rest of a small header.
#define ENGINE_EACH(macro, T, ...) __VA_OPT__(ENGINE_EACH_1(macro, T, __VA_ARGS__))
#define ENGINE_EACH_1(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_2(macro, T, __VA_ARGS__))
#define ENGINE_EACH_2(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_3(macro, T, __VA_ARGS__))
#define ENGINE_EACH_3(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_4(macro, T, __VA_ARGS__))
#define ENGINE_EACH_4(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_5(macro, T, __VA_ARGS__))
#define ENGINE_EACH_5(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_6(macro, T, __VA_ARGS__))
#define ENGINE_EACH_6(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_7(macro, T, __VA_ARGS__))
#define ENGINE_EACH_7(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_8(macro, T, __VA_ARGS__))
#define ENGINE_EACH_8(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_9(macro, T, __VA_ARGS__))
#define ENGINE_EACH_9(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_10(macro, T, __VA_ARGS__))
#define ENGINE_EACH_10(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_11(macro, T, __VA_ARGS__))
#define ENGINE_EACH_11(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_12(macro, T, __VA_ARGS__))
#define ENGINE_EACH_12(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_13(macro, T, __VA_ARGS__))
#define ENGINE_EACH_13(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_14(macro, T, __VA_ARGS__))
#define ENGINE_EACH_14(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_15(macro, T, __VA_ARGS__))
#define ENGINE_EACH_15(macro, T, item, ...) macro(T, item) __VA_OPT__(ENGINE_EACH_16(macro, T, __VA_ARGS__))
#define ENGINE_EACH_16(macro, T, item, ...) \
    macro(T, item) __VA_OPT__(ENGINE_EXPAND(ENGINE_EACH_NEXT(macro, T, __VA_ARGS__)))
#define ENGINE_PARENS ()
#define ENGINE_EXPAND(...) ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(__VA_ARGS__))))
#define ENGINE_EXPAND4(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__
#define ENGINE_EACH_NEXT(macro, T, item, ...) \
    macro(T, item) __VA_OPT__(ENGINE_EACH_AGAIN ENGINE_PARENS(macro, T, __VA_ARGS__))
#define ENGINE_EACH_AGAIN() ENGINE_EACH_NEXT

#define ENGINE_FIELD(T, name) fields.template Add<&T::name>(#name);
#define ENGINE_OPERATION(T, name) operations.template Add<&T::name>(#name);
#define ENGINE_ENUM_NAME(T, name) engine::EnumName<T>{{#name, sizeof(#name) - 1}, T::name},

// Each class describes its own members after those of the nearest base that has any: the base is found by overload
// resolution, with the class that asks left out. A list that can take over what is known of a base (`Inherit`) saves
// the compiler from going through the base's members again for every class below it.
#define DESIGNED(T, ...)                                                                                       \
    template <class List, class Asker>                                                                         \
    requires(!std::is_same_v<Asker, T>) friend void DescribeFields(List& fields, T*, engine::AskedBy<Asker>) { \
        if constexpr (engine::Inherits<List, T, Asker>) {                                                      \
            fields.template Inherit<T, Asker>();                                                               \
        } else {                                                                                               \
            DescribeFields(fields, static_cast<T*>(nullptr), engine::AskedBy<T>{});                            \
            fields.template Enter<T>();                                                                        \
            ENGINE_EACH(ENGINE_FIELD, T, __VA_ARGS__)                                                          \
        }                                                                                                      \
    }

#define OPERATIONS(T, ...)                                                                                             \
    template <class List, class Asker>                                                                                 \
    requires(!std::is_same_v<Asker, T>) friend void DescribeOperations(List& operations, T*, engine::AskedBy<Asker>) { \
        DescribeOperations(operations, static_cast<T*>(nullptr), engine::AskedBy<T>{});                                \
        ENGINE_EACH(ENGINE_OPERATION, T, __VA_ARGS__)                                                                  \
    }

// A template, so that a source compiles only the lists that it uses.
#define ENUM_NAMES(T, ...)                                                                              \
    template <class = void>                                                                             \
    engine::EnumNameList<T> EnumNamesOf(T) {                                                            \
        static constexpr engine::EnumName<T> names[] = {ENGINE_EACH(ENGINE_ENUM_NAME, T, __VA_ARGS__)}; \
        return {names, sizeof names / sizeof names[0]};                                                 \
    }

namespace engine {

template <class T>
struct AskedBy {};
template <class List, class Base, class Asker>
concept Inherits = !std::is_void_v<Asker> && requires(List list) {
    list.template Inherit<Base, Asker>();
};
template <class List, class Asker>
void DescribeFields(List&, const void*, AskedBy<Asker>) {}  // no designed base is left
template <class List, class Asker>
void DescribeOperations(List&, const void*, AskedBy<Asker>) {}

template <class T>
struct EnumName {
    std::string_view name;
    T value;
};

template <class T>
struct EnumNameList {
    const EnumName<T>* first;
    size_t count;

    const EnumName<T>* begin() const { return first; }
    const EnumName<T>* end() const { return first + count; }
    size_t size() const { return count; }
    const EnumName<T>& operator[](size_t index) const { return first[index]; }
};

// The declared names and values of an enumeration, in the order of declaration.
template <class T>
EnumNameList<T> EnumNames() {
    return EnumNamesOf(T{});
}
template <class T>
concept NamedEnum = std::is_enum_v<T> && requires(T value) {
    EnumNamesOf(value);
};

// From what was copied to its copy, while a tree is being copied.
class CopyMap {
public:
    Object* Find(Object* original) const { return original ? original->_copy : nullptr; }
    static void Set(Object& original, Object* copy) { original._copy = copy; }
};

template <class T>
const Fields& FieldsOf();

template <class T>
concept ListOfValues = requires {
    typename T::allocator_type;
}
&&!std::is_same_v<T, std::string>;
template <class T>
concept ArrayOfValues = requires {
    typename T::value_type;
    std::tuple_size<T>::value;
};

// Points references inside a copied value at the copies. What is on its way out, such as what a template removes from
// its base, has none, and lives on for the rest of the frame: nobody may take it for the real thing.
template <class T>
void Remap(T& value, const CopyMap& copies) {
    if constexpr (ListOfValues<T> || ArrayOfValues<T>) {
        if constexpr (std::is_class_v<typename T::value_type>)
            for (auto& item : value) Remap(item, copies);
    } else if constexpr (std::is_class_v<T>) {
        for (const Field& field : FieldsOf<T>()) field.Copy(&value, &value, copies);
    }
}
template <class T>
void Remap(Ref<T>& value, const CopyMap& copies) {
    if constexpr (std::is_base_of_v<Asset, T>)
        return;
    else if (T* const original = value.Get()) {
        Object* object;
        if constexpr (std::is_base_of_v<Object, T>)
            object = original;
        else
            object = dynamic_cast<Object*>(original);
        if (Object* const copy = copies.Find(object))
            value = Type::Cast<T>(copy);
        else if (object->IsDying())
            value = nullptr;
    }
}

namespace detail {

template <class T>
struct MemberOf;
template <class T, class C>
struct MemberOf<T C::*> {
    using Class = C;
    using Value = T;
};

// What the lists of a class are made of. Hundreds of fields and operations are collected in one source: whatever need
// not be compiled for each of them stands outside the templates.
template <class Value>
void ReadInto(void* value, const Data& data) {
    ReadValue(data, *static_cast<Value*>(value));
}
template <class Value>
void CopyInto(void* value, const void* from, const CopyMap& copies) {
    Value& to = *static_cast<Value*>(value);
    if (value != from) to = *static_cast<const Value*>(from);
    Remap(to, copies);
}
void AddTo(Fields& fields, const Field& field);
void AddTo(Fields& fields, const Fields& ofBase, std::ptrdiff_t offset);
void AddTo(std::vector<const Type*>& chain, const Type& type);
void AddTo(std::vector<Operation>& operations, const Operation& operation);  // in place of a base's of that name

template <class Whole>
struct FieldCollector {
    Fields fields;

    template <class Base, class>
    void Inherit() {
        // Where the base begins in the whole. No such object is touched.
        Whole* const whole = reinterpret_cast<Whole*>(alignof(std::max_align_t) * 64);
        const auto offset = reinterpret_cast<char*>(static_cast<Base*>(whole)) - reinterpret_cast<char*>(whole);
        AddTo(fields, FieldsOf<Base>(), offset);
    }
    template <class T>
    void Enter() {}
    template <auto Member>
    void Add(std::string_view name) {
        using Value = typename MemberOf<decltype(Member)>::Value;
        constexpr Value Whole::*member = Member;
        // With every compiler that we use, a pointer to a member is its place in the object.
        AddTo(fields, {name, std::bit_cast<std::ptrdiff_t>(member), ReadInto<Value>, CopyInto<Value>});
    }
};

struct ChainCollector {
    std::vector<const Type*> chain;  // the farthest base first

    template <class Base, class>
    void Inherit() {
        DescribeFields(*this, static_cast<Base*>(nullptr), AskedBy<void>{});
    }
    template <class T>
    void Enter() {
        AddTo(chain, TypeOf<T>());
    }
    template <auto Member>
    void Add(std::string_view) {}
};

template <class Result>
struct Parameters;
template <class C, class R>
struct Parameters<R (C::*)()> {
    using Type = void;
};
template <class C, class R>
struct Parameters<R (C::*)() const> {
    using Type = void;
};
template <class C, class R, class A>
struct Parameters<R (C::*)(A)> {
    using Type = std::remove_cvref_t<A>;
};
template <class C, class R, class A>
struct Parameters<R (C::*)(A) const> {
    using Type = std::remove_cvref_t<A>;
};

template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {
    using Target = T;
};

template <class T>
T ArgumentAs(const Argument& argument) {
    if constexpr (IsRef<T>::value) {
        const Ref<Object>* const object = std::get_if<Ref<Object>>(&argument);
        return object && *object ? T(Type::Cast<typename IsRef<T>::Target>(object->Get())) : T();
    } else if constexpr (std::is_same_v<T, std::string>) {
        const std::string* const text = std::get_if<std::string>(&argument);
        return text ? *text : T();
    } else {  // numbers serve for one another
        return std::visit(
            [](const auto& value) -> T {
                if constexpr (std::is_arithmetic_v<std::remove_cvref_t<decltype(value)>>)
                    return static_cast<T>(value);
                else
                    return T{};
            },
            argument);
    }
}

// An operation that returns a routine is started on the component that it belongs to (see routine.h).
template <class Whole, class Result>
void TakeResult(Whole*, Result&&) {}

template <class Whole>
struct OperationCollector {
    std::vector<Operation> operations;

    template <auto Member>
    void Add(std::string_view name) {
        using P = typename Parameters<decltype(Member)>::Type;
        Operation operation{name, Operation::Takes::Nothing, nullptr};
        if constexpr (std::is_void_v<P>) {
            operation.call = [](void* whole, const Argument&) { Call<Member>(static_cast<Whole*>(whole)); };
        } else {
            using Takes = Operation::Takes;
            operation.takes = std::is_same_v<P, bool>                      ? Takes::Bool
                              : std::is_integral_v<P> || std::is_enum_v<P> ? Takes::Int
                              : std::is_floating_point_v<P>                ? Takes::Float
                              : std::is_same_v<P, std::string>             ? Takes::Text
                                                                           : Takes::Object;
            if constexpr (IsRef<P>::value) operation.object = &TypeOf<typename IsRef<P>::Target>();
            operation.call = [](void* whole, const Argument& argument) {
                Call<Member>(static_cast<Whole*>(whole), ArgumentAs<P>(argument));
            };
        }
        AddTo(operations, operation);
    }

private:
    template <auto Member, class... A>
    static void Call(Whole* whole, A&&... arguments) {
        if constexpr (std::is_void_v<decltype((whole->*Member)(std::forward<A>(arguments)...))>)
            (whole->*Member)(std::forward<A>(arguments)...);
        else
            TakeResult(whole, (whole->*Member)(std::forward<A>(arguments)...));
    }
};

}  // namespace detail

// The designer fields of a class, those of its bases first.
template <class T>
const Fields& FieldsOf() {
    static const Fields fields = [] {
        detail::FieldCollector<T> collector;
        DescribeFields(collector, static_cast<T*>(nullptr), AskedBy<void>{});
        return std::move(collector.fields);
    }();
    return fields;
}

// All classes that designer data can name.
class Types {
public:
    template <class... T>
    void Add() {
        (AddOne<T>(), ...);
    }
    static const Type* Find(std::string_view name);  // none when nobody listed it
    static const std::map<std::string_view, Type*>& All();

private:
    template <class T>
    void AddOne() {
        Type& type = TypeOf<T>();
        if (type.IsListed()) return;
        detail::ChainCollector bases;
        DescribeFields(bases, static_cast<T*>(nullptr), AskedBy<void>{});
        detail::OperationCollector<T> operations;
        DescribeOperations(operations, static_cast<T*>(nullptr), AskedBy<void>{});
        Register(type, bases.chain, std::move(operations.operations), FieldsOf<T>());
    }
    static void Register(Type& type, const std::vector<const Type*>& bases, std::vector<Operation> operations,
                         const Fields& fields);
};

// ---- reading values of every kind that a field can have

template <class T>
requires std::is_arithmetic_v<T>
void ReadValue(const Data& data, T& value) {
    if constexpr (std::is_same_v<T, bool>)
        value = data.Bool(value);
    else if constexpr (std::is_integral_v<T>)
        value = static_cast<T>(
            data.Integer(static_cast<int64_t>(value), std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
    else if constexpr (std::is_same_v<T, float>)
        value = data.Float(value);
    else
        value = static_cast<T>(data.Number(value));
}
template <NamedEnum T>
void ReadValue(const Data& data, T& value) {
    using Whole = std::underlying_type_t<T>;
    if (data.IsNumber()) {  // how records that the program writes keep it; people write the name
        value = static_cast<T>(data.Integer(0, std::numeric_limits<Whole>::min(), std::numeric_limits<Whole>::max()));
        data.Complain("the name of a " + std::string(TypeOf<T>().Name()) + " belongs here, not a number");
        return;
    }
    const std::string name = data.Text("");
    for (const EnumName<T>& known : EnumNames<T>())
        if (known.name == name) {
            value = known.value;
            return;
        }
    if (data.IsText()) data.Complain("there is no " + std::string(TypeOf<T>().Name()) + " \"" + name + "\"");
}
void ReadValue(const Data& data, std::string& value);
void ReadValue(const Data& data, Vec2& value);
void ReadValue(const Data& data, Vec3& value);
void ReadValue(const Data& data, Vec4& value);
void ReadValue(const Data& data, Vec2Int& value);
void ReadValue(const Data& data, Quat& value);    // Euler degrees
void ReadValue(const Data& data, Colour& value);  // "#RRGGBB", "#RRGGBBAA" or numbers, which may exceed 1
void ReadValue(const Data& data, Rect& value);
void ReadValue(const Data& data, LayerMask& value);  // a layer's number or name, a list of them, or "Everything"

template <class T>
void ReadValue(const Data& data, std::vector<T>& value) {
    if (!data.ExpectList()) return;
    value.clear();
    value.resize(data.Size());
    for (size_t i = 0; i < value.size(); ++i) {
        if constexpr (std::is_same_v<T, bool>)
            value[i] = data.Item(i).Bool(false);
        else
            ReadValue(data.Item(i), value[i]);
    }
}
template <class T>
void ReadValue(const Data& data, std::optional<T>& value) {  // empty until data says it
    ReadValue(data, value.emplace());
}
template <class T, size_t N>
void ReadValue(const Data& data, std::array<T, N>& value) {
    if (!data.ExpectList(N)) return;
    for (size_t i = 0; i < N; ++i) ReadValue(data.Item(i), value[i]);
}
template <class T>
void ReadValue(const Data& data, Ref<T>& value) {
    if constexpr (std::is_same_v<T, SceneObject>) {
        value = data.FindObject();
    } else {  // an asset; or a component or an interface of the object that the path names
        constexpr bool isAsset = std::is_base_of_v<Asset, T>;
        Object* const found = isAsset ? data.FindAsset(TypeOf<T>()) : data.FindComponent(TypeOf<T>());
        value = found ? Type::Cast<T>(found) : nullptr;
    }
}
template <class T>
requires(std::is_class_v<T>) void ReadValue(const Data& data, T& record) {  // a plain record with DESIGNED fields
    data.ReadRecord(FieldsOf<T>(), &record);
}

}  // namespace engine
