// Changes the look of everything around the fighters within some seconds: night falls, a storm comes up.
#pragma once

#include "engine/render/particle_emitter.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"
#include "game/tower/scenery/colors_profile.h"

namespace game {

class ColorsController : public SingletonBehaviour<ColorsController> {
    DESIGNED(ColorsController, _timeBlendSpeed, _baseProfile, _stormSystem, _rainParticles, _cloudMaterial,
             _cloudUnderLight, _sunLightAtTop)
public:
    void StartTransition(Ref<ColorsProfile> newProfile);  // from the last one that was reached
    void StartTransition(Ref<ColorsProfile> baseProfile, Ref<ColorsProfile> blendProfile);

    void OnFrame() override;

private:
    float _timeBlendSpeed = 0.334f;       // of the way a second
    Ref<ColorsProfile> _baseProfile;      // none: the look that the scene has
    Ref<SceneObject> _stormSystem;        // there in a storm...
    Ref<ParticleEmitter> _rainParticles;  // ...with its rain
    Ref<Material> _cloudMaterial;
    Ref<Light> _cloudUnderLight, _sunLightAtTop;

    std::unique_ptr<ColorsProfile> _found;  // how the scene looked when the first change began
    Ref<ColorsProfile> _blendProfile;
    float _timeBlendAmount = 0;
    bool _transitioning = false;
};

}  // namespace game
