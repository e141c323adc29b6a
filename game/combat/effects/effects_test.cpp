/*
 * Spawns copies of templates on a mouse click or a key, as a bench for effects. Both classes poll
 * the input each frame, do nothing without their template, and hand each copy to DestroyAfter so
 * that it goes by itself.
 */
#include "game/combat/effects/effects_test.h"

#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "game/character/character_movement.h"
#include "game/combat/effects/camera_shake.h"
#include "game/combat/special/explosion.h"

namespace game {

static Vec3 PointerOnFightingPlane() {
    const Camera* const camera = Camera::Main();
    if (!camera) return Zero;
    const Vec2 pointer = Input::MousePosition();
    // The depth is the distance from the camera to the plane z = 0: with the camera at z = -10 it
    // is 10.
    return camera->ScreenToWorld({pointer.x, pointer.y, -camera->Owner().Position().z});
}

void EffectsTest::OnFrame() {
    if (Input::WasMousePressed(0) && explosion) {
        SceneObject& blast =
            explosion->Copy({.position = PointerOnFightingPlane(), .rotation = explosion->Root().Rotation()});
        // Without a character the blast still appears, but is never set up.
        if (Explosion* const part = blast.GetComponent<Explosion>(); part && character) part->Setup(*character);
        CameraShake* const shake = CameraShake::Find();
        if (_screenshake > 0 && shake) shake->ShakeRumble(0.4f, _screenshake, 1, 1.0f);
        DestroyAfter(&blast, 4);
    }
    if (Input::WasMousePressed(1) && paper)
        DestroyAfter(&paper->Copy({.position = PointerOnFightingPlane(), .rotation = paper->Root().Rotation()}), 10);
}

void ExplosionTest::OnFrame() {
    if (!Input::WasPressed(Key::P) || !explosionPrefab) return;
    DestroyAfter(&explosionPrefab->Copy({.position = {0, -18.5f, 0}, .rotation = Owner().Rotation()}), 4);
}

}  // namespace game
