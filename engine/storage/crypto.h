// Well-known cryptography for stored values, from a library that others keep safe.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using Bytes = std::vector<uint8_t>;

class Crypto {
public:
    static Bytes Random(size_t count);  // fit for keys; throws when the system has none
    static Bytes HmacSha256(std::span<const uint8_t> key, std::span<const uint8_t> data);  // 32 bytes
    // AES-128 in CBC mode with PKCS#7 padding.
    static Bytes EncryptAes128(std::span<const uint8_t> key, std::span<const uint8_t> vector,
                               std::span<const uint8_t> plain);
    static std::optional<Bytes> DecryptAes128(std::span<const uint8_t> key, std::span<const uint8_t> vector,
                                              std::span<const uint8_t> cipher);  // none for wrong padding
    static bool Equal(std::span<const uint8_t> a, std::span<const uint8_t> b);   // takes as long for any difference

    static std::string ToBase64(std::span<const uint8_t> bytes);      // padded, in one line
    static std::optional<Bytes> FromBase64(const std::string& text);  // strict: none for anything else
};

inline std::span<const uint8_t> AsBytes(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

}  // namespace engine
