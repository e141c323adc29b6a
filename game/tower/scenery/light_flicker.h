// A lamp on the ceiling that flickers when something hits it, the more the harder. Between the flashes it cracks.
#pragma once

#include "engine/core/routine.h"
#include "engine/physics/contact.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;

class LightFlicker : public Component {
    DESIGNED(LightFlicker, _light, _lightCone, _bulb, _minFlicker, _shortCircuitBank)
public:
    void Flicker(float intensity);  // 0 to 1

    void OnStart() override;
    void OnContactBegin(const Contact& contact) override;

private:
    Routine FlickerRoutine(float intensity);
    void Shine(bool isLit, float intensity);

    Ref<Light> _light;  // off from the first frame on: the cone and the bulb show what it does
    Ref<MeshRenderer> _lightCone, _bulb;
    float _minFlicker = 0.6f;  // seconds from one flicker to the next
    Ref<EffectSoundBank> _shortCircuitBank;

    float _startIntensity = 1;
    double _lastFlicker = 0;
    RoutineHandle _flickerRoutine;
};

}  // namespace game
