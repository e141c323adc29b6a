/*
 * Keeps typed values in the settings under hashed names, encrypted and sealed, and answers
 * repeated questions from memory. Getters and setters go through GetEntry, which at the first
 * question for a key loads what is stored and keeps an Entry in the cache; a write changes the
 * settings and that Entry together, so that both agree. Where only a plain value exists, the first
 * getter that asks with the matching type seals it and deletes the plain one. Keys, cache and the
 * mark that closes the old values live in one Store, built on first use and thrown away by Reset.
 */
#include "game/save/secure_prefs.h"

#include <bit>
#include <optional>
#include <unordered_map>

#include "engine/storage/crypto.h"
#include "engine/storage/settings.h"

namespace game {

using engine::AsBytes;
using engine::Bytes;
using engine::Crypto;
using engine::Settings;

namespace {

constexpr uint8_t FormatVersion = 1;
constexpr size_t IvSize = 16, MacSize = 16;
constexpr char StoragePrefix[] = "sp1_";
constexpr char LegacyClosedKey[] = "__legacy_closed";

// The number is the first encrypted byte of a stored value, so these must keep their order: an int
// is 1, a float 2, a string 3.
enum ValueType : uint8_t { TypeNone, TypeInt, TypeFloat, TypeString };

struct Entry {
    std::string StorageKey;
    bool Stored = false;         // something is there, readable or not
    bool Legacy = false;         // only a plain value of an older version
    bool LegacyPending = false;  // which is still to be taken over
    // TypeNone together with Stored means that something is there which could not be read: HasKey
    // says yes, the getters answer their default.
    ValueType Type = TypeNone;
    uint32_t Number = 0;  // an int, or the bits of a float
    std::string Text;
};

// ---- how a value is kept: version, vector, encrypted type and payload, seal; all of it as Base64

class Seal {
public:
    Seal() {
        const auto derive = [](const char* purpose) {
            return Crypto::HmacSha256(AsBytes(Settings::Secret()), AsBytes(purpose));
        };
        // One key for each purpose, all from the same secret. Another word here would give another
        // key, and values written before could no longer be found or read.
        _encryption = derive("values");
        // AES-128 takes 16 bytes, HMAC-SHA-256 gives 32.
        _encryption.resize(16);
        _mac = derive("seals");
        _name = derive("names");
    }

    std::string StorageKeyFor(std::string_view key) const {
        static constexpr char digits[] = "0123456789abcdef";
        const Bytes hash = Crypto::HmacSha256(_name, AsBytes(key));
        std::string name = StoragePrefix;
        // Half of the 32 hash bytes makes 32 hex digits, 36 characters with the prefix; a byte
        // 0xAF becomes "af".
        for (size_t i = 0; i < 16; ++i) {
            name += digits[hash[i] >> 4];
            name += digits[hash[i] & 15];
        }
        return name;
    }

    std::string Encrypt(const std::string& storageKey, ValueType type, std::span<const uint8_t> payload) const {
        Bytes plain{type};
        plain.insert(plain.end(), payload.begin(), payload.end());
        // A new random vector for each write, so that the same value written twice does not look
        // the same.
        const Bytes vector = Crypto::Random(IvSize);
        const Bytes cipher = Crypto::EncryptAes128(_encryption, vector, plain);
        Bytes blob{FormatVersion};
        blob.insert(blob.end(), vector.begin(), vector.end());
        blob.insert(blob.end(), cipher.begin(), cipher.end());
        // The seal covers version, vector and cipher, so it is made last, over the encrypted
        // bytes.
        const Bytes tag = ComputeMac(storageKey, blob);
        blob.insert(blob.end(), tag.begin(), tag.end());
        return Crypto::ToBase64(blob);
    }

