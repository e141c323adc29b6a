// The way from one level of the tower to the next: a car with two sliding doors at the back of every floor. People come
// out of it to fight; when the floor is clear and the way leads up from here, it lights up, and the heroes ride.
// ElevatorController says when it opens.
//
//   elevator.cpp       doors, light, and when it becomes the exit of the whole tower
//   elevator_ride.cpp  the ride, and the arrival with which a run begins
#pragma once

#include "engine/core/routine.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "game/foundation/scene_reference.h"
#include "game/names.h"

namespace game {

class CharacterMovement;
class DelayedSpawnEnemies;
class EffectSoundBank;
class FloorHolder;

class Elevator : public Component {
    DESIGNED(Elevator, doors, _becomeExitWhenAllEnemiesDead, _becomeOpenWhenStartGame, _floorCheckOffset,
             _enterElevatorTrigger, _nextScene, _otherElevator, _materialStrongGlow, _rendererStrongGlow,
             _materialMildGlow, _rendererMildGlow, _activateAfterUse, _setTagToIgnoreAfterUse, _openGlow,
             _openDoorSound, _closeDoorSound, _becomeHighestElevator, _isSlowElevatorForIntro, _interiorWalls,
             _glowMaterial, _noGlowMaterial)
public:
    using Riders = std::vector<Ref<CharacterMovement>>;

    game::FloorHolder* FloorHolder() const { return _floorHolder.Get(); }
    bool IsLevelExit() const { return _isLevelExit; }
    game::DelayedSpawnEnemies* DelayedEnemies() const { return _delayedEnemies.Get(); }
    bool IsClosing() const { return _closingDoors && !_openingDoors && _doorCloseDelay <= 0; }
    bool IsClosed() const {
        return _doorsAreActuallyClosed && !_closingDoors && !_openingDoors && _doorCloseDelay <= 0;
    }
    float VisibleCheckOffset() const { return static_cast<float>(_floorCheckOffset) * 4; }

    // The highest that a hero has come to in this scene: the run never goes back below it.
    static const Ref<Elevator>& HighestElevator() { return _highestElevatorReached; }
    static bool HasUsedAnElevator() { return static_cast<bool>(_highestElevatorReached); }
    static int HighestFloor();  // -1000 when there is none
    // Somebody is lost below the view, or his player has had enough of where he is: he steps out of that elevator.
    static void TeleportToHighestElevator(CharacterMovement* _transportingCharacter);

    // ---- doors and light
    void HoldDoorsOpen(bool isPlayer);
    void OpenDoorsForDuration(float duration, bool playerOpen);
    void CloseDoors(float delay);
    void CloseDoorsOff(float delay);  // for good: it only opens for people who come out
    void CloseDoorsImmediate();
    void OpenGlowingElevator();
    void OpenElevatorUp() { OpenGlowingElevator(); }
    void OpenElevatorUp(Ref<Elevator> otherElevator);
    void OpenLevelEndElevator(const SceneReference& nextScene);
    void ResetMaterials();
    void SetInteriorGlow(bool flag);
    void SetFloorUpElevator(Ref<Elevator> otherElevator) { _otherElevator = std::move(otherElevator); }
    void AssignFloorHolder(Ref<game::FloorHolder> holder) { _floorHolder = std::move(holder); }
    void DelayElevator() { _delayBeforeCheckingEnemies = 1.2f; }
    void FixLight();
    const Ref<SceneObject>& EnterElevatorTrigger() const { return _enterElevatorTrigger; }

    // ---- the ride
    void TriggerElevatorTranstion(const Riders& characters, float delay);  // each elevator rides once
    float StepUp(const CharacterMovement& rider) const;  // of one who lies or ducks, to stand on its floor
    Routine ElevatorTransitionRoutine(Riders characters, float delay);
    Routine ElevatorTransitionRoutineStartGame(float delay);  // how a run begins
    Vec3 GetTransitionOffset() const;
    int P2PMirrorPeerRide();  // the other device rode from here: the floor it came to, or -1
    void OpenOtherElevatorForPeer();

    void OnStart() override;
    void OnFrame() override;

private:
    void ConsiderBecomingExit();
    void MoveDoors();
    void PlaceDoors(float open);
    void BringBackTheDead(Riders& riders) const;
    void Lift(CharacterMovement& rider);
    static void Reach(Elevator& elevator);  // it becomes the highest when it stands higher
    void EndTransition();

    Ref<game::FloorHolder> _floorHolder;
    bool _isLevelExit = false;
    Ref<game::DelayedSpawnEnemies> _delayedEnemies;
    std::vector<Ref<SceneObject>> doors;  // the first slides left, the second right
    std::vector<Vec2> doorOriginalPos;
    bool _becomeExitWhenAllEnemiesDead = false;
    bool _becomeOpenWhenStartGame = false;
    int _floorCheckOffset = 0;  // storeys that the camera stays above this one
    float _delayBeforeCheckingEnemies = 0;
    bool _hasRidden = false;
    Ref<SceneObject> _enterElevatorTrigger;
    SceneReference _nextScene;
    Ref<Elevator> _otherElevator;
    bool _closingDoors = false, _openingDoors = false;
    float _doorCounter = 0;  // of the stroke that goes on: 0 to 1
    float _open = 0;         // how far the doors are: 0 to 1
    float _doorCloseDelay = 0;
    bool _doorsAreActuallyClosed = true;
    Ref<Material> normalMaterial;
    Ref<Material> _materialStrongGlow, _materialMildGlow;
    std::vector<Ref<MeshRenderer>> _rendererStrongGlow, _rendererMildGlow;
    std::vector<Ref<SceneObject>> _activateAfterUse, _setTagToIgnoreAfterUse;
    inline static Ref<Elevator> _highestElevatorReached;
    Ref<Light> _openGlow;
    Ref<EffectSoundBank> _openDoorSound, _closeDoorSound;
    bool _becomeHighestElevator = false;
    bool _isSlowElevatorForIntro = false;
    std::vector<Ref<MeshRenderer>> _interiorWalls;
    Ref<Material> _glowMaterial, _noGlowMaterial;
    bool off = false;
};

}  // namespace game
