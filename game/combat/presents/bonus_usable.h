// Something that can be used once: it plays a move, gives one, or wakes something up.
#pragma once

#include "game/moves/character_movement_state.h"
#include "game/tower/props/i_usable.h"

namespace game {

class BonusUsable : public Component, public IUsable {
    DESIGNED(BonusUsable, _playMovementState, _addMovementState, _addTemporaryMovementState, _delay,
             _activateAfterDelay, _deactivateObject)
public:
    void Use(CharacterMovement& character) override;
    bool CanUse() const override { return Owner().IsActive(); }

    void OnFrame() override;

private:
    Ref<CharacterMovementState> _playMovementState;
    Ref<CharacterMovementState> _addMovementState, _addTemporaryMovementState;  // it is his next move
    float _delay = 0.25f;
    Ref<SceneObject> _activateAfterDelay;  // once it has stood there for so long
    Ref<SceneObject> _deactivateObject;    // with its use
};

}  // namespace game
