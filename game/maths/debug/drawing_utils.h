// Draws meshes and whole objects once more, elsewhere or in another material, for the frame in which it is called.
#pragma once

#include "engine/render/mesh_renderer.h"

namespace engine {
class Camera;
}

namespace game::DrawingUtils {

using engine::Camera;
using engine::Material;
using engine::MeshRenderer;
using engine::Quat;
using engine::SceneObject;
using engine::Vec3;

// On the screen. Lines have neither pictures nor materials so far, so nothing is drawn.
inline void DrawLine(engine::Vec2 /*start*/, engine::Vec2 /*end*/) {}
inline void DrawLine(engine::Vec2 /*start*/, engine::Vec2 /*end*/, engine::Colour, bool /*antiAlias*/) {}
inline void DrawLine(engine::Vec2 /*start*/, engine::Vec2 /*end*/, engine::Colour, float /*width*/,
                     bool /*antiAlias*/) {}

void DrawMesh(const engine::Mesh& mesh, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
              const Material& material, int layer);

// What a renderer shows, without its lights and writing. A material that is given is used for all of it, with the
// pictures that it has.
void DrawMesh(const MeshRenderer& renderer, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
              const Material* material, int layer);
void DrawMeshTransformed(const MeshRenderer& renderer, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
                         const Material* material, int layer);  // on top of where it stands

// All that is below an object, as if the object stood there.
void DrawGameObject(const SceneObject& gameObject, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
                    const Material* material, int layer);
inline void DrawGameObject(const SceneObject& gameObject, Vec3 position, Quat rotation, Vec3 scale,
                           const Camera* camera, int layer) {
    DrawGameObject(gameObject, position, rotation, scale, camera, nullptr, layer);
}
void DrawGameObjectBuffer(const SceneObject& gameObject, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
                          const Material* materialOverride, int layer);  // inactive objects too

}  // namespace game::DrawingUtils
