// Builds a JSON text value by value, laid out for people: a member a line. See json.h for whole records.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/core/designed.h"
#include "engine/core/errors.h"

namespace engine {

// Calls must come in the order of the text: each Begin has its End, and inside a record a Member
// stands before each value. Nothing checks this. WriteValue below keeps to it for whole values,
// calling itself for what they contain.
class JsonWriter {
public:
    void BeginRecord() { Begin('{'); }
    void Member(std::string_view name);  // its value comes next
    void EndRecord() { End('}'); }
    void BeginList() { Begin('['); }
    void EndList() { End(']'); }

    void Write(bool value) { Put(value ? "true" : "false"); }
    void Write(int64_t value) { Put(std::to_string(value)); }
    void Write(uint64_t value) { Put(std::to_string(value)); }
    void Write(float value);  // reads back as the same number; what JSON cannot say (infinite) becomes 0
    void Write(double value);
    void Write(const std::string& value);

    const std::string& Text() const { return _text; }

private:
    void Begin(char bracket);
    void End(char bracket);
    void Put(std::string_view value);
    void NewLine();

    std::string _text;
    // How many records and lists are open; each indents by four spaces. At 0 a value gets neither
    // comma nor new line.
    int _depth = 0;
    bool _isFirst = true;       // in its record or list
    bool _isAfterName = false;  // on the same line
};

inline void WriteValue(JsonWriter& writer, const std::string& value) {
    writer.Write(value);
}
template <class T>
requires(std::is_arithmetic_v<T> || std::is_enum_v<T>) void WriteValue(JsonWriter& writer, T value) {
    // Enumerations come back here as their underlying number. bool is asked for before the
    // integers, else true would be written as 1. Integers are widened to 64 bits, so an int8_t of
    // 65 is written as 65 and not as a letter.
    if constexpr (std::is_enum_v<T>)
        WriteValue(writer, static_cast<std::underlying_type_t<T>>(value));
    else if constexpr (std::is_same_v<T, bool> || std::is_floating_point_v<T>)
        writer.Write(value);
    else if constexpr (std::is_signed_v<T>)
        writer.Write(static_cast<int64_t>(value));
    else
        writer.Write(static_cast<uint64_t>(value));
}
template <glm::length_t N, class T, glm::qualifier Q>
void WriteValue(JsonWriter& writer, const glm::vec<N, T, Q>& values) {
    writer.BeginList();
    for (glm::length_t i = 0; i < N; ++i) WriteValue(writer, values[i]);
    writer.EndList();
}
template <class T>
void WriteValue(JsonWriter& writer, const std::vector<T>& values) {
    writer.BeginList();
    // Items may be records, although their overload stands further down: it is found through the
    // namespace of JsonWriter when the template is used.
    for (const T& value : values) WriteValue(writer, value);
    writer.EndList();
}
template <class T, size_t N>
void WriteValue(JsonWriter& writer, const std::array<T, N>& values) {
    writer.BeginList();
    for (const T& value : values) WriteValue(writer, value);
    writer.EndList();
}

namespace detail {
// Handed to DescribeFields, which calls Add with each field's name and member pointer. Enter is
// what marks the type as a record; without that call `isRecord` stays false, and WriteValue
// throws.
template <class Record>
struct FieldWriter {
    JsonWriter& writer;
    const Record& record;
    bool isRecord = false;

    template <class T>
    void Enter() {
        isRecord = true;
    }
    template <auto Member>
    void Add(std::string_view name) {
        writer.Member(name);
        WriteValue(writer, record.*Member);
    }
};
}  // namespace detail

template <class T>
requires(std::is_class_v<T>) void WriteValue(JsonWriter& writer, const T& record) {
    // Stops types with a length(), such as glm matrices, while compiling.
    static_assert(
        std::is_default_constructible_v<T> && !requires { record.length(); }, "this kind cannot be written");
    writer.BeginRecord();
    detail::FieldWriter<T> fields{writer, record};
    // The null pointer only conveys the type; the values come from `fields.record`.
    DescribeFields(fields, static_cast<T*>(nullptr), AskedBy<void>{});
    writer.EndRecord();
    if (!fields.isRecord) throw NotSupportedError("JSON cannot hold a " + std::string(TypeOf<T>().Name()));
}

}  // namespace engine
