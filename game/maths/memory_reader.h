// Reads what a MemoryWriter wrote, in the same order. Past the end everything reads as zeros, a single byte as 255: who
// reads data from outside asks HasOverrun before believing it.
#pragma once

#include <string>

#include "game/maths/memory_writer.h"

namespace game {

class MemoryReader {
public:
    explicit MemoryReader(std::span<const uint8_t> buffer) : _left(buffer) {}  // reads in place: keep the bytes

    std::vector<uint8_t> ReadBytes(int length);
    uint8_t ReadByte();
    bool ReadBool() { return Read<uint8_t>() != 0; }
    char16_t ReadChar() { return Read<char16_t>(); }
    int16_t ReadShort() { return Read<int16_t>(); }
    int32_t ReadInt() { return Read<int32_t>(); }
    int64_t ReadLong() { return Read<int64_t>(); }
    uint16_t ReadUShort() { return Read<uint16_t>(); }
    uint32_t ReadUInt() { return Read<uint32_t>(); }
    uint64_t ReadULong() { return Read<uint64_t>(); }
    float ReadFloat() { return std::bit_cast<float>(ReadUInt()); }
    double ReadDouble() { return std::bit_cast<double>(ReadULong()); }

    // The length counts bytes.
    std::u16string ReadString16(int length);
    std::string ReadString(int length, TextEncoding encoding = TextEncoding::UTF16);

    engine::Vec3 ReadVector3() { return ReadAll<engine::Vec3>(); }
    engine::Vec2 ReadVector2() { return ReadAll<engine::Vec2>(); }
    engine::Vec3Int ReadVector3Int() { return ReadAll<engine::Vec3Int>(); }
    engine::Vec2Int ReadVector2Int() { return ReadAll<engine::Vec2Int>(); }
    engine::Quat ReadQuaternion() {
        const engine::Vec4 q = ReadAll<engine::Vec4>();
        return engine::QuatXYZW(q.x, q.y, q.z, q.w);
    }
    DateTime ReadDateTime() { return DateTime::FromBinary(ReadLong()); }

    int Remaining() const { return static_cast<int>(_left.size()); }
    bool HasOverrun() const { return _hasOverrun; }  // more was asked for than there was
    void Dispose() { _left = {}; }

private:
    static constexpr int LongestRead = 1 << 28;  // damaged data must not claim all memory

    std::span<const uint8_t> Take(size_t length);
    template <class T>
    T Read() {
        uint64_t bits = 0;
        int shift = 0;
        for (const uint8_t byte : Take(sizeof(T))) {
            bits |= static_cast<uint64_t>(byte) << shift;
            shift += 8;
        }
        return static_cast<T>(bits);
    }
    template <class Vector>
    Vector ReadAll() {
        Vector vector(0);
        for (int i = 0; i < Vector::length(); ++i) {
            if constexpr (std::is_same_v<typename Vector::value_type, float>)
                vector[i] = ReadFloat();
            else
                vector[i] = ReadInt();
        }
        return vector;
    }

    std::span<const uint8_t> _left;
    bool _hasOverrun = false;
};

}  // namespace game
