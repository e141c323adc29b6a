/*
 * Checks a mesh's triangles after a change, then works out missing normals, the bounds and a new
 * version number.
 */
#include "engine/render/mesh.h"

#include "engine/core/errors.h"
#include "engine/render/mesh_buffers.h"

namespace engine {

Mesh::Mesh() = default;
Mesh::~Mesh() = default;

void Mesh::Changed() {
    if (triangles.size() % 3 != 0) throw ArgumentError("A triangle has three corners", "triangles");
    for (const int corner : triangles)
        if (corner < 0 || static_cast<size_t>(corner) >= positions.size())
            throw ArgumentOutOfRangeError("triangles", "A triangle names a corner that does not exist");
    // Judged by count alone: if positions only move, the old normals stay unless they are cleared
    // first.
    if (normals.size() != positions.size()) {
        normals.assign(positions.size(), Zero);
        for (size_t i = 0; i < triangles.size(); i += 3) {
            const Vec3 a = positions[triangles[i]], b = positions[triangles[i + 1]], c = positions[triangles[i + 2]];
            // Not normalised yet, so large triangles weigh more in a shared corner.
            for (size_t k = 0; k < 3; ++k) normals[triangles[i + k]] += Cross(b - a, c - a);
        }
        for (Vec3& normal : normals) normal = Normalized(normal);
    }
    _bounds = {};
    // Starts at a real corner, or the bounds would take in the origin as well.
    if (!positions.empty()) _bounds.centre = positions.front();
    for (const Vec3& position : positions) _bounds.Encapsulate(position);
    ++_version;
}

}  // namespace engine
