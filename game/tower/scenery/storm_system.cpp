/*
 * Lets lightning flash again and again. OnStart hides everything; OnFrame counts towards the next
 * flash, shows it through Show and hides it about 0.066 seconds later.
 */
#include "game/tower/scenery/storm_system.h"

#include "engine/core/random.h"
#include "engine/core/time.h"

namespace game {

void StormSystem::Show(bool isShown) const {
    const size_t count = _lighningStrikes.size();
    if (count > 0)
        if (const Ref<SceneObject>& strike = _lighningStrikes[_lightningCount % count]) strike->SetActive(isShown);
    if (_lighningLighting) _lighningLighting->SetActive(isShown);
}

void StormSystem::OnStart() {
    _lightningCounter = Random::Unit();
    for (const Ref<SceneObject>& strike : _lighningStrikes)
        if (strike) strike->SetActive(false);
    if (_lighningLighting) _lighningLighting->SetActive(false);
}

void StormSystem::OnFrame() {
    if (_lightningFlashCounter > 0) {
        _lightningFlashCounter -= Time::Delta();
        if (_lightningFlashCounter <= 0) Show(false);
    }
    _lightningCounter += Time::Delta();
    if (_lightningCounter < _lightningFrequency) return;
    // Moves on only when a flash starts, so the Show(false) that ends it finds the same strike.
    ++_lightningCount;
    // With a frequency of 2 this takes off 1 to 3, so about 1 to 3 seconds pass until the next.
    _lightningCounter -= _lightningFrequency * (0.5f + Random::Unit());
    Show(true);
    _lightningFlashCounter = 0.066f;
}

}  // namespace game
