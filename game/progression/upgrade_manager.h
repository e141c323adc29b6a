// What covers the fight while cards are chosen.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class UpgradeManager : public SingletonBehaviour<UpgradeManager> {
    DESIGNED(UpgradeManager, overlay)
public:
    int isOK = 0;

    // The overlay comes and goes with the wish to stop time, also in a co-op run, where time goes on.
    void FollowTimeScale(float scale) {
        if (overlay) overlay->SetActive(scale <= 0.1f);
        isOK = 0;
    }
    void HideOverlay() {
        if (overlay) overlay->SetActive(false);
    }

private:
    Ref<SceneObject> overlay;
};

}  // namespace game
