// An object with all that it refers to, as bytes and back: each kind of value is described once, for both ways.
//
// Fields are kept by their names (see DESIGNED), so old bytes can be read when a class has changed: what is new keeps
// its default, what is gone is passed over. An object that several pointers share is kept once, circles included;
// assets are kept by name. What lives in a scene cannot be kept.
#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <typeindex>

#include "engine/assets/assets.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "game/maths/memory_reader.h"

namespace game {

class ObjectStream;

// What a std::shared_ptr<T> may lead to: T itself, and the heirs that were allowed. Nothing else is ever made, whatever
// the bytes say.
//     PointerKinds<Item>::Allow<Sword>();
template <class T>
class PointerKinds {
public:
    template <class Heir>
    static void Allow() {
        const Kind kind = KindOf<Heir>();
        if (std::ranges::find(_all, kind.type, &Kind::type) == _all.end()) _all.push_back(kind);
    }

private:
    friend ObjectStream;
    struct Kind {
        std::string_view name;
        std::type_index type;
        std::shared_ptr<void> (*make)();
        std::shared_ptr<T> (*cast)(const std::shared_ptr<void>& object);
        void (*visit)(ObjectStream& stream, void* object);
    };
    template <class Heir>
    static Kind KindOf();
    template <class Wanted>
    static Kind Find(const Wanted& wanted, Wanted Kind::*by, std::string_view name) {
        if constexpr (!std::is_abstract_v<T>) Allow<T>();
        const auto found = std::ranges::find(_all, wanted, by);
        if (found != _all.end()) return *found;
        throw engine::InvalidCastError("Nobody allowed a " + std::string(name) + " where a " +
                                       std::string(engine::TypeOf<T>().Name()) + " belongs");
    }
    inline static std::vector<Kind> _all;
};

class ObjectStream {
public:
    template <class T>
    static std::vector<uint8_t> ToBytes(const T& object) {  // throws for what cannot be kept
        ObjectStream stream;
        stream.Value(const_cast<T&>(object));  // which writing only looks at
        stream.VisitObjects();
        const ObjectStream readable(stream._out.GetAllBytes());  // or throws, before anybody relies on it
        return stream._out.GetAllBytes();
    }
    // Throws a FormatError for damaged bytes, an InvalidCastError for those of something else.
    template <class T>
    static void FromBytes(std::span<const uint8_t> bytes, T& object) {
        ObjectStream stream(bytes);
        stream.Value(object);
        stream.VisitObjects();
    }

private:
    template <class T>
    friend class PointerKinds;

    enum class Mark : uint8_t { Nothing, Whole, Fraction, Text, List, Record, Link };
    struct Kept {  // an object in the bytes
        std::string type;
        MemoryReader fields;
        std::shared_ptr<void> made;
    };

    ObjectStream() = default;                               // writes
    explicit ObjectStream(std::span<const uint8_t> bytes);  // reads what it has found to be whole

    void Begin(Mark mark);           // of a value; throws when another kind of value comes
    bool IsNothing(bool isEmpty);    // in place of a value
    uint32_t Number(size_t number);  // the one given when writing, else the one that was kept
    void Text(std::string& text);
    void Skip(int depth = 0);
    void VisitObjects();

    // ---- every kind of value

    void Value(int64_t& value);
    void Value(double& value);
    void Value(std::string& value);
    void Value(engine::Colour& value) { Parts(value.r, value.g, value.b, value.a); }
    void Value(engine::Rect& value) { Parts(value.x, value.y, value.width, value.height); }
    void Value(engine::Bounds& value) { Parts(value.centre, value.extents); }
    void Value(engine::LayerMask& value) { Parts(value.bits); }
    template <class A, class B>
    void Value(std::pair<A, B>& value) {
        Parts(value.first, value.second);
    }
    template <class T>
    void Value(T& value) {
        if constexpr (std::is_enum_v<T>)
            Converted<std::underlying_type_t<T>>(value);
        else if constexpr (std::is_integral_v<T>)
            Converted<int64_t>(value);
        else if constexpr (std::is_floating_point_v<T>)
            Converted<double>(value);
        else if constexpr (engine::ListOfValues<T>)
            List(value);
        else if constexpr (requires { T::length(); })  // vectors, rotations, matrices
            Row(value, T::length());
        else if constexpr (requires { std::tuple_size<T>::value; })
            Row(value, value.size());
        else
            Record(value);
    }
    template <class T>
    void Value(std::optional<T>& value) {
        if (IsNothing(!value))
            value.reset();
        else
            Value(_isReading ? value.emplace() : *value);
    }
    template <class T>
    void Value(engine::Ref<T>& value) {
        const std::string type(engine::TypeOf<T>().Name());
        if constexpr (std::is_base_of_v<engine::Asset, T>) {
            std::string name = value ? value->GetName() : "";
            Value(name);
            if (!_isReading) return;
            value = engine::Assets::Find<T>(name);
            if (!value && !name.empty()) engine::Log::Error("There is no " + type + " \"" + name + "\" any more");
        } else {
            throw engine::NotSupportedError("What lives in a scene cannot be kept: a " + type);
        }
    }
    template <class T>
    void Value(std::weak_ptr<T>& value) {
        std::shared_ptr<T> object = value.lock();
        Value(object);
        if (_isReading) value = object;
    }
    template <class T>
    void Value(std::shared_ptr<T>& value) {
        if (IsNothing(!value)) return value.reset();
        Begin(Mark::Link);
        _isReading ? ReadLink(value) : WriteLink(*value);
    }

