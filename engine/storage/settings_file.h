// The settings on the disk: one file, and the one before it as a second copy. Whatever happens to one of them, and
// wherever a save is cut short, the other is still good. For this folder only.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "engine/storage/disk.h"
#include "engine/storage/settings.h"

namespace engine {

struct Setting {
    enum class Type : char { Int = 1, Float = 2, String = 3 } type = Type::Int;
    uint32_t number = 0;  // the bits of the int or float
    std::string text;

    bool operator==(const Setting&) const = default;
};
using SettingsMap = std::map<std::string, Setting>;

class SettingsFile {
public:
    SettingsFile() = default;  // nowhere: nothing is read or kept
    explicit SettingsFile(std::string folder) : _folder(std::move(folder)) {}

    SettingsMap Load();                                                 // what it finds wrong stands in the log
    bool Save(const SettingsMap& settings, const std::string& secret);  // an empty one is not kept

    SettingsMap LoadSecond();  // the save before the last; empty when damaged
    Settings::State GetState();

    // From whichever of its two files has the right one, or the one that the settings know; else empty.
    std::string LoadSecret(const std::string& known, const std::function<bool(const std::string&)>& isRight);
    // All settings there are make way for new ones, and are kept for somebody to look at. Only the next save does it:
    // until then the player may still choose to leave everything as it is.
    void BeginAnew(const std::string& reason);

private:
    struct Copy;
    Copy Read(const char* name) const;
    std::string PathOf(const char* name) const { return _folder + "/" + name; }
    void SetAside(const char* name, const std::string& reason) const;
    std::string KeepSecret(const std::string& secret);
    std::string Finish();
    bool TakeOver();
    bool HasRoom() const;
    void MakeWay(const char* name) const;
    void Lock(const std::string& reason);

    std::string _folder;
    disk::Claim _claim;         // two programs that save at once would mix their files
    uint64_t _number = 0;       // of the last save
    bool _isLocked = false;     // the files may hold more than we know
    bool _hasGoodMain = false;  // worth becoming the second copy
    std::string _whyAnew;       // there are settings in our way, but no good ones
    std::string _keptSecret;    // that stands in both files
};

}  // namespace engine
