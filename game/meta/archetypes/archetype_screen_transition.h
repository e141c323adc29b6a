// Out of the choice of a worker and into the run: those on the screen leap through the ceiling, and an iris opens.
#pragma once

#include "engine/physics/rigid_body.h"
#include "game/ui/story/game_mode_screen_transition.h"

namespace game {

class ArchetypeScreenTransition : public GameModeScreenTransition {
    DESIGNED(ArchetypeScreenTransition, _characterWaist, _characterArms, _nightmareScene, _gameplayScene, _waveObject,
             _character2Waist, _character2Arms, _wave2Object)
public:
    void StartTransition();

    void OnFrame() override;

private:
    static void Leap(const Ref<RigidBody>& waist, float& startHeight, const Ref<SceneObject>& wave, float speed);
    void Rise(const Ref<RigidBody>& waist, const std::vector<Ref<RigidBody>>& arms, float startHeight);

    float _characterYSpeed = 0;                        // of both
    SceneReference _nightmareScene, _gameplayScene;    // the first one until the player has been through it
    Ref<RigidBody> _characterWaist, _character2Waist;  // the second one may be missing
    std::vector<Ref<RigidBody>> _characterArms, _character2Arms;
    Ref<SceneObject> _waveObject, _wave2Object;     // what held them until now
    float _waistPosition = 0, _waist2Position = 0;  // heights at the start
};

}  // namespace game
