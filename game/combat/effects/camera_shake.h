// Shakes the camera on its rig, to give hits their weight: a rumble in all directions and a bounce up and down. Weaker
// with distance; runs on real time, so that slow motion does not slow it.
// How strong a shake is stands with whoever asks for it.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class CameraShake : public SingletonBehaviour<CameraShake> {
    DESIGNED(CameraShake, yDistance, perlinDistance, defaultYShakeSpeed, defaultPerlinShakeSpeed)
public:
    static constexpr int CallOrder = 100;  // after everything that moves the rig

    void ShakeRumble(float duration, float strengthM, float speedM, Vec3 position);
    void ShakeRumble(float duration, float strengthM, float speedM, float distanceM = 1);
    void ShakeY(float duration, float strengthM, float speedM, bool reversed);
    void ShakeY(Vec3 position, float duration, float strengthM);
    static float CalculateDistanceM(Vec3 position, Vec3 viewCentre);

    void OnStart() override;
    void OnAfterFrame() override;

private:
    Vec3 ViewCentre() const;
    void ApplyOffset();

    float yDistance = 0.5f;        // of the bounce at full strength
    float perlinDistance = 0.36f;  // of the rumble
    float defaultYShakeSpeed = 30, defaultPerlinShakeSpeed = 22;

    // Strengths only ever rise; the time left shapes every shake.
    float yShakeTime = 0, yShakeDuration = 20, yStengthM = 0, yShakeCounter = 0, yShakeSpeed = 30;
    float rumbleShakeTime = 0, rumbleShakeDuration = 20, rumbleStengthM = 0, rumbleShakeCurrentIntensity = 0;
    float rumbleShakeCounter = 0, rumbleShakeSpeed = 30;
};

}  // namespace game
