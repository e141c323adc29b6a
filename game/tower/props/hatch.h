// The platform at the top of a ladder. It pushes aside whatever lies on it: in a corner nobody else could. Until that
// is gone it bears nobody and is in nobody's way, or a chest held there by a desk would shut the only way down.
#pragma once

#include "game/names.h"

namespace game {

class Hatch : public Component {
    DESIGNED(Hatch, _pushSpeed)
public:
    void OnContactStay(const Contact& contact) override;
    void OnContactEnd(const Contact& contact) override;

private:
    float _pushSpeed = 1.5f;
    std::vector<std::pair<Ref<SceneObject>, int>> _passable;  // and the layers that they had
};

}  // namespace game
