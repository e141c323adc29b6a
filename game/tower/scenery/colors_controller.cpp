#include "game/tower/scenery/colors_controller.h"

#include "engine/core/time.h"

namespace game {

void ColorsController::StartTransition(Ref<ColorsProfile> newProfile) {
    if (!_baseProfile) {
        _found = std::make_unique<ColorsProfile>();
        _found->Take(Environment::Current());
        _baseProfile = _found.get();
    }
    StartTransition(_baseProfile, std::move(newProfile));
}

void ColorsController::StartTransition(Ref<ColorsProfile> baseProfile, Ref<ColorsProfile> blendProfile) {
    _timeBlendAmount = 0;
    _transitioning = true;
    _baseProfile = std::move(baseProfile);
    _blendProfile = std::move(blendProfile);
    if (_stormSystem) _stormSystem->SetActive(_blendProfile->activateStorm);
    if (_rainParticles) _rainParticles->emitting = _blendProfile->activateStorm;
}

void ColorsController::OnFrame() {
    if (!_transitioning) return;
    _timeBlendAmount += Time::Delta() * _timeBlendSpeed;
    if (_timeBlendAmount >= 1) {
        _baseProfile = _blendProfile;
        _timeBlendAmount = 1;
        _transitioning = false;
    }
    Atmosphere& air = Environment::Current();
    ColorsProfile::AssignSkyColors(*_baseProfile, *_blendProfile, _timeBlendAmount, air);
    ColorsProfile::AssignAmbientOcclusion(*_baseProfile, *_blendProfile, _timeBlendAmount, air);
    ColorsProfile::AssignLightingAndFog(*_baseProfile, *_blendProfile, _timeBlendAmount, air);
    if (_cloudMaterial)
        ColorsProfile::AssignCloudMaterial(*_baseProfile, *_blendProfile, _timeBlendAmount, *_cloudMaterial);
    if (_cloudUnderLight)
        ColorsProfile::AssignCloudUnderLight(*_baseProfile, *_blendProfile, _timeBlendAmount, *_cloudUnderLight);
    if (_sunLightAtTop)
        ColorsProfile::AssignSunLightColors(*_baseProfile, *_blendProfile, _timeBlendAmount, *_sunLightAtTop);
}

}  // namespace game
