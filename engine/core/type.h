// What the program knows of a class at run time: its name, how to make one, which callbacks it overrides, and, once a
// folder has listed it, its designer fields and the operations that data may call.
#pragma once

#include <concepts>
#include <cstddef>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/core/object.h"

namespace engine {

class Asset;
class Component;
class CopyMap;
class Data;
class SceneObject;
struct Contact;

// One designer field. `whole` is the address of a complete object.
struct Field {
    std::string_view name;
    std::ptrdiff_t offset;
    void (*readValue)(void* value, const Data& data);
    void (*copyValue)(void* value, const void* from, const CopyMap& copies);

    void Read(void* whole, const Data& data) const { readValue(static_cast<char*>(whole) + offset, data); }
    void Copy(void* whole, const void* from, const CopyMap& copies) const {
        copyValue(static_cast<char*>(whole) + offset, static_cast<const char*>(from) + offset, copies);
    }
};
using Fields = std::vector<Field>;

// What a clip, a button or other data hands to an operation.
using Argument = std::variant<std::monostate, bool, int, float, std::string, Ref<Object>>;

struct Operation {
    std::string_view name;
    enum class Takes { Nothing, Bool, Int, Float, Text, Object } takes;
    void (*call)(void* whole, const Argument& argument);  // an argument of another kind counts as the default one
    const Type* object = nullptr;                         // when it takes one: of this class
};

// Which callbacks of Component a class overrides, as bits.
enum class ComponentCall : uint32_t {
    PhysicsStep = 1,
    Frame = 2,
    AfterFrame = 4,
    ContactBegin = 8,
    ContactStay = 16,
    ContactEnd = 32,
    TriggerEnter = 64,
    TriggerStay = 128,
    TriggerExit = 256,
    JointBreak = 512,
    AppPause = 1024,
    AppQuit = 2048,
};

class Type {
public:
    std::string_view Name() const { return _name; }          // "Health"
    std::string_view FullName() const { return _fullName; }  // "game::combat::Health"
    int Order() const { return _order; }
    bool Overrides(ComponentCall callback) const { return (_callbacks & static_cast<uint32_t>(callback)) != 0; }
    bool IsAbstract() const { return !_make; }
    bool IsListed() const { return _fields != nullptr; }

    // With constructor defaults. Throws for an abstract class.
    Object* New() const;

    // With constructor arguments.
    template <class T, class... A>
    static T* Make(A&&... arguments);

    // Itself first, then every base class that has designer fields, nearest first.
    const std::vector<const Type*>& Chain() const { return _chain; }
    bool IsA(const Type& base) const;

    // The part of an object that is of this class, which is where its fields are; none when it is no such thing.
    void* PartIn(Object& object) const { return _part ? _part(&object) : nullptr; }

    const Fields& GetFields() const;
    const Field* FindField(std::string_view name) const;
    const Operation* FindOperation(std::string_view name) const;

    // An object as one of its base classes or interfaces; none when it is no such thing. Much faster than dynamic_cast.
    template <class T>
    static T* Cast(Object* object) {
        static const size_t index = NextCastIndex();
        const Type* const type = object->_type;
        if (!type) return dynamic_cast<T*>(object);
        if (type->_casts.size() <= index) type->_casts.resize(index + 1);
        CastTo& cast = type->_casts[index];
        if (cast.known == CastTo::Unknown) {
            T* const found = dynamic_cast<T*>(object);
            cast.known = found ? CastTo::Yes : CastTo::No;
            if (found) cast.offset = reinterpret_cast<char*>(found) - reinterpret_cast<char*>(object);
            return found;
        }
        return cast.known == CastTo::Yes ? reinterpret_cast<T*>(reinterpret_cast<char*>(object) + cast.offset)
                                         : nullptr;
    }

private:
    friend class Types;
    template <class T>
    friend Type& TypeOf();

    struct CastTo {
        enum Known : char { Unknown, Yes, No } known = Unknown;
        std::ptrdiff_t offset = 0;
    };
    static size_t NextCastIndex();
    static std::string_view NameIn(std::string_view prettyFunction);

    std::string_view _name, _fullName;
    int _order = 0;
    uint32_t _callbacks = 0;
    Object* (*_make)() = nullptr;
    void* (*_part)(Object*) = nullptr;
    const Fields* _fields = nullptr;
    std::vector<Operation> _operations;
    std::vector<const Type*> _chain{this};
    mutable std::vector<CastTo> _casts;
};

namespace detail {
template <class T>
constexpr uint32_t OverriddenCallbacks() {
    uint32_t bits = 0;
    const auto note = [&](bool overridden, ComponentCall callback) {
        if (overridden) bits |= static_cast<uint32_t>(callback);
    };
    // A member that was not overridden still has the type of the base that declares it.
    using Plain = void (Component::*)();
    using WithContact = void (Component::*)(const Contact&);
    note(!std::is_same_v<decltype(&T::OnPhysicsStep), Plain>, ComponentCall::PhysicsStep);
    note(!std::is_same_v<decltype(&T::OnFrame), Plain>, ComponentCall::Frame);
    note(!std::is_same_v<decltype(&T::OnAfterFrame), Plain>, ComponentCall::AfterFrame);
    note(!std::is_same_v<decltype(&T::OnContactBegin), WithContact>, ComponentCall::ContactBegin);
    note(!std::is_same_v<decltype(&T::OnContactStay), WithContact>, ComponentCall::ContactStay);
    note(!std::is_same_v<decltype(&T::OnContactEnd), WithContact>, ComponentCall::ContactEnd);
    note(!std::is_same_v<decltype(&T::OnTriggerEnter), WithContact>, ComponentCall::TriggerEnter);
    note(!std::is_same_v<decltype(&T::OnTriggerStay), WithContact>, ComponentCall::TriggerStay);
    note(!std::is_same_v<decltype(&T::OnTriggerExit), WithContact>, ComponentCall::TriggerExit);
    note(!std::is_same_v<decltype(&T::OnJointBreak), void (Component::*)(float)>, ComponentCall::JointBreak);
    note(!std::is_same_v<decltype(&T::OnAppPause), void (Component::*)(bool)>, ComponentCall::AppPause);
    note(!std::is_same_v<decltype(&T::OnAppQuit), Plain>, ComponentCall::AppQuit);
    return bits;
}
}  // namespace detail

// The one record of a class. Callbacks that a class overrides must be public.
template <class T>
Type& TypeOf() {
    static Type* const type = [](std::string_view signature) {
        static Type made;
        made._fullName = Type::NameIn(signature);
        made._name = made._fullName.substr(made._fullName.rfind(':', made._fullName.find('<')) + 1);
        if constexpr (std::is_base_of_v<Object, T> && !std::is_abstract_v<T> && std::is_default_constructible_v<T>)
            made._make = [] { return static_cast<Object*>(new T); };
        if constexpr (std::is_polymorphic_v<T>)
            made._part = [](Object* object) -> void* { return Type::Cast<T>(object); };
        if constexpr (std::is_base_of_v<Component, T>) made._callbacks = detail::OverriddenCallbacks<T>();
        if constexpr (requires { T::CallOrder; }) made._order = T::CallOrder;
        return &made;
    }(__PRETTY_FUNCTION__);
    return *type;
}

template <class T, class... A>
T* Type::Make(A&&... arguments) {
    T* const made = new T(std::forward<A>(arguments)...);
    made->_type = &TypeOf<T>();
    return made;
}

}  // namespace engine
