/*
 * Asks for a spark above the object at irregular intervals; the random start keeps flames that are
 * lit together from sparking together.
 */
#include "game/combat/effects/burning_object.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/combat/effects/effects_controller.h"

namespace game {

void BurningObject::OnStart() {
    _counter = Random::Unit() * _rate;
}

void BurningObject::OnFrame() {
    _counter += Time::Delta();
    if (_counter <= _rate) return;
    // At a rate of 0.33 this takes off 0.2475 to 0.7475, so the next spark follows after about a
    // quarter to three quarters of a second.
    _counter -= 0.75f * _rate + 0.5f * Random::Unit();
    if (EffectsController* const effects = EffectsController::Find())
        effects->MakeFireSparkParticles(1, Owner().Position() + Up * _yOffset, {1, 1, 0}, 1);
}

}  // namespace game
