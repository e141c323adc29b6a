/*
 * Keeps the settings on disk in two copies, so that a save cut short does not cost the last good
 * one. Save writes a numbered file with a checksum under a passing name, renames it to next, and
 * lets Finish move the main copy to second place and next into the main one. Load reads all three
 * and takes the newest good one, repairing the names where it may. Writing settings needs the
 * folder's claim, and after Lock nothing is saved any more. The secret lies in two files of its
 * own, written before the settings that depend on it.
 */
#include "engine/storage/settings_file.h"

#include <openssl/sha.h>

#include <array>
#include <cstring>
#include <filesystem>
#include <optional>

#include "engine/core/log.h"
#include "engine/storage/disk.h"

namespace engine {

namespace {

constexpr const char* Main = "settings";
constexpr const char* Second = "settings.second";
constexpr const char* Unfinished = "settings.unfinished";  // being written: never read
constexpr const char* Next = "settings.next";              // complete, and about to become the main one
constexpr const char* SecretNames[] = {"secret", "secret.second"};

// ---- the file: a mark, a checksum over all that follows, the number of the save, the settings

constexpr std::string_view Mark = "settings 1\n";
using Checksum = std::array<unsigned char, SHA256_DIGEST_LENGTH>;

Checksum ChecksumOf(std::string_view content) {
    Checksum checksum;
    SHA256(reinterpret_cast<const unsigned char*>(content.data()), content.size(), checksum.data());
    return checksum;
}

void PutNumber(std::string& out, uint64_t value, int bytes) {  // lowest byte first
    for (int i = 0; i < bytes; ++i) out += static_cast<char>(value >> (8 * i));
}
void PutText(std::string& out, const std::string& text) {
    PutNumber(out, text.size(), 4);
    out += text;
}

// Without settings the file has 51 bytes: 11 of mark, 32 of checksum and 8 of number. An Int under
// the key "a" adds 10: one for the type, four for the key's length, one for the key, four for the
// value.
std::string Pack(uint64_t number, const SettingsMap& settings) {
    std::string content;
    PutNumber(content, number, 8);
    for (const auto& [key, setting] : settings) {
        content += static_cast<char>(setting.type);
        PutText(content, key);
        if (setting.type == Setting::Type::String)
            PutText(content, setting.text);
        else
            PutNumber(content, setting.number, 4);
    }
    const Checksum checksum = ChecksumOf(content);
    return std::string(Mark) + std::string(checksum.begin(), checksum.end()) + content;
}

// Reads from the front of a text and never past its end: too short a rest gives what is left and
// clears isWhole, which stays cleared. So a caller may read on and ask once at the end.
struct Unpacker {
    std::string_view rest;
    bool isWhole = true;

