/*
 * Checks and walks the byte form, and holds the primitives in which the header's templates end;
 * _isReading decides whether the same call writes or reads. The bytes hold the root value, then
 * each linked object as a type name and its value, and a link is an object's place in that row.
 * VisitObjects must follow the root value, since it writes or fills the objects behind the links.
 */
#include "game/maths/object_stream.h"

namespace game {

static constexpr int DeepestValue = 100;  // lists in records in lists: damaged bytes must not use up the stack

// Everything is passed over once before anything is made of it: from then on sizes and links can be believed.
ObjectStream::ObjectStream(std::span<const uint8_t> bytes) : _isReading(true), _in(bytes) {
    // A copied reader serves as a bookmark: going back to it at the end lets Value start at the
    // root.
    const MemoryReader beginning = _in;
    Skip();
    while (_in.Remaining() > 0) {
        std::string type;
        Text(type);
        // The stored reader stands just behind the type name, where ReadLink's callback resumes.
        _kept.push_back({std::move(type), _in, nullptr});
        Skip();
    }
    // _links is the highest link plus one: a link to 2 needs three objects. ReadLink indexes _kept
    // relying on this.
    if (_links > _kept.size()) throw engine::FormatError("An object is missing");
    _in = beginning;
}

void ObjectStream::Skip(int depth) {
    if (depth > DeepestValue) throw engine::FormatError("There are values in values without an end");
    const Mark mark = static_cast<Mark>(_in.ReadByte());
    std::string text;
    switch (mark) {
        case Mark::Nothing:
            break;
        case Mark::Whole:
        case Mark::Fraction:
            _in.ReadLong();
            break;
        case Mark::Text:
            Text(text);
            break;
        case Mark::List:
            // A huge false count ends early: past the end ReadByte gives 255, which is no mark and
            // throws.
            for (uint32_t left = Number(0); left > 0; --left) Skip(depth + 1);
            break;
        case Mark::Record:
            while (Text(text), !text.empty()) Skip(depth + 1);
            break;
        case Mark::Link:
            _links = std::max(_links, size_t{Number(0)} + 1);
            break;
        default:
            throw engine::FormatError("These bytes hold no object");
    }
    if (_in.HasOverrun()) throw engine::FormatError("These bytes end too early");
}

void ObjectStream::VisitObjects() {
    // Goes by index because a callback may append and so move the elements; the exchange takes
    // each function out before it runs.
    for (size_t i = 0; i < _unvisited.size(); ++i) std::exchange(_unvisited[i], nullptr)();  // each may lead to more
}

void ObjectStream::Begin(Mark mark) {
    if (!_isReading)
        _out.Write(static_cast<uint8_t>(mark));
    else if (_in.ReadByte() != static_cast<uint8_t>(mark))
        throw engine::InvalidCastError("These bytes hold another kind of value");
}

bool ObjectStream::IsNothing(bool isEmpty) {
    if (_isReading) {
        // Peeks through a copy, so _in still stands before the mark if a value follows.
        MemoryReader next = _in;
        isEmpty = next.ReadByte() == static_cast<uint8_t>(Mark::Nothing);
    }
    if (isEmpty) Begin(Mark::Nothing);
    return isEmpty;
}

uint32_t ObjectStream::Number(size_t number) {
    if (_isReading) return _in.ReadUInt();
    _out.Write(static_cast<uint32_t>(number));
    return static_cast<uint32_t>(number);
}

void ObjectStream::Text(std::string& text) {
    const uint32_t size = Number(text.size());
    if (!_isReading) return _out.Write(text, TextEncoding::UTF8);
    if (size > static_cast<uint32_t>(_in.Remaining())) throw engine::FormatError("These bytes end too early");
    const std::vector<uint8_t> bytes = _in.ReadBytes(static_cast<int>(size));
    text.assign(bytes.begin(), bytes.end());
}

void ObjectStream::Value(int64_t& value) {
    Begin(Mark::Whole);
    _isReading ? void(value = _in.ReadLong()) : _out.Write(value);
}
void ObjectStream::Value(double& value) {
    Begin(Mark::Fraction);
    _isReading ? void(value = _in.ReadDouble()) : _out.Write(value);
}
void ObjectStream::Value(std::string& value) {
    Begin(Mark::Text);
    Text(value);
}

}  // namespace game
