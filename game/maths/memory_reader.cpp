/*
 * Reads cut bytes off the front of the remaining span through Take, which hands back fewer when
 * too few are left and raises a flag that stays up. The callers fill the gap: ReadBytes with
 * zeros, ReadByte with 255.
 */
#include "game/maths/memory_reader.h"

#include <algorithm>

#include "engine/core/errors.h"
#include "game/foundation/extensions/string_utils.h"

namespace game {

std::span<const uint8_t> MemoryReader::Take(size_t length) {
    // With 3 bytes left, asking for 4 takes all 3 and sets the flag; the or keeps it set through
    // later reads that fit.
    _hasOverrun |= length > _left.size();
    const std::span<const uint8_t> taken = _left.first(std::min(length, _left.size()));
    _left = _left.subspan(taken.size());
    return taken;
}

uint8_t MemoryReader::ReadByte() {
    const std::span<const uint8_t> byte = Take(1);
    return byte.empty() ? 255 : byte[0];
}

std::vector<uint8_t> MemoryReader::ReadBytes(int length) {
    if (length < 0 || length > LongestRead) throw engine::OverflowError("No length: " + std::to_string(length));
    const std::span<const uint8_t> taken = Take(static_cast<size_t>(length));
    std::vector<uint8_t> bytes(taken.begin(), taken.end());
    // When 5 were asked for and 3 came, two zeros make up the length.
    bytes.resize(static_cast<size_t>(length));
    return bytes;
}

std::u16string MemoryReader::ReadString16(int length) {
    const std::vector<uint8_t> bytes = ReadBytes(length);
    std::u16string text;
    // The low byte comes first: 0x41, 0x00 gives u'A'.
    for (size_t i = 0; i + 1 < bytes.size(); i += 2) text += static_cast<char16_t>(bytes[i] | bytes[i + 1] << 8);
    if (bytes.size() % 2 == 1) text += u'\uFFFD';
    return text;
}

std::string MemoryReader::ReadString(int length, TextEncoding encoding) {
    if (encoding == TextEncoding::UTF16) return StringUtils::ToUtf8(ReadString16(length));
    const std::vector<uint8_t> bytes = ReadBytes(length);
    std::string text(bytes.begin(), bytes.end());
    if (encoding == TextEncoding::UTF8) return StringUtils::ToUtf8(StringUtils::ToUtf16(text));  // whatever was sent
    for (char& c : text)
        if (static_cast<uint8_t>(c) > 127) c = '?';
    return text;
}

}  // namespace game
