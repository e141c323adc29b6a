/*
 * Adds a rumble and a bounce into one offset of the camera from its parent, the rig. Calls start
 * or strengthen a shake at any time; OnAfterFrame runs down the times and moves the phases on, and
 * ApplyOffset places the camera from what is left. The position is built anew from the rig's each
 * time, so offsets do not pile up, but the rig must have moved before.
 */
#include "game/combat/effects/camera_shake.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/maths/random/noise.h"

namespace game {

void CameraShake::OnStart() {
    rumbleShakeCounter = Random::Range(0.0f, 130.0f);
}

Vec3 CameraShake::ViewCentre() const {
    const Vec3 here = Owner().Position();
    return {here.x, here.y, 0};
}

// Full strength up to 13 units, nothing from 27 on. 20 units sideways give 1 - 7 / 14 = 0.5, while
// 20 units of height count as 6 and still give 1.
float CameraShake::CalculateDistanceM(Vec3 position, Vec3 viewCentre) {
    Vec3 away = viewCentre - position;
    away.y *= 0.3f;  // a shake on the next storey still arrives
    return 1 - Clamp01((Length(away) - 13) / 14);
}

void CameraShake::ShakeRumble(float duration, float strengthM, float speedM, Vec3 position) {
    ShakeRumble(duration, strengthM, speedM, CalculateDistanceM(position, ViewCentre()));
}

void CameraShake::ShakeRumble(float duration, float strengthM, float speedM, float distanceM) {
    if (duration <= 0 || distanceM <= 0) return;
    // A shorter call cannot cut a running rumble short. Time and duration become equal, so the
    // fade starts again from its full share.
    rumbleShakeTime = rumbleShakeDuration = std::max(rumbleShakeTime, std::max(duration * distanceM, 0.06f));
    rumbleShakeSpeed = defaultPerlinShakeSpeed * speedM;
    rumbleStengthM = std::max(rumbleStengthM, strengthM * distanceM);
    ApplyOffset();
}

void CameraShake::ShakeY(float duration, float strengthM, float speedM, bool reversed) {
    if (duration <= 0) return;
    // The phase is set only when no bounce is running, or a second hit would make the camera jump.
    // From Pi the sine goes negative first, so a reversed bounce begins downwards.
    if (yShakeTime <= 0) yShakeCounter = reversed ? Pi : 0;
    yShakeTime = yShakeDuration = std::max(yShakeTime, std::max(duration, 0.3f));
    yShakeSpeed = defaultYShakeSpeed * speedM;
    yStengthM = std::max(yStengthM, strengthM);
}

void CameraShake::ShakeY(Vec3 position, float duration, float strengthM) {
    const float distanceM = CalculateDistanceM(position, ViewCentre());
    if (distanceM > 0) ShakeY(std::max(duration * distanceM, 0.3f), strengthM * distanceM, 1, false);
}

void CameraShake::OnAfterFrame() {
    const float seconds = Time::UnscaledDelta();
    yShakeTime -= seconds;
    yShakeCounter += seconds * yShakeSpeed;
    yShakeSpeed *= 1 - seconds * Clamp(2 / yShakeDuration, 0.2f, 2.0f);
    rumbleShakeCounter += seconds * rumbleShakeSpeed;
    rumbleShakeSpeed *= 1 - seconds * Clamp(6 / rumbleShakeDuration, 0.2f, 4.0f);
    rumbleShakeTime -= seconds;
    // Moves towards the target by steps, so that a new rumble swells instead of jumping in.
    rumbleShakeCurrentIntensity = Lerp(rumbleShakeCurrentIntensity,
                                       rumbleStengthM * Clamp01(rumbleShakeTime / rumbleShakeDuration), 15 * seconds);
    ApplyOffset();
}

void CameraShake::ApplyOffset() {
    // Squared below, so that with half the time left a quarter of the height remains.
    const float bounce = Clamp01(yShakeTime / yShakeDuration);
    const float rumble = perlinDistance * rumbleShakeCurrentIntensity;
    // The vertical rumble reads the noise 500 further on; with the same place for both, the camera
    // would only move along a diagonal.
    const Vec3 offset(Noise::GetPerlin(rumbleShakeCounter) * rumble,
                      bounce * bounce * std::sin(yShakeCounter) * yDistance * yStengthM +
                          Noise::GetPerlin(rumbleShakeCounter + 500) * rumble,
                      0);
    const SceneObject* const rig = Owner().Parent();
    Owner().SetPosition((rig ? rig->Position() : Zero) + offset);
}

}  // namespace game
