// Files of the app's own: player-made games, pictures of the screen. Names are paths below the data folder
// ("Startups/my company.startup") and never lead out of it, so they may come from players.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace engine {

class Files {
public:
    // $XDG_DATA_HOME or ~/.local/share, and the product's name below it, unless it was set. It may not exist yet.
    static const std::string& Folder();
    static void SetFolder(std::string folder);

    // True for what a player may call a file: no folders, no letters that a file's name cannot have.
    static bool IsPlainName(const std::string& name);
    static std::string PathOf(const std::string& name);  // throws for a name that leads elsewhere, like all below

    static bool Exists(const std::string& name);
    static std::optional<std::string> Read(const std::string& name);  // none when there is none or it cannot be read
    // Whole or not at all: after a full disk or a pulled plug the old file is still there. Makes missing folders.
    // False, and an error in the log, when it failed.
    static bool Write(const std::string& name, const std::string& content);
    static bool Delete(const std::string& name);  // false when it was not there or could not be deleted
    static bool MakeFolder(const std::string& name);
    static std::vector<std::string> List(const std::string& folder);  // the names of its files, sorted
};

}  // namespace engine
