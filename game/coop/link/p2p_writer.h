// What two devices tell each other, as bytes: little-endian, floats as their 32 bits. P2PReader reads it back in the
// same order. One writer serves for the whole life of a link: once it has grown, sending allocates nothing.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "engine/core/maths.h"
#include "game/names.h"

namespace game {

class P2PWriter {
public:
    explicit P2PWriter(int capacity) : _buffer(static_cast<size_t>(capacity)) {}

    int Length() const { return _length; }
    std::span<const uint8_t> Buffer() const { return {_buffer.data(), static_cast<size_t>(_length)}; }  // until a write
    std::vector<uint8_t> ToArray() const { return {_buffer.begin(), _buffer.begin() + _length}; }
    void Clear() { _length = 0; }
    void Ensure(int extra);  // makes room for so many more bytes

    void WriteByte(uint8_t v) { Write(v, 1); }
    void WriteBool(bool v) { Write(v ? 1 : 0, 1); }
    void WriteShort(int16_t v) { Write(static_cast<uint16_t>(v), 2); }
    void WriteUShort(uint16_t v) { Write(v, 2); }
    void WriteInt(int32_t v) { Write(static_cast<uint32_t>(v), 4); }
    void WriteFloat(float v);
    void WriteVector3(Vec3 v);
    void WriteQuantized(float v);            // in steps of 1/64, from -512 up to 512: for places near a known one
    void WriteQuaternion(Quat q);            // in 4 bytes, a thousandth exact
    void WriteString(const std::string& s);  // its first 255 bytes
    void WriteBytes(std::span<const uint8_t> data);
    void PatchUShort(int position, uint16_t v);  // over what was written there

private:
    void Write(uint32_t bits, int bytes);

    std::vector<uint8_t> _buffer;  // as long as there is room; what lies beyond _length is stale
    int _length = 0;
};

}  // namespace game
