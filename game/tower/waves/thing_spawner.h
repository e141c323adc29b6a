// Drops things from above: anywhere at first, and each one nearer to the hero.
#pragma once

#include "engine/core/asset.h"
#include "game/names.h"

namespace game {

class ThingSpawner : public Component {
    DESIGNED(ThingSpawner, _spawnRate, _thing, _xRange, _aimForHeroIncrease, _aimForHeroAmount)
public:
    void OnFrame() override;

private:
    float _spawnRate = 2;  // seconds from one to the next
    float _spawnCounter = 0;
    Ref<Template> _thing;
    float _xRange = 9;  // to either side
    float _aimForHeroIncrease = 0.15f;
    float _aimForHeroAmount = 0;  // 1: right above him
};

}  // namespace game
