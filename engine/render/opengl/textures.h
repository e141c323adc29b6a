// Brings pictures to the graphics chip when they are first drawn, and what changed in them later.
#pragma once

#include "engine/render/picture.h"

namespace engine {

class Textures {
public:
    static void Bind(const Picture* picture);  // for the shaders' `picture`; none: white
    static void Bind(unsigned texture, int unit);

private:
    static void Upload(const Picture& picture);
};

}  // namespace engine
