// A mesh on the graphics chip.
#pragma once

#include "engine/render/mesh.h"
#include "engine/render/opengl/on_chip.h"

namespace engine {

struct Mesh::Buffers {
    OnChip corners{OnChip::Kind::Buffer}, triangles{OnChip::Kind::Buffer}, layout{OnChip::Kind::VertexArray};
    uint64_t version = 0;
};

}  // namespace engine
