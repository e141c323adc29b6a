// What a full disk means for a player: SettingsFile::Save, in settings_file.cpp.
#include "engine/storage/disk.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>

namespace engine::disk {

namespace {

// Closes its number when it goes out of scope; -1, from a failed open, is skipped. A copy would
// close the same number a second time, so ClaimFolder shares one through a pointer.
struct Descriptor {
    int number;
    ~Descriptor() {
        if (number >= 0) ::close(number);
    }
};

std::string Problem(const std::string& path) {
    return path + ": " + std::strerror(errno);
}

}  // namespace

Found Read(const std::string& path, std::string& content) {
    constexpr off_t largest = 256 << 20;                                             // far beyond all that we keep
    const Descriptor file{::open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK)};  // a pipe would wait for ever
    // ENOTDIR means that a part of the path is a file, so nothing can lie below it: that counts as
    // missing, not as unreadable.
    if (file.number < 0) return errno == ENOENT || errno == ENOTDIR ? Found::Nothing : Found::Unreadable;
    struct stat facts;
    if (::fstat(file.number, &facts) != 0) return Found::Unreadable;
    if (S_ISDIR(facts.st_mode)) return Found::Nothing;
    if (!S_ISREG(facts.st_mode) || facts.st_size > largest) return Found::Unreadable;
    content.clear();
    char part[65536];
    for (;;) {
        const ssize_t count = ::read(file.number, part, sizeof part);
        if (count == 0) return Found::Whole;
        if (count > 0)
            content.append(part, static_cast<size_t>(count));
        else if (errno != EINTR)
            return Found::Unreadable;
    }
}

std::string MakeFolders(const std::string& path) {
    std::error_code error;
    std::filesystem::create_directories(path, error);
    return error ? path + ": " + error.message() : "";
}

// The old content is gone as soon as the file opens, so files that matter are written under a
// passing name first and renamed afterwards.
std::string Write(const std::string& path, const std::string& content) {
    const Descriptor file{::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600)};
    if (file.number < 0) return Problem(path);
    for (size_t written = 0; written < content.size();) {
        const ssize_t count = ::write(file.number, content.data() + written, content.size() - written);
        if (count >= 0)
            written += static_cast<size_t>(count);
        else if (errno != EINTR)
            return Problem(path);
    }
    // Until fsync returns, the bytes may stand only in the system's memory, and a write error may
    // show up only here.
    return ::fsync(file.number) == 0 ? "" : Problem(path);
}

std::string Rename(const std::string& from, const std::string& to) {
    return std::rename(from.c_str(), to.c_str()) == 0 ? "" : Problem(to);
}

// What it answers does not matter: some file systems cannot be asked, and see to it alone.
void FlushNames(const std::string& folder) {
    const Descriptor names{::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)};
    if (names.number >= 0) ::fsync(names.number);
}

void Remove(const std::string& path) {
    std::error_code ignored;
    std::filesystem::remove(path, ignored);
}

bool MayWrite(const std::string& folder) {
    return ::access(folder.c_str(), W_OK) == 0;
}

Claim ClaimFolder(const std::string& folder) {
    // The lock lasts as long as the descriptor is open, so the last copy of the claim to go gives
    // the folder back.
    const std::shared_ptr<const Descriptor> names(
        new Descriptor{::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)});
    // Only a lock that somebody else holds counts as taken. When the folder cannot be opened, the
    // number is -1, flock fails with EBADF, and the claim is handed out all the same.
    const bool isTaken = ::flock(names->number, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    return isTaken ? nullptr : names;
}

}  // namespace engine::disk
