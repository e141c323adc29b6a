/*
 * Takes a promotion door through its cycle. It starts shut; Activate runs a routine that waits,
 * shows and opens the door, and last of all switches its trigger on. That trigger doubles as the
 * state: IsOpen asks whether it is active, IsOpening whether the routine still runs. Use shuts the
 * door and then hands over to Experience, with which the door registered at the start.
 */
#include "game/tower/elevator/promotion_door.h"

#include "engine/core/time.h"
#include "engine/core/tween.h"
#include "game/audio/effect_sound_bank_extenstions.h"
#include "game/progression/experience.h"
#include "game/progression/upgrade_manager.h"
#include "game/save/data_manager.h"
#include "game/tower/camera/camera_manager.h"
#include "game/tower/floors/floor_holder.h"

namespace game {

// Without a DataManager this is false, and MoveLeaf swings the leaf by 120 degrees instead of
// sliding it 2 along x.
static bool Slides() {
    return DataManager::Find() && DataManager::Instance()->VisualChap();
}

static void Show(const Ref<SceneObject>& object, bool shown) {
    if (object) object->SetActive(shown);
}

void PromotionDoor::OnStart() {
    if (Experience* const experience = Experience::Find()) experience->RegisterPromotionDoor(*this);
    Show(_activeDoor, false);
    Show(_activeDoorTrigger, false);
    _floorHolder = GetComponentInParents<game::FloorHolder>();
    if (_glow) {
        // The designed colour is kept, since OpenDoor blackens the light and fades it back up to
        // this value.
        _lightColor = _glow->colour;
        _glow->SetEnabled(false);
    }
    Show(_star, false);
    // The routine waits 0.66 s before it shows anything, so hiding the glow box below does not
    // undo an opening started here.
    if (_debugOpen) Activate();
    Show(_glowBox, false);
}

// The door is in the wall, and the fight in front of it: whoever is seen in the doorway is to be let in.
void PromotionDoor::OnFrame() {
    const CameraManager* const cameras = CameraManager::Find();
    if (!_activeDoorTrigger || !cameras || !(IsOpening() || IsOpen())) return;
    Vec3 place = _activeDoorTrigger->Position();
    place.x = cameras->InFrontOf(Owner().Position()).x;
    _activeDoorTrigger->SetPosition(place);
}

// Looks at the direct parent only, while _floorHolder is sought among the parents in general. -1
// means no parent, or one that is no floor.
int PromotionDoor::indexFloor() const {
    const SceneObject* const parent = Owner().Parent();
    const game::FloorHolder* const floor = parent ? parent->GetComponent<game::FloorHolder>() : nullptr;
    return floor ? floor->indexFloor : -1;
}

void PromotionDoor::Activate() {
    // The handle is kept so that IsOpening can ask after the routine and CloseDoor can stop it.
    _activateRoutine = StartRoutine(ActivateRoutine());
}

Routine PromotionDoor::ActivateRoutine() {
    co_await Seconds(0.66f);
    Show(_activeDoor, true);
    OpenDoor();
    // The trigger follows a second after the leaf starts to move, so IsOpen turns true about 1.66
    // s after Activate.
    co_await Seconds(1);
    Show(_activeDoorTrigger, true);
}

void PromotionDoor::MoveLeaf(bool open, float seconds) {
    if (!_doorObject) return;
    // A leaf still on its way would otherwise be pulled by two tweens at once.
    Tween::Stop(*_doorObject);
    if (Slides())
        Tween::Position(*_doorObject, Axis::X, open ? 2.0f : 0.0f, seconds);
    else
        Tween::Rotation(*_doorObject, Euler(0, open ? 120.0f : 0.0f, 0), seconds);
}

void PromotionDoor::OpenDoor() {
    // The duration shrinks with the time scale: at 0.5 the leaf gets 0.25 s.
    const float seconds = 0.5f * Time::Scale();
    MoveLeaf(/*open*/ true, seconds);
    if (_glow) {
        _glow->colour = {0, 0, 0, 1};
        _glow->SetEnabled(true);
        Tween::Value(
            *_glow, [](const Light& light) { return light.colour; },
            [](Light& light, Colour colour) { light.colour = colour; }, _lightColor, seconds);
    }
    Show(_star, true);
    EffectSoundBankExtenstions::Play(_openDoorSound, Owner().Position());
    Show(_glowBox, true);
    Show(_offBox, false);
}

void PromotionDoor::CloseDoor() {
    // Comes first: a routine left running would show the door or its trigger again after they are
    // hidden below.
    _activateRoutine.Stop();
    Show(_activeDoor, false);
    Show(_activeDoorTrigger, false);
    MoveLeaf(/*open*/ false, 0.5f * Time::Scale());
    if (_glow) _glow->SetEnabled(false);
    Show(_glowBox, false);
    Show(_star, false);
}

// The player is asked one thing at a time: none of its cards could be taken beside another question, and all would go
// with that.
void PromotionDoor::Collect(CharacterMovement&) {
    if (!UpgradeManager::IsChoosing()) Use();
}

void PromotionDoor::Use() {
    CloseDoor();
    if (Experience* const experience = Experience::Find()) experience->EnterPromotionDoor(*this);
}

}  // namespace game
