/*
 * Copies _thing beside its owner every _spawnRate seconds, one row further each time, and begins
 * again after the last row.
 */
#include "game/ui/menu/menu_troops_spawner.h"

#include "engine/core/time.h"

namespace game {

void MenuTroopsSpawner::OnFrame() {
    _spawnCounter += Clamp(Time::Delta(), 0.0f, 0.0334f);  // a long frame brings no crowd
    if (_spawnCounter <= _spawnRate || !_thing) return;
    _spawnCounter -= _spawnRate;
    const int row = _rows > 0 ? _spawnCount % _rows : 0;
    // Five rows 2 apart: 5, 3, 1, -1, -3.
    const float x = _xDist * (static_cast<float>(_rows) / 2 - static_cast<float>(row));
    _thing->Copy(Placement{.parent = &Owner(), .position = Owner().Position() + Right * x});
    ++_spawnCount;
}

}  // namespace game
