// Brings pictures to the graphics chip when they are first drawn, and what changed in them later.
#pragma once

#include "engine/render/picture.h"

namespace engine {

class Textures {
public:
    static void Bind(const Picture* picture);  // for the shaders' `picture`; none: white
    static void Bind(unsigned texture, int unit);
    static bool ShowsOnlyWhite(const Picture& whole, Vec2 low, Vec2 high);  // false before it was bound
    static void SendColours(int level, Vec2Int size, const void* bytes);  // to the texture bound last; none: only room

    // To read a large file and to send it takes a tenth of a second: too long when a window opens in the middle of a
    // fight. So files are read in the background, and each is sent in a frame of its own.
    static void ReadAhead(const Picture& picture);
    static void SendNext();

private:
    static void Upload(const Picture& picture);
    static void SendColours(const Picture& picture);
};

}  // namespace engine
