#include "game/tower/scenery/colors_controller.h"

#include "engine/core/time.h"

namespace game {

Atmosphere ColorsController::LookOf(const Ref<ColorsProfile>& profile) const {
    return profile && profile->environment ? *profile->environment : _original;
}

// One that comes while another is under way starts from the last whole look, not from what is half there.
void ColorsController::StartTransition(Ref<ColorsProfile> baseProfile, Ref<ColorsProfile> blendProfile) {
    if (!blendProfile) return;
    const bool isOriginal = !baseProfile || !baseProfile->environment;
    if (!_transitioning && isOriginal) _original = Environment::Current();
    _timeBlendAmount = 0;
    _transitioning = true;
    _baseProfile = std::move(baseProfile);
    _blendProfile = std::move(blendProfile);
    for (const Ref<SceneObject>& weather : {_stormSystem, _rainParticles})
        if (weather) weather->SetActive(_blendProfile->activateStorm);  // at once, not when the sky is dark
}

void ColorsController::OnFrame() {
    if (!_transitioning) return;
    _timeBlendAmount = std::min(1.0f, _timeBlendAmount + Time::Delta() * _timeBlendSpeed);
    Atmosphere& now = Environment::Current();
    Atmosphere next = Lerp(LookOf(_baseProfile), LookOf(_blendProfile), _timeBlendAmount);
    next.city = now.city;  // the houses in the windows stay, and only take its colours
    next.skyline.resize(now.skyline.size(), next.skyMiddle);
    now = std::move(next);
    if (_timeBlendAmount < 1) return;
    _transitioning = false;
    _baseProfile = _blendProfile;
}

}  // namespace game
