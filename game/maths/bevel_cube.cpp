/*
 * Builds a box mesh once, on creation, and hands it to the renderer beside it. The settings are
 * brought into range first, then one of two generators fills the empty mesh: six flat faces
 * without a bevel, or a rounded box fitted to the object's scale. A later change of scale does not
 * rebuild the mesh.
 */
#include "game/maths/bevel_cube.h"

#include "engine/core/errors.h"
#include "engine/render/mesh_renderer.h"
#include "game/maths/geometry/rounded_box.h"

namespace game {

using engine::Mesh;
using engine::Vec3;

void BevelCube::OnCreate() {
    engine::MeshRenderer* const renderer = GetComponent<engine::MeshRenderer>();
    if (!renderer) throw engine::NullReferenceError("A BevelCube needs a MeshRenderer beside it");
    Validate();
    _mesh = std::make_unique<Mesh>();
    // Validate has turned an unusable bevel into exactly 0, so this exact comparison is enough.
    if (_bevel != 0)
        GenerateBeveledCubeMesh();
    else
        GenerateCubeMesh();
    // The generators write straight into the mesh's lists, so the change is announced once they
    // are full.
    _mesh->Changed();
    engine::Shape shape;
    shape.mesh = *_mesh;
    renderer->shapes = {shape};
    renderer->ShapesChanged();
}

void BevelCube::Validate() {
    _subdivisions = engine::Clamp(_subdivisions, 1, 20);
    // Written as a negation so that NaN, which fails every comparison, becomes 0 along with
    // negative values.
    if (!(_bevel > 0)) _bevel = 0;
}

void BevelCube::GenerateCubeMesh() {
    struct Face {
        Vec3 corners[4], normal;
    };
    static const float h = 0.5f;
    static const Face faces[] = {
        {{{-h, -h, h}, {h, -h, h}, {h, -h, -h}, {-h, -h, -h}}, {0, -1, 0}},
        {{{-h, h, -h}, {-h, h, h}, {-h, -h, h}, {-h, -h, -h}}, {-1, 0, 0}},
        {{{-h, h, h}, {h, h, h}, {h, -h, h}, {-h, -h, h}}, {0, 0, 1}},
        {{{h, h, -h}, {-h, h, -h}, {-h, -h, -h}, {h, -h, -h}}, {0, 0, -1}},
        {{{h, h, h}, {h, h, -h}, {h, -h, -h}, {h, -h, h}}, {1, 0, 0}},
        {{{-h, h, -h}, {h, h, -h}, {h, h, h}, {-h, h, h}}, {0, 1, 0}},
    };
    for (const Face& face : faces) {
        // Faces share no corners, since each needs its own normal there. The second face starts at
        // 4, so its triangles are 7, 5, 4 and 7, 6, 5.
        const int first = static_cast<int>(_mesh->positions.size());
        _mesh->positions.insert(_mesh->positions.end(), std::begin(face.corners), std::end(face.corners));
        _mesh->normals.insert(_mesh->normals.end(), 4, face.normal);
        for (const int corner : {3, 1, 0, 3, 2, 1}) _mesh->triangles.push_back(first + corner);
    }
}

void BevelCube::GenerateBeveledCubeMesh() {
    const float radius = _bevel * 0.5f;
    AddRoundedBox(*_mesh, _subdivisions, Vec3(0.5f), radius);
    // Spread apart to the object's scale, then shrunk, since the object scales it again.
    const Vec3 scale = Owner().LocalScale(), growth = scale * 0.5f - (radius + 0.5f);
    // With bevel 0.25 and scale 4, radius is 0.125 and growth 2 - 0.625 = 1.375. A point at 0.625
    // moves to 2 and is divided to 0.5, which the object's scale brings back to 2.
    for (Vec3& position : _mesh->positions)
        for (int i = 0; i < 3; ++i)
            position[i] = (position[i] + (position[i] >= 0 ? growth[i] : -growth[i])) / scale[i];
}

}  // namespace game
