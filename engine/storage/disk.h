// Whole files, read and written so that a pulled plug or a full disk never costs more than the last change. For this
// folder only; others use Files or Settings.
#pragma once

#include <memory>
#include <string>

namespace engine::disk {

// Unreadable: it is there, but the system does not hand it out, or it is nothing that we have written.
enum class Found { Whole, Nothing, Unreadable };
Found Read(const std::string& path, std::string& content);

// Each returns what went wrong, or an empty text.
std::string MakeFolders(const std::string& path);
// On the disk when it returns. For its user only: what players do and the keys that seal it are nobody else's business.
std::string Write(const std::string& path, const std::string& content);
std::string Rename(const std::string& from, const std::string& to);  // `to` is replaced
void FlushNames(const std::string& folder);                          // renamed files have reached the disk too
void Remove(const std::string& path);
bool MayWrite(const std::string& folder);

// A folder that one program has for itself, until it lets go of the claim or ends in any way. None while another one
// has it; where the system cannot tell, nobody else does.
using Claim = std::shared_ptr<const void>;
Claim ClaimFolder(const std::string& folder);

}  // namespace engine::disk
