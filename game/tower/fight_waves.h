// Sends enemies onto a floor, a wave at a time, as long as the hero stands.
#pragma once

#include "engine/core/asset.h"
#include "engine/core/routine.h"
#include "game/names.h"
#include "game/tower/unit.h"

namespace game {

class EffectSoundBank;

struct FightWave {
    DESIGNED(FightWave, enemies, together)
    std::vector<Ref<Template>> enemies;
    int together = 3;  // so many fight at a time; the next comes when one has fallen
};

class FightWaves : public Component {
    DESIGNED(FightWaves, waves, entrances, delay, pause, arrival, arrivalSound)
public:
    void OnStart() override { StartRoutine(Run()); }

private:
    Routine Run();
    const SceneObject& NextEntrance();
    void Send(const Template& kind, const SceneObject& entrance);
    void ForgetFallen();

    std::vector<FightWave> waves;  // the last one comes again and again, each time with one more
    std::vector<Ref<SceneObject>> entrances;
    float delay = 0.8f;     // seconds between two that come
    float pause = 2;        // and between two waves
    Ref<Template> arrival;  // is seen where one comes in
    Ref<EffectSoundBank> arrivalSound;

    std::vector<Ref<Unit>> _enemies;
    size_t _wave = 0;
    size_t _entrance = 0;
};

}  // namespace game
