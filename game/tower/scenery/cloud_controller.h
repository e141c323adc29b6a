// The wind: sets all clouds below it in motion.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/tower/scenery/cloud.h"

namespace game {

class CloudController : public SingletonBehaviour<CloudController> {
    DESIGNED(CloudController, globalCloudSpeed)
public:
    float globalCloudSpeed = 1;

    void OnStart() override {
        const Random::State saved = Random::GetState();  // no cloud may change how a fight goes
        for (Cloud* const cloud : GetComponentsInChildren<Cloud>()) {
            cloud->Initialize(globalCloudSpeed);
            _clouds.emplace_back(cloud);
        }
        Random::SetState(saved);
    }

private:
    std::vector<Ref<Cloud>> _clouds;
};

}  // namespace game