    template <class Wide, class T>
    void Converted(T& value) {
        Wide wide = static_cast<Wide>(value);
        Value(wide);
        if (!_isReading) return;
        value = static_cast<T>(wide);
        if (std::is_integral_v<Wide> && static_cast<Wide>(value) != wide)
            throw engine::FormatError("A number is too large for its field");
    }
    template <class... Each>
    void Parts(Each&... parts) {
        Begin(Mark::List);
        if (Number(sizeof...(parts)) != sizeof...(parts)) throw engine::FormatError("Some parts are missing");
        (Value(parts), ...);
    }
    template <class T, class Size>
    void Row(T& value, Size size) {
        Begin(Mark::List);
        if (Number(static_cast<size_t>(size)) != static_cast<size_t>(size))
            throw engine::FormatError("Some parts are missing");
        for (Size i = 0; i < size; ++i) Value(value[i]);
    }

    template <class T>
    struct ItemOf {
        using Type = T;
    };
    template <class Key, class T>
    struct ItemOf<std::pair<const Key, T>> {  // of a map: its own keys cannot be filled
        using Type = std::pair<Key, T>;
    };
    template <class T>
    void List(T& value) {
        using Item = typename ItemOf<typename T::value_type>::Type;
        Begin(Mark::List);
        const uint32_t size = Number(value.size());
        if (_isReading) {
            value.clear();
            for (uint32_t i = 0; i < size; ++i) {
                Item item{};
                Value(item);
                value.insert(value.end(), std::move(item));
            }
        } else {
            for (const auto& each : value) {
                if constexpr (std::is_same_v<decltype(each), const Item&> && !std::is_same_v<Item, bool>) {
                    Value(const_cast<Item&>(each));
                } else {
                    Item item(each);
                    Value(item);
                }
            }
        }
    }

    // ---- records

    template <class T>
    struct Fields {
        struct Field {
            std::string name;
            void (*visit)(ObjectStream& stream, T& record);
        };
        std::vector<Field> all;
        bool isRecord = false;

        template <class Class>
        void Enter() {
            isRecord = true;
        }
        template <auto Member>
        void Add(std::string_view name) {
            all.push_back({std::string(name), [](ObjectStream& stream, T& record) { stream.Value(record.*Member); }});
        }
    };
    template <class T>
    static const Fields<T>& FieldsOf() {
        static const Fields<T> fields = [] {
            Fields<T> collected;
            DescribeFields(collected, static_cast<T*>(nullptr), engine::AskedBy<void>{});
            return collected;
        }();
        if (!fields.isRecord)
            throw engine::NotSupportedError("This cannot be kept: a " + std::string(engine::TypeOf<T>().Name()));
        return fields;
    }

    template <class T>
    void Record(T& record) {
        if constexpr (requires { record.OnBeforeSerialize(); }) {
            if (!_isReading) {
                T prepared = record;
                prepared.OnBeforeSerialize();
                return WriteRecord(prepared);
            }
        }
        _isReading ? ReadRecord(record) : WriteRecord(record);
        if constexpr (requires { record.OnAfterDeserialize(); })
            if (_isReading) record.OnAfterDeserialize();
    }
    template <class T>
    void WriteRecord(T& record) {
        Begin(Mark::Record);
        std::string name;
        for (const auto& field : FieldsOf<T>().all) {
            Text(name = field.name);
            field.visit(*this, record);
        }
        Text(name = "");
    }
    template <class T>
    void ReadRecord(T& record) {
        Begin(Mark::Record);
        const auto& fields = FieldsOf<T>().all;
        for (std::string name; Text(name), !name.empty();) {
            const auto field = std::ranges::find(fields, name, &Fields<T>::Field::name);
            if (field != fields.end())
                field->visit(*this, record);
            else
                Skip();
        }
    }

    // ---- objects behind pointers. They stand one after the other behind the value that was asked for; a link is the
    // number of one

    template <class T>
    void WriteLink(T& object) {
        const auto kind =
            PointerKinds<T>::Find(std::type_index(typeid(object)), &PointerKinds<T>::Kind::type, typeid(object).name());
        void* whole = &object;
        if constexpr (std::is_polymorphic_v<T>) whole = dynamic_cast<void*>(&object);
        const auto [known, isNew] = _numbers.try_emplace({whole, kind.type}, _numbers.size());
        Number(known->second);
        if (!isNew) return;
        _unvisited.push_back([this, kind, whole] {
            std::string name(kind.name);
            Text(name);
            kind.visit(*this, whole);
        });
    }
    template <class T>
    void ReadLink(std::shared_ptr<T>& value) {
        Kept& kept = _kept[Number(0)];
        const auto kind = PointerKinds<T>::Find(std::string_view(kept.type), &PointerKinds<T>::Kind::name, kept.type);
        if (!kept.made) {
            kept.made = kind.make();
            _unvisited.push_back([this, kind, &kept] {
                _in = kept.fields;
                kind.visit(*this, kept.made.get());
            });
        }
        value = kind.cast(kept.made);
    }

    bool _isReading = false;
    MemoryWriter _out;
    MemoryReader _in{{}};
    std::map<std::pair<void*, std::type_index>, size_t> _numbers;  // of the objects that were written
    std::vector<Kept> _kept;
    size_t _links = 0;  // lead to objects with numbers below this
    std::vector<std::function<void()>> _unvisited;
};

template <class T>
template <class Heir>
typename PointerKinds<T>::Kind PointerKinds<T>::KindOf() {
    return {engine::TypeOf<Heir>().FullName(), typeid(Heir),
            [] { return std::shared_ptr<void>(std::make_shared<Heir>()); },
            [](const std::shared_ptr<void>& object) -> std::shared_ptr<T> {
                return std::static_pointer_cast<Heir>(object);
            },
            [](ObjectStream& stream, void* object) { stream.Value(*static_cast<Heir*>(object)); }};
}

}  // namespace game
