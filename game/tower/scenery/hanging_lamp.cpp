/*
 * Each contact restarts a routine that switches the light and its glow off and on, then leaves
 * both lit at the intensity kept in OnCreate.
 */
#include "game/tower/scenery/hanging_lamp.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/physics/contact.h"

namespace game {

void HangingLamp::OnCreate() {
    if (light) _defaultIntensity = light->intensity;
}

void HangingLamp::OnContactBegin(const Contact& contact) {
    // Two blinks at once would fight over the lamp; one that is cut off while dark still ends lit
    // through the new one.
    _flickerRoutine.Stop();
    // 3 to 7, as the upper bound of the whole-number Range is left out.
    const int toggles = 5 + Random::Range(-2, 3);
    const float pause = Random::Range(0.01f, 0.15f);
    _flickerRoutine = StartRoutine(Blink(toggles, pause));
    Log::Debug("Lamp Collision: " + (contact.otherObject ? contact.otherObject->GetName() : std::string()));
}

void HangingLamp::Shine(bool isLit) {
    if (light) light->intensity = isLit ? _defaultIntensity : 0;
    if (lightRenderer && isLit) lightRenderer->ClearEmissionOverride();
    if (lightRenderer && !isLit) lightRenderer->SetEmissionOverride({0, 0, 0, 0});
}

Routine HangingLamp::Blink(int toggles, float pause) {
    for (int i = 0; i < toggles; ++i) {
        Shine(/*isLit*/ i % 2 == 1);
        co_await Seconds(pause);
    }
    Shine(/*isLit*/ true);
}

}  // namespace game
