// What is written in a file of data, and how fields read it. A wrong value is complained about, not thrown: reading
// goes on, and all that is wrong is told in one go.
#pragma once

#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/maths.h"

namespace engine {

class Asset;
class Data;
class Object;
class SceneObject;
class Type;
struct Field;

// A value as it was written, with what is inside it. There are hundreds of thousands, so it is small and owns nothing:
// engine/assets, which makes these from text, keeps names, texts and members for as long as they are read.
struct DataNode {
    enum class Kind : char { Null, Bool, Integer, Number, Text, List, Record };
    Kind kind = Kind::Null;
    int line = 0;
    std::string_view name;    // what a record calls it
    union {                   // by its kind
        int64_t integer = 0;  // Bool too
        double number;
        const char* letters;
        const DataNode* items;  // of a list or record, as written
    };
    size_t size = 0;  // how many letters or items

    std::string_view Text() const { return kind == Kind::Text ? std::string_view(letters, size) : std::string_view(); }
    std::span<const DataNode> Items() const {
        return kind == Kind::List || kind == Kind::Record ? std::span(items, size) : std::span<const DataNode>();
    }
    const DataNode* Find(std::string_view member) const;  // of a record
};

// Knows what values refer to and hears what is wrong with them. This one knows nothing and does not mind.
class DataReader {
public:
    virtual ~DataReader() = default;
    virtual void Complain(const DataNode& /*about*/, const std::string& /*what*/) {}
    virtual Asset* FindAsset(const DataNode& /*name or record*/, const Type& /*type*/) { return nullptr; }
    virtual SceneObject* FindObject(std::string_view /*path*/) { return nullptr; }
    virtual int FindLayer(std::string_view /*name*/) { return -1; }
};

// One value on its way into a field. Lives only while it is read.
class Data {
public:
    Data(const DataNode& node, DataReader& reader) : _node(&node), _reader(&reader) {}

    bool IsNull() const { return _node->kind == DataNode::Kind::Null; }
    bool IsText() const { return _node->kind == DataNode::Kind::Text; }
    bool IsNumber() const { return _node->kind == DataNode::Kind::Integer || _node->kind == DataNode::Kind::Number; }
    bool IsList() const { return _node->kind == DataNode::Kind::List; }
    bool IsRecord() const { return _node->kind == DataNode::Kind::Record; }

    // Each complains about a value of another kind and answers `otherwise`; a number out of range becomes the nearest.
    bool Bool(bool otherwise) const;
    double Number(double otherwise) const;
    float Float(float otherwise) const;
    int64_t Integer(int64_t otherwise, int64_t low, int64_t high) const;
    std::string Text(const std::string& otherwise) const;
    int Layer(int otherwise) const;  // a number or a name
    static constexpr size_t AnySize = static_cast<size_t>(-1);
    bool ExpectList(size_t size = AnySize) const;

    size_t Size() const { return _node->Items().size(); }
    Data Item(size_t index) const;                          // of a list or record; null beyond the end
    std::optional<Data> Find(std::string_view name) const;  // of a record
    std::string_view Name() const { return _node->name; }   // what the record around it calls it
    // Complains about names that are neither fields nor `others`, which the caller sees to.
    void ReadRecord(const std::vector<Field>& fields, void* whole,
                    std::initializer_list<std::string_view> others = {}) const;

    // What a reference means. None for null, and with a complaint when there is no such thing. An asset may be written
    // down on the spot; an object or component belongs to the same template or scene.
    Object* FindAsset(const Type& type) const;
    SceneObject* FindObject() const;
    Object* FindComponent(const Type& type) const;

    void Complain(const std::string& what) const { _reader->Complain(*_node, what); }

private:
    const DataNode* _node;
    DataReader* _reader;
};

}  // namespace engine
