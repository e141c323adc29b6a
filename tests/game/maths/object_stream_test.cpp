/*
 * Checks that objects survive the way to bytes or files and back. Score is the plain case; Worker,
 * Boss, Medal and Crew form a graph with shared, weak, empty and circular pointers, which MakeCrew
 * builds for two of the tests. The rest covers what must be refused: a wrong class, a class that
 * nobody allowed, and damaged bytes. Since friends own each other, the tests clear those lists
 * when they are done with a crew.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/core/random.h"
#include "engine/storage/files.h"
#include "game/maths/cardinal_extensions.h"
#include "game/maths/geometry/shapes.h"
#include "game/maths/io_utils.h"
#include "tests/headless.h"

using namespace game;
using engine::Vec3;

namespace {

struct Score {
    DESIGNED(Score, name, points)
    std::string name;
    std::vector<int> points;
};
// Its name field matches the one in Score, so a refusal shows that the class itself is checked and
// not just its fields.
struct Other {
    DESIGNED(Other, name)
    std::string name;
};

TEST(IOUtils, ChecksumsAndFiles) {
    const std::string digits = "123456789";
    const IOUtils::Bytes bytes(digits.begin(), digits.end());
    // The well-known CRC-32 check value for these nine digits; the byte form below it starts with
    // the lowest byte.
    EXPECT_EQ(IOUtils::GetCRCChecksum(bytes), 0xCBF43926u);
    EXPECT_EQ(IOUtils::GetCRCChecksumBytes(bytes), (IOUtils::Bytes{0x26, 0x39, 0xF4, 0xCB}));
    EXPECT_EQ(IOUtils::GetCRCChecksum({}), 0u);

    // The process id keeps test runs that happen side by side out of each other's folder.
    const std::string folder = std::filesystem::temp_directory_path() / ("io_utils_test_" + std::to_string(::getpid()));
    engine::Files::SetFolder(folder);
    IOUtils::ObjectToFile(Score{"Ann", {1, 2, 3}}, "score");
    const Score read = IOUtils::FileToObject<Score>("score");
    EXPECT_EQ(read.name, "Ann");
    EXPECT_EQ(read.points, (std::vector<int>{1, 2, 3}));
    EXPECT_THROW(IOUtils::FileToObject<Other>("score"), engine::InvalidCastError);
    EXPECT_THROW(IOUtils::FileToObject<Score>("nothing"), engine::Error);
    std::filesystem::remove_all(folder);
}

// ---- objects that know each other

struct Medal final : engine::Asset {
    DESIGNED(Medal, worth)
    int worth = 0;
};
struct Worker {
    DESIGNED(Worker, name, desk, boss, friends, pay, medal, looks, rooms, isOut)
    virtual ~Worker() = default;
    std::string name;
    Vec3 desk{0, 0, 0};
    std::weak_ptr<Worker> boss;
    std::vector<std::shared_ptr<Worker>> friends;
    std::optional<float> pay;
    engine::Ref<Medal> medal;
    std::pair<engine::Colour, Cardinal4> looks{{}, Cardinal4::Up};
    std::map<std::string, std::vector<bool>> rooms;
    uint64_t isOut = 0;
};
struct Boss final : Worker {
    DESIGNED(Boss, turn, box)
    engine::Quat turn{1, 0, 0, 0};
    Box3 box;
};
struct Spy final : Worker {};
struct Crew {
    DESIGNED(Crew, all)
    std::vector<std::shared_ptr<Worker>> all;
};

Crew MakeCrew() {
    const auto ann = std::make_shared<Worker>(), bob = std::make_shared<Worker>();
    const auto eve = std::make_shared<Boss>();
    // The explicit length keeps the zero byte inside the text; 0xFF is no valid UTF-8, so the name
    // must come back byte for byte.
    ann->name = std::string("A\0\xFF", 3);
    // A null entry and a pointer back to its owner, so a writer that simply followed pointers
    // would never finish.
    ann->friends = {bob, nullptr, ann};
    ann->desk = {1, -engine::Infinity, 0.1f};
    ann->pay = 2.5f;
    ann->looks = {{0.1f, 2, 0, 1}, Cardinal4::Down};
    ann->rooms = {{"b", {true, false}}, {"a", {}}};
    ann->isOut = ~uint64_t{0};
    bob->boss = eve;
    eve->turn = engine::Euler(10, 20, 30);
    eve->friends = {ann};
    return {{ann, bob, eve}};
}

TEST(IOUtils, KeepsWholeGraphs) {
    PointerKinds<Worker>::Allow<Boss>();
    tests::Headless world({.types = {[](engine::Types& types) { types.Add<Medal>(); }}});
    // Needs Medal to be registered, which the world above does.
    const engine::AddedAssets assets(R"({ "family": "Medal", "entries": { "Gold": { "worth": 3 } } })");
    Crew crew = MakeCrew();
    crew.all[1]->medal = engine::Assets::Find<Medal>("Gold");
    const Crew read = IOUtils::BytesToObject<Crew>(IOUtils::ObjectToBytes(crew));

    ASSERT_EQ(read.all.size(), 3u);
    const Worker &ann = *read.all[0], &bob = *read.all[1];
    const Boss* const eve = dynamic_cast<Boss*>(read.all[2].get());
    ASSERT_TRUE(eve) << "its own class came back";
    EXPECT_EQ(ann.friends, (std::vector{read.all[1], std::shared_ptr<Worker>(), read.all[0]})) << "kept once each";
    EXPECT_EQ(bob.boss.lock(), read.all[2]);
    EXPECT_EQ(ann.name, crew.all[0]->name);
    EXPECT_EQ(ann.desk, crew.all[0]->desk);
    EXPECT_EQ(ann.pay, 2.5f);
    EXPECT_EQ(bob.pay, std::nullopt);
    EXPECT_EQ(bob.medal->worth, 3);
    EXPECT_EQ(ann.looks, crew.all[0]->looks);
    EXPECT_EQ(ann.rooms, crew.all[0]->rooms);
    EXPECT_EQ(ann.isOut, ~uint64_t{0});
    EXPECT_EQ(eve->turn, engine::Euler(10, 20, 30));
    EXPECT_EQ(eve->box.Volume(), 1) << "an empty box is written as a cube";
    // The list copies the crews but not the workers, so clearing reaches the originals.
    for (const Crew& each : {crew, read})
        for (const auto& worker : each.all) worker->friends.clear();  // circles do not end by themselves

    const auto bytes = IOUtils::ObjectToBytes(crew.all[2]);
    EXPECT_TRUE(IOUtils::BytesToObject<std::shared_ptr<Boss>>(bytes));
    EXPECT_THROW(IOUtils::BytesToObject<std::shared_ptr<Spy>>(bytes), engine::InvalidCastError);
    EXPECT_THROW(IOUtils::ObjectToBytes(Crew{{std::make_shared<Spy>()}}), engine::InvalidCastError) << "nobody allowed";
    EXPECT_THROW(IOUtils::ObjectToBytes(std::vector{engine::Ref<engine::SceneObject>()}), engine::NotSupportedError);
}

namespace before {
// Stands for an older Worker: most fields are absent, and gone is one that the newer class lacks
// and reading has to pass over.
struct Worker {
    DESIGNED(Worker, name, friends, gone)
    std::string name;
    std::vector<std::shared_ptr<Worker>> friends;
    std::shared_ptr<Score> gone;
};
}  // namespace before

TEST(ObjectStream, ClassesMayChange) {
    before::Worker old{"Ann", {}, std::make_shared<Score>()};
    Worker read;
    // Differs from the default 0, so a reset would be noticed.
    read.isOut = 7;
    ObjectStream::FromBytes(ObjectStream::ToBytes(old), read);
    EXPECT_EQ(read.name, "Ann");
    EXPECT_EQ(read.isOut, 7u) << "what is new keeps its value";
}

TEST(ObjectStream, DamagedBytesAreAnError) {
    PointerKinds<Worker>::Allow<Boss>();
    engine::Log::SetQuiet(true);
    const Crew crew = MakeCrew();
    const std::vector<uint8_t> good = ObjectStream::ToBytes(crew);
    crew.all[0]->friends.clear();
    engine::Random::Seed(4);
    int refused = 0;
    for (int round = 0; round < 20000; ++round) {
        std::vector<uint8_t> bytes = good;
        const size_t at = static_cast<size_t>(engine::Random::Range(0, static_cast<int>(bytes.size())));
        // Even rounds cut the bytes short, odd ones overwrite one byte, perhaps with the value it
        // had. Cutting accounts for 10000 of the 20000 rounds, so passing 12000 refusals takes
        // overwritten bytes too.
        if (round % 2 == 0)
            bytes.resize(at);
        else
            bytes[at] = static_cast<uint8_t>(engine::Random::Range(0, 256));
        Crew read;
        try {
            ObjectStream::FromBytes(bytes, read);
        } catch (const engine::Error&) {
            ++refused;
        }
        // Even a failed read may have filled part of the crew, and damaged lists can hold null.
        for (const auto& worker : read.all)
            if (worker) worker->friends.clear();
    }
    engine::Log::SetQuiet(false);
    EXPECT_GT(refused, 12000);
    // Without a depth limit, two million levels would exhaust the stack of a recursive reader.
    const std::vector<uint8_t> nested(2000000, 4);  // lists in lists
    Crew read;
    EXPECT_THROW(ObjectStream::FromBytes(nested, read), engine::FormatError);
}

}  // namespace
