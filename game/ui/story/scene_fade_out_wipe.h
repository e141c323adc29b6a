// What covers a change of scene in the story, and would open the next one. It does neither: whoever asks for it stays
// where he is, and the menu's camera relies on that.
#pragma once

#include "engine/render/camera.h"
#include "engine/ui/label.h"
#include "game/foundation/scene_reference.h"
#include "game/foundation/singleton_behaviour.h"
#include "game/names.h"

namespace game {

class EffectSoundBank;

class SceneFadeOutWipe : public SingletonBehaviour<SceneFadeOutWipe> {
    DESIGNED(SceneFadeOutWipe, _holeTransform, _camera, _loadingText, _fadeOutSound, _nextScene, _fadeSpeed,
             _mustLoadScene)
public:
    void SetNextScene(const SceneReference& scene) { _nextScene = scene; }
    void FadeOut(const Ref<SceneObject>& /*followTransform*/) {}
    bool IsFading() const { return _isFading; }

private:
    Ref<SceneObject> _holeTransform;
    Ref<Camera> _camera;
    Ref<Label> _loadingText;
    Ref<EffectSoundBank> _fadeOutSound;
    SceneReference _nextScene;
    bool _isFading = false;
    float _fadeSpeed = 8;
    bool _mustLoadScene = false;
};

}  // namespace game
