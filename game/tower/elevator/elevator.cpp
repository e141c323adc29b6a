/*
 * Moves the doors of an elevator and lights it. The calls that open or close mostly set flags and
 * a delay; MoveDoors reads them each frame and does the sliding, so a call in mid-stroke turns the
 * doors round without a jump. Opening it as a way up or as the exit also switches on the glow and
 * the trigger by which heroes enter, and a finished closing takes both away again. An elevator
 * that is to become the exit watches the number of enemies until none is left.
 */
#include "game/tower/elevator/elevator.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/character/unit_manager.h"
#include "game/progression/experience.h"
#include "game/save/data_manager.h"
#include "game/tower/floors/floor_holder.h"
#include "game/tower/waves/delayed_spawn_enemies.h"

namespace game {

// In the two middle chapters one gate slides away from the whole width, elsewhere two doors part.
static bool HasOneGate() {
    return DataManager::Find() && DataManager::Instance()->VisualChap();
}

static SceneReference SceneOfExit() {
    const Experience* const experience = Experience::Find();
    return experience ? experience->NextScene() : SceneReference();
}

int Elevator::HighestFloor() {
    // An elevator without a floor counts as none, so whoever gets more than -1000 may follow
    // HighestElevator to its floor.
    if (!_highestElevatorReached || !_highestElevatorReached->_floorHolder) return -1000;
    return _highestElevatorReached->_floorHolder->FloorNumber();
}

void Elevator::OnStart() {
    // PlaceDoors measures each stroke from these places, so the doors must stand shut in the scene
    // when this runs.
    for (const Ref<SceneObject>& door : doors) doorOriginalPos.emplace_back(door->LocalPosition());
    if (_enterElevatorTrigger) _enterElevatorTrigger->SetActive(false);
    Experience* const experience = Experience::Find();
    if (experience && DataManager::Find() && DataManager::Instance()->currentScence == CurrentScence::GamePlay)
        experience->RegisterElevator(*this);
    if (!_rendererStrongGlow.empty()) normalMaterial = _rendererStrongGlow.front()->GetMaterial();
    if (_openGlow) _openGlow->SetEnabled(false);
    if (_becomeHighestElevator) _highestElevatorReached = this;
    if (!_floorHolder) _floorHolder = GetComponentInParents<game::FloorHolder>();
    _delayedEnemies = GetComponentInParents<DelayedSpawnEnemies>();
    // Only after the steps above: opening switches on the trigger and the light, and covers the
    // material that was just kept as the normal one.
    if (_becomeOpenWhenStartGame) OpenLevelEndElevator(SceneOfExit());
    FixLight();
}

void Elevator::OnFrame() {
    if (_delayBeforeCheckingEnemies > 0)
        _delayBeforeCheckingEnemies -= Time::Delta();
    else if (_becomeExitWhenAllEnemiesDead && !_isLevelExit && Time::SinceSceneLoad() > 0.5)
        ConsiderBecomingExit();
    MoveDoors();
}

void Elevator::ConsiderBecomingExit() {
    UnitManager* const units = UnitManager::Find();
    if (!units || units->noOfEnemies > 0) return;
    // The stored number may be out of date, so a zero is only believed after a fresh count.
    units->CalculateNumberOfEnemies();
    if (units->noOfEnemies > 0) return;
    OpenLevelEndElevator(SceneOfExit());
    Log::Error("end0");
}

// ---- doors

void Elevator::PlaceDoors(float open) {
    _open = open;
    const float stroke = HasOneGate() ? 2.8f : 1.4f;
    // With one gate doors[0] stays where it is and doors[1] goes right by up to 2.8. With two,
    // half open means 0.7 to the left and 0.7 to the right.
    for (size_t i = HasOneGate() ? 1 : 0; i < doors.size(); ++i) {
        Vec3 place = doors[i]->LocalPosition();
        place.x = doorOriginalPos[i].x + (i == 0 ? -stroke : stroke) * open;
        doors[i]->SetLocalPosition(place);
    }
}

// Opening comes before waiting, and waiting before closing, so both flags may be set at once. A
// stroke takes half a second, as the counter gains 2 a second.
void Elevator::MoveDoors() {
    if (_openingDoors) {
        _doorCounter = std::min(1.0f, _doorCounter + 2 * Time::Delta());
        PlaceDoors(std::max(_open, _doorCounter));  // those that stand open already don't jump shut first
        if (_doorCounter < 1) return;
        _openingDoors = false;
        _doorCounter = 0;
    } else if (_closingDoors && _doorCloseDelay > 0) {
        _doorCloseDelay -= Time::Delta();
        if (_doorCloseDelay <= 0) EffectSoundBankExtenstions::Play(_closeDoorSound, Owner().Position());
    } else if (_closingDoors) {
        _doorCounter = std::min(1.0f, _doorCounter + 2 * Time::Delta());
        // Doors caught part of the way wait until the stroke has come down to them: at 0.4 open
        // they only move once the counter has passed 0.6.
        PlaceDoors(std::min(_open, 1 - _doorCounter));
        if (_doorCounter < 1) return;
        if (_openGlow) _openGlow->SetEnabled(false);
        ResetMaterials();
        if (_enterElevatorTrigger) _enterElevatorTrigger->SetActive(false);  // nobody goes in through shut doors
        _closingDoors = false;
        // From here on IsClosed says yes, and ElevatorController lets go of an elevator that it
        // had opened.
        _doorsAreActuallyClosed = true;
        _doorCounter = 0;
    }
}

// Starts the stroke anew each time, so it is for single calls: made every frame, it would keep the
// doors from getting on.
void Elevator::HoldDoorsOpen(bool isPlayer) {
    if (off) return;
    // Has to be asked before the flags below change, or it would never find the doors closed.
    if (IsClosed()) EffectSoundBankExtenstions::Play(_openDoorSound, Owner().Position());
    SetInteriorGlow(isPlayer);
    _doorsAreActuallyClosed = false;
    _closingDoors = false;
    _openingDoors = true;
    _doorCounter = 0;
    _doorCloseDelay = 0;
}

// The duration only starts to run when the doors are fully open. With 3 they are shut after about
// 4 seconds: half a second to open, 3 of waiting, half a second to close.
void Elevator::OpenDoorsForDuration(float duration, bool) {
    SetInteriorGlow(false);
    EffectSoundBankExtenstions::Play(_openDoorSound, Owner().Position());
    _doorsAreActuallyClosed = false;
    _closingDoors = true;
    _openingDoors = true;
    _doorCounter = 0;
    _doorCloseDelay = duration;
}

// Also breaks off an opening; the doors then stay as far open as they are until the delay is over.
void Elevator::CloseDoors(float delay) {
    _doorCloseDelay = delay;
    _closingDoors = true;
    _openingDoors = false;
    _doorCounter = 0;
}

void Elevator::CloseDoorsOff(float delay) {
    CloseDoors(delay);
    off = true;
}

void Elevator::CloseDoorsImmediate() {
    if (IsClosed()) return;
    // Earlier than in MoveDoors, which waits for the end of the stroke: nobody gets in while the
    // doors slide.
    if (_enterElevatorTrigger) _enterElevatorTrigger->SetActive(false);
    if (!IsClosing()) EffectSoundBankExtenstions::Play(_closeDoorSound, Owner().Position());
    _doorCounter = 0;
    _closingDoors = true;
    _openingDoors = false;
}

// ---- light

void Elevator::OpenGlowingElevator() {
    // They stay open until some call closes them, as this clears _closingDoors.
    HoldDoorsOpen(/*isPlayer*/ true);
    if (_enterElevatorTrigger) _enterElevatorTrigger->SetActive(true);
    if (_openGlow) _openGlow->SetEnabled(true);
    for (const Ref<MeshRenderer>& shown : _rendererStrongGlow) shown->SetMaterial(_materialStrongGlow);
    for (const Ref<MeshRenderer>& shown : _rendererMildGlow) shown->SetMaterial(_materialMildGlow);
}

void Elevator::OpenElevatorUp(Ref<Elevator> otherElevator) {
    SetFloorUpElevator(std::move(otherElevator));
    OpenGlowingElevator();
}

void Elevator::OpenLevelEndElevator(const SceneReference& nextScene) {
    _nextScene = nextScene;
    // Also ends the check in OnFrame, so the exit isn't opened again every frame.
    _isLevelExit = true;
    OpenGlowingElevator();
}

void Elevator::ResetMaterials() {
    for (const Ref<MeshRenderer>& shown : _rendererStrongGlow) shown->SetMaterial(normalMaterial);
    for (const Ref<MeshRenderer>& shown : _rendererMildGlow) shown->SetMaterial(normalMaterial);
}

void Elevator::SetInteriorGlow(bool flag) {
    for (const Ref<MeshRenderer>& wall : _interiorWalls) wall->SetMaterial(flag ? _glowMaterial : _noGlowMaterial);
}

// Overrides what the scene has set for this light, so changes to its place, range, colour or
// strength belong here.
void Elevator::FixLight() {
    if (!_openGlow) return;
    _openGlow->Owner().SetLocal({0, HasOneGate() ? 0.4f : -0.88f, 2.43f}, Quat(1, 0, 0, 0));
    _openGlow->kind = Light::Kind::Point;
    _openGlow->range = 4;
    _openGlow->colour = {0.4706f, 0.3961f, 0, 1};
    _openGlow->intensity = 0.5f;  // more, and all around it turns white
}

}  // namespace game
