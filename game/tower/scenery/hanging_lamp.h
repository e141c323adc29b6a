// A lamp on a cord that blinks when something touches it.
#pragma once

#include "engine/core/routine.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "game/names.h"

namespace game {

class HangingLamp : public Component {
    DESIGNED(HangingLamp, light, lightRenderer)
public:
    Ref<Light> light;
    Ref<MeshRenderer> lightRenderer;

    void OnCreate() override;
    void OnContactBegin(const Contact& contact) override;

private:
    Routine Blink(int toggles, float pause);
    void Shine(bool isLit);

    float _defaultIntensity = 1;
    RoutineHandle _flickerRoutine;
};

}  // namespace game
