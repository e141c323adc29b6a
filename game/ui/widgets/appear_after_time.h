// Shows an object after a while, and may hand it the keys' selection.
#pragma once

#include "game/names.h"

namespace game {

class AppearAfterTime : public Component {
    DESIGNED(AppearAfterTime, time, holder, _makeSelected)
public:
    float time = 2;  // it counts down while this is enabled
    Ref<SceneObject> holder;

    void OnFrame() override;

private:
    void SelectHolder() const;
    bool _makeSelected = false;
};

}  // namespace game