    std::string_view Take(size_t count) {
        if (count > rest.size()) isWhole = false;
        const std::string_view taken = rest.substr(0, count);
        rest.remove_prefix(taken.size());
        return taken;
    }
    uint64_t Number(int bytes) {
        uint64_t value = 0;
        int shift = 0;
        for (const char byte : Take(static_cast<size_t>(bytes))) {
            value |= uint64_t{static_cast<unsigned char>(byte)} << shift;
            shift += 8;
        }
        return value;
    }
    std::string Text() { return std::string(Take(Number(4))); }
};

}  // namespace

struct SettingsFile::Copy {
    enum State { Missing, Good, Damaged, Unreadable } state = Missing;
    uint64_t number = 0;
    SettingsMap settings;
};

SettingsFile::Copy SettingsFile::Read(const char* name) const {
    std::string file;
    const disk::Found found = disk::Read(PathOf(name), file);
    if (found != disk::Found::Whole) return {found == disk::Found::Nothing ? Copy::Missing : Copy::Unreadable};

    Copy copy{Copy::Damaged};
    Unpacker in{file};
    if (in.Take(Mark.size()) != Mark) return copy;
    const std::string_view checksum = in.Take(SHA256_DIGEST_LENGTH);
    const Checksum right = ChecksumOf(in.rest);
    // isWhole comes first: a file that was cut off may give fewer than 32 bytes of checksum, and
    // comparing would read past them.
    if (!in.isWhole || std::memcmp(checksum.data(), right.data(), right.size()) != 0) return copy;
    copy.number = in.Number(8);
    while (!in.rest.empty()) {
        Setting setting{static_cast<Setting::Type>(in.Number(1))};
        std::string key = in.Text();
        if (setting.type == Setting::Type::String)
            setting.text = in.Text();
        else
            setting.number = static_cast<uint32_t>(in.Number(4));
        copy.settings.emplace(std::move(key), std::move(setting));
    }
    if (in.isWhole) copy.state = Copy::Good;
    return copy;
}

// ---- reading

SettingsMap SettingsFile::Load() {
    std::error_code error;
    if (_folder.empty() || !std::filesystem::exists(_folder, error)) return {};
    _claim = disk::ClaimFolder(_folder);
    Copy main = Read(Main), next = Read(Next), second = Read(Second);
    const auto is = [](const Copy& copy, Copy::State state) { return copy.state == state; };

    // An unreadable main copy may be the newest, so saving over it is ruled out. With a good main
    // one, the state of the others does not matter.
    if (is(main, Copy::Unreadable) ||
        (!is(main, Copy::Good) && (is(next, Copy::Unreadable) || is(second, Copy::Unreadable)))) {
        Lock("There are settings that cannot be read in ");
    }
    _hasGoodMain = is(main, Copy::Good);
    Copy* newest = _hasGoodMain ? &main : is(second, Copy::Good) ? &second : nullptr;
    // With main 7 and next 8, the program ended before the first rename of Finish; with main gone,
    // second 7 and next 8, between the two. Either way 8 is taken. A next with a lower or equal
    // number is passed over.
    if (is(next, Copy::Good) && (!newest || next.number > newest->number)) {  // the last save ended between two names
        newest = &next;
    }
    if (!newest) {
        if (is(main, Copy::Damaged) || is(second, Copy::Damaged)) _whyAnew = "The settings were damaged";
        return {};
    }
    if (!_isLocked && _claim) {
        // This comes before Finish, whose rename would replace the damaged main file.
        if (is(main, Copy::Damaged)) SetAside(Main, "The settings were damaged");
        if (is(second, Copy::Damaged)) SetAside(Second, "The second copy of the settings was damaged");
        if (newest == &next) Finish();
    }
    _number = newest->number;
    if (newest == &second) {
        Log::Warning("The settings are taken from their second copy: " + PathOf(Second));
        // _hasGoodMain is false here, so this save leaves the second copy alone and only fills the
        // place of the main one.
        if (_claim) Save(second.settings, "");  // so that there are two again
    }
    return std::move(newest->settings);
}

SettingsMap SettingsFile::LoadSecond() {
    return Read(Second).settings;
}

Settings::State SettingsFile::GetState() {
    using State = Settings::State;
    if (_folder.empty()) return State::Kept;
    if (_isLocked) return State::Unreadable;
    // The order counts: the folder must exist before it can be claimed, and only with the claim
    // may HasRoom write a trial file into it.
    if (!disk::MakeFolders(_folder).empty() || !disk::MayWrite(_folder)) return State::Unwritable;
    if (!_claim && !TakeOver()) return _isLocked ? State::Unreadable : State::HeldByAnotherProgram;
    return !HasRoom() ? State::Unwritable : !_whyAnew.empty() ? State::KeptAnew : State::Kept;
}

// A full disk tells only whoever writes to it.
bool SettingsFile::HasRoom() const {
    constexpr uintmax_t growth = 1 << 16;  // of the settings while somebody plays, and more
    std::error_code error;
    const uintmax_t size = std::filesystem::file_size(PathOf(Main), error);
    MakeWay(Unfinished);
    disk::Remove(PathOf(Unfinished));  // perhaps it is somebody else's
    // A main file of 2000 bytes makes a trial of 67536. On an error file_size gives the largest
    // number there is, which would wrap round when the growth is added; 0 is used then.
    const bool hasRoom = disk::Write(PathOf(Unfinished), std::string((error ? 0 : size) + growth, ' ')).empty();
    disk::Remove(PathOf(Unfinished));
    return hasRoom;
}

// Under a name that nothing else has, so that somebody can still look at it.
void SettingsFile::SetAside(const char* name, const std::string& reason) const {
    std::string path;
    int count = 0;
    std::error_code error;
    do path = PathOf(name) + ".damaged" + std::to_string(++count);
    while (std::filesystem::exists(path, error));
    const std::string problem = disk::Rename(PathOf(name), path);
    Log::Error(reason + ": " + PathOf(name) + (problem.empty() ? ". They are kept as " + path : ". " + problem));
}

void SettingsFile::BeginAnew(const std::string& reason) {
    if (!_claim && !_folder.empty()) Lock("Another program has the settings in ");
    if (_isLocked) return;  // they stay as they are
    // Nothing is moved yet: Save does that once the new settings are on the disk. Without a good
    // main copy, Finish will not make the old one the second.
    _whyAnew = reason;
    _hasGoodMain = false;
}

std::string SettingsFile::LoadSecret(const std::string& known, const std::function<bool(const std::string&)>& isRight) {
    if (_folder.empty()) return "";
    std::string secrets[2];
    bool isHidden = false;
    for (int i = 0; i < 2; ++i) isHidden |= disk::Read(PathOf(SecretNames[i]), secrets[i]) == disk::Found::Unreadable;
    // Only two files that agree count as kept; when they differ, Save is to write both again.
    if (secrets[0] == secrets[1]) _keptSecret = secrets[0];
    for (const std::string& secret : secrets)
        if (isRight(secret)) return secret;
    if (isRight(known)) return known;
    // The hidden file may hold the right secret, so nothing may be written over it.
    if (isHidden && !_isLocked) Lock("There is a secret that cannot be read in ");
    return "";
}

void SettingsFile::Lock(const std::string& reason) {
    _isLocked = true;
    Log::Error(reason + _folder + ". Nothing will be saved, so that all stays as it is.");
}

// ---- writing

// From another program, which had the folder when this one began, or which began together with it. What that one has
// saved since is not ours to replace.
bool SettingsFile::TakeOver() {
    // With 7 loaded and 8 in the main file now, another program has saved since, and this one is
    // locked out even though it has the claim. A missing or damaged main file reads as 0.
    _claim = disk::ClaimFolder(_folder);
    if (!_claim)
        Log::Warning("Another program has the settings in " + _folder + ". Nothing can be saved while it runs.");
    else if (Read(Main).number != _number)
        Lock("Another program has saved its settings in ");
    return _claim && !_isLocked;
}

// A folder where a file belongs would stop all saving.
void SettingsFile::MakeWay(const char* name) const {
    std::error_code error;
    if (std::filesystem::is_directory(PathOf(name), error)) SetAside(name, "A folder stood in the place of a file");
}

std::string SettingsFile::KeepSecret(const std::string& secret) {
    // One after the other, each by way of the passing name: while one is being replaced, the other
    // is left alone.
    for (const char* const name : SecretNames) {
        MakeWay(name);
        std::string problem = disk::Write(PathOf(Unfinished), secret);
        if (problem.empty()) problem = disk::Rename(PathOf(Unfinished), PathOf(name));
        if (!problem.empty()) return problem;
    }
    disk::FlushNames(_folder);
    _keptSecret = secret;
    return "";
}

// The good file becomes the second copy, the next one takes its place. In between only the names are missing.
std::string SettingsFile::Finish() {
    std::error_code error;
    // A main copy that is damaged or was given up must not push out a good second one.
    if (_hasGoodMain && std::filesystem::exists(PathOf(Main), error))
        if (const std::string problem = disk::Rename(PathOf(Main), PathOf(Second)); !problem.empty()) return problem;
    const std::string problem = disk::Rename(PathOf(Next), PathOf(Main));
    _hasGoodMain = problem.empty();
    disk::FlushNames(_folder);
    return problem;
}

bool SettingsFile::Save(const SettingsMap& settings, const std::string& secret) {
    if (_folder.empty()) return true;
    if (_isLocked) return false;  // told at the start
    std::string problem = disk::MakeFolders(_folder);
    if (problem.empty() && !_claim && !TakeOver()) return false;
    if (problem.empty())
        for (const char* const name : {Main, Second, Next, Unfinished}) MakeWay(name);
    // First of all: what is sealed with a secret that nobody kept could never be read again.
    std::error_code error;
    // The file may have been deleted while the program ran, so remembering the secret is not
    // enough.
    const bool isKept = secret == _keptSecret && std::filesystem::exists(PathOf(SecretNames[0]), error);
    if (problem.empty() && !secret.empty() && !isKept) problem = KeepSecret(secret);
    if (problem.empty()) problem = disk::Write(PathOf(Unfinished), Pack(_number + 1, settings));
    // From this rename on, Load can find the new settings by their higher number and finish the
    // job itself. That is why the old ones are set aside only afterwards.
    if (problem.empty()) problem = disk::Rename(PathOf(Unfinished), PathOf(Next));
    if (problem.empty() && !_whyAnew.empty()) {
        for (const char* const name : {Main, Second})
            if (std::filesystem::exists(PathOf(name), error)) SetAside(name, _whyAnew);
        _whyAnew.clear();
    }
    if (problem.empty()) problem = Finish();
    if (!problem.empty()) {
        disk::Remove(PathOf(Unfinished));  // a full disk needs the room
        Log::Error("The settings could not be saved: " + problem);
        return false;
    }
    ++_number;
    // In an empty folder the first pass writes the main file; the next makes that one the second
    // copy and writes the main file anew, one number higher. Then both are there, and the calls
    // end.
    if (!std::filesystem::exists(PathOf(Second), error)) return Save(settings, secret);  // two from the beginning
    return true;
}

}  // namespace engine
