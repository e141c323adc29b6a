// A spot that has a hero do something when he comes to it, by itself or at a key. It counts how often, and may use a
// thing.
#pragma once

#include "engine/ui/label.h"
#include "game/moves/character_movement_state.h"
#include "game/tower/props/i_collectible.h"

namespace game {

class EffectSoundBank;
class IUsable;

class PlayerMovementTrigger : public Component, public ICollectible {
    DESIGNED(PlayerMovementTrigger, _movementState, _pressKeySign, _repeatable, _forceInterrupt, _automatic,
             _counterText, textSuffix, digits, _teleportCharacterXDist, _activateObject, _triggerSound)
public:
    std::string textSuffix;
    int digits = 3;  // shown at the least: 2 or 3

    int TriggerCount() const { return _count; }

    void Collect(CharacterMovement& collector) override;
    bool ImmediatelyCollect() const override;
    bool ReadyForCollection() const override;
    void AddToListOfCollectingCharacters(CharacterMovement&) override {}
    void RemoveFromListOfCollectingCharacters(CharacterMovement&) override {}
    float CollectRange() const override { return 1.2f; }

    void OnCreate() override;
    void OnFrame() override;

private:
    void ShowCount() const;

    Ref<CharacterMovementState> _movementState;
    Ref<SceneObject> _pressKeySign;  // while somebody could use it
    bool _repeatable = true;
    bool _forceInterrupt = true;
    bool _automatic = false;  // without a key
    Ref<Label> _counterText;
    float _teleportCharacterXDist = 0;
    Ref<SceneObject> _activateObject;
    Ref<EffectSoundBank> _triggerSound;
    Ref<IUsable> _usable;  // on its object

    int _count = 0;
    mutable double _pressKeySignTime = 0;  // last shown
};

}  // namespace game
