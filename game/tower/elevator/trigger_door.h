// An exit that lights up once nobody is left. Who reaches it ends the scene.
#pragma once

#include "engine/core/routine.h"
#include "engine/render/mesh_renderer.h"
#include "engine/ui/text_in_world.h"
#include "game/names.h"
#include "game/tower/props/i_collectible.h"

namespace game {

// There are two ways to show the door: its own watch in OnFrame, which also lights it, and a call
// to Activate, which does no more than show the object.
class TriggerDoor : public Component, public ICollectible {
    DESIGNED(TriggerDoor, _activeDoor, _becomeExitWhenAllEnemiesDead, _materialStrongGlow, _rendererStrongGlow,
             _materialMildGlow, _rendererMildGlow, text)
public:
    void Activate();
    void Use();

    void Collect(CharacterMovement&) override { Use(); }
    float CollectRange() const override { return 1.2f; }

    void OnFrame() override;

private:
    void BecomeExit();
    Routine LevelTransitionRoutine(float delay);

    Ref<SceneObject> _activeDoor;
    // Set by BecomeExit and not cleared in this class, so the watch in OnFrame ends there.
    bool _isLevelExit = false;
    // When off, OnFrame does nothing, and showing the door is left to whoever calls Activate.
    bool _becomeExitWhenAllEnemiesDead = true;
    Ref<Material> _materialStrongGlow, _materialMildGlow;
    std::vector<Ref<MeshRenderer>> _rendererStrongGlow, _rendererMildGlow;
    Ref<TextInWorld> text;
};

}  // namespace game
