// Lightning: one flash after the other, each elsewhere.
#pragma once

#include "game/names.h"

namespace game {

class StormSystem : public Component {
    DESIGNED(StormSystem, _lighningStrikes, _lighningLighting, _lightningFrequency)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    void Show(bool isShown) const;

    std::vector<Ref<SceneObject>> _lighningStrikes;
    Ref<SceneObject> _lighningLighting;  // what a flash lights up
    float _lightningFrequency = 2;       // seconds between two, more or less
    float _lightningCounter = 0, _lightningFlashCounter = 0;
    size_t _lightningCount = 0;
};

}  // namespace game
