// A floor that has a present for a hero who stays on it for a while.
#pragma once

#include "game/names.h"

namespace game {

class DelayedSpawnPresent : public Component {
    DESIGNED(DelayedSpawnPresent, _delay, _forceSpawnHealth, _onlySpawnIfSeriouslyHurt)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    float _delay = 14;
    bool _forceSpawnHealth = false;          // whatever else he may need
    bool _onlySpawnIfSeriouslyHurt = false;  // as he is when he comes

    bool _spawnedPresent = false;
    int _floor = 0;
};

}  // namespace game
