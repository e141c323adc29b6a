// Pictures that somebody else made, such as players' faces: PNG or JPEG, as they came over the network.
#pragma once

#include <string_view>

#include "engine/render/picture.h"

namespace engine {

// Throws a FormatError for anything else, and for one that is wider or higher than so many pixels before it is
// unpacked.
Image ReadReceivedPicture(std::string_view bytes, int largestSide);

}  // namespace engine
