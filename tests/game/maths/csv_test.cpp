/*
 * Checks that a CSV line splits into fields and that fields join into a line which reads back the
 * same.
 */
#include "game/maths/csv.h"

#include <gtest/gtest.h>

#include "tests/headless.h"

using namespace game;

namespace {

TEST(CSV, Lines) {
    using Fields = std::vector<CSV::Field>;
    // An unquoted field with nothing in it is null, while a quoted one is an empty text. A comma
    // at the very end opens no further field, and a quote left open runs to the end of the line.
    const std::pair<const char*, Fields> cases[] = {
        {"a,b,c", {"a", "b", "c"}},
        {"a,,c", {"a", std::nullopt, "c"}},
        {"a,b,", {"a", "b"}},
        {"", {}},
        {" \"x, \"\"y\"\" \" , z", {"x, \"y\" ", "z"}},
        {"\"\",\"", {"", ""}},
        {"\"open", {"open"}},
        {"\u00A0a\u00A0,\u3000", {"a", std::nullopt}},  // spaces as spreadsheets write them
    };
    for (const auto& [line, fields] : cases) EXPECT_EQ(CSV::ParseLine(line), fields) << line;
    EXPECT_EQ(CSV::CreateLine(1, nullptr, "  text "), "1,,text");
    EXPECT_EQ(CSV::CreateLine(CSV::ParseLine("a,,c")), "a,,c");
    EXPECT_EQ(CSV::CreateLine(std::vector<float>{1, 2.5f}), "1,2.5");
    // Text with quotes or commas is written in quotes, which also saves its last space; plain text
    // is trimmed.
    const std::string tricky = "say \"hi\", twice ";
    EXPECT_EQ(CSV::ParseLine(CSV::CreateLine(0.5f, tricky)), (Fields{"0.5", tricky}));
    tests::Headless world;
    EXPECT_EQ(CSV::ParseLine("a,b,c", 2), (Fields{"a", "b"}));
    EXPECT_EQ(world.TakeErrors(), std::vector<std::string>{"More fields than expected in CSV line."});
    // Missing fields are filled with nulls silently, while surplus ones are dropped with an error.
    EXPECT_EQ(CSV::ParseLine("a", 2), (Fields{"a", std::nullopt}));
    EXPECT_TRUE(world.TakeErrors().empty());
}

}  // namespace
