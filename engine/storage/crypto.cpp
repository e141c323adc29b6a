/*
 * Makes random bytes, checksums and AES-128 in CBC mode with OpenSSL, and turns bytes into Base64
 * and back by its own code. The methods keep no state between calls but a constant decoding table.
 * Making something throws when it fails, while input that cannot be decrypted or decoded gives
 * nullopt.
 */
#include "engine/storage/crypto.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <array>
#include <memory>

#include "engine/core/errors.h"

namespace engine {

Bytes Crypto::Random(size_t count) {
    Bytes bytes(count);
    if (RAND_bytes(bytes.data(), static_cast<int>(count)) != 1) throw Error("The system gives no random bytes");
    return bytes;
}

Bytes Crypto::HmacSha256(std::span<const uint8_t> key, std::span<const uint8_t> data) {
    Bytes mac(32);
    unsigned size = 32;
    if (!HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), data.data(), data.size(), mac.data(), &size))
        throw Error("A checksum could not be made");
    return mac;
}

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

// OpenSSL gets bare pointers without lengths and would read past the end of a shorter key or
// vector.
static void CheckKey(std::span<const uint8_t> key, std::span<const uint8_t> vector) {
    if (key.size() != 16 || vector.size() != 16) throw ArgumentError("Key and vector have 16 bytes each", "key");
}

Bytes Crypto::EncryptAes128(std::span<const uint8_t> key, std::span<const uint8_t> vector,
                            std::span<const uint8_t> plain) {
    CheckKey(key, vector);
    const Cipher cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes up to a full block: 20 bytes become 32, 16 become 32, and none
    // become 16. The vector is not part of the result, so the caller must keep it.
    Bytes out(plain.size() + 16);
    int size = 0, last = 0;
    if (!cipher || EVP_EncryptInit_ex(cipher.get(), EVP_aes_128_cbc(), nullptr, key.data(), vector.data()) != 1 ||
        EVP_EncryptUpdate(cipher.get(), out.data(), &size, plain.data(), static_cast<int>(plain.size())) != 1 ||
        EVP_EncryptFinal_ex(cipher.get(), out.data() + size, &last) != 1)
        throw Error("A value could not be encrypted");
    out.resize(static_cast<size_t>(size + last));
    return out;
}

// Empty text, or text that is not whole blocks, gives nullopt, as does padding that does not fit.
// Nothing else is checked: a wrong key can pass by chance and give nonsense.
std::optional<Bytes> Crypto::DecryptAes128(std::span<const uint8_t> key, std::span<const uint8_t> vector,
                                           std::span<const uint8_t> cipherText) {
    CheckKey(key, vector);
    const Cipher cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    Bytes out(cipherText.size() + 16);
    int size = 0, last = 0;
    if (!cipher || EVP_DecryptInit_ex(cipher.get(), EVP_aes_128_cbc(), nullptr, key.data(), vector.data()) != 1 ||
        EVP_DecryptUpdate(cipher.get(), out.data(), &size, cipherText.data(), static_cast<int>(cipherText.size())) !=
            1 ||
        EVP_DecryptFinal_ex(cipher.get(), out.data() + size, &last) != 1)
        return std::nullopt;
    // The last block is held back until its padding is known: 32 bytes that hold 20 give a size of
    // 16 and a last of 4.
    out.resize(static_cast<size_t>(size + last));
    return out;
}

// CRYPTO_memcmp takes as long for an early difference as for a late one, so timing does not tell
// where two checksums differ.
bool Crypto::Equal(std::span<const uint8_t> a, std::span<const uint8_t> b) {
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

// ---- Base64, by hand: the library's decoder takes padding for data

static constexpr char alphabet[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string Crypto::ToBase64(std::span<const uint8_t> bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    // A lone byte 255 makes the group 0xFF0000, whose first two sixes of bits are 63 and 48:
    // "/w==".
    for (size_t i = 0; i < bytes.size(); i += 3) {
        const size_t left = bytes.size() - i;
        const uint32_t group = static_cast<uint32_t>(bytes[i]) << 16 |
                               (left > 1 ? static_cast<uint32_t>(bytes[i + 1]) << 8 : 0) |
                               (left > 2 ? bytes[i + 2] : 0u);
        text += alphabet[group >> 18];
        text += alphabet[group >> 12 & 63];
        text += left > 1 ? alphabet[group >> 6 & 63] : '=';
        text += left > 2 ? alphabet[group & 63] : '=';
    }
    return text;
}

std::optional<Bytes> Crypto::FromBase64(const std::string& text) {
    static const std::array<int8_t, 256> values = [] {
        std::array<int8_t, 256> table;
        table.fill(-1);
        for (int i = 0; i < 64; ++i) table[static_cast<uint8_t>(alphabet[i])] = static_cast<int8_t>(i);
        return table;
    }();
    if (text.size() % 4 != 0) return std::nullopt;
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
    Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    for (size_t i = 0; i < text.size(); i += 4) {
        uint32_t group = 0;
        for (size_t k = 0; k < 4; ++k) {
            // Only one or two signs at the very end count as padding; "=" anywhere else finds -1
            // and is refused, as are spaces and line breaks.
            const bool isPadding = i + k >= text.size() - padding;
            const int value = isPadding ? 0 : values[static_cast<uint8_t>(text[i + k])];
            if (value < 0) return std::nullopt;
            group = group << 6 | static_cast<uint32_t>(value);
        }
        for (const int shift : {16, 8, 0}) bytes.push_back(static_cast<uint8_t>(group >> shift));
    }
    // "/w==" gave 255, 0, 0, and the two zeros stood for padding. Empty text gives empty bytes.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

}  // namespace engine
