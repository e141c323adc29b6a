/*
 * Hides the jump to the record floor behind a rise into black, a scene load and a slow reveal.
 * Play builds an object with its own canvas and starts Run on it; Run changes the profile in the
 * dark, loads the scene and waits until OnSceneLoaded sets its flag. _instance admits one ride at
 * a time, and OnDestroy clears it along with _isRevealPending.
 */
#include "game/ui/run_end/return_record_transition.h"

#include "engine/core/tween.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_floor_movement.h"
#include "game/ui/load_scene.h"

namespace game {

static constexpr char GameplayScene[] = "BuildingScene";

void ReturnRecordTransition::Play() {
    if (_instance) return;
    SceneObject& object = SceneObject::Create("ReturnRecordTransition");
    ui::Canvas& canvas = object.AddComponent<ui::Canvas>();
    canvas.sortingOrder = 32500;  // over everything, the loading screen too
    canvas.Fit();
    ReturnRecordTransition& self = object.AddComponent<ReturnRecordTransition>();
    _instance = &self;
    // Without this the object and its routine would go down with the old scene, half way through
    // Run.
    object.SurviveSceneSwitch();

    SceneObject& black = SceneObject::Create("Black", &object);
    RectTransform::Of(black).Stretch();
    self._black = &black.AddComponent<ui::Image>();
    self._black->SetColour({0, 0, 0, 0});
    self.StartRoutine(self.Run());
}

// The floor movement is switched off so that it does not pull against the tween. Without one the
// main camera serves, and null means there is none.
SceneObject* ReturnRecordTransition::TakeCamera() {
    CameraFloorMovement* const movement = CameraFloorMovement::Find();
    if (!movement) return Camera::Main() ? &Camera::Main()->Owner() : nullptr;
    movement->SetEnabled(false);
    return &movement->Owner();
}

void ReturnRecordTransition::GiveBackCamera() {
    if (CameraFloorMovement* const movement = CameraFloorMovement::Find()) movement->SetEnabled(true);
}

Routine ReturnRecordTransition::Run() {
    _isRevealPending = true;
    if (SceneObject* const rig = TakeCamera())
        Tween::WorldPosition(*rig, Axis::Y, rig->Position().y + RiseDistance, RiseTime)
            .Ease(EasingType::SineIn)
            .Unscaled();
    Tween::Value(*_black, &ui::Image::Alpha, &ui::Image::SetAlpha, 1, RiseTime)
        .Ease(EasingType::QuadraticIn)
        .Unscaled();
    // Real time, like the tweens: the popup slowed the clock to 0.02, at which 1.4 seconds would
    // last 70.
    co_await RealSeconds(RiseTime);

    // Applied and saved before the load, so that the new scene finds the record in the profile.
    if (DataManager::Find()) DataManager::Instance()->ApplyReturnToRecord();
    GamePrefs::Save();
    _sceneLoaded = false;
    // Listens before the load is asked for, so the event cannot be missed.
    Scenes::Loaded().Add(this, &ReturnRecordTransition::OnSceneLoaded);
    LoadScene::OpenAtFullSpeed(LoadScene::GamePlay);
    while (!_sceneLoaded) co_await NextFrame();
    Scenes::Loaded().Remove(this, &ReturnRecordTransition::OnSceneLoaded);
    co_await RealSeconds(RevealDelay);

    // The new scene has a camera of its own, so it is taken anew.
    if (SceneObject* const rig = TakeCamera()) {
        const Vec3 place = rig->Position();
        // Starts 6 below its place and rises to it: from 34 to 40, say.
        rig->SetPosition(place - Up * RevealRise);
        Tween::WorldPosition(*rig, Axis::Y, place.y, RevealTime).Ease(EasingType::SineOut).Unscaled();
    }
    Tween::Value(*_black, &ui::Image::Alpha, &ui::Image::SetAlpha, 0, RevealTime).Unscaled();
    co_await RealSeconds(RevealTime);
    GiveBackCamera();
    Destroy(&Owner());
}

void ReturnRecordTransition::OnSceneLoaded(Scene* scene) {
    // Other scenes that load on the way do not end the wait.
    if (scene->Name() == GameplayScene) _sceneLoaded = true;
}

void ReturnRecordTransition::OnDestroy() {
    if (_instance != this) return;
    _instance = nullptr;
    _isRevealPending = false;
}

}  // namespace game
