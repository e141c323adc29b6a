/*
 * Counts down a delay once StartTransition was called, then loads nextScene; meanwhile a mask
 * grows and the music fades out. GameModeScreen stands in front of it: it passes the scene on and
 * lets the transition start only once.
 */
#include "game/ui/story/game_mode_screen_transition.h"

#include "engine/core/time.h"
#include "game/audio/music_manager.h"

namespace game {

void GameModeScreenTransition::OnCreate() {
    for (const Ref<SceneObject>& hidden : {_thumbScreen, _maskSphereTransform, _loadingText})
        if (hidden) hidden->SetActive(false);
}

void GameModeScreenTransition::StartTransition() {
    _transitioning = true;
    if (_thumbScreen) _thumbScreen->SetActive(true);
    constexpr float musicSinks = 1.1f;  // seconds
    if (MusicManager* const music = MusicManager::Find()) music->FadeOut(musicSinks);
}

void GameModeScreenTransition::OnFrame() {
    if (!_transitioning) return;
    // Checked before the countdown, so the load follows one frame after the delay has run out and
    // the loading text is switched on before it.
    if (_transitionDelay <= 0) {
        _transitioning = false;
        return nextScene.Load();
    }
    _transitionDelay -= Time::Delta();
    if (_transitionDelay <= 0 && _loadingText) _loadingText->SetActive(true);
    GrowIris();
}

void GameModeScreenTransition::GrowIris() {
    // The first frame only counts, the second switches the mask on at a tiny scale, and from then
    // on it grows ever faster.
    if (++_frameCount < 2 || !_maskSphereTransform) return;
    if (_frameCount == 2) {
        _maskSphereTransform->SetActive(true);
        _maskSphereTransform->SetLocalScale(Vec3(0.002f));
    }
    constexpr Vec3 Open{5, 5, 0.1f};
    const float time = Time::Delta();
    _growSpeed += 8 * time;
    Vec3 scale = _maskSphereTransform->LocalScale();
    const float missing = Distance(scale, Open), step = time * (_growSpeed + 1);
    // Landing on Open when the rest fits into the step also keeps a distance of zero out of the
    // division.
    scale = missing <= step ? Open : scale + (Open - scale) * (step / missing);
    _maskSphereTransform->SetLocalScale(Lerp(scale, Open, time * 0.05f));
}

void GameModeScreen::SetNextScene(const SceneReference& scene) const {
    if (_transition) _transition->nextScene = scene;
}

void GameModeScreen::LoadNextScene() {
    if (!_transition || std::exchange(_hasExited, true)) return;
    _transition->StartTransition();
}

}  // namespace game
