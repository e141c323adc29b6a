/*
 * Turns names given by the app or by players into paths below one data folder, and reads, writes,
 * lists and deletes files there. PathOf checks each part of a name and throws before the disk is
 * touched. The folder is worked out at its first use and then kept, unless SetFolder has put
 * another in its place. A write goes to a passing name in the target's own folder and is renamed
 * when it is complete.
 */
#include "engine/storage/files.h"

#include <pwd.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/storage/application.h"
#include "engine/storage/disk.h"

namespace engine {

namespace fs = std::filesystem;

static constexpr const char* Unfinished = ".unfinished";  // what is being written bears this name

static std::string& ChosenFolder() {
    static std::string folder;
    return folder;
}

static fs::path DataHome() {
    const char* const data = std::getenv("XDG_DATA_HOME");
    if (data && fs::path(data).is_absolute()) return data;
    const char* home = std::getenv("HOME");
    if (!home || !*home)
        if (const passwd* const user = ::getpwuid(::getuid())) home = user->pw_dir;
    return fs::path(home ? home : "/") / ".local/share";
}

const std::string& Files::Folder() {
    // An empty text means that none is chosen yet, so SetFolder with an empty one brings the
    // default back.
    if (ChosenFolder().empty()) ChosenFolder() = (DataHome() / Application::ProductName()).string();
    return ChosenFolder();
}

void Files::SetFolder(std::string folder) {
    ChosenFolder() = std::move(folder);
}

bool Files::IsPlainName(const std::string& name) {
    const auto isForbidden = [](unsigned char letter) { return letter < 32 || letter == '/' || letter == '\\'; };
    return !name.empty() && name != "." && name != ".." && name != Unfinished && name.size() <= 240 &&
           std::none_of(name.begin(), name.end(), isForbidden);
}

std::string Files::PathOf(const std::string& name) {
    // For "a/b" the parts are 0 to 1 and 2 to 3; then from is 4, past the size of 3. The <= lets
    // an empty last part through to the check, so "" and "a/" are refused.
    for (size_t from = 0; from <= name.size();) {
        const size_t to = std::min(name.find('/', from), name.size());
        if (!IsPlainName(name.substr(from, to - from)))
            throw ArgumentError("This is no name of a file of the app: \"" + name + "\"", "name");
        from = to + 1;
    }
    return Folder() + "/" + name;
}

bool Files::Exists(const std::string& name) {
    std::error_code error;
    return fs::exists(PathOf(name), error);
}

std::optional<std::string> Files::Read(const std::string& name) {
    std::string content;
    if (disk::Read(PathOf(name), content) != disk::Found::Whole) return std::nullopt;
    return content;
}

bool Files::Write(const std::string& name, const std::string& content) {
    const std::string path = PathOf(name), folder = fs::path(path).parent_path().string();
    const std::string unfinished = folder + "/" + Unfinished;
    std::string problem = disk::MakeFolders(folder);
    if (problem.empty()) problem = disk::Write(unfinished, content);
    // Both names lie in one folder, where a rename replaces the old file in one step.
    if (problem.empty()) problem = disk::Rename(unfinished, path);
    if (problem.empty()) {
        disk::FlushNames(folder);
        return true;
    }
    disk::Remove(unfinished);
    Log::Error("A file could not be written: " + problem);
    return false;
}

// An empty folder is removed too; one with something in it stays, and the answer is false.
bool Files::Delete(const std::string& name) {
    std::error_code error;
    return fs::remove(PathOf(name), error);
}

bool Files::MakeFolder(const std::string& name) {
    const std::string problem = disk::MakeFolders(PathOf(name));
    if (!problem.empty()) Log::Error("A folder could not be made: " + problem);
    return problem.empty();
}

std::vector<std::string> Files::List(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code error;
    // A folder that is missing or cannot be opened gives an empty list, not an error.
    for (fs::directory_iterator file(PathOf(folder), error), end; !error && file != end; file.increment(error))
        if (file->is_regular_file(error) && file->path().filename() != Unfinished)
            names.push_back(file->path().filename().string());
    std::sort(names.begin(), names.end());
    return names;
}

}  // namespace engine
