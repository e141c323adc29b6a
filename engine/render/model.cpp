/*
 * Makes one recoloured material a paint on loading; Find compares addresses and relies on paints
 * and _materials keeping the same order and length afterwards.
 */
#include "engine/render/model.h"

namespace engine {

void Palette::OnLoad() {
    _materials.clear();
    for (const Paint& paint : paints) {
        _materials.push_back(paint.of ? paint.of->Copy() : std::make_unique<Material>());
        _materials.back()->colour = paint.colour;
        _materials.back()->glow = paint.glow;
    }
}

Material* Palette::Find(const Material& material) const {
    for (size_t i = 0; i < _materials.size(); ++i)
        if (paints[i].of == &material) return _materials[i].get();
    return nullptr;
}

}  // namespace engine
