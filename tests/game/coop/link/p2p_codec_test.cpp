/*
 * Fixes the byte format of the co-op link and how its reader treats broken input. P2PWriter fills
 * a buffer and P2PReader reads a window of it with the matching calls in the same order. The first
 * test compares raw bytes, the next three write and read back, and the last one reads beyond the
 * end. Two devices have to agree on these bytes, so a changed expectation here means a changed
 * protocol.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "game/coop/link/p2p_reader.h"
#include "game/coop/link/p2p_writer.h"

using namespace game;

namespace {

using Bytes = std::vector<uint8_t>;

P2PReader Read(const P2PWriter& writer) {
    return P2PReader(writer.Buffer(), 0, writer.Length());
}

TEST(P2PCodec, WritesTheSameBytesOnEveryDevice) {
    struct Case {
        const char* what;
        std::function<void(P2PWriter&)> write;
        Bytes expected;
    };
    // 300 is 0x012C and goes out as 2C 01. The rotation is one number, 0x80200803: its two low
    // bits, 3, name the part left out, here w, and each of the three fields of ten bits above
    // holds 512, the middle, for zero.
    const Case cases[] = {
        {"a byte", [](P2PWriter& w) { w.WriteByte(200); }, {200}},
        {"yes and no", [](P2PWriter& w) { w.WriteBool(true), w.WriteBool(false); }, {1, 0}},
        {"a short, low byte first", [](P2PWriter& w) { w.WriteShort(-2); }, {0xFE, 0xFF}},
        {"an unsigned one", [](P2PWriter& w) { w.WriteUShort(300); }, {0x2C, 0x01}},
        {"an int", [](P2PWriter& w) { w.WriteInt(0x01020304); }, {4, 3, 2, 1}},
        {"a float", [](P2PWriter& w) { w.WriteFloat(1); }, {0, 0, 0x80, 0x3F}},
        {"a text by its length", [](P2PWriter& w) { w.WriteString("ab"); }, {2, 'a', 'b'}},
        {"no text", [](P2PWriter& w) { w.WriteString(""); }, {0}},
        {"no rotation", [](P2PWriter& w) { w.WriteQuaternion(QuatXYZW(0, 0, 0, 1)); }, {0x03, 0x08, 0x20, 0x80}},
        {"a length that is known later",
         [](P2PWriter& w) { w.WriteByte(7), w.WriteUShort(0), w.PatchUShort(1, 300); },
         {7, 0x2C, 0x01}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        P2PWriter writer(1);  // so that it must grow
        c.write(writer);
        EXPECT_EQ(writer.ToArray(), c.expected);
    }
}

TEST(P2PCodec, PlacesComeBackInStepsOfA64th) {
    // Halves go to the even step: 0.0078125 is 0.5 of a 64th and becomes 0, 0.0234375 is 1.5 and
    // becomes 2. The step number has 16 bits, so 600 stops at 32767 / 64 and -600 at -32768 / 64.
    const std::pair<float, float> cases[] = {{0.0078125f, 0},    {0.0234375f, 0.03125f}, {0.1f, 0.09375f}, {1, 1},
                                             {600, 511.984375f}, {-600, -512},           {NAN, 0}};
    for (const auto& [written, read] : cases) {
        P2PWriter writer(16);
        writer.WriteQuantized(written);
        EXPECT_EQ(Read(writer).ReadQuantized(), read) << written;
    }
}

TEST(P2PCodec, RotationsComeBack) {
    const Quat cases[] = {Euler(0, 0, 0), Euler(10, 200, -30), Euler(90, 0, 90), -Euler(40, 50, 60),
                          QuatXYZW(0.7071068f, 0.7071068f, 0, 0)};
    for (const Quat& rotation : cases) {
        P2PWriter writer(16);
        writer.WriteQuaternion(rotation);
        const Quat read = Read(writer).ReadQuaternion();
        // A rotation and its negative turn the same way, so the sign of the product doesn't count.
        EXPECT_GT(std::fabs(glm::dot(read, rotation)), 0.99999f);
    }
    P2PWriter writer(16);
    writer.WriteQuaternion(QuatXYZW(0.7071068f, 0.7071068f, 0, 0));
    EXPECT_EQ(writer.Buffer()[0] & 3, 0) << "of two that are equally large the first is left out";
}

TEST(P2PCodec, TextsAreCutAndMended) {
    std::string cut = "\u00E9";  // two bytes, of which the first still fits
    cut.insert(0, 254, 'x');
    // The sign for a broken letter takes three bytes, so the text read is longer than the 255
    // bytes that were sent.
    std::string mended = "\uFFFD";
    mended.insert(0, 254, 'x');
    P2PWriter writer(16);
    writer.WriteString(std::string(300, 'x'));
    writer.WriteString(cut);
    P2PReader reader = Read(writer);
    EXPECT_EQ(reader.ReadString(), std::string(255, 'x'));
    EXPECT_EQ(reader.ReadString(), mended);
    // The length byte must count the bytes after cutting, or the second text would start in the
    // wrong place.
    EXPECT_FALSE(reader.HasData());
}

TEST(P2PCodec, PastTheEndThereIsNothing) {
    const Bytes bytes = {10, 'a', 'b', 'c', 'd', 99, 99, 99};  // the last three belong to somebody else
    const auto window = [&](int offset, int count) { return P2PReader(bytes, offset, count); };

    P2PReader text = window(0, 5);
    EXPECT_EQ(text.ReadString(), "") << "it claims ten letters and has four";
    EXPECT_EQ(text.Remaining(), 0);
    P2PReader half = window(4, 1);
    // One byte is left and a short needs two: the value is 0 and the reader goes to the end, so
    // the odd byte isn't read as something else.
    EXPECT_EQ(half.ReadShort(), 0);
    EXPECT_EQ(half.Position(), 5);
    EXPECT_EQ(half.ReadByte(), 0);
    EXPECT_EQ(half.Position(), 5);
    // All bits read as 0: x is the part left out and the others are at their lowest, -0.7071.
    // Their squares add up to 1.5, which leaves nothing for x, so it is 0 and not NAN.
    const Quat none = half.ReadQuaternion();
    EXPECT_FLOAT_EQ(none.x, 0);
    EXPECT_FLOAT_EQ(none.w, -0.70710677f);

    P2PReader seeker = window(2, 3);
    // Positions count from the start of the bytes, not of the window: this window ends at 2 + 3 =
    // 5, and going back stops at 0.
    seeker.Seek(-5);
    EXPECT_EQ(seeker.Position(), 0);
    seeker.Seek(100);
    EXPECT_EQ(seeker.Position(), 5);
    seeker.Seek(3);
    // Adding this to 3 would overflow an int.
    seeker.Skip(std::numeric_limits<int>::max());
    EXPECT_EQ(seeker.Position(), 5);
    EXPECT_EQ(window(6, 100).Remaining(), 2) << "nor past the bytes themselves";
}

}  // namespace
