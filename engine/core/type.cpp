/*
 * Keeps the run-time records of classes and turns designer data into field values. Types::Register
 * fills in what TypeOf leaves open (chain, operations, fields) and enters the record under its
 * short name in one program-wide map, which Types::Find and Types::All read. The AddTo helpers
 * build the lists that Register takes. The ReadValue overloads convert data into the types a field
 * may have, mostly through ReadNumbers.
 */
#include "engine/core/type.h"

#include <algorithm>

#include "engine/core/designed.h"
#include "engine/core/errors.h"

namespace engine {

// "... TypeOf() [with T = game::Health]" (g++) or "... [T = game::Health]" (clang)
std::string_view Type::NameIn(std::string_view prettyFunction) {
    const size_t from = prettyFunction.find("T = ") + 4;
    const size_t to = prettyFunction.find_last_of(']');
    // g++ may list more after the type, parted by a semicolon. Without one, find gives npos, the
    // largest size_t, so min picks the bracket: "[T = game::Health]" yields "game::Health".
    const size_t semicolon = prettyFunction.find(';', from);
    return prettyFunction.substr(from, std::min(to, semicolon) - from);
}

// Type::Cast asks once for each target type and keeps the number as its place in every record's
// _casts.
size_t Type::NextCastIndex() {
    static size_t count = 0;
    return count++;
}

Object* Type::New() const {
    if (!_make)
        throw MissingConstructorError("No " + std::string(_name) +
                                      " can be made: the class is abstract or needs arguments");
    Object* const made = _make();
    // Type::Cast needs _type for its table of known offsets; without it, it falls back on
    // dynamic_cast.
    made->_type = this;
    return made;
}

// Comparing addresses is enough, since TypeOf keeps one record per class.
bool Type::IsA(const Type& base) const {
    return std::find(_chain.begin(), _chain.end(), &base) != _chain.end();
}

const Fields& Type::GetFields() const {
    static const Fields none;
    return _fields ? *_fields : none;
}

const Field* Type::FindField(std::string_view name) const {
    for (const Field& field : GetFields())
        if (field.name == name) return &field;
    return nullptr;
}

const Operation* Type::FindOperation(std::string_view name) const {
    for (const Operation& operation : _operations)
        if (operation.name == name) return &operation;
    return nullptr;
}

static std::map<std::string_view, Type*>& Listed() {
    static std::map<std::string_view, Type*> types;
    return types;
}

const Type* Types::Find(std::string_view name) {
    const auto found = Listed().find(name);
    return found == Listed().end() ? nullptr : found->second;
}

const std::map<std::string_view, Type*>& Types::All() {
    return Listed();
}

void detail::AddTo(Fields& fields, const Field& field) {
    fields.push_back(field);
}
void detail::AddTo(Fields& fields, const Fields& ofBase, std::ptrdiff_t offset) {
    fields.insert(fields.end(), ofBase.begin(), ofBase.end());
    // Only the part just appended is moved. A field at 16 in a base that lies at 8 in the derived
    // class ends up at 24.
    for (size_t i = fields.size() - ofBase.size(); i < fields.size(); ++i) fields[i].offset += offset;
}
void detail::AddTo(std::vector<const Type*>& chain, const Type& type) {
    chain.push_back(&type);
}
void detail::AddTo(std::vector<Operation>& operations, const Operation& operation) {
    // Of two operations with one name the one added last stays, so a derived class replaces its
    // base's if added after it.
    std::erase_if(operations, [&](const Operation& old) { return old.name == operation.name; });
    operations.push_back(operation);
}

void Types::Register(Type& type, const std::vector<const Type*>& bases, std::vector<Operation> operations,
                     const Fields& fields) {
    // Bases come farthest first and may include the type itself: {A, B, C} for C becomes {C, B,
    // A}.
    type._chain = {&type};
    for (auto base = bases.rbegin(); base != bases.rend(); ++base)
        if (*base != &type) type._chain.push_back(*base);
    type._operations = std::move(operations);
    // Only the address is kept, so the fields must outlive the record.
    type._fields = &fields;
    const auto [known, isNew] = Listed().emplace(type.Name(), &type);
    // Registering the same class again is fine; two classes that differ only in namespace clash.
    if (!isNew && known->second != &type)
        throw InvalidOperationError("Two classes are called " + std::string(type.Name()) +
                                    ": data could not tell them apart");
}

// Writes to neighbouring floats from the given address on. With the wrong kind of list nothing is
// written.
static void ReadNumbers(const Data& data, float* values, size_t count) {
    if (!data.ExpectList(count)) return;
    for (size_t i = 0; i < count; ++i) values[i] = data.Item(i).Float(values[i]);
}

void ReadValue(const Data& data, std::string& value) {
    value = data.Text(value);
}
void ReadValue(const Data& data, Vec2& value) {
    ReadNumbers(data, &value.x, 2);
}
void ReadValue(const Data& data, Vec3& value) {
    ReadNumbers(data, &value.x, 3);
}
void ReadValue(const Data& data, Vec4& value) {
    ReadNumbers(data, &value.x, 4);
}
void ReadValue(const Data& data, Rect& value) {
    ReadNumbers(data, &value.x, 4);
}
void ReadValue(const Data& data, Vec2Int& value) {
    // Starts from zero, not from the old value, so data that is no list of two gives (0, 0).
    Vec2 numbers(0, 0);
    ReadNumbers(data, &numbers.x, 2);
    value = Vec2Int(RoundToInt(numbers.x), RoundToInt(numbers.y));
}
void ReadValue(const Data& data, Quat& value) {
    Vec3 degrees = Zero;
    ReadNumbers(data, &degrees.x, 3);
    value = Euler(degrees);
}
void ReadValue(const Data& data, Colour& value) {
    if (data.IsList()) {
        const size_t count = data.Size() == 3 ? 3 : 4;
        // Set before reading, so that a list of three is opaque.
        value.a = 1;
        ReadNumbers(data, &value.r, count);
    } else if (!ParseColour(data.Text("#FFFFFF"), value)) {
        data.Complain("\"" + data.Text("") + "\" is no colour: #RRGGBB, #RRGGBBAA or a list of numbers");
    }
}
void ReadValue(const Data& data, LayerMask& value) {
    // A list is the union of its layers, so an empty one leaves the cleared mask.
    value = {};
    if (data.IsText() && data.Text("") == "Everything")
        value = LayerMask::All();
    else if (!data.IsList())
        value = LayerMask::Of(data.Layer(0));
    else
        for (size_t i = 0; i < data.Size(); ++i) value = value | LayerMask::Of(data.Item(i).Layer(0));
}

}  // namespace engine
