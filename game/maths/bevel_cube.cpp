#include "game/maths/bevel_cube.h"

#include "engine/core/errors.h"
#include "engine/render/mesh_renderer.h"

namespace game {

using engine::Mesh;
using engine::Vec3;

namespace {

// A lattice over the six faces of a box, bunched at its edges. Each point is pushed out from the nearest corner of a
// smaller box inside to the distance of the radius: corners become parts of balls, edges parts of rods.
class RoundedBox {
public:
    RoundedBox(int subdivisions, Vec3 halfExtents, float radius, Mesh& mesh)
        : _n(subdivisions),
          _edge(2 * subdivisions + 2),
          _half(halfExtents),
          _radius(radius),
          _mesh(mesh),
          _indexOf(static_cast<size_t>(_edge * _edge * _edge), -1) {
        for (const int axis : {2, 1, 0})
            for (const bool isFar : {false, true}) AddFace(axis, isFar);
    }

private:
    using Point = std::array<int, 3>;  // on the lattice

    void AddFace(int axis, bool isFar) {
        const auto at = [&](int u, int v) {
            Point point{};
            point[static_cast<size_t>(axis)] = isFar ? _edge - 1 : 0;
            point[axis == 0 ? 1 : 0] = u;
            point[axis == 2 ? 1 : 2] = v;
            return Vertex(point);
        };
        const bool isInverted = isFar == (axis == 1);  // which way round the corners run, seen from outside
        for (int v = 0; v + 1 < _edge; ++v)
            for (int u = 0; u + 1 < _edge; ++u) {
                const int a = at(u, v), b = at(u + 1, v), c = at(u + 1, v + 1), d = at(u, v + 1);
                AddTriangle(a, c, d, isInverted);
                AddTriangle(a, b, c, isInverted);
            }
    }
    void AddTriangle(int a, int b, int c, bool isInverted) {
        if (isInverted) std::swap(b, c);
        _mesh.triangles.insert(_mesh.triangles.end(), {a, b, c});
    }

    int Vertex(const Point& point) {  // faces share those on their edges
        int& index = _indexOf[static_cast<size_t>(point[0] + _edge * (point[1] + _edge * point[2]))];
        if (index >= 0) return index;
        index = static_cast<int>(_mesh.positions.size());
        Vec3 corner, outwards;
        for (int i = 0; i < 3; ++i) {
            const int q = point[static_cast<size_t>(i)];
            const bool isNear = q <= _n;
            const float step = _radius / static_cast<float>(_n);
            corner[i] = isNear ? -_half[i] : _half[i];
            outwards[i] = step * static_cast<float>(isNear ? q - _n : q - _n - 1);
        }
        const Vec3 normal = engine::Normalized(outwards);
        _mesh.positions.push_back(corner + normal * _radius);
        _mesh.normals.push_back(normal);
        return index;
    }

    int _n, _edge;
    Vec3 _half;
    float _radius;
    Mesh& _mesh;
    std::vector<int> _indexOf;
};

}  // namespace

void BevelCube::OnCreate() {
    engine::MeshRenderer* const renderer = GetComponent<engine::MeshRenderer>();
    if (!renderer) throw engine::NullReferenceError("A BevelCube needs a MeshRenderer beside it");
    Validate();
    _mesh = std::make_unique<Mesh>();
    if (_bevel != 0)
        GenerateBeveledCubeMesh();
    else
        GenerateCubeMesh();
    _mesh->Changed();
    engine::Shape shape;
    shape.mesh = *_mesh;
    renderer->shapes = {shape};
    renderer->ShapesChanged();
}

void BevelCube::Validate() {
    _subdivisions = engine::Clamp(_subdivisions, 1, 20);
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
        const int first = static_cast<int>(_mesh->positions.size());
        _mesh->positions.insert(_mesh->positions.end(), std::begin(face.corners), std::end(face.corners));
        _mesh->normals.insert(_mesh->normals.end(), 4, face.normal);
        for (const int corner : {3, 1, 0, 3, 2, 1}) _mesh->triangles.push_back(first + corner);
    }
}

void BevelCube::GenerateBeveledCubeMesh() {
    const float radius = _bevel * 0.5f;
    RoundedBox(_subdivisions, Vec3(0.5f), radius, *_mesh);
    // Spread apart to the object's scale, then shrunk, since the object scales it again.
    const Vec3 scale = Owner().LocalScale(), growth = scale * 0.5f - (radius + 0.5f);
    for (Vec3& position : _mesh->positions)
        for (int i = 0; i < 3; ++i)
            position[i] = (position[i] + (position[i] >= 0 ? growth[i] : -growth[i])) / scale[i];
}

}  // namespace game
