#include "game/ui/menu/menu_troops_spawner.h"

#include "engine/core/time.h"

namespace game {

void MenuTroopsSpawner::OnFrame() {
    _spawnCounter += Clamp(Time::Delta(), 0.0f, 0.0334f);  // after a long frame they don't come in a heap
    if (_spawnCounter <= _spawnRate) return;
    _spawnCounter -= _spawnRate;
    Spawn();
}

void MenuTroopsSpawner::Spawn() {
    if (!_thing) return;
    const float x = _xDist * static_cast<float>(_rows) / 2 - _xDist * static_cast<float>(_spawnCount % _rows);
    _thing->Copy(Placement{.parent = &Owner(), .position = Owner().Position() + Right * x});
    ++_spawnCount;
}

}  // namespace game
