// Files that are gone after the test.
#pragma once

#include <unistd.h>

#include <filesystem>

#include "engine/storage/files.h"

struct OwnFolder {
    OwnFolder() { engine::Files::SetFolder(folder); }
    ~OwnFolder() {
        engine::Files::SetFolder("");
        std::filesystem::remove_all(folder);
    }
    // Set before the constructor's body uses it; the process id keeps test processes that run side
    // by side out of each other's folder.
    const std::string folder =
        (std::filesystem::temp_directory_path() / ("custom games " + std::to_string(getpid()))).string();
};
