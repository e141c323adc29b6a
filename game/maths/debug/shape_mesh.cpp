/*
 * Turns the measures of a shape into triangles the first time a form is asked for, and hands out
 * the same mesh from then on. MeshOf looks the form up, Build picks the one solid that the
 * measures describe, and the taper is applied to the finished points.
 */
#include "game/maths/debug/shape_mesh.h"

#include <algorithm>
#include <map>

#include "game/maths/geometry/rounded_box.h"

namespace game {

using engine::Mesh;
using engine::Shape;
using engine::Vec3;

static constexpr int Subdivisions = 3;  // of a quarter of a round edge
static constexpr int Sides = 4 * Subdivisions;
static constexpr float Sharp = 0.001f;  // the radius of an edge that has none: it still faces both ways

static void AddBall(Mesh& mesh, Vec3 half) {
    // No inner box and a radius of 1 give a unit ball. The loop below goes over the whole mesh, so
    // the mesh must be empty before.
    AddRoundedBox(mesh, Subdivisions, engine::Zero, 1);
    for (size_t i = 0; i < mesh.positions.size(); ++i) {
        // Has to come before the point is scaled. Dividing by the half size keeps the normal
        // upright on a stretched ball: with half sizes 2, 1, 1 it leans towards y.
        mesh.normals[i] = engine::Normalized(mesh.positions[i] / half);
        mesh.positions[i] *= half;
    }
}

// Upright: from the middle of its upper end over both edges to the middle of the lower one.
static void AddTube(Mesh& mesh, Vec3 half, float round) {
    struct Ring {
        float out, up;  // 1: at the rim, at the upper end
        bool isEnd;     // faces up or down, not outwards
    };
    // Each rim is there twice, once facing along the axis and once outwards, so that end and side
    // are shaded apart. The strip between the two is the bevelled edge.
    static constexpr Ring rings[] = {{0, 1, true},   {1, 1, true},  {1, 1, false},
                                     {1, -1, false}, {1, -1, true}, {0, -1, true}};
    for (const Ring& ring : rings)
        for (int side = 0; side <= Sides; ++side) {
            // The last point of a ring repeats the first, which makes Sides + 1 points a ring; the
            // indices below count on that.
            const float around = 2 * engine::Pi * static_cast<float>(side) / Sides;
            const Vec3 outwards(std::cos(around), 0, std::sin(around));
            const Vec3 normal = ring.isEnd ? engine::Up * ring.up : outwards;
            const Vec3 corner = outwards * ring.out + engine::Up * ring.up;
            // Drawn in by the rounding, then pushed out along the normal. With half sizes 1, 2, 1
            // and a rounding of 0.2, the upper rim lies at radius 0.8 and height 2, the side
            // begins at radius 1 and height 1.8.
            mesh.positions.push_back(corner * (half - round) + normal * round);
            mesh.normals.push_back(normal);
        }
    for (int ring = 0; ring + 1 < static_cast<int>(std::size(rings)); ++ring)
        for (int side = 0; side < Sides; ++side) {
            const int above = ring * (Sides + 1) + side, below = above + Sides + 1;
            mesh.triangles.insert(mesh.triangles.end(), {above, above + 1, below, below, above + 1, below + 1});
        }
}

static void Build(Mesh& mesh, const Shape& shape) {
    // No more than the smallest half size, or the inner box would turn inside out, and no less
    // than Sharp.
    const auto roundOf = [&](Vec3 half) { return std::max(std::min({shape.round, half.x, half.y, half.z}), Sharp); };
    float height;
    // The first form with a width wins, in this order; a box is what remains.
    if (shape.ball.x > 0) {
        AddBall(mesh, shape.ball * 0.5f);
        height = shape.ball.y;
    } else if (shape.rod.x > 0) {
        // A rod of width 0.4 and length 2 gets radius 0.2 around an inner line of half length 0.8,
        // so its round ends are within the 2.
        const float radius = std::min(shape.rod.x, shape.rod.y) * 0.5f;
        AddRoundedBox(mesh, Subdivisions, Vec3(shape.rod.x, shape.rod.y, shape.rod.x) * 0.5f - radius, radius);
        height = shape.rod.y;
    } else if (shape.tube.x > 0) {
        AddTube(mesh, shape.tube * 0.5f, roundOf(shape.tube * 0.5f));
        height = shape.tube.y;
    } else {
        const float round = roundOf(shape.box * 0.5f);
        AddRoundedBox(mesh, Subdivisions, shape.box * 0.5f - round, round);
        height = shape.box.y;
    }
    for (Vec3& position : mesh.positions) {
        // Runs from 1 at the bottom to shape.top at the upper end: with a top of 0.5, the middle
        // is 0.75 wide. Sharp keeps a flat shape from dividing by zero.
        const float width = engine::Lerp(1, shape.top, position.y / std::max(height, Sharp) + 0.5f);
        position.x *= width;
        position.z *= width;
    }
    mesh.Changed();
}

const Mesh& MeshOf(const Shape& shape) {
    if (shape.mesh) return *shape.mesh;
    // Every measure that Build reads must be in this key, or different shapes would share one
    // mesh. Place and turn are left to the caller.
    const std::array<float, 13> form = {shape.box.x,  shape.box.y,  shape.box.z,  shape.ball.x, shape.ball.y,
                                        shape.ball.z, shape.tube.x, shape.tube.y, shape.tube.z, shape.rod.x,
                                        shape.rod.y,  shape.round,  shape.top};
    static std::map<std::array<float, 13>, std::unique_ptr<Mesh>> known;
    // A new form gets an empty entry here, filled below. Entries are not removed, so references
    // handed out earlier stay good.
    std::unique_ptr<Mesh>& mesh = known[form];
    if (!mesh) {
        mesh = std::make_unique<Mesh>();
        Build(*mesh, shape);
    }
    return *mesh;
}

}  // namespace game
