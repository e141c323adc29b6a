/*
 * Computes checksums, and puts a type's name before an object's bytes and takes it off again for
 * the templates in the header. Pack and Unpack must agree on the layout: name, line break, object.
 * A wrong name or a failed file access is thrown, not returned.
 */
#include "game/maths/io_utils.h"

#include <algorithm>
#include <array>

#include "engine/core/errors.h"
#include "engine/storage/files.h"

namespace game::IOUtils {

// Worked out at compile time: the eight bit steps for each possible byte, so that the checksum
// needs one lookup per byte.
static constexpr std::array<uint32_t, 256> crcTable = [] {
    std::array<uint32_t, 256> table{};
    for (uint32_t i = 0; i < 256; ++i) {
        table[i] = i;
        for (int bit = 0; bit < 8; ++bit) table[i] = table[i] >> 1 ^ ((table[i] & 1) != 0 ? 0xEDB88320u : 0);
    }
    return table;
}();

uint32_t GetCRCChecksum(std::span<const uint8_t> bytes) {
    // Starting from all ones makes leading zero bytes count. With no bytes at all the result is 0.
    uint32_t crc = 0xFFFFFFFF;
    for (const uint8_t byte : bytes) crc = crcTable[(crc ^ byte) & 0xFF] ^ crc >> 8;
    return ~crc;
}
Bytes GetCRCChecksumBytes(std::span<const uint8_t> bytes) {
    const uint32_t crc = GetCRCChecksum(bytes);
    Bytes result;
    // 0x12345678 comes out as 78, 56, 34, 12.
    for (int i = 0; i < 4; ++i) result.push_back(static_cast<uint8_t>(crc >> 8 * i));
    return result;
}

namespace detail {

Bytes Pack(std::string_view typeName, const Bytes& object) {
    Bytes bytes(typeName.begin(), typeName.end());
    // Ends the name, which therefore must not contain a line break itself.
    bytes.push_back('\n');
    bytes.insert(bytes.end(), object.begin(), object.end());
    return bytes;
}

std::span<const uint8_t> Unpack(std::string_view typeName, std::span<const uint8_t> data) {
    // Only the first line break counts; later ones belong to the object.
    const auto end = std::ranges::find(data, '\n');
    if (end == data.end() || !std::equal(data.begin(), end, typeName.begin(), typeName.end()))
        throw engine::InvalidCastError("These bytes hold no " + std::string(typeName));
    // A view into the caller's data, which must outlive it.
    return {end + 1, data.end()};
}

void WriteFile(const std::string& filepath, const Bytes& bytes) {
    if (!engine::Files::Write(filepath, std::string(bytes.begin(), bytes.end())))
        throw engine::Error("The file cannot be written: " + filepath);
}

Bytes ReadFile(const std::string& filepath) {
    const std::optional<std::string> content = engine::Files::Read(filepath);
    if (!content) throw engine::Error("The file cannot be read: " + filepath);
    return {content->begin(), content->end()};
}

}  // namespace detail
}  // namespace game::IOUtils
