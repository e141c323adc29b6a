/*
 * Turns nodes of written data into the values that fields hold. Each typed getter checks the kind
 * of its node and, when it does not fit, complains through the reader and answers the caller's
 * fallback, so one bad value does not stop the rest. ReadRecord hands each item to the field of
 * that name, which reads it through a Data of its own with the same reader. Nodes and reader are
 * only pointed at, so both must outlive the Data made from them.
 */
#include "engine/core/data.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/core/asset.h"
#include "engine/core/component.h"

namespace engine {

namespace {

std::string Describe(const DataNode& node) {
    switch (node.kind) {
        case DataNode::Kind::Null:
            return "nothing (null)";
        case DataNode::Kind::Bool:
            return node.integer ? "true" : "false";
        case DataNode::Kind::Integer:
        case DataNode::Kind::Number:
            return "a number";
        case DataNode::Kind::Text:
            return "\"" + std::string(node.Text()) + "\"";
        case DataNode::Kind::List:
            return "a list of " + std::to_string(node.size);
        case DataNode::Kind::Record:
            break;
    }
    return "a record";
}

}  // namespace

// Of two members with the same name the first is found, whereas ReadRecord reads both in turn.
const DataNode* DataNode::Find(std::string_view member) const {
    if (kind == Kind::Record)
        for (const DataNode& item : Items())
            if (item.name == member) return &item;
    return nullptr;
}

bool Data::Bool(bool otherwise) const {
    if (_node->kind == DataNode::Kind::Bool) return _node->integer != 0;
    Complain("true or false belongs here, not " + Describe(*_node));
    return otherwise;
}

double Data::Number(double otherwise) const {
    if (_node->kind == DataNode::Kind::Number) return _node->number;
    if (_node->kind == DataNode::Kind::Integer) return static_cast<double>(_node->integer);
    Complain("a number belongs here, not " + Describe(*_node));
    return otherwise;
}

float Data::Float(float otherwise) const {
    // A double beyond float's range may not be cast to float, so it goes to the nearest end first:
    // 1e39 becomes about 3.4e38, without a complaint.
    constexpr double largest = std::numeric_limits<float>::max();
    return static_cast<float>(std::clamp(Number(otherwise), -largest, largest));
}

int64_t Data::Integer(int64_t otherwise, int64_t low, int64_t high) const {
    if (!IsNumber()) {
        Complain("a whole number belongs here, not " + Describe(*_node));
        return otherwise;
    }
    // The largest uint64_t arrives here as -1, below a low of 0.
    if (high < low) high = std::numeric_limits<int64_t>::max();  // that of an unsigned field does not fit
    int64_t value;
    if (_node->kind == DataNode::Kind::Integer) {
        value = _node->integer;
    } else {
        // The cast is undefined beyond int64_t, which ends near 9.22e18, hence the clamp before
        // it. Casting back shows what was lost: 2.5 becomes 2, which is complained about and still
        // used.
        constexpr double limit = 9.2e18;  // what is larger is out of every field's range anyway
        value = static_cast<int64_t>(std::clamp(_node->number, -limit, limit));
        if (static_cast<double>(value) != _node->number) Complain("a whole number belongs here");
    }
    if (value < low || value > high)
        Complain("the number is out of range: " + std::to_string(low) + " to " + std::to_string(high));
    return std::clamp(value, low, high);
}

std::string Data::Text(const std::string& otherwise) const {
    if (IsText()) return std::string(_node->Text());
    Complain("a text belongs here, not " + Describe(*_node));
    return otherwise;
}

int Data::Layer(int otherwise) const {
    if (!IsText()) return static_cast<int>(Integer(otherwise, 0, 31));
    const int layer = _reader->FindLayer(_node->Text());
    if (layer >= 0) return layer;
    Complain("there is no layer called \"" + std::string(_node->Text()) + "\"");
    return otherwise;
}

bool Data::ExpectList(size_t size) const {
    if (IsList() && (size == AnySize || Size() == size)) return true;
    Complain((size == AnySize ? "a list" : "a list of " + std::to_string(size)) + " belongs here, not " +
             Describe(*_node));
    return false;
}

Data Data::Item(size_t index) const {
    // Static, because the Data returned keeps a pointer to it. Size is 0 for anything but a list
    // or record, so those end here too.
    static const DataNode nothing{};
    return Data(index < Size() ? _node->items[index] : nothing, *_reader);
}

std::optional<Data> Data::Find(std::string_view name) const {
    const DataNode* const found = _node->Find(name);
    return found ? std::optional(Data(*found, *_reader)) : std::nullopt;
}

void Data::ReadRecord(const Fields& fields, void* whole, std::initializer_list<std::string_view> others) const {
    if (!IsRecord()) {
        Complain("a record belongs here, not " + Describe(*_node));
        return;
    }
    // The search resumes at the field matched last and wraps round: with fields a, b, c and items
    // a, c, the second search starts at a and takes two steps. An unknown name goes once round and
    // leaves the place as it was.
    size_t next = 0;  // people write fields in their order, mostly
    for (const DataNode& item : _node->Items()) {
        if (std::find(others.begin(), others.end(), item.name) != others.end()) continue;
        size_t tried = 0;
        while (tried < fields.size() && fields[next % fields.size()].name != item.name) ++next, ++tried;
        if (tried == fields.size())
            _reader->Complain(item, "there is no such field");
        else
            fields[next % fields.size()].Read(whole, Data(item, *_reader));
    }
}

Object* Data::FindAsset(const Type& type) const {
    return IsNull() ? nullptr : _reader->FindAsset(*_node, type);
}

SceneObject* Data::FindObject() const {
    if (IsNull()) return nullptr;
    const std::string path = Text("");
    SceneObject* const found = path.empty() ? nullptr : _reader->FindObject(path);
    // Text has already complained about a value of another kind; the test keeps it to one
    // complaint.
    if (!found && IsText()) Complain("there is no object \"" + path + "\" here");
    return found;
}

// "Spine/Hand" is the first component of that type on the object, "Spine/Hand#2" the second.
Object* Data::FindComponent(const Type& type) const {
    if (IsNull()) return nullptr;
    const std::string path = Text("");
    // Without a '#' mark becomes the path's length and the whole path names the object. In
    // "Spine/Hand#2" mark is 10, so the first 10 letters do.
    const size_t mark = std::min(path.rfind('#'), path.size());
    // Stays 1 when no digits follow the '#'. Each match below counts it down, so 2 passes over the
    // first and returns the second.
    int number = 1;
    if (mark + 1 < path.size()) std::from_chars(path.data() + mark + 1, path.data() + path.size(), number);
    SceneObject* const object = path.empty() ? nullptr : _reader->FindObject(std::string_view(path).substr(0, mark));
    if (object)
        for (Component* const component : object->Components())
            if (type.PartIn(*component) && --number == 0) return component;
    if (IsText())
        Complain(object ? "the object \"" + path + "\" has no " + std::string(type.Name())
                        : "there is no object \"" + path + "\" here");
    return nullptr;
}

}  // namespace engine
