/*
 * Shows the menu's office as the profile has it and plays what happens there. OnCreate posts
 * SetupBuilding and then fills the rooms that have no button, or the fixed variants where building
 * is off. OnStart moves the workers' table and chair to the seat of the desk that stands, and
 * OnFrame watches for the shop to be unlocked. BuildingUI shows the rooms that have a button, and
 * it puts up a new item in the callback of AnimationEffectBuilding.
 */
#include "game/meta/office/objects_building.h"

#include <set>

#include "engine/core/scenes.h"
#include "engine/core/tween.h"
#include "engine/physics/rigid_body.h"
#include "engine/render/renderer.h"
#include "game/character/character_movement.h"
#include "game/character/posture/seated_facing.h"
#include "game/foundation/event_dispatcher.h"
#include "game/meta/office/building_manager.h"
#include "game/meta/office/building_ui.h"
#include "game/meta/office/chapter_build.h"
#include "game/meta/office/office_manager.h"
#include "game/moves/clips/play_animation.h"
#include "game/online/ads_toast.h"
#include "game/tower/props/office_chair.h"
#include "game/tower/props/office_table.h"
#include "game/ui/widgets/confetti.h"

namespace game {

// ---- what stands there

void ObjectsBuilding::OnCreate() {
    instance = this;
    EventDispatcherExtension::PostEvent(this, EventID::SetupBuilding);
    if (ChapterBuild::IsBuildEnabled())
        ShowRoomsWithoutButton();
    else
        ShowFixedVariants();
    HideBonusReward();
}

void ObjectsBuilding::OnStart() {
    if (effectBuilding) effectBuilding->SetActive(false);
    SyncWorkerFurniture();
}

void ObjectsBuilding::ShowRoomsWithoutButton() const {
    if (!BuildingManager::Find() || !DataManager::Find()) return;
    const std::vector<BuildingData>& groups = DataManager::Instance()->listBuildingData;
    // The three lists may differ in length, and only a group found in all of them is looked at.
    const size_t count = std::min({listObjectNew.size(), groups.size(), BuildingManager::Instance()->listUI.size()});
    for (size_t i = 0; i < count; ++i)
        if (!BuildingManager::Instance()->listUI[i]) listObjectNew[i].Show(groups[i].GetIndex());
}

void ObjectsBuilding::ShowFixedVariants() const {
    // Rooms beyond the end of fixedVariants get -1: with two variants and three rooms, the third
    // is shown with -1. An empty list leaves the rooms as they are.
    for (size_t i = 0; !fixedVariants.empty() && i < listObjectNew.size(); ++i)
        listObjectNew[i].Show(i < fixedVariants.size() ? fixedVariants[i] : -1);
}

// ---- saw and hammer

void ObjectsBuilding::AnimationEffectBuilding(Vec3 position, std::function<void()> callback) {
    // The callback has to run even without an effect, because the caller puts up the new item in
    // it.
    if (!effectBuilding) return callback();
    constexpr float beforeAll = -2;
    SceneObject& effect = *effectBuilding;
    SceneObject& saw = effect.Child(0);
    SceneObject& hammer = effect.Child(1);
    // Each build uses the same three objects. Stopping the effect also drops the wait of an
    // earlier build, which would otherwise switch saw and hammer off in the middle of this one.
    for (const SceneObject* const one : {&effect, &saw, &hammer}) Tween::Stop(*one);  // of another room
    effect.SetActive(true);
    effect.SetPosition({position.x, position.y + 0.3f, beforeAll});
    hammer.SetLocalRotation(Euler(0, -190, 10));
    Tween::Rotation(hammer, Euler(0, -190, 80), 0.15f).Yoyo();
    saw.SetLocalPosition({0.4f, 0, -0.5f});
    Tween::Position(saw, {-0.025f, 0, 0.454f}, 0.12f).Yoyo();
    Tween::Wait(effect, 1.2f).OnComplete([this] {
        Tween::Stop(effectBuilding->Child(0));
        Tween::Stop(effectBuilding->Child(1));
        effectBuilding->SetActive(false);
    });
    Tween::Wait(*this, 1.2f).OnComplete(std::move(callback));  // its own: another room must not swallow it
}

// ---- what the hired hero has earned

void ObjectsBuilding::ShowBonusReward(int count, bool hammer) {
    constexpr size_t hammerPile = 8;
    for (size_t i = 0; i < listBonusReward.size(); ++i) {
        // Place 8 follows the flag, the others the count: a count of 3 lights 0, 1 and 2. Piles
        // are only switched on here, so what an earlier call lit stays until HideBonusReward.
        const bool isDue = i == hammerPile ? hammer : static_cast<int>(i) < count;
        if (isDue && listBonusReward[i]) listBonusReward[i]->SetActive(true);
    }
}

void ObjectsBuilding::HideBonusReward() {
    for (const Ref<SceneObject>& pile : listBonusReward)
        if (pile) pile->SetActive(false);
}

// ---- the way to the office's shop

void ObjectsBuilding::OnFrame() {
    const bool unlocked = OfficeManager::IsUnlocked();
    if (Arrow && Arrow->IsActive() != unlocked) Arrow->SetActive(unlocked);
    // The key is saved before the celebration starts, so leaving the menu during its wait does not
    // bring it up again next time.
    if (unlocked && !_arrowShown && GamePrefs::GetInt(OfficeUnlockKey) == 0) {
        GamePrefs::SetInt(OfficeUnlockKey, 1);
        GamePrefs::Save();
        // _arrowInit is still false in the first frame. A shop already open by then only gets its
        // key stored, and the confetti is kept for an unlocking that happens while the menu is
        // running.
        if (_arrowInit) StartRoutine(CelebrateOfficeUnlock());  // else it was unlocked before he came here
    }
    _arrowShown = unlocked;
    _arrowInit = true;
}

Routine ObjectsBuilding::CelebrateOfficeUnlock() {
    co_await RealSeconds(2.6f);  // the room has just appeared
    // The arrow may have been hidden during the wait.
    if (!Arrow || !Arrow->IsActiveInHierarchy()) co_return;
    Confetti::FireFrom(Arrow->Position(), {.particleCount = 110, .spread = 110, .startVelocity = 40, .ticks = 200});
    AdsToast::Show("You have unlocked the office decoration feature. Try it now!");
}

// ---- the seat

SceneObject* ObjectsBuilding::FindChildByTrimmedName(const SceneObject& below, std::string_view name) {
    // Searches depth first, a child and all below it before the next sibling. Blanks around a
    // child's name are ignored, so "Chair " is found as "Chair", but upper and lower case must
    // match.
    constexpr std::string_view blanks = " \t\r\n";
    for (SceneObject* const child : below.Children()) {
        std::string_view own = child->GetName();
        // In a name of blanks alone the search gives npos. The min turns that into the full
        // length, and below npos + 1 wraps to 0, which leaves an empty name.
        own.remove_prefix(std::min(own.find_first_not_of(blanks), own.size()));
        own = own.substr(0, own.find_last_not_of(blanks) + 1);
        if (own == name) return child;
        if (SceneObject* const found = FindChildByTrimmedName(*child, name)) return found;
    }
    return nullptr;
}

SceneObject* ObjectsBuilding::FindSeat() const {
    if (listObjectNew.empty()) return nullptr;
    for (const Ref<SceneObject>& desk : listObjectNew[0].listObject) {
        SceneObject* const seat = desk && desk->IsActive() ? desk->FindChild(WorkerSeatName) : nullptr;
        // A seat counts only with both places below it, and SyncWorkerFurniture relies on that
        // when it dereferences them unchecked.
        if (seat && FindChildByTrimmedName(*seat, "Table") && FindChildByTrimmedName(*seat, "Chair")) return seat;
    }
    return nullptr;
}

// Which way one looks who sits there: to the table, but never straight into the screen or out of it.
static Vec3 SeatDirection(Vec3 chair, const SceneObject& table) {
    const Renderer* const look = table.GetComponentInChildren<Renderer>();
    const Vec3 target = look ? look->WorldBounds().centre : table.Position();
    const Vec3 way(target.x - chair.x, 0, target.z - chair.z);
    // Nearer than 0.01 on the floor there is no direction to speak of. The caller takes Zero as a
    // sign to keep the chair's own rotation and to turn nobody.
    if (LengthSquared(way) <= 0.0001f) return Zero;
    constexpr float leastSideways = 0.35f, thenAhead = 0.9367497f;
    const Vec3 direction = Normalized(way);
    if (std::fabs(direction.x) >= leastSideways) return direction;
    // A direction of (0.1, 0, 0.995) becomes (0.35, 0, 0.937). The two constants make a vector of
    // length 1 again, and copysign keeps the side and the depth the table was on.
    return {std::copysign(leastSideways, direction.x), 0, std::copysign(thenAhead, direction.z)};
}

void ObjectsBuilding::SyncWorkerFurniture() const {
    const SceneObject* const seat = FindSeat();
    if (!seat) return;
    const SceneObject& tablePlace = *FindChildByTrimmedName(*seat, "Table");
    const SceneObject& chairPlace = *FindChildByTrimmedName(*seat, "Chair");
    const Vec3 place(chairPlace.Position().x, chairPlace.Position().y, seatLaneZ);
    const Vec3 direction = SeatDirection(place, tablePlace);
    const Quat rotation = direction == Zero ? chairPlace.Rotation() : LookRotation(direction);
    std::set<OfficeChair*> moved;
    for (const PlayAnimation* const worker : Scenes::FindAll<PlayAnimation>()) {
        OfficeChair* const chair = worker->OfficeChairRef().Get();
        if (!chair || !chair->Table()) continue;
        // Workers may share a chair. The first one moves it and its table, while the others still
        // get their facing below.
        if (moved.insert(chair).second) {
            chair->Table()->Owner().SetPlace(tablePlace.Position(), tablePlace.Rotation());
            chair->Owner().SetPlace(place, rotation);
            if (RigidBody* const body = chair->Body()) {
                // Otherwise the body would carry the speed it had into its new place.
                body->SetVelocity(Zero);
                body->SetAngularVelocity(Zero);
            }
        }
        if (direction == Zero || !worker->GetComponent<CharacterMovement>()) continue;
        SeatedFacing* facing = worker->GetComponent<SeatedFacing>();
        if (!facing) facing = &worker->Owner().AddComponent<SeatedFacing>();
        // The angle is counted from +z towards +x: (0, 0, 1) gives 0 degrees, (1, 0, 0) gives 90
        // and (0.35, 0, 0.937) about 20.5.
        facing->Setup(*chair, std::atan2(direction.x, direction.z) * RadToDeg);
    }
}

}  // namespace game
