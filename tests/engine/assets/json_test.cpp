/*
 * Reads JSON into records and writes it back, through the fields that DESIGNED lists. Reading is
 * strict about the text and lenient about what it says: malformed JSON throws FormatError and
 * leaves the record as it was, while a missing, unknown or unfitting value leaves its field alone
 * or is fitted into its range. The tests start from records with telling initial values and
 * compare what FromJson leaves there or what ToJson writes.
 */
#include "engine/assets/json.h"

#include <gtest/gtest.h>

#include <bit>
#include <random>

#include "engine/core/errors.h"

using namespace engine;

namespace {

enum class Place { Window, Elevator };
ENUM_NAMES(Place, Window, Elevator)

struct Wave {
    DESIGNED(Wave, enemy, count, place)
    std::string enemy;
    int count = 1;
    // Not the first value, so a place that kept its initial value can be told from one read as 0.
    Place place = Place::Elevator;
};

// Has a field of each kind, with initial values that are mostly neither zero nor empty, so a field
// wrongly cleared shows up.
struct Game {
    DESIGNED(Game, name, floors, hasCoolers, ticks, rate, colour, waves, moves)
    std::string name = "unnamed";
    uint8_t floors = 3;
    bool hasCoolers = true;
    int64_t ticks = 0;
    float rate = 0.5f;
    Vec3 colour{1, 2, 3};
    std::vector<Wave> waves;
    std::vector<std::string> moves{"Punch"};
};

struct Counter {
    DESIGNED(Counter, seen, least)
    uint64_t seen = 0;
    int64_t least = 0;
};

TEST(Json, WhatARecordTakesFromAText) {
    struct Case {
        const char* rule;
        const char* text;
        // Makes the same changes by hand to a fresh Game. An empty function means that the text
        // must change nothing.
        std::function<void(Game&)> expect;
    };
    const Case cases[] = {
        {"missing fields keep their values", "{}", [](Game&) {}},
        {"unknown ones are passed over", R"({ "x": [1, {}], "floors": 4 })", [](Game& game) { game.floors = 4; }},
        {"other kinds change nothing",
         R"({ "name": 3, "floors": "4", "hasCoolers": 1, "rate": null, "waves": {}, "moves": null, "colour": [1] })",
         [](Game&) {}},
        {"numbers are fitted into their fields", R"({ "floors": 1e6, "rate": 1e300, "ticks": 638000000000000001 })",
         [](Game& game) {
             game.floors = 255;
             game.rate = std::numeric_limits<float>::max();
             // An odd number of this size doesn't fit a double, so it would come back changed if
             // it were read through one.
             game.ticks = 638000000000000001;
         }},
        {"and below", R"({ "floors": -7.5, "ticks": 2.9 })",
         [](Game& game) {
             game.floors = 0;
             // The fraction is cut off and not rounded: 2.9 gives 2. The -7.5 above is below the
             // range of the field and becomes 0.
             game.ticks = 2;
         }},
        {"enumerations by number, known or not, and by name",
         R"({ "waves": [{ "place": 0 }, { "place": 77 }, { "place": "Window" }, { "place": "Roof" }, 5] })",
         [](Game& game) {
             // Every entry makes a Wave, even the 5, which is no record. That one and the unknown
             // "Roof" keep Elevator, while the unknown number 77 is kept as it is.
             game.waves.resize(5);
             game.waves[0].place = game.waves[2].place = Place::Window;
             game.waves[1].place = static_cast<Place>(77);
         }},
        {"the last of two", R"({ "name": "a", "name": "b" })", [](Game& game) { game.name = "b"; }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.rule);
        Game game, expected;
        FromJson(c.text, game);
        c.expect(expected);
        // Game has no comparison of its own, so the written texts are compared, which covers the
        // designed fields.
        EXPECT_EQ(ToJson(game), ToJson(expected));
    }
}

TEST(Json, TheWidestNumbers) {
    Counter read;
    // The smallest int64_t has no positive counterpart, so its digits can't be read first and
    // negated after.
    FromJson(ToJson(Counter{123456789012345, std::numeric_limits<int64_t>::min()}), read);
    EXPECT_EQ(read.seen, 123456789012345u);
    EXPECT_EQ(read.least, std::numeric_limits<int64_t>::min());
}

TEST(Json, MalformedTextThrowsOnceAndChangesNothing) {
    // Comments are refused here, though asset files may have them. 1e999 is too large even for a
    // double, unlike the 1e300 that is fitted above.
    for (const std::string text : {"", "{", "[]", "3", "{ \"name\": \"x\", }", "{ 'name': 1 }",
                                   "{ \"name\": \"\xFF\" }", "{} {}", "{ /* comment */ }", "{ \"rate\": 1e999 }"}) {
        SCOPED_TRACE(text);
        Game game;
        EXPECT_THROW(FromJson(text, game), FormatError);
        // One of the texts has a good "name" before its faulty comma, so nothing may be stored
        // until the whole text has been read.
        EXPECT_EQ(game.name, "unnamed");
    }
    Game game;
    // A reader that called itself for each bracket would run out of stack here. The second text
    // hides the brackets in an unknown field, so passing over a value must withstand them too.
    EXPECT_THROW(FromJson(std::string(1000000, '['), game), FormatError);
    EXPECT_THROW(FromJson("{ \"x\": " + std::string(1000000, '['), game), FormatError);
}

TEST(Json, WrittenForPeople) {
    Game game;
    // The last byte is no valid UTF-8 and is written as the replacement character; the ë stays
    // readable and isn't escaped.
    game.name = "Zoë \"&\" Co\n\xFF";
    game.waves = {{"Boss", 2, Place::Window}};
    game.moves = {};
    EXPECT_EQ(ToJson(game), R"({
    "name": "Zoë \"&\" Co\n�",
    "floors": 3,
    "hasCoolers": true,
    "ticks": 0,
    "rate": 0.5,
    "colour": [
        1,
        2,
        3
    ],
    "waves": [
        {
            "enemy": "Boss",
            "count": 2,
            "place": 0
        }
    ],
    "moves": []
})");
}

TEST(Json, EveryNumberComesBack) {
    std::mt19937 random(1);
    std::vector<float> numbers{0, 0.1f, 7.038531e-26f, std::numeric_limits<float>::denorm_min()};
    // Random bits reach all sizes of float, very small ones included, which random values from a
    // range would hardly do. The fixed seed repeats the same numbers in each run.
    for (int i = 0; i < 20000; ++i) numbers.push_back(std::bit_cast<float>(static_cast<uint32_t>(random())));
    for (const float number : numbers) {
        // JSON has no way to write infinity or NaN.
        if (!std::isfinite(number)) continue;
        Game game, read;
        game.rate = number;
        FromJson(ToJson(game), read);
        ASSERT_EQ(read.rate, number);
    }
}

}  // namespace
