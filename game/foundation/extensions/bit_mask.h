// Any number of flags, eight to a byte, named by index or by the values of an enumeration.
#pragma once

#include <initializer_list>
#include <vector>

#include "engine/core/designed.h"
#include "game/foundation/extensions/enum_utils.h"

namespace game {

class BitMask {
    DESIGNED(BitMask, _numFlags, _bytes)
public:
    BitMask() = default;
    BitMask(int numFlags, bool defaultValue);
    explicit BitMask(const std::vector<bool>& flagValues);

    int NumFlags() const { return _numFlags; }
    bool HasFlag(int index) const { return index >= 0 && index < _numFlags; }  // that there is one, set or not

    // These throw for a flag that there is not.
    void SetFlag(int index, bool value, bool expandIfNecessary = false);
    void InvertFlag(int index) { SetFlag(index, !GetFlag(index)); }
    bool GetFlag(int index) const;
    bool GetFlagIfItExists(int index) const { return HasFlag(index) && HasByteOf(index) && GetFlag(index); }

    void SetAllFlags(bool value);
    void Resize(int numFlags);  // flags that a smaller size cut off may come back with a larger one
    std::vector<bool> ToArray() const;
    int CountTrueFlags() const;

    // ---- one flag for each value of an enumeration

    template <class T>
    static BitMask EnumMask(std::initializer_list<T> setEnumValues) {
        BitMask mask = EnumMask<T>(false);
        for (const T value : setEnumValues) mask.SetEnumFlag(value, true);
        return mask;
    }
    template <class T>
    static BitMask EnumMask(bool defaultValue) {
        return BitMask(EnumUtils::GetCount<T>(), defaultValue);
    }
    template <class T>
    void SetEnumFlag(T enumFlag, bool value, bool expandIfNecessary = false) {
        SetFlag(static_cast<int>(enumFlag), value, expandIfNecessary);
    }
    template <class T>
    void SetEnumFlags(bool value, std::initializer_list<T> enumFlags) {
        for (const T flag : enumFlags) SetEnumFlag(flag, value);
    }
    template <class T>
    void InvertEnumFlag(T enumFlag) {
        InvertFlag(static_cast<int>(enumFlag));
    }
    template <class T>
    bool GetEnumFlag(T enumFlag) const {
        return GetFlag(static_cast<int>(enumFlag));
    }
    template <class T>
    bool GetEnumFlagIfItExists(T enumFlag) const {
        return GetFlagIfItExists(static_cast<int>(enumFlag));
    }
    template <class T>
    bool HasEnumFlag(T enumFlag) const {
        return HasFlag(static_cast<int>(enumFlag));
    }
    template <class T>
    std::vector<T> GetTrueEnumFlags() const {
        std::vector<T> flags;
        for (int i = 0; i < _numFlags; ++i)
            if (GetFlag(i)) flags.push_back(static_cast<T>(i));
        return flags;
    }

private:
    // Data may name more flags than it has bytes.
    bool HasByteOf(int index) const { return static_cast<size_t>(index) / 8 < _bytes.size(); }

    int _numFlags = 0;
    std::vector<uint8_t> _bytes;
};

}  // namespace game
