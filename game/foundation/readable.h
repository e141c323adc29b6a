#pragma once

#include <limits>
#include <string>

namespace game {

// What somebody has typed, perhaps on another device, without what the font cannot write and marks that turn a line
// round: so many letters at most, and perhaps none. A label that follows markup would still obey it.
std::string Readable(const std::string& typed, size_t longest = std::numeric_limits<size_t>::max());

}  // namespace game
