/*
 * Switches the object's renderers off while its centre is well outside the view and on again when
 * it comes near. OnFrame checks on a timer; MakeInvisible records what it switched off in
 * _frozenRenderers, and MakeVisible restores just those.
 */
#include "game/character/off_screen/disable_renderers_off_screen.h"

#include "engine/core/time.h"
#include "engine/physics/rigid_body.h"
#include "game/tower/camera/camera_manager.h"

namespace game {

void DisableRenderersOffScreen::OnCreate() {
    if (!_centerTransform) {
        const RigidBody* const body = GetComponentInChildren<RigidBody>();
        _centerTransform = body ? body->Owner() : Owner();
    }
    for (Renderer* const renderer : GetComponentsInChildren<Renderer>(/*includeInactive*/ true))
        _renderers.emplace_back(renderer);
}

void DisableRenderersOffScreen::MakeVisible() {
    if (std::exchange(_renderersAreVisible, true)) return;
    for (const Ref<Renderer>& renderer : _frozenRenderers)
        if (renderer) renderer->SetEnabled(true);
    _frozenRenderers.clear();
}

void DisableRenderersOffScreen::MakeInvisible() {
    if (!std::exchange(_renderersAreVisible, false)) return;
    for (const Ref<Renderer>& renderer : _renderers) {
        if (!renderer || !renderer->IsEnabled()) continue;
        renderer->SetEnabled(false);
        _frozenRenderers.push_back(renderer);
    }
}

void DisableRenderersOffScreen::OnFrame() {
    if (delay > 0) {
        // A long frame counts as 0.033 at most, so one hitch can't use up the delay at once: 0.33
        // lasts about ten frames or more.
        delay -= Clamp(Time::Delta(), 0.0f, 0.033f);
        return;
    }
    counter += Time::UnscaledDelta();
    CameraManager* const cameras = CameraManager::Find();
    if (counter <= 0.15f || !cameras || !_centerTransform) return;
    counter -= 0.15f;
    const Vec3 at = _centerTransform->Position();
    if (cameras->IsOnScreen(at, 2, _extraSize + 3.5f)) {
        MakeVisible();
        // Deep inside the view it is unlikely to leave soon, so the next check waits about 0.45
        // seconds instead of 0.15; far outside, the other branch does the same.
        if (cameras->IsOnScreen(at, 2, -3)) counter -= 0.3f;
    } else {
        MakeInvisible();
        if (!cameras->IsOnScreen(at, 2, _extraSize + 6)) counter -= 0.3f;
    }
}

}  // namespace game
