/*
 * Turns JSON text into a tree of DataNodes that know their lines. The parser calls TreeBuilder for
 * each piece, while the iterators it reads through report how far it has come. Finished nodes wait
 * in one flat list until the record or list around them closes, and then move to the caller's
 * memory. ReadJson makes such a tree for the length of one call and fills a record from it.
 */
#include "engine/assets/json_reader.h"

#include <algorithm>
#include <iterator>
#include <memory>
#include <nlohmann/json.hpp>

#include "engine/assets/json.h"

namespace engine {

namespace {

// The hundredth level still opens, the next one throws.
constexpr size_t DeepestRecord = 100;

// The parser does not tell where it is, so the letters that it takes are counted.
struct CountedLetter {
    using iterator_category = std::input_iterator_tag;
    using value_type = char;
    using difference_type = std::ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;

    const char* at;
    // Points into the builder, and copies of an iterator share it: whichever copy the parser
    // moves, the builder sees it.
    const char** farthest;

    const char& operator*() const { return *at; }
    CountedLetter& operator++() {
        *farthest = ++at;
        return *this;
    }
    CountedLetter operator++(int) {
        const CountedLetter before = *this;
        ++*this;
        return before;
    }
    bool operator==(const CountedLetter& other) const { return at == other.at; }
};

// Called by the parser for each piece of the text.
class TreeBuilder final : public nlohmann::json_sax<nlohmann::json> {
public:
    TreeBuilder(const char* text, std::pmr::memory_resource& memory)
        : farthest(text), _memory(memory), _counted(text) {}

    // Only for after a complete parse, when every other node has been moved into its parent and
    // the root alone is left.
    DataNode Root() const { return _finished.front(); }
    const char* farthest;

    bool null() override { return Add({}); }
    bool boolean(bool value) override { return Add({.kind = DataNode::Kind::Bool, .integer = value}); }
    bool number_integer(int64_t value) override { return Add({.kind = DataNode::Kind::Integer, .integer = value}); }
    bool number_unsigned(uint64_t value) override {
        // 9223372036854775807 is the last to stay an integer. One more becomes a Number, which as
        // a double may lose digits.
        if (value <= std::numeric_limits<int64_t>::max()) return number_integer(static_cast<int64_t>(value));
        return number_float(static_cast<double>(value), "");
    }
    bool number_float(double value, const std::string&) override {
        return Add({.kind = DataNode::Kind::Number, .number = value});
    }
    bool string(std::string& value) override {
        // The letters have no zero at their end, so `size` must go with them.
        return Add({.kind = DataNode::Kind::Text, .letters = Keep(value).data(), .size = value.size()});
    }
    bool binary(nlohmann::json::binary_t&) override { return false; }
    bool key(std::string& name) override {
        _name = Keep(name);
        return true;
    }
    bool start_object(size_t) override { return Open(DataNode::Kind::Record); }
    bool start_array(size_t) override { return Open(DataNode::Kind::List); }
    bool end_object() override { return Close(); }
    bool end_array() override { return Close(); }
    bool parse_error(size_t, const std::string&, const nlohmann::json::exception& error) override {
        // "[...] parse error at line 3, column 5: what is wrong"
        const std::string what = error.what();
        // Searching from "column " on passes over any earlier ": ", and what follows the colon is
        // kept: "what is wrong". Without a colon the whole message stays.
        const size_t place = what.find("column ");
        const size_t colon = what.find(": ", place == std::string::npos ? 0 : place);
        throw JsonFault(Line(), colon == std::string::npos ? what : what.substr(colon + 2));
    }

private:
    int Line() {
        // Its last letter may already belong to what follows a number.
        if (farthest - 1 > _counted) {
            _line += static_cast<int>(std::count(_counted, farthest - 1, '\n'));
            _counted = farthest - 1;
        }
        return _line;
    }
    std::string_view Keep(const std::string& text) {
        char* const kept = static_cast<char*>(_memory.allocate(text.size(), 1));
        std::copy(text.begin(), text.end(), kept);
        return {kept, text.size()};
    }
    bool Add(DataNode node) {
        node.line = Line();
        // Taking the name away here leaves the items of a list without one, even when the list
        // itself had a name.
        node.name = std::exchange(_name, {});
        _finished.push_back(node);
        return true;
    }
    bool Open(DataNode::Kind kind) {
        if (_open.size() == DeepestRecord) throw JsonFault(Line(), "records inside records without an end");
        // A place rather than a pointer, since `_finished` may move its nodes when it grows.
        _open.push_back(_finished.size());
        return Add({.kind = kind});
    }
    // For [1, [2, 3]] the list holds outer, 1, inner, 2, 3 when the inner one closes: `own` is 2
    // and `count` 5 - 2 - 1 = 2. The 2 and 3 are copied out and cut off, so inner ends the list as
    // the second item of outer, which then closes in the same way.
    bool Close() {
        const size_t own = _open.back(), count = _finished.size() - own - 1;
        DataNode* const kept = static_cast<DataNode*>(_memory.allocate(count * sizeof(DataNode), alignof(DataNode)));
        // Written as an address plus one because an empty record has no node at own + 1 to refer
        // to.
        std::uninitialized_copy_n(&_finished[own] + 1, count, kept);
        _finished.resize(own + 1);
        _finished.back().items = kept;
        _finished.back().size = count;
        _open.pop_back();
        return true;
    }

    std::pmr::memory_resource& _memory;
    const char* _counted;
    int _line = 1;
    std::string_view _name;  // of the next value; none in a list
    // What is read waits here until the list or record around it is complete.
    std::vector<DataNode> _finished;
    // Where the records and lists still open stand in `_finished`, the innermost last.
    std::vector<size_t> _open;
};

}  // namespace

DataNode ParseJson(const std::string& text, JsonComments comments, std::pmr::memory_resource& memory) {
    TreeBuilder builder(text.data(), memory);
    const char* const end = text.data() + text.size();
    // The result needs no look: a parse error leaves by the exception from parse_error. Being
    // strict, the parser also takes text after the value as an error.
    nlohmann::json::sax_parse(CountedLetter{text.data(), &builder.farthest}, CountedLetter{end, &builder.farthest},
                              &builder, nlohmann::json::input_format_t::json, /*strict*/ true,
                              comments == JsonComments::Allowed);
    return builder.Root();
}

void ReadJson(const std::string& text, const Fields& fields, void* record) {
    std::pmr::monotonic_buffer_resource memory;
    const DataNode root = ParseJson(text, JsonComments::Forbidden, memory);
    // A lone number or a list is valid JSON and gets this far.
    if (root.kind != DataNode::Kind::Record) throw JsonFault(root.line, "a record was expected: { ... }");
    DataReader forgiving;
    Data(root, forgiving).ReadRecord(fields, record);
}

}  // namespace engine
