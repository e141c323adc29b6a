// People who pass by in the background, one after the other, in rows.
#pragma once

#include "engine/core/asset.h"
#include "game/names.h"

namespace game {

class MenuTroopsSpawner : public Component {
    DESIGNED(MenuTroopsSpawner, _spawnRate, _thing, _xDist, _rows, _spawnOffset)
public:
    void OnStart() override { _spawnCounter = _spawnOffset; }
    void OnFrame() override;

private:
    float _spawnRate = 2;  // seconds from one to the next
    float _spawnCounter = 0;
    Ref<Template> _thing;
    float _xDist = 2;
    int _rows = 5;
    int _spawnCount = 0;
    float _spawnOffset = 0;  // seconds that have passed when they begin
};

}  // namespace game
