// Values as bytes, one after the other with nothing between them: whoever reads them (see MemoryReader) must know their
// kinds, their order and the lengths of texts. Numbers begin with their lowest byte.
#pragma once

#include <bit>
#include <concepts>
#include <span>
#include <string_view>
#include <vector>

#include "engine/core/maths.h"
#include "game/maths/date_time.h"

namespace game {

enum class TextEncoding { ASCII, UTF8, UTF16 };

class MemoryWriter {
public:
    void Write(std::span<const uint8_t> bytes) { _bytes.insert(_bytes.end(), bytes.begin(), bytes.end()); }
    void Write(char value) = delete;  // a character is a char16_t, a byte a uint8_t
    template <std::integral T>        // takes as many bytes as the type has: name it
    void Write(T value) {
        for (size_t i = 0; i < sizeof value; ++i)
            _bytes.push_back(static_cast<uint8_t>(static_cast<uint64_t>(value) >> 8 * i));
    }
    void Write(float value) { Write(std::bit_cast<uint32_t>(value)); }
    void Write(double value) { Write(std::bit_cast<uint64_t>(value)); }

    void Write(std::u16string_view text) {
        for (const char16_t unit : text) Write(unit);
    }
    void Write(std::string_view text) { Write(text, TextEncoding::UTF16); }
    void Write(const char* text);
    void Write(std::string_view text, TextEncoding encoding);

    void Write(engine::Vec3 value) { WriteAll(value); }
    void Write(engine::Vec2 value) { WriteAll(value); }
    void Write(engine::Vec3Int value) { WriteAll(value); }
    void Write(engine::Vec2Int value) { WriteAll(value); }
    void Write(engine::Quat value) { WriteAll(engine::Vec4(value.x, value.y, value.z, value.w)); }
    void Write(DateTime value) { Write(value.ToBinary()); }

    const std::vector<uint8_t>& GetAllBytes() const { return _bytes; }
    std::vector<uint8_t> GetBytes(int offset, int length) const;  // throws beyond what was written
    void Dispose() { _bytes = {}; }

private:
    template <class Vector>
    void WriteAll(Vector value) {
        for (int i = 0; i < Vector::length(); ++i) Write(value[i]);
    }

    std::vector<uint8_t> _bytes;
};

}  // namespace game
