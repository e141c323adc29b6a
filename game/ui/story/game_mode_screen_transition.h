// From the screen of a kind of game into it: an iris opens while the music sinks.
#pragma once

#include "game/foundation/scene_reference.h"
#include "game/names.h"

namespace game {

class GameModeScreenTransition : public Component {
    DESIGNED(GameModeScreenTransition, _thumbScreen, _loadingText, _transitionDelay, _maskSphereTransform, nextScene)
public:
    SceneReference nextScene;  // said before it starts

    void StartTransition();

    void OnCreate() override;
    void OnFrame() override;

protected:
    bool IsTransitioning() const { return _transitioning; }

private:
    void GrowIris();

    bool _transitioning = false;
    Ref<SceneObject> _thumbScreen, _loadingText;
    float _transitionDelay = 2;
    Ref<SceneObject> _maskSphereTransform;
    int _frameCount = 0;
    float _growSpeed = 0;
};

class GameModeScreen : public Component {
    DESIGNED(GameModeScreen, _transition)
    OPERATIONS(GameModeScreen, LoadNextScene)
public:
    void SetNextScene(const SceneReference& scene) const;
    void LoadNextScene();  // only once
    bool HasExited() const { return _hasExited; }

private:
    Ref<GameModeScreenTransition> _transition;
    bool _hasExited = false;
};

}  // namespace game