    // Type and payload; none for anything that this store did not write there itself.
    std::optional<Bytes> TryDecrypt(const std::string& storageKey, const std::string& stored) const {
        const std::optional<Bytes> blob = Crypto::FromBase64(stored);
        constexpr size_t around = 1 + IvSize + MacSize;
        // 33 bytes stand around the cipher, which is whole blocks of 16 and at least one: 49 bytes
        // are the shortest that pass, 50 fail. The spans below rely on this length.
        if (!blob || blob->size() <= around || (blob->size() - around) % 16 != 0 || (*blob)[0] != FormatVersion)
            return std::nullopt;
        const std::span<const uint8_t> all = *blob, body = all.first(all.size() - MacSize);
        // Compared before decryption, so that altered bytes do not reach the cipher.
        if (!Crypto::Equal(ComputeMac(storageKey, body), all.last(MacSize))) return std::nullopt;
        std::optional<Bytes> plain =
            Crypto::DecryptAes128(_encryption, body.subspan(1, IvSize), body.subspan(1 + IvSize));
        // Never an empty value, so LoadStored may read the type byte without asking.
        return plain && !plain->empty() ? plain : std::nullopt;
    }

private:
    Bytes ComputeMac(const std::string& storageKey, std::span<const uint8_t> blob) const {
        Bytes sealed(storageKey.begin(), storageKey.end());  // so that a value cannot move to another key
        sealed.insert(sealed.end(), blob.begin(), blob.end());
        Bytes tag = Crypto::HmacSha256(_mac, sealed);
        tag.resize(MacSize);
        return tag;
    }

