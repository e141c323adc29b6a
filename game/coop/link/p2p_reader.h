// Reads what a P2PWriter wrote, in the same order, from a window of somebody's bytes. Past the window's end everything
// reads as nothing (0, false, no text): a short message never makes its reader look into the next one.
#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "engine/core/maths.h"
#include "game/names.h"

namespace game {

class P2PReader {
public:
    P2PReader() = default;
    P2PReader(std::span<const uint8_t> buffer, int offset, int count) { Reset(buffer, offset, count); }
    void Reset(std::span<const uint8_t> buffer, int offset, int count);  // the bytes are not copied: keep them

    int Position() const { return _position; }  // in the buffer, not in the window
    int Remaining() const { return _end - _position; }
    bool HasData() const { return _position < _end; }

    uint8_t ReadByte() { return static_cast<uint8_t>(Read(1)); }
    bool ReadBool() { return ReadByte() != 0; }
    int16_t ReadShort() { return static_cast<int16_t>(Read(2)); }
    uint16_t ReadUShort() { return static_cast<uint16_t>(Read(2)); }
    int32_t ReadInt() { return static_cast<int32_t>(Read(4)); }
    float ReadFloat();  // whatever the other device says: perhaps not a number
    Vec3 ReadVector3();
    float ReadQuantized() { return ReadShort() * 0.015625f; }
    Quat ReadQuaternion();
    std::string ReadString();  // always sound UTF-8
    void Skip(int count) { Seek(count < Remaining() ? _position + count : _end); }
    void Seek(int position) { _position = Clamp(position, 0, _end); }

private:
    uint32_t Read(int bytes);

    std::span<const uint8_t> _buffer;
    int _position = 0;
    int _end = 0;
};

}  // namespace game
