/*
 * Packs values into one byte buffer that grows as needed. Numbers end up in Write, which asks
 * Ensure for room and moves _length on, while WriteBytes copies a run of bytes in one go.
 * PatchUShort alone goes back over what is already there and leaves _length as it is.
 */
#include "game/coop/link/p2p_writer.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <limits>

namespace game {

void P2PWriter::Ensure(int extra) {
    const size_t needed = static_cast<size_t>(_length) + static_cast<size_t>(extra);
    // Starts from at least 1, since doubling zero would never end. With 4096 bytes of room and
    // 5000 needed, it goes to 8192.
    size_t capacity = std::max<size_t>(_buffer.size(), 1);
    while (capacity < needed) capacity *= 2;
    if (capacity > _buffer.size()) _buffer.resize(capacity);
}

void P2PWriter::Write(uint32_t bits, int bytes) {
    Ensure(bytes);
    for (int i = 0; i < bytes; ++i) _buffer[static_cast<size_t>(_length++)] = static_cast<uint8_t>(bits >> (8 * i));
}

void P2PWriter::WriteFloat(float v) {
    Write(std::bit_cast<uint32_t>(v), 4);
}

void P2PWriter::WriteVector3(Vec3 v) {
    WriteFloat(v.x);
    WriteFloat(v.y);
    WriteFloat(v.z);
}

void P2PWriter::WriteQuantized(float v) {
    using Limits = std::numeric_limits<int16_t>;
    // Held within range before the cast, which would otherwise wrap: 1.5 becomes 96, while 600
    // would be 38400 and stays at 32767.
    WriteShort(static_cast<int16_t>(Clamp(RoundToInt(v * 64), Limits::min(), Limits::max())));
}

// The largest of the four follows from the others, since their squares add up to 1: which one it is takes two bits,
// each other one ten. None of those exceeds the root of a half.
void P2PWriter::WriteQuaternion(Quat q) {
    const std::array<float, 4> parts = {q.x, q.y, q.z, q.w};
    size_t largest = 0;
    for (size_t i = 1; i < 4; ++i)
        if (std::fabs(parts[i]) > std::fabs(parts[largest])) largest = i;
    uint32_t word = static_cast<uint32_t>(largest);
    int shift = 2;
    for (size_t i = 0; i < 4; ++i) {
        if (i == largest) continue;
        const float part = parts[largest] < 0 ? -parts[i] : parts[i];  // the same rotation, its largest part positive
        const float scaled = Clamp(part * 1.4142135f, -1.0f, 1.0f);
        // Maps -1 to 1 onto 0 to 1023, at bits 2, 12 and 22 in turn, which fills the word exactly.
        word |= static_cast<uint32_t>(RoundToInt((scaled * 0.5f + 0.5f) * 1023)) << shift;
        shift += 10;
    }
    Write(word, 4);
}

void P2PWriter::WriteString(const std::string& s) {
    // The count must fit the single byte in front of the text.
    const size_t count = std::min<size_t>(s.size(), 255);
    WriteByte(static_cast<uint8_t>(count));
    WriteBytes({reinterpret_cast<const uint8_t*>(s.data()), count});
}

void P2PWriter::WriteBytes(std::span<const uint8_t> data) {
    Ensure(static_cast<int>(data.size()));
    std::copy(data.begin(), data.end(), _buffer.begin() + _length);
    _length += static_cast<int>(data.size());
}

void P2PWriter::PatchUShort(int position, uint16_t v) {
    // Low byte first, as OnData puts the length together again.
    _buffer.at(static_cast<size_t>(position)) = static_cast<uint8_t>(v);
    _buffer.at(static_cast<size_t>(position) + 1) = static_cast<uint8_t>(v >> 8);
}

}  // namespace game
