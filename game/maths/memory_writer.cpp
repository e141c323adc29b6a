/*
 * Appends texts to _bytes in the chosen encoding, without a length or an end mark, and copies
 * ranges back out.
 */
#include "game/maths/memory_writer.h"

#include "engine/core/errors.h"
#include "game/foundation/extensions/string_utils.h"

namespace game {

void MemoryWriter::Write(const char* text) {
    if (!text) throw engine::NullReferenceError("There is no text to write");
    Write(std::string_view(text));
}

void MemoryWriter::Write(std::string_view text, TextEncoding encoding) {
    switch (encoding) {
        case TextEncoding::UTF16:
            Write(StringUtils::ToUtf16(text));
            break;
        case TextEncoding::UTF8:
            _bytes.insert(_bytes.end(), text.begin(), text.end());
            break;
        case TextEncoding::ASCII:
            // Goes by UTF-16 units, not bytes: an é takes two bytes in UTF-8 but leaves one '?'.
            for (const char16_t unit : StringUtils::ToUtf16(text))
                _bytes.push_back(unit < 128 ? static_cast<uint8_t>(unit) : '?');
            break;
    }
}

std::vector<uint8_t> MemoryWriter::GetBytes(int offset, int length) const {
    if (length < 0) throw engine::OverflowError("A length below 0");
    // A negative offset is caught before the cast would make it huge; as size_t, the sum of two
    // ints cannot overflow.
    if (offset < 0 || static_cast<size_t>(offset) + static_cast<size_t>(length) > _bytes.size())
        throw engine::ArgumentError("There are not so many bytes", "offset");
    return {_bytes.begin() + offset, _bytes.begin() + offset + length};
}

}  // namespace game
