#include "game/maths/geometry/rounded_box.h"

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

void AddRoundedBox(Mesh& mesh, int subdivisions, Vec3 halfExtents, float radius) {
    RoundedBox(subdivisions, halfExtents, radius, mesh);
}

}  // namespace game
