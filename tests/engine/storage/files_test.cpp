/*
 * Writes, lists, reads and deletes files below the one folder that Files works in. That folder is
 * global, so FilesTest points it at a place of its own and afterwards back at the default. What
 * can happen in daily use, such as a missing file, comes back as false or nullopt, while a name
 * that might lead elsewhere throws ArgumentError.
 */
#include "engine/storage/files.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/core/errors.h"
#include "engine/storage/application.h"

using engine::Files;

namespace {

class FilesTest : public testing::Test {
protected:
    FilesTest() : _folder(std::filesystem::temp_directory_path() / ("files_test_" + std::to_string(::getpid()))) {
        Files::SetFolder(_folder);
    }
    ~FilesTest() override {
        Files::SetFolder("");
        std::filesystem::remove_all(_folder);
    }

private:
    std::filesystem::path _folder;
};

TEST_F(FilesTest, WriteListReadDelete) {
    EXPECT_EQ(Files::List("Startups"), std::vector<std::string>());
    // The length is given because of the zero byte inside; handled as a C string the content would
    // end after "a".
    const std::string content("a\0b\xFF", 4);
    EXPECT_TRUE(Files::Write("Startups/my company.startup", "old"));
    EXPECT_TRUE(Files::Write("Startups/my company.startup", content));
    EXPECT_TRUE(Files::Write("Startups/Ärger.startup", ""));
    EXPECT_TRUE(Files::MakeFolder("Startups/empty"));
    // The list is sorted and leaves out the folder "empty".
    EXPECT_EQ(Files::List("Startups"), (std::vector<std::string>{"my company.startup", "Ärger.startup"}));
    EXPECT_EQ(Files::Read("Startups/my company.startup"), content);
    // An empty file gives an empty string, a missing one nullopt.
    EXPECT_EQ(Files::Read("Startups/Ärger.startup"), "");
    EXPECT_TRUE(Files::Delete("Startups/my company.startup"));
    EXPECT_FALSE(Files::Delete("Startups/my company.startup"));
    EXPECT_FALSE(Files::Exists("Startups/my company.startup"));
    EXPECT_EQ(Files::Read("Startups/my company.startup"), std::nullopt);
    EXPECT_FALSE(Files::Write("Startups/empty", "")) << "a folder is not replaced";
}

TEST_F(FilesTest, NoNameLeadsOutOfTheFolder) {
    for (const char* const name : {"", "..", "../x", "a/../../x", "/etc/passwd", "a//b", "a/", ".", "a\\b", "a\nb"}) {
        SCOPED_TRACE(name);
        EXPECT_THROW(Files::Write(name, ""), engine::ArgumentError);
        EXPECT_THROW(Files::Read(name), engine::ArgumentError);
        EXPECT_THROW(Files::Delete(name), engine::ArgumentError);
        EXPECT_FALSE(Files::IsPlainName(name));
    }
    // Two dots are harmless as part of a longer name. A slash is refused by IsPlainName, though
    // Write and Read take it between folders.
    EXPECT_TRUE(Files::IsPlainName("..dots.. & Söhne"));
    EXPECT_FALSE(Files::IsPlainName("folder/file"));
}

TEST(Files, TheFolderBearsTheProductsName) {
    // Only the second name becomes part of the path.
    engine::Application::SetNames("Us", "Our Game");
    ::setenv("XDG_DATA_HOME", "/data", 1);
    Files::SetFolder("");
    EXPECT_EQ(Files::Folder(), "/data/Our Game");
    ::setenv("XDG_DATA_HOME", "", 1);
    ::setenv("HOME", "/home/me", 1);
    // An empty XDG_DATA_HOME counts as none, so the path now comes from HOME.
    Files::SetFolder("");
    EXPECT_EQ(Files::Folder(), "/home/me/.local/share/Our Game");
    Files::SetFolder("");
}

}  // namespace
