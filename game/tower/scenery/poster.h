// Something else on the wall each time.
#pragma once

#include "engine/render/mesh_renderer.h"
#include "game/names.h"

namespace game {

class Poster : public Component {
    DESIGNED(Poster, _upperPosters, _lowerPosters, _isUpperLevel)
public:
    void OnStart() override;

private:
    std::vector<Ref<Material>> _upperPosters, _lowerPosters;
    bool _isUpperLevel = false;
};

}  // namespace game
