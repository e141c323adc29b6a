/*
 * Checks the basic structures of the game: easing curves, hexagons, path search, state machines,
 * byte streams, CSV lines and stored objects. Place, Guard and Worker with its relatives stand in
 * for the game's own nodes, hosts and classes. A headless world supplies frames, asset types and a
 * list of logged errors to the tests that need them, and has to exist before hosts or assets are
 * added. Generator seed, time zone, log and the string heard are shared by the whole process, so
 * tests set them where they rely on them.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>
#include <filesystem>

#include "engine/assets/assets.h"
#include "engine/core/random.h"
#include "engine/storage/files.h"
#include "game/maths/csv.h"
#include "game/maths/easing.h"
#include "game/maths/fsm.h"
#include "game/maths/geometry/shapes.h"
#include "game/maths/grid/a_star.h"
#include "game/maths/grid/hex_grid.h"
#include "game/maths/io_utils.h"
#include "game/maths/memory_reader.h"
#include "tests/headless.h"

using namespace game;
using engine::Vec2;
using engine::Vec3;

namespace {

TEST(Easing, KnownValues) {
    struct Case {
        EasingType type;
        float t, expected;
    };
    // The halves of an in-out curve are the in and out curves at half size: SineInOut at 0.25 is
    // (1 - cos 45 degrees) / 2, about 0.1464, and QuadraticInOut at 0.75 is 1 - 2 * 0.25 * 0.25,
    // or 0.875. Out-in swaps them, so 0.25 gives sin 45 degrees / 2, about 0.3536. Progress
    // outside 0 to 1 is held to the ends, as 7 and -7 show, and an unknown type returns t
    // unchanged.
    const Case cases[] = {
        {EasingType::SineInOut, 0.5f, 0.5f},
        {EasingType::SineInOut, 0.25f, 0.14644661f},
        {EasingType::SineOutIn, 0.25f, 0.35355339f},
        {EasingType::ExponentialOutIn, 0.5f, 0.5f},
        {EasingType::BounceInOut, 0.5f, 0.5f},
        {EasingType::BounceOut, 2.5f / 2.75f, 1},
        {EasingType::BackIn, 0.42f, -0.1000f},
        {EasingType::ElasticIn, 0, -0.00048828f},  // not 0, unlike in the engine's tweens
        {EasingType::ElasticInOut, 0, 0.0000848f},
        {EasingType::QuadraticInOut, 0.75f, 0.875f},
        {EasingType::BackInOut, 0.25f, -0.09968f},
        {EasingType::CubicOut, 7, 1},
        {EasingType::CubicIn, -7, 0},
        {static_cast<EasingType>(41), 0.3f, 0.3f},
    };
    for (const Case& c : cases)
        EXPECT_NEAR(Easing::Ease(c.t, c.type), c.expected, 1e-5f) << static_cast<int>(c.type) << " at " << c.t;
    // BackOut overshoots on its way, which a number may follow beyond 10, while a colour channel
    // stops at 1.
    EXPECT_GT(Easing::Ease(0.0f, 10.0f, 0.6f, EasingType::BackOut), 10);
    EXPECT_EQ(Easing::Ease(engine::Colour{0, 0, 0, 0}, {1, 1, 1, 1}, 0.6f, EasingType::BackOut).r, 1);
    // The curve runs at double speed: 0.25 counts as 0.5 on the way out, 0.75 as 0.5 on the way
    // back. Beyond either end the start value remains.
    const std::pair<float, float> thereAndBack[] = {{0.25f, 5}, {0.5f, 10}, {0.75f, 5}, {1, 0}, {1.5f, 0}, {-1, 0}};
    for (const auto& [t, expected] : thereAndBack)
        EXPECT_FLOAT_EQ(Easing::EaseThereAndBack(0.0f, 10.0f, t, EasingType::Linear), expected) << t;
}

// ---- hexagons

TEST(HexCoordinate, Neighbourhood) {
    using H = HexCoordinate;
    const std::vector<H> disc = {{-1, 0, 1}, {-1, 1, 0}, {0, -1, 1}, {0, 0, 0}, {0, 1, -1}, {1, -1, 0}, {1, 0, -1}};
    EXPECT_EQ(H::Zero().GetCoordinatesInRadius(1), disc);
    EXPECT_EQ(H::Zero().GetCoordinatesInRadius(2).size(), 19u);
    EXPECT_THROW(H::Zero().GetCoordinatesInRadius(-1), engine::ArgumentOutOfRangeError);
    EXPECT_EQ(H::East().RotatedAround(H::Zero(), 1), H::SouthEast());
    EXPECT_EQ(H::East().RotatedAround(H::Zero(), -1), H::NorthEast());
    EXPECT_EQ(H::East().RotatedAround(H::Zero(), -6), H::East());
    // The differences are 3, -1 and -2; a step changes two numbers by one, so the distance is half
    // the sum of their sizes, 3.
    EXPECT_EQ(H(2, -1, -1).DistanceTo({-1, 0, 1}), 3);
    EXPECT_EQ(H(4, 0, -4) / H(0, 2, -2), H(0, 0, 2));
    EXPECT_EQ(H(4, 0, -4) / 0, H::Zero());
    EXPECT_EQ(H(1, 0, -1).ToString(), "(1, 0, -1)");
    EXPECT_THROW(H().GetCoordinateInDirection(static_cast<H::Direction>(6)), engine::Error);
    // The centre away from zero brings in 127 cells with positive and negative numbers; each
    // offset is too small to leave its hexagon, so rounding must find the same cell again.
    for (const H cell : H(3, -5, 2).GetCoordinatesInRadius(6))
        for (const Vec2& off : {Vec2(0, 0), Vec2(0.3f, 0.1f), Vec2(-0.3f, -0.1f)})
            EXPECT_EQ(H::FromCartesian(cell.GetCartesian() + off), cell);
}

TEST(HexGrid, RowsOfTwoLengths) {
    int a = 1, b = 2, hidden = 3;
    HexGrid<int*> grid(3, 2);
    const HexCoordinate corner = HexCoordinate::FromCartesian({-2, -0.66f});
    // The first row reaches three steps from corner, four cells in a grid made with 3, while in
    // the row of second the same three steps already lead past the end.
    const HexCoordinate last = corner + HexCoordinate(3, -3, 0), second = corner + HexCoordinate::NorthEast();
    grid.SetCell(last, &a);
    grid.SetCell(second, &b);
    EXPECT_EQ(grid.GetCell(last), &a);
    EXPECT_FALSE(grid.IsOnGrid(last + HexCoordinate::East()));
    const HexCoordinate spare = second + HexCoordinate(3, -3, 0);
    EXPECT_EQ(grid.SetCell(spare, &hidden), &hidden);
    EXPECT_EQ(grid.GetCell(spare), nullptr);
    std::vector<int> seen;
    for (const int* const cell : grid.Cells()) seen.push_back(*cell);
    EXPECT_EQ(seen, (std::vector<int>{2, 1}));
    EXPECT_EQ(grid.GetNeighbours(corner).size(), 1u);
    EXPECT_THROW(grid.SetCell(corner + HexCoordinate::West(), &a), engine::IndexOutOfRangeError);
}

// ---- the way through a graph

struct Place final : IAStarNode<Place> {
    Vec2 at;
    // One-way ways, by pointer into the list of places, which must keep its size once the ways are
    // laid.
    std::vector<std::pair<Place*, float>> ways;
    AStarScore<Place> score;
    float daring = 1;  // how much of the straight line it expects: never too much, but not the same everywhere

    std::vector<Place*> GetAStarNeighbours() override {
        std::vector<Place*> neighbours;
        for (const auto& [place, cost] : ways) neighbours.push_back(place);
        return neighbours;
    }
    AStarScore<Place>& GetAStarScore() override { return score; }
    // A place with daring 1 next to one with daring 0 lets the estimate fall by more than the way
    // between them costs. A search that never reopens finished places would then miss some
    // cheapest paths.
    float GetAStarHeuristic(const Place& destination) const override {
        return engine::Distance(at, destination.at) * daring;
    }
    float GetAStarTraversalCost(const Place& neighbour) const override {
        for (const auto& [place, cost] : ways)
            if (place == &neighbour) return cost;
        // No way leads there; infinity makes a path with a false step fail the cost comparison.
        return engine::Infinity;
    }
};

float CostOf(const std::vector<Place*>& path) {
    float cost = 0;
    for (size_t i = 1; i < path.size(); ++i) cost += path[i - 1]->GetAStarTraversalCost(*path[i]);
    return cost;
}

TEST(AStar, IsTheCheapestOnRandomGraphs) {
    engine::Random::Seed(11);
    for (int round = 0; round < 3000; ++round) {
        std::vector<Place> places(9);
        for (Place& place : places) {
            place.at = engine::Random::InsideUnitDisc() * 10.0f;
            place.daring = engine::Random::Unit();
        }
        // Each ordered pair is tried by itself, so a way there need not have a way back. The
        // factor of at least 1 keeps costs from falling below the straight line, on which the
        // estimate relies.
        for (Place& from : places)
            for (Place& to : places)
                if (&from != &to && engine::Random::Unit() < 0.3f)
                    from.ways.push_back({&to, engine::Distance(from.at, to.at) * engine::Random::Range(1.0f, 3.0f)});
        // Brute force: as many rounds of the simplest relaxation as there are places.
        std::map<const Place*, float> least;
        for (const Place& place : places) least[&place] = engine::Infinity;
        least[&places[0]] = 0;
        for (size_t i = 0; i < places.size(); ++i)
            for (const Place& from : places)
                for (const auto& [to, cost] : from.ways) least[to] = std::min(least[to], least[&from] + cost);

        const std::vector<Place*> path = AStar<Place>::FindPath(&places[0], &places[8]);
        ASSERT_EQ(path.empty(), std::isinf(least[&places[8]]));
        if (path.empty()) continue;
        ASSERT_EQ(path.front(), &places[0]);
        ASSERT_EQ(path.back(), &places[8]);
        ASSERT_NEAR(CostOf(path), least[&places[8]], 1e-3f);
    }
    Place alone;
    EXPECT_EQ(AStar<Place>::FindPath(&alone, &alone), std::vector<Place*>{&alone});
    EXPECT_FALSE(AStar<Place>::PathExists(nullptr, &alone));
}

// ---- states

enum class Mood { Idle, Chase, Rest };
ENUM_NAMES(Mood, Idle, Chase, Rest)

std::string heard;

// The names after Guard in the macro tie methods to states: a Mood name plus Enter, Update or
// Exit, with or without an underscore. Rest has none and passes in silence. Each method leaves its
// mark in heard, so the string shows the order of calls.
class Guard : public FSMBehaviour<Mood> {
    STATE_METHODS(Guard, IdleEnter, IdleUpdate, Idle_Exit, ChaseEnter, Chase_Update, ChaseUpdate)
public:
    void IdleEnter() { heard += "(idle "; }
    void IdleUpdate() { heard += "i"; }
    // On exit State() already names the next state, so a bracket shows a change to Chase.
    void Idle_Exit() { heard += State() == Mood::Chase ? ")" : "?"; }
    void ChaseEnter() { heard += "(chase "; }
    // A routine as update runs on over several frames and is started again once it has ended.
    engine::Routine Chase_Update() {
        heard += "1";
        co_await engine::Seconds(0.045f);
        heard += "2";
    }
    void ChaseUpdate() { heard += "never"; }  // the routine is preferred
};

TEST(FSM, RunsWhatTheHostNames) {
    heard.clear();
    tests::Headless world;
    // Adding the host enters the first state and updates it once right away; each frame of 0.01
    // seconds then adds an i.
    Guard& guard = tests::Add<Guard>();
    EXPECT_EQ(heard, "(idle i");
    world.Run(0.02f);
    guard.ChangeState(Mood::Idle);
    EXPECT_EQ(heard, "(idle iii");
    guard.ChangeState(Mood::Chase);
    EXPECT_EQ(guard.PreviousState(), Mood::Idle);
    world.Run(0.03f);
    EXPECT_EQ(heard, "(idle iii)(chase 1") << "a frame after it was entered";
    // Of the wait of 0.045 seconds about 0.02 had passed before this run, so the 2 comes within
    // it, followed by the 1 of the next round.
    world.Run(0.06f);
    EXPECT_EQ(heard, "(idle iii)(chase 121") << "its wait was kept; after its end another one began";
    guard.ChangeState(Mood::Rest);
    world.Run(0.05f);
    heard.clear();
    guard.SetEnabled(false);
    // The update stays out until the host is switched on, which enters the state a second time
    // without an exit.
    guard.ChangeState(Mood::Idle);
    world.Run(0.05f);
    EXPECT_EQ(heard, "(idle ") << "a change works while it is switched off";
    guard.SetEnabled(true);
    EXPECT_EQ(heard, "(idle (idle i") << "each start enters anew";
}

TEST(FSM, PausesAndRegisters) {
    tests::Headless world;
    Guard& host = tests::Add<Guard>();
    host.SetEnabled(false);
    int updates = 0, exits = 0;
    // This machine belongs to the same host but takes its handlers from RegisterState, since
    // autoRegister is off, and it runs although the host itself is switched off.
    FSM<Mood> fsm(host, Mood::Rest, /*autoRegister*/ false, /*autoStart*/ true);
    // The handlers are update, enter and exit, in this order; a null one is skipped.
    fsm.RegisterState(
        Mood::Rest, [&] { ++updates; }, nullptr, [&] { ++exits; });
    world.Run(0.03f);
    EXPECT_EQ(updates, 3);
    fsm.Pause();
    world.Run(0.03f);
    fsm.ChangeState(Mood::Chase);
    EXPECT_EQ(exits, 1);
    fsm.UnPause();
    world.Run(0.03f);
    EXPECT_EQ(updates, 4) << "one more for the state that was served";
    EXPECT_EQ(fsm.NumRegisteredStates(), 1);
}