    Bytes _encryption, _mac, _name;
};

struct KeyHash : std::hash<std::string_view> {  // so that asking for a value makes no text of its key
    using is_transparent = void;
};
using Cache = std::unordered_map<std::string, Entry, KeyHash, std::equal_to<>>;

struct Store {
    Seal seal;
    Cache cache;
    std::optional<bool> legacyClosed;  // none: nobody has asked yet
};
std::optional<Store> _store;

// Built at the first call, and again at the first one after Reset, when the secret is read anew.
Store& Now() {
    return _store ? *_store : _store.emplace();
}

void LoadStored(Entry& entry) {
    entry.Stored = Settings::HasKey(entry.StorageKey);
    if (!entry.Stored) return;
    const std::optional<Bytes> plain = Now().seal.TryDecrypt(entry.StorageKey, Settings::GetString(entry.StorageKey));
    if (!plain) return;
    const uint8_t type = (*plain)[0];
    if ((type == TypeInt || type == TypeFloat) && plain->size() == 5) {
        entry.Type = static_cast<ValueType>(type);
        // Lowest byte first, as WriteNumber lays them: 258 is stored as 2, 1, 0, 0, and going from
        // the last byte back gives 0, 0, 1, 258.
        for (size_t i = 4; i > 0; --i) entry.Number = entry.Number << 8 | (*plain)[i];
    } else if (type == TypeString) {
        entry.Type = TypeString;
        entry.Text.assign(plain->begin() + 1, plain->end());
    }
}

void WriteNumber(Entry& entry, ValueType type, uint32_t bits) {
    const uint8_t payload[] = {static_cast<uint8_t>(bits), static_cast<uint8_t>(bits >> 8),
                               static_cast<uint8_t>(bits >> 16), static_cast<uint8_t>(bits >> 24)};
    Settings::SetString(entry.StorageKey, Now().seal.Encrypt(entry.StorageKey, type, payload));
    entry.Stored = true;
    entry.Type = type;
    entry.Number = bits;
    entry.Text.clear();
}

void WriteString(Entry& entry, const std::string& text) {
    Settings::SetString(entry.StorageKey, Now().seal.Encrypt(entry.StorageKey, TypeString, AsBytes(text)));
    entry.Stored = true;
    entry.Type = TypeString;
    entry.Text = text;
}

// ---- plain values of older versions

bool IsLegacyClosed() {
    std::optional<bool>& closed = Now().legacyClosed;
    // Only the marker's existence counts, not its value, and the answer is kept until DeleteAll or
    // Reset.
    if (!closed) closed = Settings::HasKey(SecurePrefs::StorageKeyFor(LegacyClosedKey));
    return *closed;
}

// Called after the sealed value is written, so that there is no moment at which the value is in
// neither place.
void DropLegacy(std::string_view key, Entry& entry) {
    Settings::DeleteKey(std::string(key));
    entry.Legacy = entry.LegacyPending = false;
}

// The settings answer the default when the value is of another type: two different defaults tell.
void ImportLegacy(std::string_view name, Entry& entry, ValueType asked) {
    if (!entry.LegacyPending) return;
    const std::string key(name);
    if (asked == TypeInt) {
        const int value = Settings::GetInt(key, 0);
        // A stored text answers 0 and then 1, and stays pending for a getter of the right type. A
        // stored 0 answers 0 twice and is taken over; a stored 5 already fails the first test.
        if (value == 0 && Settings::GetInt(key, 1) == 1) return;
        WriteNumber(entry, TypeInt, static_cast<uint32_t>(value));
    } else if (asked == TypeFloat) {
        const float value = Settings::GetFloat(key, 0);
        if (value == 0 && Settings::GetFloat(key, 1) == 1) return;
        WriteNumber(entry, TypeFloat, std::bit_cast<uint32_t>(value));
    } else {
        const std::string value = Settings::GetString(key, "\x01");
        if (value == "\x01" && Settings::GetString(key, "\x02") == "\x02") return;
        WriteString(entry, value);
    }
    DropLegacy(key, entry);
}

// ---- entries: each key is decrypted once, then answered from memory

Entry& GetEntry(std::string_view key) {
    Cache& cache = Now().cache;
    if (const auto found = cache.find(key); found != cache.end()) return found->second;
    Entry entry{.StorageKey = SecurePrefs::StorageKeyFor(key)};
    LoadStored(entry);
    // A plain value counts only where nothing sealed exists: a damaged one does not fall back to
    // it. Once the old values are closed, HasKey still sees a plain one, but no getter reads it.
    if (!entry.Stored && Settings::HasKey(std::string(key))) {
        entry.Legacy = true;
        entry.LegacyPending = !IsLegacyClosed();
    }
    // The map leaves its entries in place when it grows, so the reference holds until the cache is
    // cleared or the Store reset.
    return cache.emplace(key, std::move(entry)).first->second;
}

const Entry& Read(std::string_view key, ValueType asked) {
    Entry& entry = GetEntry(key);
    ImportLegacy(key, entry, asked);
    return entry;
}

void SetNumber(std::string_view key, ValueType type, uint32_t bits) {
    Entry& entry = GetEntry(key);
    // Bits are compared, not numbers: a float of -0 replaces 0, and the same NaN is not written
    // twice.
    if (!entry.LegacyPending && entry.Type == type && entry.Number == bits) return;
    WriteNumber(entry, type, bits);
    DropLegacy(key, entry);
}

}  // namespace

bool SecurePrefs::HasKey(std::string_view key) {
    const Entry& entry = GetEntry(key);
    return entry.Stored || entry.Legacy;
}

int SecurePrefs::GetInt(std::string_view key, int otherwise) {
    const Entry& entry = Read(key, TypeInt);
    // Nothing is converted: a value written by SetFloat answers the default here.
    return entry.Type == TypeInt ? static_cast<int>(entry.Number) : otherwise;
}
float SecurePrefs::GetFloat(std::string_view key, float otherwise) {
    const Entry& entry = Read(key, TypeFloat);
    return entry.Type == TypeFloat ? std::bit_cast<float>(entry.Number) : otherwise;
}
std::string SecurePrefs::GetString(std::string_view key, const std::string& otherwise) {
    const Entry& entry = Read(key, TypeString);
    return entry.Type == TypeString ? entry.Text : otherwise;
}

void SecurePrefs::SetInt(std::string_view key, int value) {
    SetNumber(key, TypeInt, static_cast<uint32_t>(value));
}
void SecurePrefs::SetFloat(std::string_view key, float value) {
    SetNumber(key, TypeFloat, std::bit_cast<uint32_t>(value));
}
void SecurePrefs::SetString(std::string_view key, const std::string& value) {
    Entry& entry = GetEntry(key);
    if (!entry.LegacyPending && entry.Type == TypeString && entry.Text == value) return;
    WriteString(entry, value);
    DropLegacy(key, entry);
}

void SecurePrefs::DeleteKey(std::string_view key) {
    Entry& entry = GetEntry(key);
    Settings::DeleteKey(entry.StorageKey);
    Settings::DeleteKey(std::string(key));
    // The entry stays in the cache as an absent one. Its name is kept, since GetEntry fills that
    // in only for a new entry.
    entry = Entry{.StorageKey = entry.StorageKey};
}

void SecurePrefs::DeleteAll() {
    Settings::DeleteAll();
    Now().cache.clear();
    // Written after the wipe, which would take the marker away too.
    Entry marker{.StorageKey = StorageKeyFor(LegacyClosedKey)};
    WriteNumber(marker, TypeInt, 1);
    Now().legacyClosed = true;
}

void SecurePrefs::Save() {
    Settings::SaveMeanwhile();
}

void SecurePrefs::Reset() {
    // Dropping the cache loses nothing, since each change was handed to the settings at once.
    _store.reset();
}

std::string SecurePrefs::StorageKeyFor(std::string_view key) {
    return Now().seal.StorageKeyFor(key);
}

}  // namespace game
