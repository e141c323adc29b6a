// Shows a solid thing: a model from the kit, shapes of its own, or both.
#pragma once

#include <memory>
#include <optional>

#include "engine/render/model.h"
#include "engine/render/renderer.h"

namespace engine {

struct FlatBatch;

class MeshRenderer final : public Renderer {
    DESIGNED(MeshRenderer, model, shapes, material, outlined, castsShadow, stretch)
public:
    Ref<Model> model;
    std::vector<Shape> shapes;  // besides the model's
    Ref<Material> material;     // of shapes that name none
    bool outlined = false;      // as fighters are: a dark rim, and an edge of light that shows them before anything
    bool castsShadow = true;
    Vec3 stretch{1, 1, 1};  // of the shapes, not of what hangs below the object; details under 0.17 only move along

    MeshRenderer();
    ~MeshRenderer() override;

    // ---- materials. The first is `material`, then those that the shapes name.
    size_t MaterialCount() const;
    Material* GetMaterial(size_t index = 0) const;             // its own copy when it has taken one; may be none
    void SetMaterial(Ref<Material> shared, size_t index = 0);  // drops a copy
    Material& OwnMaterial(size_t index = 0);                   // a copy only for this renderer, made at the first call

    // In place of every material's own light, without touching any (see Material::emission).
    void SetEmissionOverride(Colour light) { _emissionOverride = light; }
    void ClearEmissionOverride() { _emissionOverride.reset(); }

    void SetShade(float brightness) { _shade = brightness; }  // 1: as the materials say; a fighter's far limbs are 0.8
    void SetNearer(float by) { _nearer = by; }  // hides what is up to so far before it, and looks the same size

    void ShapesChanged();  // call it after changing model, shapes, material or stretch of one that is shown

    Bounds WorldBounds() const override;
    void OnEnable() override;

private:
    struct Part;
    struct Look;
    struct Slot {
        Ref<Material> named;          // by the shapes; for the first slot it is `material`
        Ref<Material> shared;         // the same, until another one is set
        Material* painted = nullptr;  // by the palette above: takes the shared one's place
        std::unique_ptr<Material> own;
        Material* Get() const { return own ? own.get() : painted ? painted : shared.Get(); }
    };
    Bounds SeenBounds() const override;
    void AddTo(Sight& sight) override;
    bool RestsSince(uint64_t frame) const override;

    void Prepare() const;  // the parts, from the shapes
    size_t SlotOf(const Ref<Material>& material) const;
    void AddPart(const Shape& shape) const;
    void Place(const Mat4& place);
    Look LookOf(const Material* material) const;
    void AddParts(Sight& sight, float awake) const;
    void AddSolid(Sight& sight, float awake);
    void WriteSigns();
    void DarkenFloor(Sight& sight, const Mat4& place) const;

    mutable bool _prepared = false;
    mutable std::vector<Slot> _slots;
    mutable std::vector<Part> _parts;
    mutable Bounds _bounds, _seenBounds;  // of the shapes, and with their glows, in the object's own frame
    mutable Mat4 _place{0};               // where the parts were placed last
    std::vector<Look> _looks;             // of each slot, in the last frame
    uint64_t _restsFrom = 0;              // this frame on, unless it changes before
    float _size = 1;
    std::unique_ptr<FlatBatch> _signs;
    mutable int _signsWritten = -1;  // with the letters of which generation
    std::optional<Colour> _emissionOverride;
    float _shade = 1, _nearer = 0;
};

}  // namespace engine
