/*
 * Decodes numbers, vectors, rotations and texts from a window of bytes that belongs to someone
 * else. The fixed-size values go through Read, which moves the position on and checks the end;
 * ReadString checks its own length the same way.
 */
#include "game/coop/link/p2p_reader.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>

#include "engine/text/utf8.h"

namespace game {

void P2PReader::Reset(std::span<const uint8_t> buffer, int offset, int count) {
    const int size = static_cast<int>(buffer.size());
    _buffer = buffer;
    // Both ends are forced into the buffer: with 10 bytes, offset 8 and count 5, the window is 8
    // to 10.
    _position = Clamp(offset, 0, size);
    _end = _position + Clamp(count, 0, size - _position);
}

uint32_t P2PReader::Read(int bytes) {
    if (Remaining() < bytes) {
        // Too few bytes use up the rest, so the reads after it give 0 too instead of taking
        // leftover bytes for another value.
        _position = _end;
        return 0;
    }
    uint32_t bits = 0;
    // The lowest byte comes first: 0x34, 0x12 gives 0x1234.
    for (int i = 0; i < bytes; ++i) bits |= static_cast<uint32_t>(_buffer[static_cast<size_t>(_position++)]) << (8 * i);
    return bits;
}

float P2PReader::ReadFloat() {
    return std::bit_cast<float>(Read(4));
}

Vec3 P2PReader::ReadVector3() {
    Vec3 v;
    v.x = ReadFloat();
    v.y = ReadFloat();
    v.z = ReadFloat();
    return v;
}

Quat P2PReader::ReadQuaternion() {
    const uint32_t word = Read(4);
    // The lowest two bits name the largest part, which isn't sent; the other three have ten bits
    // each, in order.
    const size_t largest = word & 3;
    std::array<float, 4> parts{};
    float squares = 0;
    int shift = 2;
    for (size_t i = 0; i < 4; ++i) {
        if (i == largest) continue;
        // Maps 0 to about -0.7071 and 1023 to 0.7071, the limits for any part that isn't the
        // largest of a unit quaternion.
        parts[i] = (static_cast<float>((word >> shift) & 1023) / 1023 * 2 - 1) * 0.70710677f;
        squares += parts[i] * parts[i];
        shift += 10;
    }
    // Follows from the length being 1. The max keeps rounding or odd input from giving the root of
    // a negative number.
    parts[largest] = std::sqrt(std::max(0.0f, 1 - squares));
    return QuatXYZW(parts[0], parts[1], parts[2], parts[3]);
}

std::string P2PReader::ReadString() {
    const int count = ReadByte();
    // The length is one byte, so a text has at most 255 bytes. A cut-off text is dropped whole.
    if (Remaining() < count) {
        _position = _end;
        return "";
    }
    const std::string_view bytes(reinterpret_cast<const char*>(_buffer.data()) + _position, static_cast<size_t>(count));
    std::string text;
    for (size_t at = 0; at < bytes.size();) AppendLetter(text, NextLetter(bytes, at));
    _position += count;
    return text;
}

}  // namespace game
