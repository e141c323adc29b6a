// Where the pixels of a picture are: in its file, in memory, and on the graphics chip.
#pragma once

#include <future>

#include "engine/render/opengl/on_chip.h"
#include "engine/render/picture.h"

namespace engine {

struct Picture::Store {
    Kind kind = Kind::Colour;
    Vec2Int size{0, 0};          // 0: not known yet
    std::vector<uint8_t> bytes;  // rows from the top; given back once a picture from a file is on the chip
    std::future<Image> coming;   // from the file, when it is read ahead
    OnChip texture{OnChip::Kind::Texture};
    Vec2Int changedFrom{0, 0}, changedTo{0, 0};  // what the chip does not know yet

    int PixelBytes() const { return kind == Kind::Colour ? 4 : 1; }
    bool HasChanged() const { return changedFrom.x < changedTo.x; }
    bool IsThere() const { return !bytes.empty() || texture.Name(); }
};

}  // namespace engine
