// The office in the menu: what stands in it, how something new gets there, what the hired hero has earned, and his
// seat.
#pragma once

#include <functional>

#include "engine/core/routine.h"
#include "game/foundation/known.h"
#include "game/meta/office/office_obj.h"
#include "game/save/saved_keys.h"

namespace game {

class PlayAnimation;

class ObjectsBuilding : public Component, public Known<ObjectsBuilding> {  // none outside the menu
    DESIGNED(ObjectsBuilding, listObjectNew, effectBuilding, listBonusReward, Arrow, fixedVariants, seatLaneZ)
public:
    // After the buttons have set up the rooms at its start, before anybody sits down (PlayAnimation).
    static constexpr int CallOrder = 5;
    static constexpr const char* OfficeUnlockKey = SavedKeys::officeUnlockCelebrated;
    static constexpr const char* WorkerSeatName = "WorkerSeat";  // below a desk: the places of its table and its chair

    std::vector<OfficeObj> listObjectNew;  // for each group of the profile

    // Saw and hammer at work for a while, then the call.
    void AnimationEffectBuilding(Vec3 position, std::function<void()> callback);
    void ShowBonusReward(int count, bool hammer);  // a pile for each hour, at most eight
    void HideBonusReward();

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    void ShowRoomsWithoutButton() const;
    void ShowFixedVariants() const;
    Routine CelebrateOfficeUnlock();

    void SyncWorkerFurniture() const;
    SceneObject* FindSeat() const;
    static SceneObject* FindChildByTrimmedName(const SceneObject& below, std::string_view name);

    Ref<SceneObject> effectBuilding;                // its first child is the saw, the second the hammer
    std::vector<Ref<SceneObject>> listBonusReward;  // eight piles of coins and a hammer
    Ref<SceneObject> Arrow;                         // to the office's shop
    std::vector<int> fixedVariants;                 // what stands in each place where nothing can be built
    float seatLaneZ = 0;                            // the depth at which one sits

    bool _arrowInit = false, _arrowShown = false;
};

}  // namespace game
