/*
 * Every way of drawing a renderer ends in a short-lived ShapeDrawing, which walks the renderer's
 * shapes, finds mesh, place and material for each, and passes them to Graphics::DrawMesh. The
 * functions for whole objects go through DrawBelow, which makes one such drawing for each enabled
 * renderer and places it relative to the root object. A null material means that the shapes keep
 * their own ones. Scene objects and materials are only read: what has to differ for a draw is put
 * together in matrices and in a private material copy.
 */
#include "game/maths/debug/drawing_utils.h"

#include <algorithm>

#include "engine/render/graphics.h"
#include "game/maths/colour_extensions.h"
#include "game/maths/debug/shape_mesh.h"
#include "game/maths/quaternion_extensions.h"

namespace game::DrawingUtils {

using engine::Colour;
using engine::Graphics;
using engine::Mat4;
using engine::Shape;
using engine::TRS;

// The material is a reference here, as a bare mesh has none of its own to fall back on.
void DrawMesh(const engine::Mesh& mesh, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
              const Material& material, int layer) {
    Graphics::DrawMesh(mesh, TRS(position, rotation, scale), material, layer, camera);
}

namespace {

// Draws what a renderer shows, in its materials as they are now or all in another one.
class ShapeDrawing {
public:
    ShapeDrawing(const MeshRenderer& renderer, const Mat4& place, const Camera* camera, const Material* material,
                 int layer)
        : _renderer(renderer), _place(place), _camera(camera), _material(material), _layer(layer) {}

    void Draw() {
        // The model's shapes have to come before the renderer's own, because OwnMaterialOf numbers
        // the materials in the order in which it meets them.
        if (_renderer.model)
            for (const Shape& shape : _renderer.model->shapes) Draw(shape);
        for (const Shape& shape : _renderer.shapes) Draw(shape);
    }

private:
    void Draw(const Shape& shape) {
        // Looked up even when another material replaces it: Replaced takes its picture. Without
        // either material there is nothing to draw the shape in, so it is left out.
        const Material* const own = OwnMaterialOf(shape);
        if (!_material && !own) return;
        Graphics::DrawMesh(MeshOf(shape), _place * PlaceOf(shape), _material ? Replaced(own) : Blended(*own, shape),
                           _layer, _camera);
    }

    // The renderer numbers its materials in the order in which its shapes first name them, after the common one.
    const Material* OwnMaterialOf(const Shape& shape) {
        if (!shape.of) return _renderer.GetMaterial();
        const auto found = std::find(_named.begin(), _named.end(), shape.of);
        // For a name not met before this is the old size of the list, which is the place it gets
        // below. Shapes that name A, B, A ask for materials 1, 2, 1, as 0 is the common one. With
        // a MaterialCount of 2, B lies beyond the end and is used directly.
        const size_t index = static_cast<size_t>(found - _named.begin());
        if (found == _named.end()) _named.push_back(shape.of);
        return index + 1 < _renderer.MaterialCount() ? _renderer.GetMaterial(index + 1) : shape.of.Get();
    }
    // A renderer that is stretched moves its small details, but leaves them their size.
    Mat4 PlaceOf(const Shape& shape) const {
        // The longest side over all the forms decides. A ball of 0.1 at x = 1 under a stretch of 2
        // moves to x = 2 but stays 0.1 wide. Shapes with a mesh of their own are stretched at any
        // size.
        const Vec3 size = glm::max(glm::max(shape.box, shape.ball), glm::max(shape.tube, Vec3(shape.rod, 0)));
        const bool isDetail = !shape.mesh && std::max({size.x, size.y, size.z}) <= 0.17f;
        return TRS(shape.at * _renderer.stretch, shape.turn, isDetail ? engine::One : _renderer.stretch);
    }

    // Materials are shared, so they are only changed in a copy for this draw.
    const Material& Replaced(const Material* own) {
        // A material without that property is handed on uncopied. Otherwise the result is _mixed,
        // which holds only until the next shape refills it.
        if (!own || !_material->HasProperty("_MainTex")) return *_material;
        _mixed.Take(*_material);
        _mixed.picture = own->picture;
        return _mixed;
    }
    const Material& Blended(const Material& own, const Shape& shape) {
        if (shape.blend.a == 0 || own.plain) return own;
        _mixed.Take(own);
        _mixed.channels.clear();
        const Colour colour = own.SurfaceColour();
        // The blend's alpha is its strength, not its transparency. With 0.25, a red of 0.8 blended
        // towards 0.4 becomes 0.7, while the alpha stays that of the surface.
        _mixed.colour = ColourExtensions::WithAlpha(engine::Lerp(colour, shape.blend, shape.blend.a), colour.a);
        return _mixed;
    }

    const MeshRenderer& _renderer;
    const Mat4 _place;
    const Camera* const _camera;
    const Material* const _material;
    const int _layer;
    // Starts empty with each drawing, so the numbering belongs to one renderer and one pass over
    // its shapes.
    std::vector<engine::Ref<Material>> _named;
    Material _mixed;
};

}  // namespace

void DrawMesh(const MeshRenderer& renderer, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
              const Material* material, int layer) {
    ShapeDrawing(renderer, TRS(position, rotation, scale), camera, material, layer).Draw();
}
void DrawMeshTransformed(const MeshRenderer& renderer, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
                         const Material* material, int layer) {
    const SceneObject& object = renderer.Owner();
    // The object's own place applies first, then the given one: without rotation, an object at x =
    // 3 drawn at position 10 with scale 2 lands at x = 16.
    ShapeDrawing(renderer,
                 TRS(position, rotation, scale) * TRS(object.Position(), object.Rotation(), object.LossyScale()),
                 camera, material, layer)
        .Draw();
}

static void DrawBelow(const SceneObject& gameObject, const Mat4& place, const Camera* camera, const Material* material,
                      int layer, bool includeInactive) {
    for (const MeshRenderer* const renderer : gameObject.GetComponentsInChildren<MeshRenderer>(includeInactive)) {
        // Checked in both variants: includeInactive lets in inactive objects, but not disabled
        // renderers.
        if (!renderer->IsEnabled()) continue;
        const SceneObject& object = renderer->Owner();
        // Only the position is made relative to the root. Rotation and scale remain those of the
        // world, so the callers take the root's rotation off beforehand, and a scale of 1 draws
        // everything at its present size.
        const Mat4 local = TRS(object.Position() - gameObject.Position(), object.Rotation(), object.LossyScale());
        ShapeDrawing(*renderer, place * local, camera, material, layer).Draw();
    }
}
void DrawGameObject(const SceneObject& gameObject, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
                    const Material* material, int layer) {
    // The rotations that DrawBelow reads already contain the root's. Taking it off here makes the
    // given rotation the one the root ends up with, and turns the offsets of the children along
    // with it.
    const Quat turn = QuaternionExtensions::SubtractRotation(rotation, gameObject.Rotation());
    DrawBelow(gameObject, TRS(position, turn, scale), camera, material, layer, /*includeInactive*/ false);
}
void DrawGameObjectBuffer(const SceneObject& gameObject, Vec3 position, Quat rotation, Vec3 scale, const Camera* camera,
                          const Material* materialOverride, int layer) {
    const Quat turn = QuaternionExtensions::SubtractRotation(rotation, gameObject.Rotation());
    DrawBelow(gameObject, TRS(position, turn, scale), camera, materialOverride, layer, /*includeInactive*/ true);
}

}  // namespace game::DrawingUtils
