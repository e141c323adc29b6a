/*
 * Checks the binary writer against bytes worked out by hand, then sends values through writer and
 * reader in turn. The stream carries neither types nor lengths, so reads must follow the order of
 * the writes and ReadString needs its byte count.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "engine/core/errors.h"
#include "game/maths/memory_reader.h"

using namespace game;
using engine::Vec3;

namespace {

TEST(MemoryStream, KnownBytes) {
    MemoryWriter writer;
    writer.Write(1);
    writer.Write(1.0f);
    writer.Write(true);
    writer.Write("ab");
    writer.Write(u"c");
    // The int and the float take four bytes, lowest first, the bool one, and text two bytes a
    // character without length or end mark.
    const std::vector<uint8_t> expected = {1, 0, 0, 0, 0, 0, 0x80, 0x3F, 1, 0x61, 0, 0x62, 0, 0x63, 0};
    EXPECT_EQ(writer.GetAllBytes(), expected);
    EXPECT_EQ(writer.GetBytes(8, 2), (std::vector<uint8_t>{1, 0x61}));
    EXPECT_THROW(writer.GetBytes(14, 2), engine::ArgumentError);
    EXPECT_THROW(writer.Write(static_cast<const char*>(nullptr)), engine::NullReferenceError);
}

TEST(MemoryStream, ReadsWhatWasWritten) {
    setenv("TZ", "XYZ-5", 1);  // five hours before universal time
    tzset();
    const DateTime universal{637000000000000000, DateTime::Kind::Universal},
        local{637000000000000000, DateTime::Kind::Local};
    MemoryWriter writer;
    writer.Write(Vec3(1, 2, 3));
    writer.Write(engine::Vec2Int(-4, 5));
    writer.Write(engine::QuatXYZW(1, 2, 3, 4));
    writer.Write(static_cast<int16_t>(-2));
    writer.Write(-1.5);
    writer.Write("gr\u00FC\u00DFe", TextEncoding::UTF8);
    writer.Write(universal);
    writer.Write(local);
    MemoryReader reader(writer.GetAllBytes());
    EXPECT_EQ(reader.ReadVector3(), Vec3(1, 2, 3));
    EXPECT_EQ(reader.ReadVector2Int(), engine::Vec2Int(-4, 5));
    EXPECT_EQ(reader.ReadQuaternion(), engine::QuatXYZW(1, 2, 3, 4));
    EXPECT_EQ(reader.ReadShort(), -2);
    EXPECT_EQ(reader.ReadDouble(), -1.5);
    EXPECT_EQ(reader.ReadString(7, TextEncoding::UTF8), "gr\u00FC\u00DFe");
    EXPECT_EQ(reader.ReadDateTime(), universal);
    EXPECT_EQ(reader.ReadDateTime(), local);
    // Swapping the kind bits for the universal one shows the stored ticks: an hour is 36000000000
    // of them, and local time runs five hours ahead.
    EXPECT_EQ(DateTime::FromBinary((local.ToBinary() & 0x3FFFFFFFFFFFFFFF) | int64_t{1} << 62).ticks,
              local.ticks - 5 * 36000000000)
        << "kept as universal time";
    EXPECT_FALSE(reader.HasOverrun());
    // Reading past the end gives 255 and sets the flag instead of throwing.
    EXPECT_EQ(reader.ReadByte(), 255);
    EXPECT_TRUE(reader.HasOverrun());
    const std::vector<uint8_t> two = {7, 1};
    MemoryReader shortOne(two);
    // Missing bytes count as 0: 7 + 1 * 256 = 0x107.
    EXPECT_EQ(shortOne.ReadInt(), 0x107);
    EXPECT_THROW(shortOne.ReadBytes(-1), engine::OverflowError);
    const std::vector<uint8_t> noText = {'a', 0xFF, 'b'};
    EXPECT_EQ(MemoryReader(noText).ReadString(3, TextEncoding::UTF8), "a\uFFFDb");
    unsetenv("TZ");
    tzset();
}

}  // namespace
