/*
 * Loads a box from asset data, once with a bevel and once without, and judges the mesh by its
 * geometry: vertex counts, the direction of its triangles, its reach and its volume.
 */
#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/render/graphics.h"
#include "engine/render/mesh_renderer.h"
#include "game/maths/types.h"
#include "tests/headless.h"

using namespace game;
using engine::SceneObject;
using engine::Vec3;

namespace {

TEST(BevelCube, IsClosedAndFillsItsScale) {
    tests::Headless world({.types = {engine::ListRenderTypes, ListMathsTypes}});
    for (const float bevel : {0.25f, 0.0f}) {
        const engine::AddedAssets assets(R"({ "type": "Template", "scale": [4, 1, 2],
            "components": { "MeshRenderer": {}, "BevelCube": { "_bevel": )" +
                                             std::to_string(bevel) + "} } }",
                                         "Box.json");
        const SceneObject& object = engine::Assets::Get<engine::Template>("Box").Copy();
        const engine::Mesh& mesh = *object.GetComponent<engine::MeshRenderer>()->shapes.at(0).mesh;
        // Without a bevel, six faces with four corners of their own give 24 positions, and two
        // triangles per face give 36 indices.
        EXPECT_EQ(mesh.positions.size(), bevel > 0 ? 296u : 24u);
        EXPECT_EQ(mesh.triangles.size(), bevel > 0 ? 588u * 3 : 36u);
        double volume = 0;
        float farthest = 0;
        for (size_t i = 0; i < mesh.triangles.size(); i += 3) {
            const auto corner = [&](size_t k) {
                return mesh.positions[static_cast<size_t>(mesh.triangles[i + k])] * object.LocalScale();
            };
            const Vec3 a = corner(0), b = corner(1), c = corner(2);
            // Adds the signed volume of the tetrahedron between the origin and the triangle. For a
            // closed surface the sum is the enclosed volume, here 4 * 1 * 2 = 8 without a bevel.
            volume += static_cast<double>(engine::Dot(a, engine::Cross(b, c))) / 6;
            farthest = std::max(farthest, a.x);
            const Vec3 outwards = engine::Cross(b - a, c - a);
            const Vec3 normal = mesh.normals[static_cast<size_t>(mesh.triangles[i])];
            // The small margin lets triangles of almost no area pass despite rounding.
            ASSERT_GE(engine::Dot(outwards, normal), -1e-6f) << "a triangle looks inwards";
        }
        // Half of the scale 4, so the bevel must not shrink the box.
        EXPECT_NEAR(farthest, 2, 1e-4f);
        EXPECT_NEAR(volume, bevel > 0 ? 7.9 : 8, 0.05) << "a hole or a fold would show here";
    }
}

}  // namespace