// ---- bytes, lines, files

TEST(MemoryStream, KnownBytes) {
    MemoryWriter writer;
    writer.Write(1);
    writer.Write(1.0f);
    writer.Write(true);
    writer.Write("ab");
    // The int and the float come lowest byte first, 1.0f being 0x3F800000; each letter takes two
    // bytes, and nothing marks the length. The 13 bytes make GetBytes(12, 2) fail, as it would end
    // at 14.
    const std::vector<uint8_t> expected = {1, 0, 0, 0, 0, 0, 0x80, 0x3F, 1, 0x61, 0, 0x62, 0};
    EXPECT_EQ(writer.GetAllBytes(), expected);
    EXPECT_EQ(writer.GetBytes(8, 2), (std::vector<uint8_t>{1, 0x61}));
    EXPECT_THROW(writer.GetBytes(12, 2), engine::ArgumentError);
}

TEST(MemoryStream, ReadsWhatWasWritten) {
    // POSIX counts offsets to the west as positive, so -5 puts local time five hours ahead of
    // universal time, which the subtraction below relies on.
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
    // The count is in bytes: five letters, of which two take two bytes each in UTF-8.
    EXPECT_EQ(reader.ReadString(7, TextEncoding::UTF8), "gr\u00FC\u00DFe");
    EXPECT_EQ(reader.ReadDateTime(), universal);
    EXPECT_EQ(reader.ReadDateTime(), local);
    EXPECT_EQ(DateTime::FromBinary((local.ToBinary() & 0x3FFFFFFFFFFFFFFF) | int64_t{1} << 62).ticks,
              local.ticks - 5 * 36000000000)
        << "kept as universal time";
    EXPECT_FALSE(reader.HasOverrun());
    EXPECT_EQ(reader.ReadByte(), 255);
    EXPECT_TRUE(reader.HasOverrun());
    const std::vector<uint8_t> two = {7, 1};
    MemoryReader shortOne(two);
    EXPECT_EQ(shortOne.ReadInt(), 0x107);
    EXPECT_THROW(shortOne.ReadBytes(-1), engine::OverflowError);
    const std::vector<uint8_t> noText = {'a', 0xFF, 'b'};
    EXPECT_EQ(MemoryReader(noText).ReadString(3, TextEncoding::UTF8), "a\uFFFDb");
    unsetenv("TZ");
    tzset();
}

