// A surface of triangles for what the ready shapes cannot do: made by code, and changed as often as wanted.
#pragma once

#include <memory>

#include "engine/core/asset.h"

namespace engine {

class Mesh final : public Asset {
    DESIGNED(Mesh, positions, normals, uvs, triangles)
public:
    // The outward side of a triangle a, b, c is that of Cross(b - a, c - a).
    std::vector<Vec3> positions, normals;  // no normals: worked out from the triangles
    std::vector<Vec2> uvs;                 // none: a picture lies flat on it, as seen from the front
    std::vector<int> triangles;            // three corners each

    Mesh();
    ~Mesh() override;

    void OnLoad() override { Changed(); }
    void Changed();  // call it after changing any of the above
    const Bounds& GetBounds() const { return _bounds; }

private:
    friend class Solids;
    struct Buffers;
    mutable std::unique_ptr<Buffers> _buffers;
    Bounds _bounds;
    uint64_t _version = 0;
};

}  // namespace engine
