/*
 * Copies its thing at a steady rate, at a random place and angle, and draws each place further
 * towards the hero.
 */
#include "game/tower/waves/thing_spawner.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/character/unit_manager.h"

namespace game {

void ThingSpawner::OnFrame() {
    _spawnCounter += Time::Delta();
    if (_spawnCounter <= _spawnRate || !_thing) return;
    _spawnCounter -= _spawnRate;
    Vec3 place = Owner().Position();
    place.x += Random::Range(-_xRange, _xRange);
    if (const UnitManager* const units = UnitManager::Find())
        place.x += (units->GetHeroCenter().x - place.x) * std::clamp(_aimForHeroAmount, 0.0f, 1.0f);
    const Vec3 axis = Random::OnUnitSphere();
    const float angle = Random::Range(0.0f, 360.0f);
    _thing->Copy(Placement{.parent = &Owner(), .position = place, .rotation = AngleAxis(angle, axis)});
    // Only its use is clamped. From 0 in steps of 0.15, the eighth drop has 1.05, which counts as
    // 1: right above the hero.
    _aimForHeroAmount += _aimForHeroIncrease;
}

}  // namespace game