TEST(CSV, Lines) {
    using Fields = std::vector<CSV::Field>;
    // An empty place between commas is no value, but a comma at the end adds none. Spaces around a
    // field are dropped, those inside quotes kept, and a doubled quote stands for one. A quoted
    // empty field is empty text rather than no value, and a quote left open runs to the end of the
    // line.
    const std::pair<const char*, Fields> cases[] = {
        {"a,b,c", {"a", "b", "c"}},
        {"a,,c", {"a", std::nullopt, "c"}},
        {"a,b,", {"a", "b"}},
        {"", {}},
        {" \"x, \"\"y\"\" \" , z", {"x, \"y\" ", "z"}},
        {"\"\",\"", {"", ""}},
        {"\"open", {"open"}},
    };
    for (const auto& [line, fields] : cases) EXPECT_EQ(CSV::ParseLine(line), fields) << line;
    EXPECT_EQ(CSV::CreateLine(1, nullptr, "  text "), "1,,text");
    // Comma, quotes and the final space would be lost or misread without quoting, so the round
    // trip shows that CreateLine quotes such text.
    const std::string tricky = "say \"hi\", twice ";
    EXPECT_EQ(CSV::ParseLine(CSV::CreateLine(0.5f, tricky)), (Fields{"0.5", tricky}));
    tests::Headless world;
    // Too many fields are cut with a logged error; too few are filled up with no value and no
    // error. Taking the errors empties the list for the second check.
    EXPECT_EQ(CSV::ParseLine("a,b,c", 2), (Fields{"a", "b"}));
    EXPECT_EQ(world.TakeErrors(), std::vector<std::string>{"More fields than expected in CSV line."});
    EXPECT_EQ(CSV::ParseLine("a", 2), (Fields{"a", std::nullopt}));
    EXPECT_TRUE(world.TakeErrors().empty());
}

