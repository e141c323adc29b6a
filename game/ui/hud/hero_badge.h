// On a picture: the face of the hero that the player has chosen.
#pragma once

#include "engine/render/picture.h"
#include "game/names.h"

namespace game {

class HeroBadge : public Component {
    DESIGNED(HeroBadge)
public:
    static Ref<Picture> Current();  // none without a profile

    void OnStart() override;
};

}  // namespace game
