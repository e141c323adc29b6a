// Takes its object away at a time that is fixed when it first appears.
#pragma once

#include "engine/core/routine.h"
#include "game/names.h"

namespace game {

class DestroyObjectNew : public Component {
    DESIGNED(DestroyObjectNew, time)
    OPERATIONS(DestroyObjectNew, DestroyObj)
public:
    float time = 0;

    void DestroyObj() { Destroy(&Owner()); }
    void OnStart() override {
        CallAfter(time, [this] { DestroyObj(); });
    }
};

}  // namespace game