struct Score {
    DESIGNED(Score, name, points)
    std::string name;
    std::vector<int> points;
};
struct Other {
    DESIGNED(Other, name)
    std::string name;
};

TEST(IOUtils, ChecksumsAndFiles) {
    const std::string digits = "123456789";
    const IOUtils::Bytes bytes(digits.begin(), digits.end());
    EXPECT_EQ(IOUtils::GetCRCChecksum(bytes), 0xCBF43926u);
    EXPECT_EQ(IOUtils::GetCRCChecksumBytes(bytes), (IOUtils::Bytes{0x26, 0x39, 0xF4, 0xCB}));
    EXPECT_EQ(IOUtils::GetCRCChecksum({}), 0u);

    const std::string folder = std::filesystem::temp_directory_path() / "tower_io_utils_test";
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
    std::pair<engine::Colour, Mood> looks{{}, Mood::Idle};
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
    ann->name = std::string("A\0\xFF", 3);
    ann->friends = {bob, nullptr, ann};
    ann->desk = {1, -engine::Infinity, 0.1f};
    ann->pay = 2.5f;
    ann->looks = {{0.1f, 2, 0, 1}, Mood::Rest};
    ann->rooms = {{"b", {true, false}}, {"a", {}}};
    ann->isOut = ~uint64_t{0};
    bob->boss = eve;
    eve->turn = engine::Euler(10, 20, 30);
    eve->friends = {ann};
    return {{ann, bob, eve}};
}

