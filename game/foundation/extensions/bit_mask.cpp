/*
 * Packs flags into bytes: flag i is bit i % 8 of byte i / 8, counted from the lowest bit. SetFlag
 * reads through GetFlag first, so both share one check of the index.
 */
#include "game/foundation/extensions/bit_mask.h"

#include "engine/core/errors.h"

namespace game {

static size_t BytesFor(int numFlags) {
    // Rounds up: 8 flags give 15 / 8 = 1 byte, 9 give 16 / 8 = 2.
    return (static_cast<size_t>(numFlags) + 7) / 8;
}

BitMask::BitMask(int numFlags, bool defaultValue) {
    Resize(numFlags);
    if (defaultValue) SetAllFlags(true);
}

BitMask::BitMask(const std::vector<bool>& flagValues) : BitMask(static_cast<int>(flagValues.size()), false) {
    for (int i = 0; i < _numFlags; ++i) SetFlag(i, flagValues[static_cast<size_t>(i)]);
}

void BitMask::SetFlag(int index, bool value, bool expandIfNecessary) {
    if (expandIfNecessary && index >= _numFlags) Resize(index + 1);
    // XOR flips the bit, so it may run only when the value differs. Flag 10 is bit 2 of byte 1,
    // with the mask 4.
    if (GetFlag(index) != value) _bytes[static_cast<size_t>(index) / 8] ^= static_cast<uint8_t>(1u << index % 8);
}

bool BitMask::GetFlag(int index) const {
    if (!HasFlag(index) || !HasByteOf(index))
        throw engine::IndexOutOfRangeError("Invalid index (" + std::to_string(index) +
                                           ") for BitMask of length: " + std::to_string(_numFlags));
    return (_bytes[static_cast<size_t>(index) / 8] >> index % 8 & 1) != 0;
}

void BitMask::SetAllFlags(bool value) {
    _bytes.assign(BytesFor(_numFlags), value ? 0xFF : 0);
    // Bits beyond the last flag stay 0: with 10 flags the second byte becomes (1 << 2) - 1 = 3.
    if (value && _numFlags % 8 != 0) _bytes.back() = static_cast<uint8_t>((1u << _numFlags % 8) - 1);
}

void BitMask::Resize(int numFlags) {
    if (numFlags < 0) throw engine::OverflowError("A BitMask cannot have " + std::to_string(numFlags) + " flags");
    _bytes.resize(BytesFor(numFlags));
    _numFlags = numFlags;
}

std::vector<bool> BitMask::ToArray() const {
    std::vector<bool> flags;
    for (int i = 0; i < _numFlags; ++i) flags.push_back(GetFlag(i));
    return flags;
}

int BitMask::CountTrueFlags() const {
    int count = 0;
    for (int i = 0; i < _numFlags; ++i) count += GetFlag(i);
    return count;
}

}  // namespace game
