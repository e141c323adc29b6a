/*
 * Makes the child bodies kinematic while the object is out of view, or while the game is paused if
 * _freezeWhenPaused is set, and dynamic again otherwise. They start out still for the length of
 * delay.
 */
#include "game/character/off_screen/set_kinematic_off_screen.h"

#include "engine/core/time.h"
#include "game/combat/time_manager.h"
#include "game/tower/camera/camera_manager.h"

namespace game {

void SetKinematicOffScreen::OnCreate() {
    for (RigidBody* const body : GetComponentsInChildren<RigidBody>()) _rigidbodies.emplace_back(body);
    if (delay > 0) SetKinematic(true);
}

void SetKinematicOffScreen::SetKinematic(bool on) {
    if (check) return;
    for (const Ref<RigidBody>& body : _rigidbodies)
        if (body && body->IsKinematic() != on) body->SetKinematic(on);
}

void SetKinematicOffScreen::OnFrame() {
    if (delay > 0) {
        delay -= Clamp(Time::Delta(), 0.0f, 0.033f);
        return;
    }
    // Unscaled time keeps the checks running in a pause, so the pause itself is noticed.
    counter += Time::UnscaledDelta();
    CameraManager* const cameras = CameraManager::Find();
    if (counter <= 0.2f || !cameras) return;
    counter -= 0.2f;
    const Vec3 at = Owner().Position();
    const TimeManager* const clock = TimeManager::Find();
    const bool isPaused = _freezeWhenPaused && clock && clock->IsPaused();
    if (isPaused || !cameras->IsOnScreen(at, 2, 2)) {
        SetKinematic(true);
        // Far outside, the next check waits about 0.7 seconds instead of 0.2.
        if (!cameras->IsOnScreen(at, 2, 5)) counter -= 0.5f;
    } else {
        SetKinematic(false);
        if (cameras->IsOnScreen(at, 2, -3)) counter -= 0.4f;
    }
}

}  // namespace game