TEST(IOUtils, KeepsWholeGraphs) {
    // Lets a pointer to Worker carry a Boss; without it ObjectToBytes throws InvalidCastError, as
    // the Spy shows below.
    PointerKinds<Worker>::Allow<Boss>();
    tests::Headless world({.types = {[](engine::Types& types) { types.Add<Medal>(); }}});
    const engine::AddedAssets assets(R"({ "family": "Medal", "entries": { "Gold": { "worth": 3 } } })");
    Crew crew = MakeCrew();
    crew.all[1]->medal = engine::Assets::Find<Medal>("Gold");
    const Crew read = IOUtils::BytesToObject<Crew>(IOUtils::ObjectToBytes(crew));

    ASSERT_EQ(read.all.size(), 3u);
    const Worker &ann = *read.all[0], &bob = *read.all[1];
    const Boss* const eve = dynamic_cast<Boss*>(read.all[2].get());
    ASSERT_TRUE(eve) << "its own class came back";
    // Pointers are compared, so both entries must be the very objects in read.all and not equal
    // copies.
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
    for (const Crew& each : {crew, read})
        for (const auto& worker : each.all) worker->friends.clear();  // circles do not end by themselves

    const auto bytes = IOUtils::ObjectToBytes(crew.all[2]);
    EXPECT_TRUE(IOUtils::BytesToObject<std::shared_ptr<Boss>>(bytes));
    EXPECT_THROW(IOUtils::BytesToObject<std::shared_ptr<Spy>>(bytes), engine::InvalidCastError);
    EXPECT_THROW(IOUtils::ObjectToBytes(Crew{{std::make_shared<Spy>()}}), engine::InvalidCastError) << "nobody allowed";
    EXPECT_THROW(IOUtils::ObjectToBytes(std::vector{engine::Ref<engine::SceneObject>()}), engine::NotSupportedError);
}

namespace before {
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
    read.isOut = 7;
    // The second field is friends in the old class but desk in the new one, so fields must be
    // matched by name and not by place.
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
        if (round % 2 == 0)
            bytes.resize(at);
        else
            bytes[at] = static_cast<uint8_t>(engine::Random::Range(0, 256));
        Crew read;
        try {
            // Another kind of exception is not caught and fails the test; damaged bytes may be
            // refused or read, but with no other outcome.
            ObjectStream::FromBytes(bytes, read);
        } catch (const engine::Error&) {
            ++refused;
        }
        for (const auto& worker : read.all)
            if (worker) worker->friends.clear();
    }
    engine::Log::SetQuiet(false);
    EXPECT_GT(refused, 12000);
    const std::vector<uint8_t> nested(2000000, 4);  // lists in lists
    Crew read;
    EXPECT_THROW(ObjectStream::FromBytes(nested, read), engine::FormatError);
}

}  // namespace
