// Blends the look of the scene from one profile to another, when a fight takes a turn.
#pragma once

#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"
#include "game/tower/scenery/colors_profile.h"

namespace game {

class ColorsController : public SingletonBehaviour<ColorsController> {
    DESIGNED(ColorsController, _timeBlendSpeed, _baseProfile, _stormSystem, _rainParticles)
public:
    void StartTransition(const Ref<ColorsProfile>& newProfile) { StartTransition(_baseProfile, newProfile); }
    void StartTransition(Ref<ColorsProfile> baseProfile, Ref<ColorsProfile> blendProfile);

    void OnFrame() override;

private:
    Atmosphere LookOf(const Ref<ColorsProfile>& profile) const;

    bool _transitioning = false;
    float _timeBlendAmount = 0;
    float _timeBlendSpeed = 0.334f;  // of the way in a second
    Ref<ColorsProfile> _baseProfile, _blendProfile;
    Ref<SceneObject> _stormSystem, _rainParticles;
    Atmosphere _original;  // before the first turn
};

}  // namespace game
