#include "game/maths/debug/drawing_utils.h"

#include "engine/render/graphics.h"
#include "game/maths/quaternion_extensions.h"

namespace game::DrawingUtils {

using engine::Graphics;
using engine::Mat4;
using engine::Shape;
using engine::TRS;

void DrawMesh(const engine::Mesh& mesh, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
              const Material& material, int layer) {
    Graphics::DrawMesh(mesh, TRS(position, rotation, scale), material, layer, camera);
}

static void DrawShapes(const std::vector<Shape>& shapes, const MeshRenderer& renderer, const Mat4& place,
                       const Camera* camera, const Material* material, int layer) {
    for (const Shape& shape : shapes) {
        const Material* const own = shape.of ? shape.of.Get() : renderer.GetMaterial();
        if (!shape.mesh || (!material && !own)) continue;
        std::unique_ptr<Material> mixed;  // only for this draw: the material itself is shared
        if (material && own && material->HasProperty("_MainTex")) {
            mixed = material->Copy();
            mixed->picture = own->picture;
        }
        Graphics::DrawMesh(*shape.mesh, place * TRS(shape.at, shape.turn, engine::One),
                           mixed      ? *mixed
                           : material ? *material
                                      : *own,
                           layer, camera);
    }
}
static void DrawRenderer(const MeshRenderer& renderer, const Mat4& place, const Camera* camera,
                         const Material* material, int layer) {
    if (renderer.model) DrawShapes(renderer.model->shapes, renderer, place, camera, material, layer);
    DrawShapes(renderer.shapes, renderer, place, camera, material, layer);
}

void DrawMesh(const MeshRenderer& renderer, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
              const Material* material, int layer) {
    DrawRenderer(renderer, TRS(position, rotation, scale), camera, material, layer);
}
void DrawMeshTransformed(const MeshRenderer& renderer, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
                         const Material* material, int layer) {
    const SceneObject& object = renderer.Owner();
    DrawRenderer(renderer,
                 TRS(position, rotation, scale) * TRS(object.Position(), object.Rotation(), object.LossyScale()),
                 camera, material, layer);
}

static void DrawBelow(const SceneObject& gameObject, const Mat4& place, const Camera* camera, const Material* material,
                      int layer, bool includeInactive) {
    for (const MeshRenderer* const renderer : gameObject.GetComponentsInChildren<MeshRenderer>(includeInactive)) {
        if (!renderer->IsEnabled()) continue;
        const SceneObject& object = renderer->Owner();
        const Mat4 local = TRS(object.Position() - gameObject.Position(), object.Rotation(), object.LossyScale());
        DrawRenderer(*renderer, place * local, camera, material, layer);
    }
}
void DrawGameObject(const SceneObject& gameObject, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
                    const Material* material, int layer) {
    const Quat turn = QuaternionExtensions::SubtractRotation(rotation, gameObject.Rotation());
    DrawBelow(gameObject, TRS(position, turn, scale), camera, material, layer, /*includeInactive*/ false);
}
void DrawGameObjectBuffer(const SceneObject& gameObject, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
                          const Material* materialOverride, int layer) {
    const Quat turn = QuaternionExtensions::SubtractRotation(rotation, gameObject.Rotation());
    DrawBelow(gameObject, TRS(position, turn, scale), camera, materialOverride, layer, /*includeInactive*/ true);
}

}  // namespace game::DrawingUtils
