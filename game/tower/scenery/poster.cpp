#include "game/tower/scenery/poster.h"

#include "engine/core/random.h"

namespace game {

void Poster::OnStart() {
    Owner().SetActive(false);  // whoever wants it on the wall shows it
    const std::vector<Ref<Material>>& posters = _isUpperLevel ? _upperPosters : _lowerPosters;
    MeshRenderer* const mesh = GetComponent<MeshRenderer>();
    if (mesh && !posters.empty())
        mesh->SetMaterial(posters[static_cast<size_t>(Random::Range(0, static_cast<int>(posters.size())))]);
}

}  // namespace game
