/*
 * Checks the logging and assertion helpers by listening to the engine's log and by catching the
 * errors thrown.
 */
#include "game/foundation/common.h"

#include <gtest/gtest.h>

namespace game {

TEST(Common, WarnsAndThrowsWhenTheConditionIsNotMet) {
    std::vector<std::string> entries;
    auto before = engine::Log::SetListener([&](engine::LogLevel level, const std::string& text) {
        entries.push_back((level == engine::LogLevel::Warning ? "warning " : "") + text);
    });
    Common::Warning(true, "unheard");
    Common::Warning(false, "heard");
    // Doubled braces stand for single ones, so {{1}} comes out as {1} and isn't filled.
    Common::Warning(false, nullptr, "{1} of {0}, {{1}}", 3, "two");
    Common::Log(7);
    Common::Log("floor {0}", 2.5f);
    // The earlier listener goes back before the local entries end.
    engine::Log::SetListener(std::move(before));
    EXPECT_EQ(entries, (std::vector<std::string>{"warning heard", "warning two of 3, {1}", "7", "floor 2.5"}));

    // A condition that is met leaves the text unformatted; otherwise {7} would fail with one
    // argument.
    Common::Assert(true, "never {7} filled", 1);
    try {
        Common::Assert(false, "floor {0}", 12);
        FAIL();
    } catch (const engine::Error& error) {
        EXPECT_STREQ(error.what(), "floor 12");
    }
    for (const char* const format : {"{1}", "{", "}", "{x}", "{0"})
        EXPECT_THROW(Common::Assert(false, format, 1), engine::FormatError) << format;
}

}  // namespace game
