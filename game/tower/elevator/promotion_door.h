// A door that stays shut until the experience bar is full. Then a light and a star call the hero in, and who walks in
// is promoted. While one is open, no elevator goes up. How long the bar is: DataManager::FirstMaxXpPoint, and
// IncreaseMaxXP in game/progression/experience.cpp.
#pragma once

#include "engine/core/routine.h"
#include "engine/render/light.h"
#include "game/names.h"
#include "game/tower/props/i_collectible.h"

namespace game {

class EffectSoundBank;
class FloorHolder;

class PromotionDoor : public Component, public ICollectible {
    DESIGNED(PromotionDoor, _activeDoor, _activeDoorTrigger, _doorObject, _glow, _star, _openDoorSound, _debugOpen,
             _glowBox, _offBox)
public:
    game::FloorHolder* FloorHolder() const { return _floorHolder.Get(); }
    bool IsOpening() const { return _activateRoutine.IsRunning(); }
    bool IsOpen() const { return _activeDoorTrigger && _activeDoorTrigger->IsActive(); }
    int indexFloor() const;  // of the floor right above it in the scene
    bool IsInFloor(const game::FloorHolder* floorHolder) const { return _floorHolder == floorHolder; }

    void Activate();
    void OpenDoor();
    void CloseDoor();
    void Use();

    void Collect(CharacterMovement&) override;
    float CollectRange() const override { return 0.5f; }

    void OnStart() override;
    void OnFrame() override;

private:
    Routine ActivateRoutine();
    void MoveLeaf(bool open, float seconds);

    Ref<SceneObject> _activeDoor, _activeDoorTrigger;
    Ref<game::FloorHolder> _floorHolder;
    Ref<SceneObject> _doorObject;
    Ref<Light> _glow;
    Colour _lightColor;
    Ref<SceneObject> _star;
    Ref<EffectSoundBank> _openDoorSound;
    bool _debugOpen = false;
    Ref<SceneObject> _glowBox, _offBox;
    RoutineHandle _activateRoutine;
};

}  // namespace game
