/*
 * Turns the force of a hit into a strength from 0.1 to 1 and runs a routine that toggles the
 * lamp's look with it. OnContactBegin measures and limits the hits, Flicker replaces a running
 * routine, and the routine returns to the intensity that OnStart read.
 */
#include "game/tower/scenery/light_flicker.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "game/audio/effect_sound_bank_extenstions.h"

namespace game {

void LightFlicker::OnStart() {
    if (!_light) return;
    _startIntensity = _light->intensity;
    _light->Owner().SetActive(false);
}

// What it takes to stop the two against each other.
static float ImpulseOf(const Contact& contact) {
    const RigidBody* const own = contact.collider ? contact.collider->Body() : nullptr;
    // A kinematic or missing body adds nothing, as if it were infinitely heavy. Two bodies of mass
    // 2 closing at 3 give 3 / (0.5 + 0.5) = 3.
    float inverseMass = 0;
    for (const RigidBody* const body : {own, static_cast<const RigidBody*>(contact.otherBody)})
        if (body && !body->IsKinematic()) inverseMass += 1 / body->Mass();
    if (inverseMass == 0 || contact.points.empty()) return 0;
    return std::fabs(Dot(contact.relativeVelocity, contact.points[0].normal)) / inverseMass;
}

void LightFlicker::OnContactBegin(const Contact& contact) {
    const float impulse = ImpulseOf(contact);
    const double quiet = Time::Now() - _lastFlicker;
    if (impulse <= 0.1f || quiet <= _minFlicker) return;
    // Within 2 seconds after the _minFlicker pause the strength is capped: an impulse of 1 gives
    // 0.3 instead of 0.5.
    const float most = quiet > _minFlicker + 2 ? 1 : 0.3f;
    Flicker(Clamp(impulse * 0.5f, 0.1f, most));
    _lastFlicker = Time::Now();
}

void LightFlicker::Flicker(float intensity) {
    _flickerRoutine.Stop();
    _flickerRoutine = StartRoutine(FlickerRoutine(intensity));
}

void LightFlicker::Shine(bool isLit, float intensity) {
    if (_light) _light->intensity = isLit ? intensity : 0;
    if (_lightCone) _lightCone->SetEnabled(isLit);
    if (_bulb && isLit) _bulb->ClearEmissionOverride();
    if (_bulb && !isLit) _bulb->SetEmissionOverride({0, 0, 0, 0});
}

Routine LightFlicker::FlickerRoutine(float intensity) {
    // Stronger means more toggles and shorter waits: 0.5 gives 5 to 9, each held 0.1 to 0.175 s.
    const int toggles = FloorToInt(intensity * static_cast<float>(Random::Range(10, 20)));
    for (int i = 0; i < toggles; ++i) {
        EffectSoundBankExtenstions::Play(_shortCircuitBank, Owner().Position());
        const float brighter = Random::Range(-1.0f, 1.0f);
        const float wait = Random::Range(0.2f, 0.35f);
        Shine(/*isLit*/ i % 2 == 0, _startIntensity + brighter * intensity);
        co_await Seconds(wait * (1 - intensity));
    }
    // Holds the last toggle for a frame even when a strength of 1 has made the waits zero.
    co_await NextFrame();
    Shine(/*isLit*/ true, _startIntensity);
}

}  // namespace game
